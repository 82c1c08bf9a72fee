#include "game/game_analytics/ab_tests/models.h"

namespace game_analytics::ab_tests {

template <class Model>
static const Model* Find(const std::vector<Model>& all, std::string_view id, std::string Model::* id_of) {
    const auto found = std::ranges::find(all, id, id_of);
    return found == all.end() ? nullptr : &*found;
}

void AbTestOverrideConfigModel::Serialize(IDataRepository& repository) const {
    repository.Put("source", source_config_id);
    repository.Put("override", override_config_id);
}
bool AbTestOverrideConfigModel::DeSerialize(const IDataRepository& repository) {
    source_config_id = repository.Get("source", "");
    override_config_id = repository.Get("override", "");
    return true;
}

void AbTestGroupDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("id", id);
    repository.Put("distribution", distribution_percent);
    repository.Put("overrides", overrides);
}
bool AbTestGroupDataModel::DeSerialize(const IDataRepository& repository) {
    id = repository.Get("id", "");
    distribution_percent = repository.Get("distribution", 50);
    overrides = repository.GetArray<AbTestOverrideConfigModel>("overrides");
    return true;
}

const AbTestGroupDataModel* AbTestDataModel::GetGroup(std::string_view group_id) const {
    return Find(groups, group_id, &AbTestGroupDataModel::id);
}
void AbTestDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("id", id);
    repository.Put("is_enabled", is_enabled);
    repository.Put("for_new_users", only_for_new_users);
    repository.Put("groups", groups);
}
bool AbTestDataModel::DeSerialize(const IDataRepository& repository) {
    id = repository.Get("id", "");
    is_enabled = repository.Get("is_enabled", true);
    only_for_new_users = repository.Get("for_new_users", false);
    groups = repository.GetArray<AbTestGroupDataModel>("groups");
    return true;
}

const AbTestDataModel* AbTestsConfigModel::GetTest(std::string_view test_id) const {
    return Find(tests, test_id, &AbTestDataModel::id);
}
void AbTestsConfigModel::Serialize(IDataRepository& repository) const { repository.Put("tests", tests); }
bool AbTestsConfigModel::DeSerialize(const IDataRepository& repository) {
    tests = repository.GetArray<AbTestDataModel>("tests");
    return true;
}

// --- the player ---

void AbTestUserDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("test_id", test_id);
    repository.Put("group_id", group_id);
}
bool AbTestUserDataModel::DeSerialize(const IDataRepository& repository) {
    test_id = repository.Get("test_id", "");
    group_id = repository.Get("group_id", "");
    return true;
}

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
void AbTestsUserDataProvider::Serialize(IDataRepository& repository) const { repository.Put("tests", tests_); }
bool AbTestsUserDataProvider::DeSerialize(const IDataRepository& repository) {
    tests_ = repository.GetArray<AbTestUserDataModel>("tests");
    return true;
}

} // namespace game_analytics::ab_tests
