/*
 * Draws the rewards of a chest by weight, slot by slot, and afterwards lets the pity timers
 * replace some of them. Weights and amounts are formulas that can depend on what this opening has
 * given so far, so the order of slots and draws matters. The Opening carries that running worth
 * from the first slot through the last timer.
 */
#include "game/economy/chests/opening.h"

#include "engine/base/first_with.h"
#include "engine/base/numbers.h"
#include "game/economy/api/reward_names.h"

namespace economy::chests {

using rewards::RewardsNamesHelper;

// The random provider's real numbers end a little above this.
static constexpr double largest_total_weight = 21'474;

ChestRewardsModel OpenChestController::OpenChest(const ChestModel& chest) {
    Opening opening{chest};
    RewardTable table = Draw(chest.slots, opening);
    // The timers share one table and run in config order, so a later timer sees what an earlier
    // one has replaced.
    for (const ChestPityTimerDataModel& timer : chest.pity_timers) HandlePityTimer(timer, opening, table);
    return table.Rewards();
}

RewardTable OpenChestController::Draw(const std::vector<ChestSlot>& slots, Opening& opening) {
    RewardTable table;
    for (const ChestSlot& slot : slots) {
        std::vector<const Candidate*> left;
        for (const Candidate& candidate : slot.rewards) left.push_back(&candidate);
        // A drawn candidate is taken out of `left`, so a slot gives each candidate at most once: a
        // quantity of 3 with two candidates ends after two successful draws.
        for (int draw = 0; draw < slot.quantity && !left.empty(); ++draw) {
            const Candidate* const drawn = Choose(left, opening);
            if (!drawn) continue;
            std::erase(left, drawn);
            // Evaluated before `current_rating` is raised, so the amount does not depend on the
            // worth of this reward itself.
            const int amount = evaluator_.Evaluate<int>(drawn->amount, Context(*drawn, opening));
            table.Add(RewardsNamesHelper::CombineRewardType(drawn->reward_tag, drawn->reward_id), amount);
            // An amount of 5 with a rating of 20 adds 100 to the running worth, which the formulas
            // of the next draw then see. A reward without a rating adds 0.
            const int worth = engine::SaturatedProduct(amount, ratings_.GetRating(drawn->reward_id));
            opening.current_rating = engine::SaturatedSum(opening.current_rating, worth);
        }
    }
    return table;
}

const OpenChestController::Candidate* OpenChestController::Choose(const std::vector<const Candidate*>& candidates,
                                                                  const Opening& opening) {
    std::vector<std::pair<const Candidate*, float>> weighted;
    double total = 0;
    // Candidates with a weight of 0 or less are left out here, which is how a formula can switch a
    // candidate off.
    for (const Candidate* const candidate : candidates)
        if (const float weight = evaluator_.Evaluate<float>(candidate->weight, Context(*candidate, opening));
            weight > 0) {
            weighted.emplace_back(candidate, weight);
            total += weight;
        }
    // Otherwise the candidates at the end would never come.
    if (total > largest_total_weight)
        for (auto& [candidate, weight] : weighted) weight = float(weight * largest_total_weight / total);
    return random_->GetRandomItem(weighted).value_or(nullptr);
}

// Luck means that the table holds one of the timer's reset rewards. It sets the timer back without
// touching the table. Otherwise the opening is counted, and when the count reaches `pity_timer`
// the timer starts anew and its own slots are drawn to replace ordinary rewards.
void OpenChestController::HandlePityTimer(const ChestPityTimerDataModel& timer, Opening& opening, RewardTable& table) {
    const auto is_luck = [&](const RewardTable::Entry& entry) {
        return std::ranges::any_of(timer.reset_in_case_of_rewards, [&](const PityTimerResetDataModel& reset) {
            return RewardsNamesHelper::IsEquipmentRewardsFullIdMatches(entry.id, reset.FullRewardId());
        });
    };
    const std::string& chest_id = opening.chest.id;
    if (std::ranges::any_of(table.Entries(), is_luck)) return user_data_.ResetChestPityTimer(chest_id, timer.id);
    if (user_data_.IncChestPityTimer(chest_id, timer.id) < timer.pity_timer) return;

    user_data_.ResetChestPityTimer(chest_id, timer.id);
    // Each drawn unit takes the place of one ordinary unit, so the chest does not grow. If 3 coins
    // are ordinary and the timer draws 2 keys that are luck, 1 coin and 2 keys remain.
    for (const auto& [id, amount] : Draw(timer.slots, opening).Entries())
        for (int unit = 0; unit < amount; ++unit) {
            // Taken anew for every unit because the table has changed since the last one. As a
            // copy it also keeps `ordinary->id` valid while TakeOne alters the table.
            const std::vector<RewardTable::Entry> entries = table.Entries();
            const auto ordinary = std::ranges::find_if_not(entries, is_luck);
            // Only lucky rewards are left, so the remaining units of the draw are dropped rather
            // than added on top.
            if (ordinary == entries.end()) return;
            table.TakeOne(ordinary->id);
            table.Add(id, 1);
        }
}

ChestRewardsModel OpenChestController::GetPossibleRewards(const ChestModel& chest) const {
    std::vector<RewardTable::Entry> largest;
    for (const ChestSlot& slot : chest.slots)
        for (const Candidate& candidate : slot.rewards) {
            // The Opening made here has a running worth of 0, so the amount is the one at the
            // start of an opening. A formula that uses `current_chest_rating` may give another
            // amount in a real draw.
            const int amount = evaluator_.Evaluate<int>(candidate.amount, Context(candidate, {chest}));
            // A reward that occurs in several places is listed once with its largest amount: 5 and
            // 8 give 8, not 13.
            if (auto* const known = engine::FirstWith(largest, &RewardTable::Entry::id, candidate.reward_id))
                known->amount = std::max(known->amount, amount);
            else
                largest.push_back({candidate.reward_id, amount});
        }
    RewardTable table;
    for (const auto& [id, amount] : largest) table.Add(id, amount);
    return table.Rewards();
}

// These names are the variables that the weight and amount formulas in the config can use, so
// renaming one here breaks the formulas that mention it. Only `resource_rating` differs between
// the candidates of one draw.
game_foundation::expressions::ExpressionContextModel OpenChestController::Context(const Candidate& candidate,
                                                                                  const Opening& opening) const {
    return {{"chest_rating", opening.chest.rating},
            {"current_chest_rating", opening.current_rating},
            {"resource_rating", ratings_.GetRating(candidate.reward_id)}};
}

} // namespace economy::chests
