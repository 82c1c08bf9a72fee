/*
 * Reads and edits nested dictionaries by dotted keys, and translates between documents, operations
 * and JSON. `ParentOf` resolves a key for the functions that handle single values, and its
 * `OnTheWay` argument decides what happens when the path is incomplete.
 * `ApplyProfileChangesWithResult` lets through reads and changes that have an effect and can
 * report the rest, while `Replay` forces its way along the path and reports nothing.
 */
#include "library/profile/operations/profile_utils.h"

#include "engine/base/log.h"
#include "library/core/runtime/errors.h"
#include "library/core/runtime/texts.h"

namespace profile::utils {
namespace {

using core::serialize::general_codec;
using core::serialize::IJsonModel;

// What to do when a segment is no dictionary: `Follow` gives up, `MakeMissing` adds an absent one
// but stops at any other value, and `MakeAnyway` replaces that value too.
enum class OnTheWay { Follow, MakeMissing, MakeAnyway };

// The dictionary that holds the last segment of the key, of which only that segment is left. Null for a broken path.
Dictionary* ParentOf(Dictionary& root, std::string_view& key, OnTheWay way) {
    Dictionary* parent = &root;
    // For "Wallet.coins" one round enters "Wallet" and leaves "coins" in `key`; a key without a
    // dot stays in the root. A failed `MakeMissing` has changed nothing, because a dictionary just
    // made is empty and can't hold a value that blocks the path.
    for (std::size_t dot; (dot = key.find('.')) != std::string_view::npos; key.remove_prefix(dot + 1)) {
        const std::string_view name = key.substr(0, dot);
        const Value* const member = parent->Find(name);
        if (!member || !member->IsDictionary()) {
            if (way == OnTheWay::Follow || (member && way == OnTheWay::MakeMissing)) return nullptr;
            (*parent)[name] = Dictionary();
        }
        parent = &(*parent)[name].Entries();
    }
    return parent;
}

std::string PathOf(const std::string& prefix, const std::string& name) {
    return prefix.empty() ? name : prefix + '.' + name;
}

// {"Wallet":{"coins":5,"gems":2},"Level":3} becomes three `$set` operations, for "Wallet.coins",
// "Wallet.gems" and "Level". A list counts as one leaf, and an empty dictionary yields no
// operation.
void AddLeaves(const Dictionary& document, const std::string& prefix, Operations& operations) {
    for (const auto& [name, value] : document) {
        if (const auto* const inner = value.If<Dictionary>())
            AddLeaves(*inner, PathOf(prefix, name), operations);
        else
            operations.push_back(ProfileOperation::CreateSetOperation(PathOf(prefix, name), value));
    }
}

// A name that is absent from `changes` stays in `target`. If coins are 5 in both and gems go from
// 2 to 3, the one operation is a `$set` of "Wallet.gems" to 3.
void ApplyDiff(Dictionary& target, const Dictionary& changes, const std::string& prefix, Operations& operations) {
    for (const auto& [name, value] : changes) {
        const Value* const old = target.Find(name);
        if (const auto* const inner = value.If<Dictionary>()) {
            if (!old || !old->IsDictionary()) target[name] = Dictionary();
            ApplyDiff(target[name].Entries(), *inner, PathOf(prefix, name), operations);
        } else if (!old || !IsEquals(*old, value)) {
            target[name] = value;
            operations.push_back(ProfileOperation::CreateSetOperation(PathOf(prefix, name), value));
        }
    }
}

void LogException(const std::string& message) {
    engine::LogException("profile.ProfileUtils", "[ProfileUtils]" + message);
}

bool Apply(Dictionary& target, const ProfileOperation& operation) {
    if (operation.key.empty()) return false;
    switch (operation.Type()) {
        case OperationType::Get:
            // A read changes nothing but counts as applied, so the caller gets it back among the
            // applied operations.
            return true;
        case OperationType::Set:
            return !operation.val.IsNull() && TrySetValueToDict(target, operation.key, operation.val);
        case OperationType::Unset:
            return TryRemoveValueFromDict(target, operation.key);
        case OperationType::Push:
        case OperationType::Remove:
        case OperationType::Reset:
            LogException("Don't use (" + operation.op + ") type, because need do duplicate's block");
            return false;
        default:
            LogException(core::runtime::NotImplementationSwitchCaseEnum(operation.Type()).what());
            return false;
    }
}

// Refuses all other objects: the codec would write null for them, over what was saved before.
void WriteModel(std::string& json, const Value& object) {
    const auto model = object.Object<IJsonModel>();
    if (!model) throw engine::CastError("JSON has no form for " + core::runtime::ToText(object));
    model->ToString(json);
}

} // namespace

// --- one value ---

bool Set(Dictionary& target, std::string_view key, const Value& value) {
    if (key.empty()) return false;
    // `MakeAnyway` never gives null, so the result needs no check. After this call `key` is down
    // to its last segment, which the next line relies on.
    Dictionary& parent = *ParentOf(target, key, OnTheWay::MakeAnyway);
    parent[key] = value.Kind() == engine::ValueKind::Object ? core::runtime::ToText(value) : CopyOf(value);
    return true;
}

bool TrySetValueToDict(Dictionary& target, std::string_view key, const Value& value) {
    Dictionary* const parent = ParentOf(target, key, OnTheWay::MakeMissing);
    if (!parent) return false;
    // An equal value is reported as no change, which is how a repeated `$set` gets skipped.
    if (const Value* const old = parent->Find(key); old && IsEquals(*old, value)) return false;
    (*parent)[key] = CopyOf(value);
    return true;
}

bool TryRemoveValueFromDict(Dictionary& target, std::string_view key) {
    Dictionary* const parent = ParentOf(target, key, OnTheWay::Follow);
    return parent && parent->Remove(key);
}

// Lists and dictionaries are compared by address, not by content: two separate lists [1,2] count
// as different, so setting one over the other is a change. Two empty lists are equal wherever they
// are.
bool IsEquals(const Value& a, const Value& b) {
    if (const auto *first = a.If<List>(), *second = b.If<List>(); first && second)
        return first == second || (first->empty() && second->empty());
    return a.IsDictionary() ? a.If<Dictionary>() == b.If<Dictionary>() : a == b;
}

// Nested lists and dictionaries get copies of their own at every depth, so a later change in one
// of the two values doesn't show in the other.
Value CopyOf(const Value& value) {
    if (const auto* const list = value.If<List>()) {
        List copy = *list;
        for (Value& item : copy)
            if (item.IsList() || item.IsDictionary()) item = CopyOf(item);
        return copy;
    }
    if (const auto* const dictionary = value.If<Dictionary>()) {
        Dictionary copy = *dictionary;
        for (auto& [name, member] : copy)
            if (member.IsList() || member.IsDictionary()) member = CopyOf(member);
        return copy;
    }
    return value;
}

// --- from documents to operations ---

Operations ToProfileOperations(const Dictionary& document, const Keys& skip_keys) {
    Operations operations;
    AddLeaves(document, "", operations);
    // Whole paths are compared, so skipping "Wallet" doesn't skip "Wallet.coins".
    TryRemoveKeys(operations, skip_keys);
    return operations;
}

Operations ToProfileOperationsOnlyMainKeys(const Dictionary& document, const Keys& skip_keys) {
    Operations operations;
    for (const auto& [name, value] : document) operations.push_back(ProfileOperation::CreateSetOperation(name, value));
    TryRemoveKeys(operations, skip_keys);
    return operations;
}

Operations ToProfileOperationsOfKeys(const Dictionary& document, const Keys& only_keys) {
    // `ParentOf` takes a dictionary that it may change, so it walks a copy; with `Follow` it adds
    // nothing. A key that isn't found gets no operation.
    Dictionary root = document;
    Operations operations;
    for (const std::string& key : only_keys) {
        std::string_view name = key;
        const Dictionary* const parent = ParentOf(root, name, OnTheWay::Follow);
        if (const Value* const value = parent ? parent->Find(name) : nullptr)
            operations.push_back(ProfileOperation::CreateSetOperation(key, *value));
    }
    return operations;
}

Operations ApplyDiffToTarget(Dictionary& target, const Dictionary& changes) {
    Operations operations;
    ApplyDiff(target, changes, "", operations);
    return operations;
}

// --- operations ---

Operations ApplyProfileChangesWithResult(Dictionary& target, const Operations& operations, Operations* skipped) {
    Operations applied;
    for (const ProfileOperation& operation : operations) {
        // Each operation meets the results of those before it: of two `$set` of the same key to 5,
        // the second is skipped.
        if (Apply(target, operation))
            applied.push_back({operation.key, operation.op, CopyOf(operation.val)});
        else if (skipped)
            skipped->push_back(operation);
    }
    return applied;
}

void Replay(Dictionary& target, const Operations& operations) {
    for (const ProfileOperation& operation : operations) {
        // Unlike `ApplyProfileChangesWithResult`, this writes null values too, and replaces a
        // number or text that stands in the way of the path.
        if (operation.Type() == OperationType::Set) Set(target, operation.key, operation.val);
        if (operation.Type() == OperationType::Unset) TryRemoveValueFromDict(target, operation.key);
    }
}

bool TryRemoveKeys(Operations& operations, const Keys& skip_keys, Operations* skipped) {
    const auto is_skipped = [&](const ProfileOperation& operation) { return skip_keys.contains(operation.key); };
    // Has to come before the erasing. The operations are appended from last to first: removing A
    // and C from A, B, C adds C, A.
    if (skipped) std::copy_if(operations.rbegin(), operations.rend(), std::back_inserter(*skipped), is_skipped);
    return std::erase_if(operations, is_skipped) > 0;
}

// --- texts ---

Dictionary ReadDocument(std::string_view text) {
    Value document = core::serialize::JsonConverter::FromJson(text);
    return document.IsDictionary() ? std::move(document.Entries()) : Dictionary();
}

std::optional<Dictionary> ConvertToCorrect(const Dictionary& document, const core::serialize::ConvertLogger& log) {
    // A copy, so that `WriteModel` applies to this call alone. An object that it refuses makes the
    // whole conversion end in `nullopt`.
    engine::JsonRules rules = general_codec;
    rules.write_object = WriteModel;
    try {
        return std::move(engine::ReadJson(engine::WriteJson(document, rules), rules).Entries());
    } catch (const std::exception& reason) {
        if (log) log(core::serialize::ConvertException("ToJson", "Dictionary", "string", reason.what()));
        return std::nullopt;
    }
}

} // namespace profile::utils
