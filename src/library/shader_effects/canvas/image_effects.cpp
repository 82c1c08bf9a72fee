/*
 * Feeds shader values to graphics on a canvas in three ways: as a second set of texture
 * coordinates in an image's mesh, as the touch position written in each update, and as outline
 * settings on a material that replaces the graphic's own. The last two do nothing when there is no
 * graphic on the same object.
 */
#include "library/shader_effects/canvas/image_effects.h"

#include "engine/base/log.h"
#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "library/shader_effects/shared/helpers.h"
#include "library/shader_effects/shared/shaders.h"

namespace shader_effects {

using namespace engine;

// --- ImageNoiseEffect ---

void ImageNoiseEffect::SetDefaultMaterial() {
    if (default_material) SetMaterial(default_material);
    if (!default_sprite) return;
    SetSprite(default_sprite);
    // Reached only with a default sprite; a default material alone leaves the image type as it
    // was.
    SetType(ui::ImageType::Sliced);
}

// There is no more to check: every canvas passes all vertex channels on to the shader.
void ImageNoiseEffect::CheckCanvasSettings() const {
    if (!GetObject().FindInParents<ui::Canvas>())
        LogWarning("shader_effects.ImageNoiseEffect",
                   "Noise Effect require AdditionalShaderChannels TexCoord1 on Canvas");
}

void ImageNoiseEffect::OnEnable() {
    CheckCanvasSettings();
    Image::OnEnable();
}

void ImageNoiseEffect::FillMesh(Mesh& mesh) {
    Image::FillMesh(mesh);
    if (!Sprite()) return;
    // The base class must have filled the positions first. At 100 pixels a unit, a vertex at x =
    // 50 gets 0.5. Without a sprite there is no scale to divide by.
    for (const Vector3& corner : mesh.positions) mesh.uv[1].push_back(corner.XY() / Sprite()->Cut().pixels_per_unit);
}

// --- ShadowsVectorController ---

Material* ShadowsVectorController::GraphicMaterial() const {
    const auto* const graphic = GetObject().Get<ui::Graphic>();
    return graphic ? graphic->Material().get() : nullptr;
}

// Puts "_Vec0" to "_Vec7" at a point with negative coordinates, outside the screen. "_Vec10" is
// left to `Update`.
void ShadowsVectorController::Start() {
    if (Material* const material = GraphicMaterial())
        for (int index = 0; index < 8; ++index)
            material->values.Set(std::string_view("_Vec" + ToText(index)), Vector4{-400, -400, 0, 0});
}

void ShadowsVectorController::Update(float) {
    static const graphics::ValueName pointer("_Vec10");
    const auto touches = GetWorld().Part<input::Input>().Touches();
    // Only the first touch counts. When it ends, the material keeps the last position.
    if (touches.empty() || touches[0].phase == input::TouchPhase::Ended ||
        touches[0].phase == input::TouchPhase::Cancelled)
        return;
    if (Material* const material = GraphicMaterial())
        material->values.Set(pointer, Vector4{touches[0].position.x, touches[0].position.y, 0, 0});
}

// --- FourSliceOutlineBlackAndWhite ---

void FourSliceOutlineBlackAndWhite::UpdateMaterialProperties() {
    auto* const graphic = GetObject().Get<ui::Graphic>();
    if (!graphic) return;
    // Made once and kept, so later calls only renew its values. The public fields are read nowhere
    // else, so a change to them shows after the next call.
    if (!material_) material_ = std::make_shared<Material>(FindShader(*this, ShaderNames::UiOutline));
    graphics::Values& values = material_->values;
    values.Set("_OutlineOffset", outline_offset * 0.01f);
    values.Set("_BlackAndWhite", black_and_white);
    values.Set("_OutlineColor", outline_color);
    values.Set("_ContentColor", content_color);
    // The shader needs the part of the atlas, or the outline would include neighbouring pictures.
    if (const auto* const image = GetObject().Get<ui::Image>()) values.Set("_MainTex", PlacedPicture(image->Sprite()));
    graphic->SetMaterial(material_);
}

} // namespace shader_effects
