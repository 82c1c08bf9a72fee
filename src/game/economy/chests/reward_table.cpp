/*
 * Collects the rewards drawn by one opening in slots that keep their position, and turns them into
 * the models for the player. Add merges a repeated id into its slot. TakeOne can empty a slot and
 * remember its index, so that the next new id lands there while the other entries keep their
 * order.
 */
#include "game/economy/chests/reward_table.h"

#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "game/economy/api/reward_names.h"

namespace economy::chests {

using rewards::RewardsNamesHelper;

ChestRewardModel ChestRewardModel::FromFullId(std::string_view full_id, int amount) {
    return {RewardsNamesHelper::GetRewardTagFromRewardType(full_id), RewardsNamesHelper::RemoveTagFromReward(full_id),
            amount};
}

std::string ChestRewardModel::ToString() const { return reward_tag + "." + reward_id + ":" + engine::ToText(amount); }

std::string ChestRewardsModel::ToString() const {
    std::vector<std::string> texts;
    for (const ChestRewardModel& reward : rewards) texts.push_back(reward.ToString());
    return engine::Joined(texts, ", ");
}

std::vector<RewardTable::Entry> RewardTable::Entries() const {
    std::vector<Entry> entries;
    for (const auto& entry : places_)
        if (entry) entries.push_back(*entry);
    return entries;
}

void RewardTable::Add(const std::string& id, int amount) {
    if (const auto place = PlaceOf(id)) {
        // The sum stops at the limit of int instead of overflowing.
        places_[*place]->amount = engine::SaturatedSum(places_[*place]->amount, amount);
    } else if (free_places_.empty()) {
        places_.push_back(Entry{id, amount});
    } else {
        // Free places work as a stack: if places 0 and then 2 were emptied, the next new id goes
        // to 2 and the one after it to 0.
        places_[free_places_.back()] = Entry{id, amount};
        free_places_.pop_back();
    }
}

void RewardTable::TakeOne(const std::string& id) {
    // The id must be in the table, as value() throws when no place is found.
    const std::size_t place = PlaceOf(id).value();
    if (places_[place]->amount > 1) {
        --places_[place]->amount;
    } else {
        // The slot is emptied rather than erased, because erasing would shift later entries and
        // make the indexes in free_places_ wrong.
        places_[place].reset();
        free_places_.push_back(place);
    }
}

ChestRewardsModel RewardTable::Rewards() const {
    ChestRewardsModel result;
    for (const auto& entry : places_)
        if (entry && entry->amount >= 1)
            result.rewards.push_back(ChestRewardModel::FromFullId(entry->id, entry->amount));
    return result;
}

std::optional<std::size_t> RewardTable::PlaceOf(const std::string& id) const {
    for (std::size_t place = 0; place < places_.size(); ++place)
        if (places_[place] && places_[place]->id == id) return place;
    return std::nullopt;
}

} // namespace economy::chests
