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

    // Raised when the player has been drawn into a group of a test.
    engine::Event<const AbTestStartedParams&> AbTestStarted;
    // The id of the player's group; empty when the player takes no part in the test.
    virtual std::string GetTestGroup(std::string_view test_id) const = 0;
    // The id of the config to read instead of `config_id`. It is `config_id` itself unless one of the player's groups
    // replaces that config.
    virtual std::string GetConfigOverride(std::string_view config_id) const = 0;
};

} // namespace game_analytics::ab_tests
