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

// A canvas, whose rectangle is the screen in canvas units. A canvas below another one is drawn as a part of that. A
// disabled canvas hides everything below it.
class Canvas final : public scene::Component {
public:
    RenderMode render_mode = RenderMode::Overlay;
    Ref<graphics::Camera> camera;
    // The distance between the camera and the canvas.
    float plane_distance = 100;
    // A canvas with higher numbers is drawn later and touched first.
    int sorting_layer = 0;
    int sorting_order = 0;
    // Whether a canvas below another one uses its own sorting layer and order.
    bool overrides_sorting = false;

    // How many pixels of the screen a canvas unit has.
    float ScaleFactor() const { return scale_factor_; }
    // All active canvases, in the order in which they became active.
    static std::span<Canvas* const> Active(scene::World& world);

    // Applies new settings and the size of the screen. This happens every frame; call it to use the new rectangle at
    // once.
    void Fit();

    bool IsOverlay() const;
    bool IsSeenBy(const graphics::Camera& camera) const;
    void Draw(graphics::DrawList& list, float distance);
    // Whether the other canvas is drawn later and touched first.
    bool IsBehind(const Canvas& other) const;
    // The topmost graphic at this place that can be touched; null when there is none.
    Graphic* FindGraphic(Vector2 screen_position) const;
    // The point of the canvas that is seen at this place of the screen.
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
    // The next canvas above this one in the tree; null for the outermost.
    const Canvas* Outer() const;
    // The outermost canvas above this one, or this one itself.
    const Canvas& Root() const;
    float scale_factor_ = 1;
};

// Decides how many canvas units the screen has.
class CanvasScaler final : public scene::Component {
public:
    Vector2 reference_resolution{1080, 1920};
    ScreenMatchMode match_mode = ScreenMatchMode::Expand;
    // For `MatchWidthOrHeight`: 0 keeps the width of the reference resolution, 1 its height.
    float match = 0;
    // How many canvas units one world unit of a sprite becomes.
    float reference_pixels_per_unit = 100;

    float ScaleFactor(Vector2 screen) const;

    static void Describe(auto& type) {
        type.Field("reference_resolution", &CanvasScaler::reference_resolution);
        type.Field("match_mode", &CanvasScaler::match_mode);
        type.Field("match", &CanvasScaler::match);
        type.Field("reference_pixels_per_unit", &CanvasScaler::reference_pixels_per_unit);
    }
};

// The `reference_pixels_per_unit` of the canvas to which the object belongs.
float PixelsPerUnit(const scene::SceneObject& object);

// Its canvas can be touched only while this component is enabled.
struct GraphicRaycaster final : scene::Component {};

// Fades its object and everything below it, and decides whether they can be touched.
class CanvasGroup final : public scene::Component {
public:
    float alpha = 1;
    // When false, touches go through to whatever lies behind.
    bool blocks_rays = true;
    // Whether the settings of groups above this one do not apply here.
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

    // This mask, within the mask around it. Null when the object has no graphic.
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
