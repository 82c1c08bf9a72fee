// Fits the board and the window to each other, which are drawn by different cameras: the board by the location camera,
// and the window by the UI camera.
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

// A collider as large as the top or the bottom panel, which keeps touches on the panel from the cells of the board
// below it.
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

// The rectangle that a board with up to `cells_count` columns fills on a phone, or on a tablet.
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

// Sets the size and the place of the board when the window opens. A board that fits on the screen shrinks when the
// banner appears; a larger one, which the player drags, does not.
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
    // The smallest rectangle in `rects_` with room for that many columns, or the default one.
    const engine::ui::RectTransform& ChooseRect(int columns) const;
    engine::Rectangle OnScreen(const engine::ui::RectTransform& rect) const;
    void FollowBanner();
    // Fits the board into the room that is left when the banner takes so much height from it, in canvas units.
    void SizeBoard(float given_to_banner);

    float tablet_aspect_ratio_threshold_ = 1.7f;
    std::vector<SudokuScreenAdaptationComponentRectsModel> rects_;
    Ref<engine::ui::RectTransform> default_rect_, room_, banner_;
    // The backgrounds of the panels, under which a board that is dragged disappears. Hidden when the board fits on the
    // screen.
    std::vector<Ref<SceneObject>> shelves_;
    bool is_board_whole_ = false; // whether the board fits on the screen while there is no banner
    float given_to_banner_ = 0;
};

} // namespace screens::puzzle
