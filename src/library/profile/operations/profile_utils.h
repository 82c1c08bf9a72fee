// Between documents and operations: paths with dots, differences, and what an operation does to a document. Nothing
// here fails for a broken path. What is written into a document is a copy, so that later changes stay apart.
#pragma once

#include <set>

#include "library/core/serialize/json.h"
#include "library/profile/operations/profile_operation.h"

namespace profile {

using Keys = std::set<std::string>;

namespace utils {

// --- one value ---

// Makes the dictionaries on the way, in place of whatever stands there. False for an empty key.
bool Set(Dictionary& target, std::string_view key, const Value& value);
// True when it changed something: not for an equal value, nor through a member that is no dictionary.
bool TrySetValueToDict(Dictionary& target, std::string_view key, const Value& value);
bool TryRemoveValueFromDict(Dictionary& target, std::string_view key);

// 5 is not 5.0. Lists and dictionaries must be the very same, unless both are empty lists.
bool IsEquals(const Value& a, const Value& b);
Value CopyOf(const Value& value);

// --- from documents to "$set" operations ---

// One for each value that is no dictionary, under its whole path.
Operations ToProfileOperations(const Dictionary& document, const Keys& skip_keys = {});
// One for each member, with all that it holds.
Operations ToProfileOperationsOnlyMainKeys(const Dictionary& document, const Keys& skip_keys = {});
// One for each of the paths that is there.
Operations ToProfileOperationsOfKeys(const Dictionary& document, const Keys& only_keys);
// Writes what differs into the target, which shares the lists of the changes from then on.
Operations ApplyDiffToTarget(Dictionary& target, const Dictionary& changes);

// --- operations ---

// Answers those that changed the target, and every "$get". Only "$set" and "$unset" are ever applied.
Operations ApplyProfileChangesWithResult(Dictionary& target, const Operations& operations,
                                         Operations* skipped = nullptr);
// What the server makes of a document that it is sent these operations for.
void Replay(Dictionary& target, const Operations& operations);
// True when any was removed.
bool TryRemoveKeys(Operations& operations, const Keys& skip_keys, Operations* skipped = nullptr);

// --- texts ---

// Empty for a text that holds none.
Dictionary ReadDocument(std::string_view text);
// With the kinds of values that it would have after it was stored and read again, so that they can be compared. None
// when it can't be written.
std::optional<Dictionary> ConvertToCorrect(const Dictionary& document, const core::serialize::ConvertLogger& log = {});

} // namespace utils
} // namespace profile
