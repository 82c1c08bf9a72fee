/*
 * Numbers sorting layers by their place in a fixed list, so "Default" is 0 and the order of the
 * names decides which lies on top.
 */
#include "engine/graphics/resources/draw_list.h"

#include "engine/base/log.h"

namespace engine::graphics {

int SortingLayerByName(std::string_view name) {
    static constexpr std::string_view layers[] = {"Default", "Tutorial"};
    const auto* const found = std::ranges::find(layers, name);
    if (found != std::end(layers)) return int(found - layers);
    LogWarning("graphics.DrawList", "there is no sorting layer " + std::string(name));
    return -1;
}

} // namespace engine::graphics
