#include "game/shop/api/payments.h"

#include <set>

#include "game/game_foundation/logger/project_logger.h"
#include "game/game_foundation/saving/save_utils.h"
#include "game/shop/store/purchase_record.h"
#include "library/store_library/transactions/holder.h"

namespace shop {
namespace {

using core::serialize::DataRepository;
using engine::Dictionary;
using game_foundation::saving::SaveUtils;

// None when it is damaged. The save manager mends that later, when the feature gets its data.
std::optional<SavedPurchases> PurchasesIn(const Dictionary& profile) try {
    const engine::Value* const saved = profile.Find(SaveUtils::StoreFacadeSaveKey);
    SavedPurchases purchases;
    if (saved) purchases.DeSerialize(DataRepository(saved->SharedEntries()));
    if (purchases.latest_payments.size() > SavedPurchases::most_latest_payments)
        throw engine::FormatError("too many payments");
    return purchases;
} catch (const std::exception& error) {
    game_foundation::logger::ProjectLogger::LogError("Can't compare the purchases of two profiles: " +
                                                     std::string(error.what()));
    return std::nullopt;
}

bool IsSound(const SavedPurchases::Payment& payment) {
    return !payment.transaction_id.empty() &&
           std::ranges::all_of(payment.rewards.rewards, [](const auto& reward) { return reward.amount > 0; });
}

// Returns the rewards that the second profile was lacking.
engine::List CarryOver(const SavedPurchases& from, SavedPurchases& to) {
    const bool has_only_carried = to.AreEarlierIdsUnknown();
    engine::List ungiven;
    for (const SavedPurchases::Payment& payment : from.latest_payments) {
        if (!IsSound(payment) || to.IsGranted(payment.transaction_id)) continue;
        ungiven.push_back(DataRepository::Of(payment).GetRawDictionary());
        to.Add(payment);
        to.user_data.is_payer = true;
        to.has_only_carried_transactions = has_only_carried;
    }
    return ungiven;
}

// Only a payment in this device's file could be granted to the wrong player here: those outlast all others.
void ForgetOldestGrantsToOthers(SavedPurchases& purchases) {
    auto& grants = purchases.grants_to_others;
    if (grants.size() <= SavedPurchases::most_grants_to_others) return;
    std::set<std::string> on_device;
    for (const auto& transaction : store_library::TransactionStorage(true, {}).Load())
        on_device.insert(transaction->id);
    std::size_t surplus = grants.size() - SavedPurchases::most_grants_to_others;
    std::erase_if(grants, [&](const GrantToOther& grant) {
        if (surplus == 0 || on_device.contains(grant.transaction_id)) return false;
        --surplus;
        return true;
    });
}

std::vector<GrantToOther> GrantsKnownTo(const SavedPurchases& purchases, const std::string& player) {
    std::vector<GrantToOther> grants = purchases.grants_to_others;
    if (player.empty()) return grants;
    std::vector<std::string> own = purchases.granted_transactions;
    // He may still be owed something, as when the store has not started yet.
    for (const auto& transaction : store_library::TransactionStorage(true, {}).Load())
        if (transaction->is_valid && !purchases.IsGrantedToOther(transaction->id)) own.push_back(transaction->id);
    for (std::string& id : own) grants.push_back({.transaction_id = std::move(id), .player = player});
    return grants;
}

// True when there were any that the second profile did not know.
bool NoteGrantsToOthers(const SavedPurchases& from, SavedPurchases& to, const ProfileReplacement& replacement) {
    bool is_changed = false;
    for (GrantToOther& grant : GrantsKnownTo(from, replacement.other_player)) {
        if (grant.player == replacement.player || to.IsGranted(grant.transaction_id) ||
            to.IsGrantedToOther(grant.transaction_id))
            continue;
        to.grants_to_others.push_back(std::move(grant));
        is_changed = true;
    }
    ForgetOldestGrantsToOthers(to);
    return is_changed;
}

// Only the store of this device answers what was begun here. So the profile that was used here until now knows best
// what is still open, of all players. True when that has changed the second profile.
bool NoteBegunPurchases(const SavedPurchases& from, SavedPurchases& to, const ProfileReplacement& replacement) {
    if (replacement.device.empty()) return false;
    const auto is_of_device = [&](const BegunPurchase& purchase) { return purchase.device == replacement.device; };
    std::vector<BegunPurchase> known, begun;
    std::ranges::copy_if(to.begun_purchases, std::back_inserter(known), is_of_device);
    for (BegunPurchase purchase : from.begun_purchases) {
        if (!is_of_device(purchase)) continue;
        if (purchase.player.empty()) purchase.player = replacement.other_player;
        if (purchase.player == replacement.player) purchase.player.clear();
        begun.push_back(std::move(purchase));
    }
    // Their order counts, too: `ForgetLatestBegun` goes by it.
    if (begun == known) return false;
    std::erase_if(to.begun_purchases, is_of_device);
    to.begun_purchases.insert(to.begun_purchases.end(), begun.begin(), begun.end());
    return true;
}

void AddUngivenRewards(const engine::List& ungiven, Dictionary& profile) {
    engine::Value& feature = profile[SaveUtils::UngivenRewardsSaveKey];
    if (!feature.IsDictionary()) feature = Dictionary();
    engine::Value& rewards = feature.Entries()["rewards"];
    if (!rewards.IsList()) rewards = engine::List();
    rewards.Items().insert(rewards.Items().end(), ungiven.begin(), ungiven.end());
}

} // namespace

bool KeepPayments(const Dictionary& replaced, Dictionary& kept, const ProfileReplacement& replacement) {
    const auto from = PurchasesIn(replaced);
    auto to = PurchasesIn(kept);
    if (!from || !to) return false;

    // What was carried over shortly before may not have reached the backend.
    const bool are_carried_over = replacement.are_carried_over || from->has_only_carried_transactions;
    engine::List ungiven;
    if (are_carried_over && replacement.other_player.empty()) ungiven = CarryOver(*from, *to);
    const bool are_grants_noted = NoteGrantsToOthers(*from, *to, replacement);
    const bool are_purchases_noted = NoteBegunPurchases(*from, *to, replacement);
    if (!are_grants_noted && !are_purchases_noted && ungiven.empty()) return false;
    kept[SaveUtils::StoreFacadeSaveKey] = DataRepository::Of(*to).GetRawDictionary();
    if (!ungiven.empty()) AddUngivenRewards(ungiven, kept);
    return true;
}

} // namespace shop
