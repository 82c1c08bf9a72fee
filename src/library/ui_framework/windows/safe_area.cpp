/*
 * Tracks the screen's safe area and raises `Updated` only when it really differs from the last
 * known one. The component turns such an area into anchors.
 */
#include "library/ui_framework/windows/safe_area.h"

#include "engine/graphics/screen.h"
#include "engine/ui/rect_transform.h"

namespace ui_framework::windows {

using engine::graphics::Screen;

void CanvasSafeAreaHelper::Initialize() {
    screen_changes_ = world_.Part<Screen>().Changed.Subscribe([this] { Check(); });
    Check();
}

void CanvasSafeAreaHelper::Check() {
    const engine::Rectangle area = world_.Part<Screen>().SafeArea();
    if (area == safe_area_) return;
    safe_area_ = area;
    Updated.Raise(area);
}

void SafeAreaHelperComponent::ApplySafeArea(const engine::Rectangle& area) {
    // Anchors are fractions of the parent: on a 2000 x 1000 screen, an area from x = 100 to 1900
    // over the full height gives (0.05, 0) and (0.95, 1).
    const engine::Vector2 screen = GetWorld().Part<Screen>().Size();
    GetObject().GetOrAdd<engine::ui::RectTransform>().SetAnchors({area.x / screen.x, area.y / screen.y},
                                                                 {area.Right() / screen.x, area.Top() / screen.y});
}

} // namespace ui_framework::windows
