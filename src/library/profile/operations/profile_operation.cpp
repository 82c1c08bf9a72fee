/*
 * Converts operations between their C++ form, a `Value` and JSON text. The kind of an operation is
 * kept as the text in `op`, and `Type` derives the enumerator from it on each call, so a text that
 * is unknown here still survives reading and writing. Reading is lenient: a "key" or "op" that is
 * missing or no text becomes empty, and the rest of the operation is kept.
 */
#include "library/profile/operations/profile_operation.h"

#include "engine/base/log.h"
#include "library/core/serialize/json.h"

namespace profile {

using core::serialize::JsonConverter;

ProfileOperation ProfileOperation::CreateOperation(std::string op, std::string key, Value value) {
    // The members are declared as key, op, val, unlike the parameters. Both strings have the same
    // type, so swapping them here would compile and go unnoticed.
    return {std::move(key), std::move(op), std::move(value)};
}
ProfileOperation ProfileOperation::CreateGetOperation(std::string key) {
    return CreateOperation(get_operation_key, std::move(key), {});
}
ProfileOperation ProfileOperation::CreateSetOperation(std::string key, Value value) {
    return CreateOperation(set_operation_key, std::move(key), std::move(value));
}
ProfileOperation ProfileOperation::CreatePushOperation(std::string key, Value value) {
    return CreateOperation(push_operation_key, std::move(key), std::move(value));
}
ProfileOperation ProfileOperation::CreateRemoveOperation(std::string key, Value value) {
    return CreateOperation(remove_operation_key, std::move(key), std::move(value));
}
ProfileOperation ProfileOperation::CreateUnsetOperation(std::string key, Value value) {
    return CreateOperation(unset_operation_key, std::move(key), std::move(value));
}
ProfileOperation ProfileOperation::CreateResetOperation(std::string key, Value value) {
    return CreateOperation(reset_operation_key, std::move(key), std::move(value));
}

OperationType ProfileOperation::Type() const {
    if (op == set_operation_key) return OperationType::Set;
    if (op == get_operation_key) return OperationType::Get;
    if (op == push_operation_key) return OperationType::Push;
    if (op == remove_operation_key) return OperationType::Remove;
    if (op == unset_operation_key) return OperationType::Unset;
    if (op == reset_operation_key) return OperationType::Reset;
    // Also the result for the empty `op` of a default operation.
    return OperationType::Unknown;
}

bool ProfileOperation::IsFullSet() const {
    const OperationType type = Type();
    // `$push` and `$remove` don't count, so the optimizer keeps an earlier change of
    // "Wallet.coins" when a `$push` on "Wallet" follows.
    return type == OperationType::Set || type == OperationType::Unset || type == OperationType::Reset;
}

Value ProfileOperation::ToValue() const {
    Dictionary data{{"key", key}, {"op", op}};
    // `FromValue` reads a missing "val" as null, so leaving it out loses nothing.
    if (!val.IsNull()) data.Append("val", val);
    return data;
}
std::string ProfileOperation::Serialize() const { return JsonConverter::ToJson(ToValue()); }

ProfileOperation ProfileOperation::FromValue(const Value& data) {
    const auto* const members = data.If<Dictionary>();
    if (!members) {
        engine::LogException("profile.ProfileOperation", "[ProfileOperation][Deserialize] data");
        return {};
    }
    // For {"key":"a","op":5} this gives "a" and then an empty `op`, whose type is `Unknown`.
    const auto text = [&](std::string_view name) {
        const Value* const member = members->Find(name);
        return member && member->IsText() ? member->As<std::string>() : "";
    };
    const Value* const value = members->Find("val");
    return {text("key"), text("op"), value ? *value : Value()};
}
ProfileOperation ProfileOperation::Deserialize(std::string_view text) {
    return FromValue(JsonConverter::FromJson(text));
}

// True for an empty list as well.
bool HasOnlyReads(const Operations& operations) {
    return std::ranges::all_of(operations,
                               [](const auto& operation) { return operation.Type() == OperationType::Get; });
}

List ToList(const Operations& operations) {
    List list;
    list.reserve(operations.size());
    for (const ProfileOperation& operation : operations) list.push_back(operation.ToValue());
    return list;
}

} // namespace profile
