/*
 * Turns the screen's size and the content's area into the height that the camera shows. The view
 * asks its strategy for that size and writes it to the camera. This happens only in `Initialize`
 * and `UpdateSize`, so a changed screen needs another call, and `Initialize` must come first to
 * set the strategy.
 */
#include "game/render/api/location_camera.h"

#include "engine/graphics/screen.h"

namespace render {

static constexpr float pixels_per_unit = 100;
static constexpr int cell_size = 264; // in pixels

// Nine columns on a screen of 1080 by 1920 are 2376 pixels wide, which gives 2376 * 1920 / 1080 /
// 2 / 100 = 21.12. `width` must not be zero.
static float SizeForColumns(int columns, Vector2 screen, float width) {
    return float(columns * cell_size * int(screen.y)) / width * 0.5f / pixels_per_unit;
}

float LocationCameraSizeSudokuGameStrategy::GetSize(Vector2 screen, Vector2 area) const {
    constexpr int most_columns = 9;
    return SizeForColumns(std::min(columns_count_, most_columns), screen, area.x);
}

float LocationCameraSizeTabSudokuGameStrategy::GetSize(Vector2 screen, Vector2 area) const {
    // The smaller side is used, so that a square board also fits when the area is wider than high.
    return SizeForColumns(columns_count_, screen, std::min(area.x, area.y));
}

float LocationCameraSizeSagaMapStrategy::GetSize(Vector2, Vector2) const {
    constexpr float height = 1920;
    return height * 0.5f / pixels_per_unit;
}

void LocationCameraView::Initialize(std::unique_ptr<ILocationCameraSizeStrategy> strategy) {
    strategy_ = std::move(strategy);
    // Takes the whole screen as the area until `UpdateSize` is called with a smaller one.
    UpdateSize(GetWorld().Part<engine::graphics::Screen>().Size());
}

void LocationCameraView::UpdateSize(Vector2 area) {
    const Vector2 screen = GetWorld().Part<engine::graphics::Screen>().Size();
    Camera().orthographic_size = strategy_->GetSize(screen, area);
}

float LocationCameraView::SafeAreaOffset() const {
    const auto& screen = GetWorld().Part<engine::graphics::Screen>();
    // Counts what is cut off at the top and bottom together: 1920 pixels with 1820 usable give 1
    // unit.
    return (screen.Size().y - screen.SafeArea().height) / pixels_per_unit;
}

Vector3 LocationCameraView::ScreenToWorldPoint(Vector3 screen_point) const {
    return Camera().ScreenToWorld(screen_point);
}

} // namespace render
