// What is drawn on a canvas.
#pragma once

#include "engine/graphics/resources/draw_list.h"
#include "engine/ui/rect_transform.h"

namespace engine::ui {

// What the objects above a graphic decide about its drawing. A canvas hands this down from object to object.
struct Surroundings {
    float alpha = 1;
    const graphics::Mask* mask = nullptr;
    std::optional<Rectangle> clip; // in the world
    graphics::DrawOrder order;
};

// The base of everything that a canvas draws. A new kind of graphic overrides `FillMesh`, and perhaps `MainTexture`.
// Its mesh is kept until it is marked as changed.
class Graphic : public scene::Component, public IRectListener {
public:
    Color color;
    // Whether the graphic can be touched. If not, touches reach what lies behind it.
    bool takes_rays = true;
    bool is_maskable = true;

    RectTransform& Rect() const;
    // Null for the material of plain pictures.
    const std::shared_ptr<graphics::Material>& Material() const { return material_; }
    void SetMaterial(std::shared_ptr<graphics::Material> material);

    void MarkMeshChanged() { is_mesh_old_ = true; }
    void MarkMaterialChanged() { is_material_old_ = true; }
    void MarkLayoutChanged();
    void MarkAllChanged();

    // The mesh in canvas units, with the pivot at the origin. It is made anew if something has changed.
    const graphics::Mesh& Shape();
    virtual const graphics::Texture* MainTexture() const { return nullptr; }
    // Whether a touch at this place of the rectangle hits the graphic.
    virtual bool IsHit(Vector2 place) const { return Rect().Rect().Contains(place); }
    void Draw(graphics::DrawList& list, const Surroundings& around);

    // A tint from the control that uses this graphic, such as that of a pressed button.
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
    // The material that the graphic is drawn with. Asked for after `MarkMaterialChanged`.
    virtual std::shared_ptr<const graphics::Material> RenderingMaterial() { return material_; }
    // Whether `FillMesh` applies the colour. If not, the whole mesh is tinted, and a new colour needs no new mesh.
    virtual bool IsColorInMesh() const { return false; }

private:
    std::shared_ptr<graphics::Material> material_;
    std::shared_ptr<const graphics::Material> rendering_material_;
    graphics::Mesh mesh_;
    Color mesh_color_;
    bool is_mesh_old_ = true, is_material_old_ = true;
};

} // namespace engine::ui
