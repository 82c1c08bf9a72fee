/*
 * Fits canvases to the screen, draws their trees and finds the graphic under a point. Enabled
 * canvases enter a list kept for each world, and the draw events of the stage go through it. Only
 * an outermost canvas starts drawing; `DrawTree` then carries alpha, order, mask and clip down to
 * the nested ones. `FindBelow` walks the same tree the other way round, last children first, so
 * that what was drawn on top is hit first.
 */
#include "engine/ui/canvas.h"

#include "engine/graphics/screen.h"
#include "engine/scene/world.h"
#include "engine/ui/control.h"
#include "engine/ui/pointer.h"

namespace engine::ui {

using scene::SceneObject;

namespace {

// The handlers capture `this`, so the object must stay where it was built. `World::Part` sees to
// that by holding it through a pointer.
struct ActiveCanvases {
    explicit ActiveCanvases(scene::World& world);
    std::vector<Canvas*> all;
    Subscription camera_draws, overlay_draws;
};

ActiveCanvases::ActiveCanvases(scene::World& world) {
    auto& stage = world.Part<graphics::Stage>();
    camera_draws = stage.CameraDraws.Subscribe([this](const graphics::Camera& camera, graphics::DrawList& list) {
        for (Canvas* const canvas : all)
            if (canvas->IsSeenBy(camera)) canvas->Draw(list, camera.Distance(canvas->GetObject().Position()));
    });
    overlay_draws = stage.OverlayDraws.Subscribe([this](graphics::DrawList& list) {
        for (Canvas* const canvas : all)
            if (canvas->IsOverlay()) canvas->Draw(list, canvas->plane_distance);
    });
}

// `around` is a copy for each object: what is changed here reaches the children but not the
// siblings.
void DrawTree(const SceneObject& object, graphics::DrawList& list, Surroundings around) {
    // Alphas multiply: a group of 0.5 within a group of 0.5 draws at 0.25.
    if (const CanvasGroup* const group = object.GetActive<CanvasGroup>())
        around.alpha = group->ignores_parent_groups ? group->alpha : around.alpha * group->alpha;
    const Canvas* const canvas = object.Get<Canvas>();
    if (around.alpha <= 0 || (canvas && !canvas->IsEnabled())) return;
    // The distance stays that of the outermost canvas; only layer and order are the nested one's
    // own.
    if (canvas && canvas->overrides_sorting)
        around.order = {canvas->sorting_layer, canvas->sorting_order, around.order.distance};

    Mask* const mask = object.GetActive<Mask>();
    if (!mask || mask->shows_graphic)
        for (const auto& component : object.Components())
            if (Graphic* const graphic = scene::AsActive<Graphic>(*component)) graphic->Draw(list, around);
    if (object.Children().empty()) return;

    // Comes after the object's own graphics are drawn, so that the mask limits only what is below
    // it.
    if (mask) around.mask = mask->Apply(around.mask);
    if (const RectMask* const cut = object.GetActive<RectMask>())
        around.clip = around.clip ? around.clip->Common(cut->WorldRectangle()) : cut->WorldRectangle();
    for (const SceneObject* const child : object.Children())
        if (child->IsActive()) DrawTree(*child, list, around);
}

// Children lie over their parent, later ones over earlier ones.
Graphic* FindBelow(const SceneObject& object, Vector3 point, bool is_passable) {
    if (!object.IsActive() || object.ToWorld().IsFlat()) return nullptr;
    // A group that does not block makes everything below it passable, until a deeper group both
    // blocks and ignores its parents.
    if (const CanvasGroup* const group = object.GetActive<CanvasGroup>())
        is_passable = !group->blocks_rays || (is_passable && !group->ignores_parent_groups);
    const RectTransform* const rect = object.Get<RectTransform>();
    const bool is_cut = object.GetActive<RectMask>() || object.GetActive<Mask>();
    // A point outside the cut rules out the children only; the object's own graphics are still
    // tested further down. A `Mask` counts here with its whole rectangle, not with its shape.
    if (!is_cut || !rect || rect->Rect().Contains(rect->FromWorld(point)))
        for (std::size_t i = object.Children().size(); i-- > 0;) {
            const SceneObject& child = *object.Children()[i];
            const Canvas* const canvas = child.Get<Canvas>();
            // A canvas with its own sorting may lie elsewhere in the order, so it is left to its
            // own `FindGraphic`.
            if (canvas && (canvas->overrides_sorting || !canvas->IsEnabled())) continue;
            if (Graphic* const found = FindBelow(child, point, is_passable)) return found;
        }
    // Checked only after the children, since a group among them may block again.
    if (is_passable || !rect) return nullptr;
    for (const auto& component : object.Components()) {
        Graphic* const graphic = scene::AsActive<Graphic>(*component);
        if (graphic && graphic->takes_rays && graphic->IsHit(rect->FromWorld(point))) return graphic;
    }
    return nullptr;
}

} // namespace

// --- Canvas ---

void Canvas::OnEnable() {
    GetWorld().Part<ActiveCanvases>().all.push_back(this);
    // Asked for only so that it exists: a part is created on first use.
    GetWorld().Part<Pointer>();
    Fit();
}
void Canvas::OnDisable() { std::erase(GetWorld().Part<ActiveCanvases>().all, this); }

const Canvas* Canvas::Outer() const {
    const SceneObject* const above = GetObject().Parent();
    return above ? above->FindInParents<Canvas>() : nullptr;
}

const Canvas& Canvas::Root() const {
    const Canvas* const outer = Outer();
    return outer ? outer->Root() : *this;
}

bool Canvas::IsBehind(const Canvas& other) const {
    const auto place = [](const Canvas& canvas) {
        const Canvas& root = canvas.Root();
        // Layer and order come from the nearest canvas, going up, that overrides sorting, or else
        // from the outermost one.
        const Canvas* sorted = &canvas;
        while (!sorted->overrides_sorting && sorted->Outer()) sorted = sorted->Outer();
        // Compared from left to right: overlays come after camera canvases, then camera depth,
        // layer and order decide. The distance is negated so that the farther plane is behind: 100
        // and 50 become -100 and -50.
        return std::tuple(root.IsOverlay(), root.camera ? root.camera->depth : 0, sorted->sorting_layer,
                          sorted->sorting_order, -root.plane_distance);
    };
    return place(*this) < place(other);
}

// Without its camera it is shown all the same.
bool Canvas::IsOverlay() const {
    return render_mode == RenderMode::Overlay || (render_mode == RenderMode::Camera && !camera);
}

bool Canvas::IsSeenBy(const graphics::Camera& by) const {
    return !IsOverlay() && (render_mode == RenderMode::World || camera.Get() == &by) && by.Shows(GetObject().Layer());
}

void Canvas::Fit() {
    // Nested canvases and those in the world keep the rectangle they were given.
    if (render_mode == RenderMode::World || &Root() != this) return;
    SceneObject& object = GetObject();
    const Vector2 screen = GetWorld().Part<graphics::Screen>().Size();
    const CanvasScaler* const scaler = object.Get<CanvasScaler>();
    scale_factor_ = scaler && scaler->IsEnabled() ? scaler->ScaleFactor(screen) : 1;
    RectTransform& rect = object.GetOrAdd<RectTransform>();
    // With a screen of 540 x 960 and a factor of 0.5, the rectangle becomes 1080 x 1920 units.
    if (rect.Size() != screen / scale_factor_) rect.SetSize(screen / scale_factor_);

    const Vector3 middle = ToWorld(screen / 2), top = ToWorld({screen.x / 2, screen.y});
    // From the middle to the top is half the visible height, so twice that over the height in
    // units gives the world size of one unit. For an overlay 960 pixels and 1920 units high: 2 *
    // 480 / 1920 = 0.5.
    const float scale = 2 * (top - middle).Length() / rect.Size().y;
    object.SetPosition(middle);
    // `camera` is set here: a canvas in `Camera` mode without one counts as an overlay, and
    // `World` mode has returned above.
    object.SetLocalRotation(IsOverlay() ? Rotation() : camera->GetObject().WorldRotation());
    object.SetLocalScale({scale, scale, scale});
}

Vector3 Canvas::ToWorld(Vector2 screen_position) const {
    const Canvas& root = Root();
    if (root.IsOverlay()) return screen_position;
    // A canvas in the world may have no camera of its own and is then seen through the main one.
    const graphics::Camera* const by =
        root.camera ? root.camera.Get() : GetWorld().Part<graphics::Stage>().MainCamera();
    if (!by) return screen_position;
    const bool is_before_camera = root.render_mode == RenderMode::Camera;
    return by->ScreenToWorld(
        Vector3(screen_position, is_before_camera ? root.plane_distance : by->Distance(root.GetObject().Position())));
}

void Canvas::Draw(graphics::DrawList& list, float distance) {
    // A nested canvas draws nothing here, because the outermost one reaches it through `DrawTree`;
    // otherwise it would appear twice.
    if (&Root() == this) DrawTree(GetObject(), list, {.order = {sorting_layer, sorting_order, distance}});
}

Graphic* Canvas::FindGraphic(Vector2 screen_position) const {
    // A disabled canvas hides all below it, so nothing there may be touched either.
    for (const Canvas* outer = Outer(); outer; outer = outer->Outer())
        if (!outer->IsEnabled()) return nullptr;
    return GetObject().GetActive<GraphicRaycaster>() ? FindBelow(GetObject(), ToWorld(screen_position), false)
                                                     : nullptr;
}

std::span<Canvas* const> Canvas::Active(scene::World& world) { return world.Part<ActiveCanvases>().all; }

float CanvasScaler::ScaleFactor(Vector2 screen) const {
    const Vector2 ratio{screen.x / reference_resolution.x, screen.y / reference_resolution.y};
    switch (match_mode) {
        case ScreenMatchMode::Expand:
            // The smaller ratio lets the whole reference area fit: 1080 x 2340 against 1080 x 1920
            // gives min(1, 1.22) = 1, with height to spare.
            return std::min(ratio.x, ratio.y);
        case ScreenMatchMode::Shrink:
            return std::max(ratio.x, ratio.y);
        default:
            // Blends in logarithms so that halving and doubling cancel out: ratios of 0.5 and 2
            // with a match of 0.5 give 1, where a plain average would give 1.25.
            return std::exp2(std::lerp(std::log2(ratio.x), std::log2(ratio.y), match));
    }
}

float PixelsPerUnit(const SceneObject& object) {
    const CanvasScaler* const scaler = object.FindInParents<CanvasScaler>();
    return scaler ? scaler->reference_pixels_per_unit : 100;
}

// --- groups and masks ---

void CanvasGroup::SetInteractable(bool is_interactable) {
    // The controls are refreshed only if the value really changed.
    if (std::exchange(is_interactable_, is_interactable) != is_interactable) RefreshControls();
}

void CanvasGroup::RefreshControls() {
    for (Control* const control : GetObject().FindAll<Control>()) control->Refresh();
}

// The result points into this component and to the graphic's shape, so both must outlive its use,
// and the next call overwrites it. Without an active graphic the surrounding mask applies
// unchanged.
const graphics::Mask* Mask::Apply(const graphics::Mask* around) {
    Graphic* const graphic = GetObject().GetActive<Graphic>();
    if (!graphic) return around;
    mask_.shapes.resize(1);
    mask_.shapes[0] = {&graphic->Shape(), GetObject().ToWorld(), graphic->MainTexture()};
    mask_.within = around;
    return &mask_;
}

Rectangle RectMask::WorldRectangle() const {
    const auto corners = GetObject().GetOrAdd<RectTransform>().WorldCorners();
    // Position and size come from two opposite corners alone, which is why a turned rectangle
    // would give a wrong area.
    return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
}

} // namespace engine::ui
