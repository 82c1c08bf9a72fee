// The server's answers to operations.
#pragma once

#include "library/profile/operations/profile_operation.h"
#include "library/server/requests/answers.h"

namespace profile {

namespace response_code {
constexpr int missing = -1, done = 0, duplicate_operation = 222, not_exist_operation = 404;
}

struct ProfileOperationResponse : server::requests::BaseRlvResponse {
    explicit ProfileOperationResponse(const Value& data);

    // Whether the server has applied the operation, now or earlier.
    bool IsAccepted() const { return rc == response_code::done || rc == response_code::duplicate_operation; }

    std::string key;
    // The value that a "$get" has read.
    Value value;
};

struct ProfileGameDataModel {
    ProfileGameDataModel() = default;
    explicit ProfileGameDataModel(const Dictionary& answer);

    bool is_valid = false;
    // The token of the device that wrote last.
    std::optional<std::string> profile_game_data_hash;
    // The answers to the single operations, in the order in which these were sent.
    std::optional<std::vector<ProfileOperationResponse>> operations;
};

struct ProfileOperationsResult {
    int count_operations = 0, count_duplicates = 0, count_not_exist = 0;
    // The answers with a code other than those of an accepted operation. An answer without any code does not count.
    int count_refused = 0;

    int CountInvalid() const { return count_duplicates + count_not_exist; }
    bool AllOperationsDuplicate() const { return count_duplicates > 0 && count_duplicates == count_operations; }
};
ProfileOperationsResult CheckOperations(const ProfileGameDataModel& model);

// The whole document, as the server has it.
struct ProfileLoadTaskArgs {
    ProfileGameDataModel model;
    Dictionary data;
};

} // namespace profile
