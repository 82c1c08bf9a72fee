// One small change of the profile, or one question about it, in the form in which it travels to the server.
#pragma once

#include "engine/base/enumeration.h"
#include "engine/data/value.h"

namespace profile {

using engine::Dictionary;
using engine::List;
using engine::Value;

NAMED_ENUM(OperationType, std::int32_t, Unknown, Get, Set, Push, Remove, Unset, Reset)

struct ProfileOperation {
    static constexpr const char* get_operation_key = "$get";
    static constexpr const char* set_operation_key = "$set";
    static constexpr const char* push_operation_key = "$push";
    static constexpr const char* remove_operation_key = "$remove";
    static constexpr const char* unset_operation_key = "$unset";
    static constexpr const char* reset_operation_key = "$reset";

    // A path with dots, such as "Wallet.coins". Empty for the whole document.
    std::string key;
    std::string op;
    Value val;

    static ProfileOperation CreateOperation(std::string op, std::string key, Value value);
    static ProfileOperation CreateGetOperation(std::string key);
    static ProfileOperation CreateSetOperation(std::string key, Value value);
    static ProfileOperation CreatePushOperation(std::string key, Value value);
    static ProfileOperation CreateRemoveOperation(std::string key, Value value);
    static ProfileOperation CreateUnsetOperation(std::string key, Value value = {});
    static ProfileOperation CreateResetOperation(std::string key, Value value = {});
    static ProfileOperation GetAllProfileOperation() { return CreateGetOperation(""); }

    OperationType Type() const;
    // Whether the operation replaces or removes the whole value under its key.
    bool IsFullSet() const;

    // {"key":"a.b","op":"$set","val":120}, without "val" when that is null.
    Value ToValue() const;
    std::string Serialize() const;
    // An empty operation, with an exception in the log, for what is no JSON object.
    static ProfileOperation FromValue(const Value& data);
    static ProfileOperation Deserialize(std::string_view text);

    bool operator==(const ProfileOperation&) const = default;
};

using Operations = std::vector<ProfileOperation>;

bool HasOnlyReads(const Operations& operations);
List ToList(const Operations& operations);

} // namespace profile
