#pragma once

#include <string>

namespace game_analytics::ab_tests {

class IAbTestsManager {
public:
    virtual ~IAbTestsManager() = default;

    // Empty when the player takes no part in the test.
    virtual std::string GetTestGroup(std::string_view test_id) const = 0;
    // The config that this player gets in its place; the same one outside of all tests, and before they have begun.
    virtual std::string GetConfigOverride(std::string_view config_id) const = 0;
};

} // namespace game_analytics::ab_tests
