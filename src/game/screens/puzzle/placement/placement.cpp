#include "game/screens/puzzle/placement/placement.h"

#include "engine/graphics/screen.h"
#include "engine/ui/canvas.h"
#include "game/render/api/location_camera.h"
#include "game/render/api/render_manager.h"
#include "game/screens/puzzle/placement/between_cameras.h"
#include "library/ui_framework/windows/safe_area.h"

namespace screens::puzzle {

using engine::Rectangle;
using engine::Vector2;
using engine::ui::RectTransform;

// --- the panels ---

void GameWindowTopPanelColliderView::OnStartActive() {
    collider_->SetEnabled(false); // it lies where the last board needed it
    following_ = Follow();
    following_.Start();
    subscriptions += ViewModel().banner_is_visible->ModelChanged.Subscribe([this] { UpdateColliderSize(); });
}

engine::Routine GameWindowTopPanelColliderView::Follow() {
    while (true) {
        co_await engine::Seconds(0.5f);
        UpdateColliderSize();
    }
}

void GameWindowTopPanelColliderView::UpdateColliderSize() {
    constexpr float in_front = -1, extra_height = 0.5f;
    auto& cameras = Infrastructure().game_render_manager;
    const Rectangle panel = SeenBy(cameras.LocationCamera(), cameras.UiCamera(), InWorld(*rect_transform_));
    collider_->GetObject().SetPosition({panel.Centre(), in_front});
    collider_->size = Vector2{panel.width, panel.height + extra_height} * OwnUnitsPerWorldUnit(collider_->GetObject());
    collider_->SetEnabled(true);
}

// --- the board ---

void SudokuScreenAdaptationComponentView::OnStartActive() {
    // A window that has just opened is not laid out yet.
    RelatedCanvas()->Fit();
    if (auto* const safe = GetObject().FindInParents<ui_framework::windows::SafeAreaHelperComponent>())
        safe->ApplySafeArea(GetWorld().Part<engine::graphics::Screen>().SafeArea());

    SizeBoard(0);
    is_board_whole_ = !ViewModel().level->Board().IsDragged();
    for (const auto& shelf : shelves_) shelf->SetActive(!is_board_whole_);
    FollowBanner();
    subscriptions += ViewModel().banner_is_visible->ModelChanged.Subscribe(this, &Self::FollowBanner);
}

void SudokuScreenAdaptationComponentView::FollowBanner() {
    // A board that is dragged anyway keeps its size and its place.
    if (is_board_whole_) SizeBoard(ViewModel().banner_is_visible->Value() ? banner_->Size().y : 0);
}

void SudokuScreenAdaptationComponentView::SizeBoard(float given_to_banner) {
    const float lost = given_to_banner - std::exchange(given_to_banner_, given_to_banner);
    room_->SetSizeDelta(room_->SizeDelta() - Vector2{0, lost});
    room_->SetAnchoredPosition(room_->AnchoredPosition() + Vector2{0, lost / 2});

    auto& board = ViewModel().level->Board();
    const Rectangle chosen = OnScreen(ChooseRect(board.ColumnsCount()));
    // Boards are square, and a notch or the banner may leave less height than width.
    const float side = std::min(chosen.width, chosen.height);
    auto& camera = Infrastructure().game_render_manager.LocationCamera();
    camera.GetObject().Get<render::LocationCameraView>()->UpdateSize({side, side});
    board.SetRoom(OnScreen(*room_), given_to_banner > 0 ? 0 : OnScreen(*banner_).height);
}

bool SudokuScreenAdaptationComponentView::IsTablet() const {
    const Vector2 screen = GetWorld().Part<engine::graphics::Screen>().Size();
    return std::max(screen.x, screen.y) / std::min(screen.x, screen.y) <= tablet_aspect_ratio_threshold_;
}

const RectTransform& SudokuScreenAdaptationComponentView::ChooseRect(int columns) const {
    const SudokuScreenAdaptationComponentRectsModel* chosen = nullptr;
    for (const auto& candidate : rects_) {
        const bool fits = candidate.is_tablet == IsTablet() && candidate.cells_count >= columns;
        if (fits && (!chosen || candidate.cells_count < chosen->cells_count)) chosen = &candidate;
    }
    return chosen ? *chosen->rect : *default_rect_;
}

Rectangle SudokuScreenAdaptationComponentView::OnScreen(const RectTransform& rect) const {
    const auto& camera = Infrastructure().game_render_manager.UiCamera();
    const auto corners = rect.WorldCorners();
    const Vector2 low = camera.WorldToScreen(corners[0]).XY(), high = camera.WorldToScreen(corners[2]).XY();
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

} // namespace screens::puzzle
