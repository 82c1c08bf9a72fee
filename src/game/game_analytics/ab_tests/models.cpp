/*
 * Looks up tests and groups by id, and keeps the player's list to one group per test. The returned
 * pointers lead into the vectors, so adding or removing a test may invalidate those from the
 * player's list.
 */
#include "game/game_analytics/ab_tests/models.h"

#include "engine/base/first_with.h"

namespace game_analytics::ab_tests {

const AbTestGroupDataModel* AbTestDataModel::GetGroup(std::string_view group_id) const {
    return engine::FirstWith(groups, &AbTestGroupDataModel::id, group_id);
}

const AbTestDataModel* AbTestsConfigModel::GetTest(std::string_view test_id) const {
    return engine::FirstWith(tests, &AbTestDataModel::id, test_id);
}

// --- the player ---

const AbTestUserDataModel* AbTestsUserDataProvider::GetTest(std::string_view test_id) const {
    return engine::FirstWith(tests_, &AbTestUserDataModel::test_id, test_id);
}
void AbTestsUserDataProvider::AddTest(AbTestUserDataModel assignment) {
    // Removing first prevents duplicates and moves a replaced test to the end.
    RemoveTest(assignment.test_id);
    tests_.push_back(std::move(assignment));
}
void AbTestsUserDataProvider::RemoveTest(std::string_view test_id) {
    // An unknown id changes nothing.
    std::erase_if(tests_, [&](const AbTestUserDataModel& assignment) { return assignment.test_id == test_id; });
}

} // namespace game_analytics::ab_tests
