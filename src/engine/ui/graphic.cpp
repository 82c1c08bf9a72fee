/*
 * Keeps a graphic's mesh and material between frames, and makes each anew in Draw only after a
 * mark or, for a mesh that holds the colour, a new colour.
 */
#include "engine/ui/graphic.h"

#include "engine/scene/scene_object.h"
#include "engine/ui/layout.h"

namespace engine::ui {

RectTransform& Graphic::Rect() const { return GetObject().GetOrAdd<RectTransform>(); }

void Graphic::SetMaterial(std::shared_ptr<graphics::Material> material) {
    material_ = std::move(material);
    MarkMaterialChanged();
}

void Graphic::MarkLayoutChanged() { Layout::Mark(GetObject()); }

void Graphic::MarkAllChanged() {
    MarkMeshChanged();
    MarkMaterialChanged();
    MarkLayoutChanged();
}

const graphics::Mesh& Graphic::Shape() {
    // The colour is a public field without a setter, so a change is found by comparing.
    if (IsColorInMesh() && mesh_color_ != color) is_mesh_old_ = true;
    // The flag is cleared before filling, so a mark made by FillMesh itself lasts until the next
    // call.
    if (std::exchange(is_mesh_old_, false)) {
        mesh_color_ = color;
        mesh_.Clear();
        FillMesh(mesh_);
    }
    return mesh_;
}

void Graphic::Draw(graphics::DrawList& list, const Surroundings& around) {
    const graphics::Mesh& shape = Shape();
    if (shape.IsEmpty()) return;
    if (std::exchange(is_material_old_, false)) rendering_material_ = RenderingMaterial();
    // A mesh that already holds the colour must not be tinted with it twice.
    Color tint = IsColorInMesh() ? state_color : color * state_color;
    tint.a *= around.alpha;
    list.Add({.mesh = &shape,
              .matrix = GetObject().ToWorld(),
              .texture = MainTexture(),
              .tint = tint,
              .material = rendering_material_.get(),
              .mask = is_maskable ? around.mask : nullptr,
              .clip = is_maskable ? around.clip : std::nullopt,
              .order = around.order});
}

} // namespace engine::ui
