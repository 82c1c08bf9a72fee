// The shaders that effects find by name, and the clock that does not stop with the game.
#pragma once

#include "library/shader_effects/shared/vocabulary.h"

namespace shader_effects {

struct ShaderNames {
    static constexpr char SpriteDefault[] = "Sprites/Default";
    static constexpr char GUITextureClip[] = "Hidden/Internal-GUITextureClip";
    static constexpr char DestructionShader[] = "Custom/Sprite/Destruction";
    static constexpr char TransparentColoredExt[] = "Unlit/Transparent ColoredExt";
    static constexpr char TransparentColored[] = "Unlit/Transparent Colored";
    // The names above stand for the shader of plain pictures; the shaders below come from the content.
    static constexpr char SpriteMeshBake[] = "Hidden/Sprite-MeshBake";
    static constexpr char SpriteWindSway[] = "MIRVAK/Sprite/WindSway";
    static constexpr char SpriteWindSwayAdd[] = "MIRVAK/Sprite/WindSwayAdd";
    static constexpr char SpriteDisplacement[] = "MIRVAK/Sprite/DisplacementNormalMap";
    static constexpr char SpriteVolumeLight[] = "MIRVAK/Sprite/2DVolumeLight";
    static constexpr char SpriteAnimationSheet[] = "Hidden/MIRVAK/Sprite/AnimationSheet";
    static constexpr char UiAnimationSheet[] = "Hidden/MIRVAK/UI/AnimationSheet";
    static constexpr char UiAdditive[] = "MIRVAK/UI/Additive";
    static constexpr char UiAddBlend[] = "MIRVAK/UI/AddBlend";
    static constexpr char UiOutline[] = "MIRVAK/UI/4SliceOutline-BlackAndWhite";
};

struct ShaderCollection final : engine::Asset {
    std::map<std::string, std::shared_ptr<Shader>> shaders;

    const engine::Type* DescribedType() const override { return &engine::TypeOf<ShaderCollection>(); }
    static void Describe(auto& type) { type.Field("shaders", &ShaderCollection::shaders); }
};

// All effect shaders by name: `world.Part<Shaders>()`.
class Shaders {
public:
    explicit Shaders(engine::scene::World& world);

    void Add(const ShaderCollection& collection);
    // Throws `KeyError` for an unknown name.
    const std::shared_ptr<Shader>& Find(const std::string& name) const;

private:
    std::map<std::string, std::shared_ptr<Shader>> by_name_;
};

inline const std::shared_ptr<Shader>& FindShader(const Component& effect, const std::string& name) {
    return effect.GetWorld().Part<Shaders>().Find(name);
}

// Keeps "_UnscaledTime" of all shaders at the real seconds since the start, until its last listener has left.
class ShaderUnscaledTimeProvider final : public Component {
public:
    // The one of this world, made when it is first asked for.
    static ShaderUnscaledTimeProvider& Instance(engine::scene::World& world);

    void AddListener();
    void RemoveListener();

    void Awake() override;
    void Update(float) override { WriteClock(); }

private:
    void WriteClock() const;
    int listeners_count_ = 0;
};

// Switches the keyword "SPLIT_ALPHA" on for all shaders, for good: plain pictures then take their alpha from
// "_AlphaTex" too, where their material has one.
struct EnableUIAlphaSplit final : Component {
    void Start() override;
};

} // namespace shader_effects
