// The config "ab_tests_config", and the player's groups as the profile stores them.
#pragma once

#include "library/core/serialize/saved_record.h"

namespace game_analytics::ab_tests {

using core::serialize::IDataRepository;

struct AbTestOverrideConfigModel : core::serialize::SavedRecord<AbTestOverrideConfigModel> {
    // Whoever asks for the source config gets the override config instead.
    std::string source_config_id, override_config_id;

    static void Keys(auto& key, auto& model) {
        key("source", model.source_config_id);
        key("override", model.override_config_id);
    }
};

struct AbTestGroupDataModel : core::serialize::SavedRecord<AbTestGroupDataModel> {
    std::string id;
    // The share of all players. The groups of a test need not add up to 100.
    std::int32_t distribution_percent = 50;
    std::vector<AbTestOverrideConfigModel> overrides;

    static void Keys(auto& key, auto& model) {
        key("id", model.id);
        key("distribution", model.distribution_percent);
        key("overrides", model.overrides);
    }
};

struct AbTestDataModel : core::serialize::SavedRecord<AbTestDataModel> {
    std::string id;
    bool is_enabled = true;
    bool only_for_new_users = false;
    std::vector<AbTestGroupDataModel> groups;

    // The first group with this id; null when there is none.
    const AbTestGroupDataModel* GetGroup(std::string_view group_id) const;

    static void Keys(auto& key, auto& model) {
        key("id", model.id);
        key("is_enabled", model.is_enabled);
        key("for_new_users", model.only_for_new_users);
        key("groups", model.groups);
    }
};

struct AbTestsConfigModel : core::serialize::SavedRecord<AbTestsConfigModel> {
    std::vector<AbTestDataModel> tests;

    // The first test with this id; null when there is none.
    const AbTestDataModel* GetTest(std::string_view test_id) const;

    static void Keys(auto& key, auto& model) { key("tests", model.tests); }
};

// --- the player ---

struct AbTestUserDataModel : core::serialize::SavedRecord<AbTestUserDataModel> {
    std::string test_id, group_id;

    static void Keys(auto& key, auto& model) {
        key("test_id", model.test_id);
        key("group_id", model.group_id);
    }
};

class AbTestsUserDataProvider : public core::serialize::SavedRecord<AbTestsUserDataProvider> {
public:
    // All groups of the player, in the order in which they were drawn.
    const std::vector<AbTestUserDataModel>& GetAllTests() const { return tests_; }
    // Null when the player takes no part in the test.
    const AbTestUserDataModel* GetTest(std::string_view test_id) const;
    // Replaces the player's earlier group of the same test.
    void AddTest(AbTestUserDataModel assignment);
    void RemoveTest(std::string_view test_id);

    static void Keys(auto& key, auto& model) { key("tests", model.tests_); }

private:
    std::vector<AbTestUserDataModel> tests_;
};

} // namespace game_analytics::ab_tests
