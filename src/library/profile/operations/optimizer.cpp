/*
 * Decides which operations a later one makes superfluous, in two passes that both run from the
 * newest to the oldest. The first pass settles repeated keys, the second finds keys below a value
 * that is replaced later. Both write to the same marks, and only `EraseMarked` changes the list,
 * so indexes and views of the keys stay valid until then.
 */
#include "library/profile/operations/optimizer.h"

#include <unordered_map>
#include <unordered_set>

namespace profile {
namespace {

Marks RepeatedKeys(const Operations& operations, std::size_t folded) {
    Marks is_dropped(operations.size());
    std::unordered_map<std::string_view, std::size_t> references;
    for (std::size_t i = operations.size(); i-- > 0;) {
        const auto entry = references.find(operations[i].key);
        if (entry == references.end()) {
            if (i >= folded) references.emplace(operations[i].key, i);
            continue;
        }
        std::size_t& reference = entry->second;
        const OperationType older = operations[i].Type(), newer = operations[reference].Type();
        // Other pairs of types stay side by side: of `$set a`, `$unset a`, `$set a` only the first
        // is dropped.
        if (older == newer || older == OperationType::Get)
            is_dropped[i] = true;
        else if (newer == OperationType::Get)
            is_dropped[std::exchange(reference, i)] = true;
    }
    return is_dropped;
}

void MarkKeysBelowReplacedOnes(const Operations& operations, std::size_t folded, Marks& is_dropped) {
    std::unordered_set<std::string_view> replaced;
    for (std::size_t i = operations.size(); i-- > 0;) {
        if (is_dropped[i]) continue;
        const std::string_view key = operations[i].key;
        // For "a.b.c" this looks up "a" and "a.b", but not the key itself, which is the first
        // pass's concern.
        for (std::size_t dot = key.find('.'); dot != std::string_view::npos; dot = key.find('.', dot + 1))
            if (replaced.contains(key.substr(0, dot))) is_dropped[i] = true;
        if (i >= folded && operations[i].IsFullSet()) replaced.insert(key);
    }
}

} // namespace

void Optimize(Operations& operations) { EraseMarked(operations, Superfluous(operations, 0)); }

Marks Superfluous(const Operations& operations, std::size_t folded) {
    Marks is_dropped = RepeatedKeys(operations, folded);
    MarkKeysBelowReplacedOnes(operations, folded, is_dropped);
    return is_dropped;
}

} // namespace profile
