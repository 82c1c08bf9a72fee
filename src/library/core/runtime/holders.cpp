/*
 * Keeps one entry for each held thing with the list of its holders, and answers whether anybody
 * holds it. Adding and removing only edit these lists, so an entry may stay behind with no
 * holders. The question does the cleaning: dead holders and useless entries go only when somebody
 * asks.
 */
#include "library/core/runtime/holders.h"

namespace core::runtime {

HolderControl::HolderControl(int seconds_between_clearings)
    : between_clearings_(engine::TimeSpan::Seconds(std::max(seconds_between_clearings, 1))) {}

// The pointer leads into `held_`, so it is good only until an entry is added or erased.
std::vector<Holder>* HolderControl::HoldersOf(const Holder& held) {
    const auto found = std::ranges::find(held_, held, &Held::object);
    return found == held_.end() ? nullptr : &found->holders;
}

bool HolderControl::AddHoldingObject(const Holder& holder, const Holder& held) {
    if (holder.IsNobody() || held.IsNobody()) return false;
    std::vector<Holder>* holders = HoldersOf(held);
    if (!holders) holders = &held_.emplace_back(held).holders;
    if (std::ranges::find(*holders, holder) != holders->end()) return false;
    holders->push_back(holder);
    return true;
}

bool HolderControl::RemoveHoldingObject(const Holder& holder, const Holder& held) {
    std::vector<Holder>* const holders = HoldersOf(held);
    return holders && std::erase(*holders, holder) > 0;
}

bool HolderControl::RemoveAllHoldingObjects(const Holder& holder) {
    bool held_any = false;
    for (Held& held : held_) held_any |= std::erase(held.holders, holder) > 0;
    return held_any;
}

bool HolderControl::IsAnyHolder(const Holder& held) {
    const engine::DateTime now = engine::Clock::UtcNow();
    // The player may set the clock back.
    if (now < last_clearing_ || now - last_clearing_ >= between_clearings_) {
        last_clearing_ = now;
        // Holders go first, so that an entry that loses its last one here is erased in the same
        // clearing.
        for (Held& each : held_) std::erase_if(each.holders, [](const Holder& holder) { return !holder.IsAlive(); });
        std::erase_if(held_, [](const Held& each) { return each.holders.empty() || !each.object.IsAlive(); });
    }
    const std::vector<Holder>* const holders = HoldersOf(held);
    return holders && !holders->empty();
}

} // namespace core::runtime
