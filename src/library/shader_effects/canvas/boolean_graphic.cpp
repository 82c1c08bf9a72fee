/*
 * Builds a frame of eight vertices between the parent's rectangle and the graphic's own, and
 * rebuilds it when the parent's rectangle has changed since the last mesh.
 */
#include "library/shader_effects/canvas/boolean_graphic.h"

#include "library/shader_effects/shared/helpers.h"

namespace shader_effects {

Rectangle BooleanGraphic::ParentRectangle() const {
    const SceneObject* const parent = GetObject().Parent();
    const auto* const around = parent ? parent->Get<engine::ui::RectTransform>() : nullptr;
    // Without a parent rectangle both outlines are the same, and the frame has no area.
    if (!around) return Rect().Rect();
    const Vector2 corner = around->Rect().Corner() - GetObject().LocalPosition().XY();
    return {corner.x, corner.y, around->Size().x, around->Size().y};
}

void BooleanGraphic::LateUpdate(float) {
    if (ParentRectangle() != covered_) MarkMeshChanged();
}

void BooleanGraphic::FillMesh(Mesh& mesh) {
    covered_ = ParentRectangle();
    for (const Rectangle& rectangle : {covered_, Rect().Rect()})
        for (const Vector2 corner : Corners(rectangle)) mesh.positions.push_back(corner);
    mesh.colors.assign(mesh.positions.size(), ToBytes(color));
    // Vertices 0 to 3 are the outer corners and 4 to 7 the inner ones. Each six indices fill one
    // side: the first six join edge 0-1 to edge 4-5.
    mesh.indices = {0, 5, 4, 0, 1, 5, 1, 6, 5, 1, 2, 6, 2, 7, 6, 2, 3, 7, 3, 4, 7, 3, 0, 4};
}

} // namespace shader_effects
