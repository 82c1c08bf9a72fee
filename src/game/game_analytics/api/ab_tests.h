// A/B tests draw the player into groups, and a group may get other configs than everybody else.
#pragma once

#include <string>

#include "engine/base/event.h"

namespace game_analytics::ab_tests {

struct AbTestStartedParams {
    std::string test_id, group_id;
};

class IAbTestsManager {
public:
    virtual ~IAbTestsManager() = default;

    // The player was drawn into a group.
    engine::Event<const AbTestStartedParams&> AbTestStarted;
    // Empty when the player takes no part in the test.
    virtual std::string GetTestGroup(std::string_view test_id) const = 0;
    // The config that this player gets in its place; the same one outside of all tests, and before they have begun.
    virtual std::string GetConfigOverride(std::string_view config_id) const = 0;
};

} // namespace game_analytics::ab_tests
