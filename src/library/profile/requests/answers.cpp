#include "library/profile/requests/answers.h"

#include "library/core/runtime/texts.h"

namespace profile {

using core::runtime::ToText;

ProfileOperationResponse::ProfileOperationResponse(const Value& data) {
    const auto* const members = data.If<Dictionary>();
    if (!members) {
        ResponseError = "Response is null";
        return;
    }
    InitFromDictionary(*members);
    if (const Value* const name = members->Find("key")) key = ToText(*name);
    if (const Value* const read = members->Find("value")) value = *read;
}

ProfileGameDataModel::ProfileGameDataModel(const Dictionary& answer) : is_valid(!answer.empty()) {
    if (const Value* const hash = answer.Find("profile_game_data_hash"); hash && hash->IsText())
        profile_game_data_hash = hash->As<std::string>();
    if (const Value* const results = answer.Find("operations_result"); results && results->IsList())
        operations.emplace(results->As<List>().begin(), results->As<List>().end());
}

ProfileOperationsResult CheckOperations(const ProfileGameDataModel& model) {
    ProfileOperationsResult result;
    if (!model.operations) return result;
    for (const ProfileOperationResponse& answer : *model.operations) {
        ++result.count_operations;
        result.count_duplicates += answer.rc == response_code::duplicate_operation;
        result.count_not_exist += answer.rc == response_code::not_exist_operation;
        result.count_refused += !answer.IsAccepted() && answer.rc != response_code::missing;
    }
    return result;
}

} // namespace profile
