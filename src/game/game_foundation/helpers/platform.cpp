/*
 * Tells tablets from phones by diagonal and shape: 1536 by 2048 pixels at density 320 is 8 inches
 * with ratio 1.33, a tablet.
 */
#include "game/game_foundation/helpers/platform.h"

namespace game_foundation::helpers {

DeviceType GetDeviceType(const engine::graphics::Screen& screen) {
    const engine::Vector2 size = screen.Size();
    const float inches = size.Length() / screen.Density();
    const float ratio = std::max(size.x, size.y) / std::min(size.x, size.y);
    return inches > 6.5f && ratio < 2 ? DeviceType::Tablet : DeviceType::Phone;
}

} // namespace game_foundation::helpers
