// The raisers for changes of coins, gems, energy and boosters.
#include "game/game_foundation/user_data/currencies.h"

#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "game/economy/api/boosters.h"
#include "game/game_analytics/raisers/families.h"

namespace game_analytics::raisers {
namespace {

using economy::rewards::RewardModificationReason;
using engine::ToText;
using Wallet = game_foundation::user_data::IUserProfileDataProvider;

// The size of the change without its sign: 100 to 70 gives 30. The subtraction is done in 64 bits,
// so going from -2000000000 to 2000000000 gives 4000000000 without overflow, which is then capped
// at 2147483647.
std::int32_t AmountOf(const auto& change) {
    return engine::Saturated<std::int32_t>(std::abs(std::int64_t(change.new_value) - change.old_value));
}

// `change` is the arguments of a change of the wallet or of the boosters.
engine::Dictionary CurrencyParameters(const std::string& currency, const auto& change) {
    const RewardModificationReason reason = change.modification_context.reason;
    // Anything but a rise counts as an expense, so an update that leaves the value equal is sent
    // as an expense of 0.
    return {{"balance", change.new_value > change.old_value ? "income" : "expense"},
            {"amount", AmountOf(change)},
            {"balance_before", change.old_value},
            {"balance_after", change.new_value},
            {"currency", currency},
            {"type", reason == RewardModificationReason::InteractiveHistory ? "bought_item_in_story" : ToText(reason)},
            {"name", change.modification_context.description}};
}

void CurrencyChangedEventRaiser(EventRaiser& raiser, Wallet& wallet,
                                economy::boosters::IBoosterStorageFacade& boosters) {
    // One listener serves all items, because each change names the item that it belongs to.
    for (auto* const item : wallet.GetAllItems())
        raiser.On(item->Updated, [&](const auto& change) {
            raiser.Raise(CurrencyParameters(ToText(change.user_profile_item_type), change));
        });
    // The prefix keeps boosters apart from the currencies of the wallet: a type with the text
    // "Hint" is sent as "Boost_hint".
    raiser.On(boosters.BoosterCountChanged, [&](const auto& change) {
        raiser.Raise(CurrencyParameters("Boost_" + engine::Lowered(ToText(change.booster_type)), change));
    });
}

// Covers spending of coins and gems only. The other items of the wallet are left to the raiser
// above.
void SoftPurchasesEventRaiser(EventRaiser& raiser, Wallet& wallet) {
    for (auto* const item : {&wallet.Coins(), &wallet.Gems()})
        raiser.On(item->Updated, [&](const auto& change) {
            // Only a rise is skipped. Going from 100 to 70 is sent with 30 spent and 70 left.
            if (change.new_value > change.old_value) return;
            raiser.Raise({{"name", ToText(change.modification_context.reason)},
                          {"currency", ToText(change.user_profile_item_type)},
                          {"currency_spent", AmountOf(change)},
                          {"currency_after", change.new_value}});
        });
}

void UserProfileCoinsChangedEventRaiser(EventRaiser& raiser, Wallet& wallet) {
    // Sent without parameters for every update of the coins, whether they rise or fall.
    raiser.On(wallet.Coins().Updated, [&](const auto&) { raiser.Raise(); });
}

} // namespace

void AddCurrencyRaisers(engine::Container& services) {
    // A single payment in coins can lead to several events, since these raisers watch the same
    // source. Their order comes from the table in the events manager, not from the order of these
    // lines.
    AddRaiser(services, Trigger::CurrencyChanged, CurrencyChangedEventRaiser);
    AddRaiser(services, Trigger::SoftPurchases, SoftPurchasesEventRaiser);
    AddRaiser(services, Trigger::UserProfileCoinsChanged, UserProfileCoinsChangedEventRaiser);
}

} // namespace game_analytics::raisers
