// The scenario "Bubble" shows a speech bubble at a point of the screen, until the player taps anywhere.
#pragma once

#include <optional>

#include "engine/base/enumeration.h"
#include "engine/scene/scene_object.h"

namespace feature_windows {

// The half of the screen in which the point counts as lying. The bubble opens towards the other half.
NAMED_ENUM(BubbleWindowVerticalOrientationType, std::int32_t, Undefined, Top, Bottom)

struct BubbleWindowScenarioModel {
    // In the world of the UI camera.
    engine::Vector2 bubble_position;
    BubbleWindowVerticalOrientationType bubble_vertical_orientation = BubbleWindowVerticalOrientationType::Undefined;
    // A finished text, and the chest whose possible rewards are shown. Either may be empty.
    std::string description, chest_id;
    // False makes a point of the upper half count as one of the lower.
    std::optional<bool> is_top;
};

} // namespace feature_windows
