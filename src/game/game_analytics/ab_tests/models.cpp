#include "game/game_analytics/ab_tests/models.h"

namespace game_analytics::ab_tests {

template <class Model>
static const Model* Find(const std::vector<Model>& all, std::string_view id, std::string Model::* id_of) {
    const auto found = std::ranges::find(all, id, id_of);
    return found == all.end() ? nullptr : &*found;
}

const AbTestGroupDataModel* AbTestDataModel::GetGroup(std::string_view group_id) const {
    return Find(groups, group_id, &AbTestGroupDataModel::id);
}

const AbTestDataModel* AbTestsConfigModel::GetTest(std::string_view test_id) const {
    return Find(tests, test_id, &AbTestDataModel::id);
}

// --- the player ---

const AbTestUserDataModel* AbTestsUserDataProvider::GetTest(std::string_view test_id) const {
    return Find(tests_, test_id, &AbTestUserDataModel::test_id);
}
void AbTestsUserDataProvider::AddTest(AbTestUserDataModel assignment) {
    RemoveTest(assignment.test_id);
    tests_.push_back(std::move(assignment));
}
void AbTestsUserDataProvider::RemoveTest(std::string_view test_id) {
    std::erase_if(tests_, [&](const AbTestUserDataModel& assignment) { return assignment.test_id == test_id; });
}

} // namespace game_analytics::ab_tests
