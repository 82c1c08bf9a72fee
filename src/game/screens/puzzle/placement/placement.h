// The board lies in the world of the location camera and the window in that of the UI. These fit one to the other.
#pragma once

#include "engine/input/colliders.h"
#include "engine/ui/rect_transform.h"
#include "game/screens/puzzle/level.h"

namespace screens::puzzle {

struct PlacementViewModel final : IViewModelMarkup {
    PlacementViewModel(LevelPointer level, HeldValue<bool> banner_is_visible)
        : level(std::move(level)), banner_is_visible(std::move(banner_is_visible)) {}

    const LevelPointer level;
    const HeldValue<bool> banner_is_visible;
};

// Keeps touches on a panel, the top or the bottom one, from the cells that were dragged under it.
class GameWindowTopPanelColliderView final : public BaseSpecificUiElementView<PlacementViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("collider_2d", &GameWindowTopPanelColliderView::collider_);
        type.Field("rect_transform", &GameWindowTopPanelColliderView::rect_transform_);
    }

private:
    void OnStartActive() override;
    void OnStopActive() override { following_ = {}; }
    engine::Routine Follow();
    void UpdateColliderSize();

    Ref<engine::input::BoxCollider> collider_;
    Ref<engine::ui::RectTransform> rect_transform_;
    engine::Routine following_;
};

// How large a board of up to so many columns is drawn. On phones nine columns at most fill the rectangle.
struct SudokuScreenAdaptationComponentRectsModel {
    Ref<engine::ui::RectTransform> rect;
    int cells_count = 0;
    bool is_tablet = false;

    static void Describe(auto& type) {
        type.Field("rect", &SudokuScreenAdaptationComponentRectsModel::rect);
        type.Field("cells_count", &SudokuScreenAdaptationComponentRectsModel::cells_count);
        type.Field("is_tablet", &SudokuScreenAdaptationComponentRectsModel::is_tablet);
    }
};

// Gives the board its size and its room when the window opens. A board that is seen whole shrinks for the banner.
class SudokuScreenAdaptationComponentView final : public BaseSpecificUiElementView<PlacementViewModel> {
    using Self = SudokuScreenAdaptationComponentView;

public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("tablet_aspect_ratio_threshold", &Self::tablet_aspect_ratio_threshold_);
        type.Field("rects", &Self::rects_);
        type.Field("default_rect", &Self::default_rect_);
        type.Field("room", &Self::room_);
        type.Field("banner", &Self::banner_);
        type.Field("shelves", &Self::shelves_);
    }

private:
    void OnStartActive() override;
    bool IsTablet() const;
    // The one for the fewest columns that are enough; of equal ones the first.
    const engine::ui::RectTransform& ChooseRect(int columns) const;
    engine::Rectangle OnScreen(const engine::ui::RectTransform& rect) const;
    void FollowBanner();
    // In a room that has lost so much of its height at the bottom, in units of the canvas.
    void SizeBoard(float given_to_banner);

    float tablet_aspect_ratio_threshold_ = 1.7f;
    std::vector<SudokuScreenAdaptationComponentRectsModel> rects_;
    Ref<engine::ui::RectTransform> default_rect_, room_, banner_;
    // A board that is dragged slides under these.
    std::vector<Ref<SceneObject>> shelves_;
    bool is_board_whole_ = false; // without a banner
    float given_to_banner_ = 0;
};

} // namespace screens::puzzle
