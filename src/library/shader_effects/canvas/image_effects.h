// Components that pass values to the shader of a graphic on a canvas.
#pragma once

#include "engine/ui/image.h"
#include "library/shader_effects/shared/vocabulary.h"

namespace shader_effects {

// An image for a noise shader. Its second texture coordinates are the positions of the vertices in the sprite's units,
// so that the noise has the same scale at every size of the image.
class ImageNoiseEffect final : public engine::ui::Image {
public:
    MaterialPointer default_material;
    SpritePointer default_sprite;

    // Applies `default_material` and `default_sprite`, where they are set.
    void SetDefaultMaterial();
    // Logs a warning when the image is on no canvas.
    void CheckCanvasSettings() const;

    void OnEnable() override;

    static void Describe(auto& type) {
        type.template Base<Image>();
        type.Field("default_material", &ImageNoiseEffect::default_material);
        type.Field("default_sprite", &ImageNoiseEffect::default_sprite);
    }

private:
    void FillMesh(Mesh& mesh) override;
};

// Tells the material of the graphic beside it where the finger is: "_Vec10", in pixels of the screen.
class ShadowsVectorController final : public Component {
public:
    void Start() override;
    void Update(float) override;

private:
    Material* GraphicMaterial() const;
};

// Draws the graphic beside it in grey, with an outline.
class FourSliceOutlineBlackAndWhite final : public Component {
public:
    float outline_offset = 5; // in hundredths of the picture's size
    float black_and_white = 1;
    Color outline_color, content_color;

    void UpdateMaterialProperties();
    void OnEnable() override { UpdateMaterialProperties(); }

    static void Describe(auto& type) {
        type.Field("outline_offset", &FourSliceOutlineBlackAndWhite::outline_offset);
        type.Field("black_and_white", &FourSliceOutlineBlackAndWhite::black_and_white);
        type.Field("outline_color", &FourSliceOutlineBlackAndWhite::outline_color);
        type.Field("content_color", &FourSliceOutlineBlackAndWhite::content_color);
    }

private:
    MaterialPointer material_;
};

} // namespace shader_effects
