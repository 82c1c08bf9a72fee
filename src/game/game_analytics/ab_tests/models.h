// The config "ab_tests_config", and what the profile keeps of the player's draws.
#pragma once

#include "library/core/serialize/data_repository.h"

namespace game_analytics::ab_tests {

using core::serialize::IDataRepository;

struct AbTestOverrideConfigModel {
    // Who asks for the first gets the second.
    std::string source_config_id, override_config_id;

    void Serialize(IDataRepository& repository) const;
    bool DeSerialize(const IDataRepository& repository);
};

struct AbTestGroupDataModel {
    std::string id;
    // Of all players. The groups of a test need not add up to 100.
    std::int32_t distribution_percent = 50;
    std::vector<AbTestOverrideConfigModel> overrides;

    void Serialize(IDataRepository& repository) const;
    bool DeSerialize(const IDataRepository& repository);
};

struct AbTestDataModel {
    std::string id;
    bool is_enabled = true;
    bool only_for_new_users = false;
    std::vector<AbTestGroupDataModel> groups;

    // The first of that id; null when there is none.
    const AbTestGroupDataModel* GetGroup(std::string_view group_id) const;

    void Serialize(IDataRepository& repository) const;
    bool DeSerialize(const IDataRepository& repository);
};

struct AbTestsConfigModel {
    std::vector<AbTestDataModel> tests;

    // The first of that id; null when there is none.
    const AbTestDataModel* GetTest(std::string_view test_id) const;

    void Serialize(IDataRepository& repository) const;
    bool DeSerialize(const IDataRepository& repository);
};

// --- the player ---

struct AbTestUserDataModel {
    std::string test_id, group_id;

    void Serialize(IDataRepository& repository) const;
    bool DeSerialize(const IDataRepository& repository);
};

class AbTestsUserDataProvider {
public:
    // In the order in which they were drawn.
    const std::vector<AbTestUserDataModel>& GetAllTests() const { return tests_; }
    // Null when the player takes no part in it.
    const AbTestUserDataModel* GetTest(std::string_view test_id) const;
    // In place of an earlier draw of the same test.
    void AddTest(AbTestUserDataModel assignment);
    void RemoveTest(std::string_view test_id);

    void Serialize(IDataRepository& repository) const;
    bool DeSerialize(const IDataRepository& repository);

private:
    std::vector<AbTestUserDataModel> tests_;
};

} // namespace game_analytics::ab_tests
