/*
 * Assigns the player to test groups and answers which group or replacement config applies.
 * `Initialize` must come before `ValidateTests`, which otherwise does nothing. Assignments live in
 * the saved `player_`, while the overrides are looked up in the config at each question, so a
 * changed config takes effect without a new draw.
 */
#include "game/game_analytics/ab_tests/ab_tests_manager.h"

#include "game/game_foundation/logger/project_logger.h"

namespace game_analytics::ab_tests {

using game_foundation::logger::ProjectLogger;

void AbTestsManager::ValidateTests() {
    if (!config_) return;
    bool has_changed = false;
    // `|=` does not short-circuit, so later tests are still handled after the first change.
    for (const AbTestDataModel& test : config_->tests) has_changed |= test.is_enabled ? Enter(test) : Leave(test);
    // Raised once after the loop, however many tests changed.
    if (has_changed) MementoChanged.Raise(*this);
}

bool AbTestsManager::Leave(const AbTestDataModel& test) {
    if (!player_.GetTest(test.id)) return false;
    player_.RemoveTest(test.id);
    ProjectLogger::Log("[AB TESTS] Disable ab test with id " + test.id);
    return true;
}

bool AbTestsManager::Enter(const AbTestDataModel& test) {
    // An existing group is kept even if the shares in the config have changed since.
    if (player_.GetTest(test.id) || (test.only_for_new_users && !IsNewUser())) return false;
    const AbTestGroupDataModel* const group = Draw(test);
    if (!group) return false;
    // Stored before the event is raised, so a listener that asks for the group already gets it.
    player_.AddTest({.test_id = test.id, .group_id = group->id});
    ProjectLogger::Log("[AB TESTS] Enable ab test " + test.id + " with group " + group->id);
    // An exception of a listener must not keep the new group from being saved.
    AbTestStarted.RaiseToEach({test.id, group->id});
    return true;
}

const AbTestGroupDataModel* AbTestsManager::Draw(const AbTestDataModel& test) {
    const int lot = random_->GetRange(0, 100);
    // Sums the shares into consecutive ranges. With shares of 30 and 50, a lot of 29 falls to the
    // first group, 30 to 79 to the second, and 80 to none. The sum is 64 bits wide so that adding
    // 32-bit shares does not overflow.
    std::int64_t covered = 0;
    for (const AbTestGroupDataModel& group : test.groups) {
        covered += group.distribution_percent;
        if (lot < covered) return &group;
    }
    return nullptr;
}

std::string AbTestsManager::GetTestGroup(std::string_view test_id) const {
    // Without a config the answer is empty, even if a saved group has been restored.
    const AbTestUserDataModel* const assignment = config_ ? player_.GetTest(test_id) : nullptr;
    return assignment ? assignment->group_id : "";
}

// Of several overrides the last one counts. Overrides do not chain.
std::string AbTestsManager::GetConfigOverride(std::string_view config_id) const {
    std::string result(config_id);
    if (!config_) return result;
    for (const AbTestUserDataModel& assignment : player_.GetAllTests()) {
        const AbTestDataModel* const test = config_->GetTest(assignment.test_id);
        const AbTestGroupDataModel* const group = test ? test->GetGroup(assignment.group_id) : nullptr;
        // The config may no longer list a saved test or group; such an assignment overrides
        // nothing.
        if (!group) continue;
        // Compares with the requested id and not with `result`: given A to B and B to C, asking
        // for A yields B.
        for (const AbTestOverrideConfigModel& change : group->overrides)
            if (change.source_config_id == config_id) result = change.override_config_id;
    }
    return result;
}

} // namespace game_analytics::ab_tests
