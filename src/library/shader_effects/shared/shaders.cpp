#include "library/shader_effects/shared/shaders.h"

namespace shader_effects {

using namespace engine;

namespace {

struct PresentTimeProvider {
    explicit PresentTimeProvider(scene::World&) {}
    Ref<ShaderUnscaledTimeProvider> provider;
};

} // namespace

void Shaders::Add(const ShaderCollection& collection) {
    for (const auto& [name, shader] : collection.shaders) by_name_[name] = shader;
    unprepared_.insert(unprepared_.end(), collection.prepared.begin(), collection.prepared.end());
    if (!unprepared_.empty())
        draws_ = world_.Part<graphics::Stage>().OverlayDraws.Subscribe(this, &Shaders::PrepareNext);
}

const std::shared_ptr<Shader>& Shaders::Find(const std::string& name) const {
    const auto found = by_name_.find(name);
    if (found == by_name_.end()) throw KeyError("there is no shader " + name);
    return found->second;
}

void Shaders::PrepareNext(graphics::DrawList& list) {
    // The first picture must not wait for it.
    if (world_.FrameCount() < 3) return;
    if (unprepared_.empty()) return draws_.End();
    in_preparation_.shader = unprepared_.back();
    unprepared_.pop_back();
    if (dot_.IsEmpty()) dot_.AddQuad({0, 0, 2, 2}, {0, 0, 1, 1});
    list.Add({.mesh = &dot_, .tint = {0, 0, 0, 0}, .material = &in_preparation_});
}

ShaderUnscaledTimeProvider& ShaderUnscaledTimeProvider::Instance(scene::World& world) {
    const auto present = world.Part<PresentTimeProvider>().provider;
    return present ? *present : world.New("ShaderUnscaledTimeProvider").Add<ShaderUnscaledTimeProvider>();
}

void ShaderUnscaledTimeProvider::Awake() { GetWorld().Part<PresentTimeProvider>().provider = this; }

void ShaderUnscaledTimeProvider::AddListener() {
    if (listeners_count_++ != 0) return;
    WriteClock();
    SetEnabled(true);
}

void ShaderUnscaledTimeProvider::RemoveListener() {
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
