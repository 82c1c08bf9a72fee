// What is drawn on a canvas.
#pragma once

#include "engine/graphics/resources/draw_list.h"
#include "engine/ui/rect_transform.h"

namespace engine::ui {

// How a canvas draws what comes next, handed down from object to object.
struct Surroundings {
    float alpha = 1;
    const graphics::Mask* mask = nullptr;
    std::optional<Rectangle> clip; // in the world
    graphics::DrawOrder order;
};

// A new kind of graphic fills a mesh and perhaps names a texture; the rest is here. What nobody marked as changed is
// not made again.
class Graphic : public scene::Component, public IRectListener {
public:
    Color color;
    // The pointer notices it; else what lies behind is touched.
    bool takes_rays = true;
    bool is_maskable = true;

    RectTransform& Rect() const;
    // None for plain pictures.
    const std::shared_ptr<graphics::Material>& Material() const { return material_; }
    void SetMaterial(std::shared_ptr<graphics::Material> material);

    void MarkMeshChanged() { is_mesh_old_ = true; }
    void MarkMaterialChanged() { is_material_old_ = true; }
    void MarkLayoutChanged();
    void MarkAllChanged();

    // In canvas units around the pivot, made now if something changed.
    const graphics::Mesh& Shape();
    virtual const graphics::Texture* MainTexture() const { return nullptr; }
    // Whether the pointer at this place of the rectangle is on the graphic.
    virtual bool IsHit(Vector2 place) const { return Rect().Rect().Contains(place); }
    void Draw(graphics::DrawList& list, const Surroundings& around);

    // What a control that uses this graphic paints over it, such as the colour of a pressed button.
    Color state_color;

    void Awake() override { Rect(); }
    void OnEnable() override { MarkAllChanged(); }
    void OnDisable() override { MarkLayoutChanged(); }
    void OnRectChanged() override { MarkMeshChanged(); }
    void OnAnimated() override { MarkAllChanged(); }

    static void Describe(auto& type) {
        type.Field("color", &Graphic::color);
        type.Field("material", &Graphic::material_);
        type.Field("takes_rays", &Graphic::takes_rays);
        type.Field("is_maskable", &Graphic::is_maskable);
    }

protected:
    virtual void FillMesh(graphics::Mesh& mesh) = 0;
    // The material that is really drawn with, asked for whenever it may have changed.
    virtual std::shared_ptr<const graphics::Material> RenderingMaterial() { return material_; }
    // Whether the mesh has the colour in it already. Else the whole mesh is tinted, which costs nothing to change.
    virtual bool IsColorInMesh() const { return false; }

private:
    std::shared_ptr<graphics::Material> material_;
    std::shared_ptr<const graphics::Material> rendering_material_;
    graphics::Mesh mesh_;
    Color mesh_color_;
    bool is_mesh_old_ = true, is_material_old_ = true;
};

} // namespace engine::ui
