/*
 * Makes the holes in a step's blackout in two ways. For hard holes, each mask view lays its
 * rectangle over its target and gives an outline in world coordinates, and the blackout above it
 * builds a mesh of what lies between the outlines. A mask view whose target has moved marks that
 * mesh as changed, so that the next filling reads the new outline. For soft holes, a holder picks
 * a prepared view by the number of holes, and that view writes their places and sizes into its own
 * copy of a material, once, when it is initialized.
 */
#include "game/tutorial/views/masks.h"

#include <numbers>

#include "engine/graphics/screen.h"

namespace tutorial::views {

using engine::graphics::Mesh;

// --- hard ---

void MaskElementView::OnInitialize() {
    PlaceUnder(ViewModel().parent);
    UpdateView();
}

void MaskElementView::LateUpdate(float) {
    const auto& target = ViewModel().mask.element;
    if (target && RectPlace::Of(*target) != target_place_) UpdateView();
}

void MaskElementView::UpdateView() {
    const auto& [target, config] = ViewModel().mask;
    // Two values on purpose: target_place_ keeps the target's place as it is, for LateUpdate to
    // compare, while square is resized below. If the resized one were kept, the comparison would
    // fail on each frame and the mesh would be built again each time.
    RectPlace square = target_place_ = RectPlace::Of(*target);
    square.size = square.size * config.size_multiplier;
    if (config.use_custom_pivot) square.pivot = config.custom_pivot;
    Shaped(square).ApplyTo(RectOf(*this));
    if (auto* const blackout = GetObject().FindInParents<HardMaskBlackout>()) blackout->MarkMeshChanged();
}

std::vector<Vector3> MaskElementView::Outline() const {
    constexpr int steps_in_a_corner = 8;
    const RectTransform& own = RectOf(*this);
    // Arcs must not overlap: on a hole of 100 by 40 a radius of 30 is cut to 20.
    const float radius = std::min({corner_radius_, own.Size().x / 2, own.Size().y / 2});
    // How far the arcs' centres lie from the middle: {30, 0} for 100 by 40 with a radius of 20.
    const Vector2 reach = own.Size() / 2 - Vector2(radius, radius);
    constexpr Vector2 corners[]{{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};

    std::vector<Vector3> outline;
    for (int corner = 0; corner < 4; ++corner) {
        // Both ends of an arc are included, which gives 9 points a corner and 36 in all. The
        // straight sides come from joining the end of one arc to the start of the next.
        for (int step = 0; step <= steps_in_a_corner; ++step) {
            // Counts in quarter turns, in the order of corners: corner 1 at step 4 is 1.5
            // quarters, or 135 degrees, towards the upper left.
            const float angle = (float(corner) + float(step) / steps_in_a_corner) * std::numbers::pi_v<float> / 2;
            const Vector2 on_arc = Vector2(std::cos(angle), std::sin(angle)) * radius;
            outline.push_back(own.ToWorld(own.Rect().Centre() + reach * corners[corner] + on_arc));
        }
    }
    return outline;
}

RectPlace CircleMaskElementView::Shaped(RectPlace square) const {
    // A target of 100 by 40 gives a side of 100, so the circle is as wide as its longer side.
    const float side = std::max(square.size.x, square.size.y);
    return {square.position, {side, side}, square.pivot};
}

namespace {

// Where a line crosses the lower and the upper edge of a level strip.
struct Crossing {
    float low, high;
    float Middle() const { return (low + high) / 2; }
};
struct HoleInStrip {
    Crossing left, right;
};

// No corner of the hole, which is convex, lies inside the strip.
std::optional<HoleInStrip> CutStrip(const std::vector<Vector2>& hole, float low, float high) {
    std::vector<Crossing> edges;
    for (std::size_t corner = 0; corner < hole.size(); ++corner) {
        const Vector2 from = hole[corner], to = hole[(corner + 1) % hole.size()];
        // Keeps only edges that span the whole strip. As high is above low, level edges drop out
        // here and the division below is never by zero. An edge from (0, 0) to (10, 20) crosses
        // the strip from 5 to 10 at 2.5 and 5.
        if (std::min(from.y, to.y) > low || std::max(from.y, to.y) < high) continue;
        const auto at = [&](float y) { return std::lerp(from.x, to.x, (y - from.y) / (to.y - from.y)); };
        edges.push_back({at(low), at(high)});
    }
    if (edges.empty()) return std::nullopt;
    // Compared by the middle, because the two sides may meet in a corner on the strip's edge and
    // be equal there.
    const auto [left, right] = std::ranges::minmax(edges, {}, &Crossing::Middle);
    return HoleInStrip{left, right};
}

void AddTrapezoid(Mesh& mesh, Crossing left, Crossing right, float low, float high) {
    if (right.Middle() <= left.Middle()) return;
    const auto first = std::uint32_t(mesh.positions.size());
    mesh.positions.insert(mesh.positions.end(),
                          {{left.low, low, 0}, {left.high, high, 0}, {right.high, high, 0}, {right.low, low, 0}});
    mesh.indices.insert(mesh.indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

} // namespace

// Strip by strip, from one corner's height to the next, it fills what lies between the holes.
void HardMaskBlackout::FillMesh(Mesh& mesh) {
    const engine::Rectangle area = Rect().Rect();
    std::vector<std::vector<Vector2>> holes;
    std::vector<float> heights{area.y, area.Top()};
    for (const MaskElementView* const mask : GetObject().FindAll<MaskElementView>()) {
        auto& hole = holes.emplace_back();
        for (const Vector3 corner : mask->Outline()) {
            hole.push_back(Rect().FromWorld(corner));
            // Only the height is clamped, so that no strip leaves the area; the outline keeps its
            // true shape for the crossings.
            heights.push_back(std::clamp(hole.back().y, area.y, area.Top()));
        }
    }
    std::ranges::sort(heights);
    // Needs the sorting above. An equal pair left in would make a strip without height.
    heights.erase(std::unique(heights.begin(), heights.end()), heights.end());

    for (std::size_t strip = 1; strip < heights.size(); ++strip) {
        const float low = heights[strip - 1], high = heights[strip];
        std::vector<HoleInStrip> cuts;
        for (const auto& hole : holes)
            if (const auto cut = CutStrip(hole, low, high)) cuts.push_back(*cut);
        std::ranges::sort(cuts, {}, [](const HoleInStrip& cut) { return cut.left.Middle(); });
        Crossing dark_from{area.x, area.x};
        for (const HoleInStrip& cut : cuts) {
            AddTrapezoid(mesh, dark_from, cut.left, low, high);
            // Moves only to the right, for holes that overlap. With holes from 10 to 50 and from
            // 20 to 30, the dark goes on from 50 and not from 30.
            if (cut.right.Middle() > dark_from.Middle()) dark_from = cut.right;
        }
        AddTrapezoid(mesh, dark_from, {area.Right(), area.Right()}, low, high);
    }
}

std::shared_ptr<const engine::graphics::Material> HardMaskBlackout::RenderingMaterial() {
    return engine::graphics::Material::Plain();
}

// --- soft ---

void TutorialGraphSoftMaskView::OnInitialize() {
    const auto& [camera, masks] = ViewModel();
    // The template's material is shared.
    const auto material = renderer_->Material()->Copy();
    engine::graphics::Values& values = material->values;
    const Vector2 screen = GetWorld().Part<engine::graphics::Screen>().Size();
    values.Set("_Screen", engine::Vector4{screen.x, screen.y, 0, 0});

    // Unused slots are written as well, so that no place from the template's material remains:
    // with a maximum of 4 and 2 masks, slots 2 and 3 go to {-200, 0}.
    for (int hole = 0; hole < std::max(masks_max_count_, int(masks.size())); ++hole) {
        Vector2 place{-200, 0};
        if (hole < std::ssize(masks)) {
            const TutorialMaskData& mask = masks[hole];
            UpdateHoleSize(values, mask);
            place = camera->WorldToScreen(mask.element->GetObject().Position()).XY();
            values.Set(std::string_view("_IsCircle" + engine::ToText(hole)),
                       float(mask.config.mask_type == MaskElementShape::Circle));
        }
        values.Set(std::string_view("_Vec" + engine::ToText(hole)), engine::Vector4{place.x, place.y, 0, 0});
    }
    renderer_->SetMaterial(material);
}

void TutorialGraphSoftMaskView::UpdateHoleSize(engine::graphics::Values& values, const TutorialMaskData& mask) const {
    using enum RectTransformCornerTypes;
    const auto on_screen = [&](RectTransformCornerTypes corner) {
        return ViewModel()
            .ui_camera->WorldToScreen(window_layer::placement::GetWorldCorner(*mask.element, corner))
            .XY();
    };
    const float screen_width = GetWorld().Part<engine::graphics::Screen>().Size().x;
    // An element 270 wide on a screen of 1080 gives 0.25 * 50 = 12.5.
    const float size =
        (on_screen(CenterRight) - on_screen(CenterLeft)).Length() / screen_width * HoleEqualScreenWidthSize;

    const MaskElementShape shape = mask.config.mask_type;
    if (shape == MaskElementShape::Undefined)
        throw engine::ArgumentError("invalid mask shape: " + engine::ToText(shape));
    if (shape == MaskElementShape::Circle) {
        values.Set("_circleAlphaMin", size * circle_hole_min_alpha_factor_);
        values.Set("_circleAlphaMax", size * circle_hole_max_alpha_factor_);
    } else {
        values.Set("_squareAlphaMin", size * square_hole_min_alpha_factor_);
        values.Set("_squareAlphaMax", size * square_hole_max_alpha_factor_);
    }
}

void TutorialGraphSoftMaskHolderView::OnInitialize() {
    TutorialGraphSoftMaskView& view = GetMaskView(int(ViewModel().masks_data.size()));
    view.GetObject().SetActive(true);
    AddNestedElementView(view, ViewModel());
}

void TutorialGraphSoftMaskHolderView::Clear() {
    TutorialGraphViewElement::Clear();
    // Switches off all the views, as the one that was shown is not remembered.
    for (const SoftMaskViewData& data : soft_masks_view_data_) data.mask_view->GetObject().SetActive(false);
}

TutorialGraphSoftMaskView& TutorialGraphSoftMaskHolderView::GetMaskView(int masks_count) const {
    const auto& all = soft_masks_view_data_;
    auto found = std::ranges::find(all, masks_count, &SoftMaskViewData::masks_count);
    // Takes the first in the list's order, not the closest: for 1 hole, views for 4 and 2 in that
    // order give the one for 4. Ascending order gives the tightest fit.
    if (found == all.end())
        found =
            std::ranges::find_if(all, [&](const SoftMaskViewData& data) { return data.masks_count >= masks_count; });
    if (found == all.end()) throw engine::ArgumentError("Invalid masks count: " + engine::ToText(masks_count));
    return *found->mask_view;
}

} // namespace tutorial::views
