/*
 * Keeps the table of shaders that effects look up by name, and feeds real time to all shaders
 * while anyone listens. The clock component enters itself in a part of its world when it wakes up,
 * which is how later requests find it. Its listeners are counted, and the count switches its
 * updates on and off.
 */
#include "library/shader_effects/shared/shaders.h"

#include "library/shader_effects/shared/weather.h"

namespace shader_effects {

using namespace engine;

namespace {

struct PresentTimeProvider {
    explicit PresentTimeProvider(scene::World&) {}
    Ref<ShaderUnscaledTimeProvider> provider;
};

} // namespace

Shaders::Shaders(scene::World& world) {
    for (const char* name : {ShaderNames::SpriteDefault, ShaderNames::GUITextureClip, ShaderNames::DestructionShader,
                             ShaderNames::TransparentColoredExt, ShaderNames::TransparentColored})
        by_name_[name] = Shader::Picture();
    // Makes the weather, whose clock runs from now on.
    world.Part<Weather>();
}

void Shaders::Add(const ShaderCollection& collection) {
    for (const auto& [name, shader] : collection.shaders) by_name_[name] = shader;
}

const std::shared_ptr<Shader>& Shaders::Find(const std::string& name) const {
    const auto found = by_name_.find(name);
    if (found == by_name_.end()) throw KeyError("there is no shader " + name);
    return found->second;
}

ShaderUnscaledTimeProvider& ShaderUnscaledTimeProvider::Instance(scene::World& world) {
    const auto present = world.Part<PresentTimeProvider>().provider;
    return present ? *present : world.New("ShaderUnscaledTimeProvider").Add<ShaderUnscaledTimeProvider>();
}

// A provider that was not made by Instance is entered too; the last to wake up is the one found.
void ShaderUnscaledTimeProvider::Awake() { GetWorld().Part<PresentTimeProvider>().provider = this; }

void ShaderUnscaledTimeProvider::AddListener() {
    if (listeners_count_++ != 0) return;
    // Written at once, so that the first listener does not see an old time until the next update.
    WriteClock();
    SetEnabled(true);
}

void ShaderUnscaledTimeProvider::RemoveListener() {
    // Each call must match one AddListener, because the count is not stopped at zero.
    if (--listeners_count_ == 0) SetEnabled(false);
}

void ShaderUnscaledTimeProvider::WriteClock() const {
    static const graphics::ValueName clock("_UnscaledTime");
    graphics::GlobalValues().Set(clock, GetWorld().RealTime());
}

void EnableUIAlphaSplit::Start() {
    auto& keywords = graphics::GlobalKeywords();
    if (std::ranges::count(keywords, "SPLIT_ALPHA") == 0) keywords.push_back("SPLIT_ALPHA");
}

} // namespace shader_effects
