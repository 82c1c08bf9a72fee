// Turns documents into operations, and applies operations to documents. A key is a path of names with dots between
// them; nothing here throws for a path that leads nowhere. Values are copied into a document, so that later changes of
// the original do not reach it.
#pragma once

#include <set>

#include "library/core/serialize/json.h"
#include "library/profile/operations/profile_operation.h"

namespace profile {

using Keys = std::set<std::string>;

namespace utils {

// --- one value ---

// Creates the dictionaries on the path, in place of any other value that stands there. False for an empty key.
bool Set(Dictionary& target, std::string_view key, const Value& value);
// True when it changed something: not for an equal value, nor through a member that is no dictionary.
bool TrySetValueToDict(Dictionary& target, std::string_view key, const Value& value);
bool TryRemoveValueFromDict(Dictionary& target, std::string_view key);

// Whether a value has stayed the same. 5 and 5.0 differ. Lists and dictionaries are equal only if they are the same
// object, except that two empty lists are equal.
bool IsEquals(const Value& a, const Value& b);
Value CopyOf(const Value& value);

// --- from documents to "$set" operations ---

// One operation for each value that is no dictionary, also in nested dictionaries.
Operations ToProfileOperations(const Dictionary& document, const Keys& skip_keys = {});
// One operation for each outermost key, with all that is nested in its value.
Operations ToProfileOperationsOnlyMainKeys(const Dictionary& document, const Keys& skip_keys = {});
// One operation for each of these keys that the document has.
Operations ToProfileOperationsOfKeys(const Dictionary& document, const Keys& only_keys);
// Writes the values that differ into the target, and returns an operation for each. The target shares the lists in
// `changes` from then on.
Operations ApplyDiffToTarget(Dictionary& target, const Dictionary& changes);

// --- operations ---

// Applies every "$set" and "$unset". Returns those that have changed the target, and every "$get"; all others are added
// to `skipped`.
Operations ApplyProfileChangesWithResult(Dictionary& target, const Operations& operations,
                                         Operations* skipped = nullptr);
// Changes the target as the server changes its document when it is sent these operations.
void Replay(Dictionary& target, const Operations& operations);
// Removes the operations on these keys. True when there were any.
bool TryRemoveKeys(Operations& operations, const Keys& skip_keys, Operations* skipped = nullptr);

// --- texts ---

// Reads a document from JSON; empty when the text holds none.
Dictionary ReadDocument(std::string_view text);
// The document as it would be after it was stored as JSON and read again, so that its values can be compared with
// stored ones. `nullopt` when it can't be written as JSON.
std::optional<Dictionary> ConvertToCorrect(const Dictionary& document, const core::serialize::ConvertLogger& log = {});

} // namespace utils
} // namespace profile
