// A world in which effects find their shaders, without content and without a window.
#pragma once

#include <gtest/gtest.h>

#include "library/shader_effects/shared/shaders.h"

namespace shader_effects {

class EffectsWorld : public testing::Test {
protected:
    EffectsWorld() {
        ShaderCollection collection;
        for (const char* name :
             {ShaderNames::SpriteMeshBake, ShaderNames::SpriteWindSway, ShaderNames::SpriteVolumeLight,
              ShaderNames::UiAnimationSheet, ShaderNames::SpriteAnimationSheet, ShaderNames::UiAdditive})
            collection.shaders[name] = std::make_shared<Shader>(name, "--- paint\nvec4 Paint() { return color; }");
        world.Part<Shaders>().Add(collection);
    }

    // A sprite of 80 x 40 pixels in the middle of the upper half of the atlas.
    SpritePointer NewSprite(engine::graphics::Borders borders = {}) const {
        return std::make_shared<Sprite>(atlas, engine::graphics::SpriteCut{{40, 40, 80, 40}, {40, 20}, borders});
    }
    SpriteRenderer& NewRenderer(SceneObject* parent = nullptr) {
        auto& renderer = world.New("Picture", parent).Add<SpriteRenderer>();
        renderer.sprite = NewSprite();
        return renderer;
    }
    static void EnableAgain(Component& effect) {
        effect.SetEnabled(false);
        effect.SetEnabled(true);
    }

    std::shared_ptr<Texture> atlas = std::make_shared<Texture>(engine::graphics::Image{160, 80});
    engine::scene::World world;
};

} // namespace shader_effects
