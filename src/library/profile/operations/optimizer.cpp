#include "library/profile/operations/optimizer.h"

#include <unordered_map>
#include <unordered_set>

namespace profile {
namespace {

using Marks = std::vector<bool>;

Marks RepeatedKeys(const Operations& operations) {
    Marks is_dropped(operations.size());
    std::unordered_map<std::string_view, std::size_t> references;
    for (std::size_t i = operations.size(); i-- > 0;) {
        const auto [entry, is_first] = references.try_emplace(operations[i].key, i);
        if (is_first) continue;
        std::size_t& reference = entry->second;
        const OperationType older = operations[i].Type(), newer = operations[reference].Type();
        if (older == newer || older == OperationType::Get)
            is_dropped[i] = true;
        else if (newer == OperationType::Get)
            is_dropped[std::exchange(reference, i)] = true;
    }
    return is_dropped;
}

void MarkKeysBelowReplacedOnes(const Operations& operations, Marks& is_dropped) {
    std::unordered_set<std::string_view> replaced;
    for (std::size_t i = operations.size(); i-- > 0;) {
        if (is_dropped[i]) continue;
        const std::string_view key = operations[i].key;
        for (std::size_t dot = key.find('.'); dot != std::string_view::npos; dot = key.find('.', dot + 1))
            if (replaced.contains(key.substr(0, dot))) is_dropped[i] = true;
        if (operations[i].IsFullSet()) replaced.insert(key);
    }
}

} // namespace

void Optimize(Operations& operations) {
    if (operations.size() < 2) return;
    Marks is_dropped = RepeatedKeys(operations);
    MarkKeysBelowReplacedOnes(operations, is_dropped);
    Operations kept;
    for (std::size_t i = 0; i < operations.size(); ++i)
        if (!is_dropped[i]) kept.push_back(std::move(operations[i]));
    operations = std::move(kept);
}

} // namespace profile
