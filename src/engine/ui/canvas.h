// Canvases: the sheets on which the UI is drawn.
#pragma once

#include "engine/graphics/camera.h"
#include "engine/ui/graphic.h"

namespace engine::ui {

NAMED_ENUM(RenderMode, int,
           Overlay, // over everything that cameras show; a world unit is a pixel
           Camera,  // fills the view of its camera
           World)   // wherever its object is
NAMED_ENUM(ScreenMatchMode, int, MatchWidthOrHeight, Expand, Shrink)

// Its rectangle is the screen in canvas units. A canvas below another one is drawn as a part of that. One that is
// switched off hides everything below it.
class Canvas final : public scene::Component {
public:
    RenderMode render_mode = RenderMode::Overlay;
    Ref<graphics::Camera> camera;
    // From the camera.
    float plane_distance = 100;
    // What is higher is drawn later and touched first.
    int sorting_layer = 0;
    int sorting_order = 0;
    // A canvas below another one has an order of its own.
    bool overrides_sorting = false;

    // Pixels a canvas unit.
    float ScaleFactor() const { return scale_factor_; }
    // All that are active, in the order in which they became so.
    static std::span<Canvas* const> Active(scene::World& world);

    // Takes new settings and screen sizes over. It happens every frame; call it to use the rectangle at once.
    void Fit();

    bool IsOverlay() const;
    bool IsSeenBy(const graphics::Camera& camera) const;
    void Draw(graphics::DrawList& list, float distance);
    // The other one is drawn later and touched first.
    bool IsBehind(const Canvas& other) const;
    // The topmost graphic there that takes rays.
    Graphic* FindGraphic(Vector2 screen_position) const;
    // The point of the canvas's plane that is seen there.
    Vector3 ToWorld(Vector2 screen_position) const;

    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate(float) override { Fit(); }

    static void Describe(auto& type) {
        type.Field("render_mode", &Canvas::render_mode);
        type.Field("camera", &Canvas::camera);
        type.Field("plane_distance", &Canvas::plane_distance);
        type.Field("sorting_layer", &Canvas::sorting_layer);
        type.Field("sorting_order", &Canvas::sorting_order);
        type.Field("overrides_sorting", &Canvas::overrides_sorting);
    }

private:
    // The next canvas around it; null for the outermost.
    const Canvas* Outer() const;
    // The outermost canvas around it, or itself.
    const Canvas& Root() const;
    float scale_factor_ = 1;
};

// How many canvas units the screen has.
class CanvasScaler final : public scene::Component {
public:
    Vector2 reference_resolution{1080, 1920};
    ScreenMatchMode match_mode = ScreenMatchMode::Expand;
    // 0 keeps the reference's width, 1 its height; for MatchWidthOrHeight.
    float match = 0;
    // Canvas units that a world unit of a sprite takes.
    float reference_pixels_per_unit = 100;

    float ScaleFactor(Vector2 screen) const;

    static void Describe(auto& type) {
        type.Field("reference_resolution", &CanvasScaler::reference_resolution);
        type.Field("match_mode", &CanvasScaler::match_mode);
        type.Field("match", &CanvasScaler::match);
        type.Field("reference_pixels_per_unit", &CanvasScaler::reference_pixels_per_unit);
    }
};

// That of the canvas around the object.
float PixelsPerUnit(const scene::SceneObject& object);

// A canvas can be touched while it has one that is enabled.
struct GraphicRaycaster final : scene::Component {};

// Fades and blocks everything below its object, and the object itself.
class CanvasGroup final : public scene::Component {
public:
    float alpha = 1;
    // Touches go through when it does not.
    bool blocks_rays = true;
    // Groups further up do not count here.
    bool ignores_parent_groups = false;

    bool IsInteractable() const { return is_interactable_; }
    void SetInteractable(bool is_interactable);

    void OnEnable() override { RefreshControls(); }
    void OnDisable() override { RefreshControls(); }
    void OnAnimated() override { RefreshControls(); }

    static void Describe(auto& type) {
        type.Field("alpha", &CanvasGroup::alpha);
        type.Field("interactable", &CanvasGroup::is_interactable_);
        type.Field("blocks_rays", &CanvasGroup::blocks_rays);
        type.Field("ignores_parent_groups", &CanvasGroup::ignores_parent_groups);
    }

private:
    void RefreshControls();
    bool is_interactable_ = true;
};

// Shows what is below its object only where the object's own graphic is.
class Mask final : public scene::Component {
public:
    bool shows_graphic = true;

    // Adds itself to the masks around; none without a graphic.
    const graphics::Mask* Apply(const graphics::Mask* around);

    static void Describe(auto& type) { type.Field("shows_graphic", &Mask::shows_graphic); }

private:
    graphics::Mask mask_;
};

// Cuts what is below its object at its rectangle, which must stand upright. Much cheaper than a mask.
class RectMask final : public scene::Component {
public:
    Rectangle WorldRectangle() const;
};

} // namespace engine::ui
