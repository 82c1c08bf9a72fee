/*
 * Watches every presented frame and fails the test when what the player owns changes in a way that
 * nothing explains. Subscriptions made in the constructor gather the facts of a frame: a freshly
 * loaded profile, the reason for a spending, boosters won, a payment about to be granted. Look
 * then judges these facts, clears them and keeps the new totals as the baseline for the next
 * frame. The states of the last few seconds wait in a queue, from which Owed makes the list that a
 * later run's bookkeeper can be given.
 */
#include "tests/game/screens/random_play/bookkeeper.h"

#include <fmt/ranges.h>

#include "game/economy/api/ungiven_rewards.h"
#include "game/screens/puzzle/game_scenario.h"
#include "game/shop/api/store.h"
#include "game/shop/api/store_manager.h"
#include "game/shop/store/purchase_record.h"
#include "game/sudoku/api/campaign.h"
#include "stand_ins/store/store.h"
#include "tests/game/screens/random_play/outside_world.h"

namespace screens {

using economy::boosters::BoosterUtils;
using economy::boosters::IBoosterStorageFacade;
using economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade;
using game_foundation::user_data::IUserProfileDataProvider;
using sudoku::campaign::ICampaignGameModeFacade;

// Longer than anything takes to reach the disk.
static constexpr float seconds_kept = 3;

std::string Belongings::ToText() const {
    return fmt::format("{} levels, {} coins, {} gems, boosters {}", levels, coins, gems, fmt::join(boosters, " "));
}

Bookkeeper::Bookkeeper(PlayedGame& game, std::vector<Belongings> owed) : game_(game), owed_(std::move(owed)) {
    // The run may rightly begin with any of the owed states, so the lowest of their level counts
    // is the floor for the first comparison in Look.
    if (!owed_.empty()) levels_ = std::ranges::min(owed_, {}, &Belongings::levels).levels;
    auto& wallet = game.Get<IUserProfileDataProvider>();
    Watch(wallet.Coins());
    Watch(wallet.Gems());
    // Counting inside the event, not in Look, keeps out coins and gems that arrive later in the
    // same frame.
    listening_ += wallet.Gems().Loaded.Subscribe([this] { loaded_ = Count(); });
    // A gain stays noted when a loss follows in the same frame: from 2 to 5 and then to 4 still
    // leaves the flag set.
    listening_ += game.Get<IBoosterStorageFacade>().BoosterCountChanged.Subscribe(
        [this](const auto& change) { has_got_boosters_ |= change.new_value > change.old_value; });
    auto& store = game.Get<shop::IStoreFacade>();
    // The count must be taken before the purchase is done, as CheckTrade compares it with the
    // count after.
    listening_ += store.StoreReady.Subscribe([this, &store] {
        listening_ += store.StoreManager()->BeforePurchaseDone.Subscribe(
            [this](const auto&, const shop::IPriceController& price, bool is_success) {
                // Other kinds of price leave the number empty, and CheckTrade then skips its
                // comparison of payments.
                if (is_success && price.PriceType().starts_with("iap."))
                    payments_granted_before_ = CountGrantedPayments();
            });
    });
    listening_ += game.World().On(engine::scene::Phase::Present).Subscribe([this](const auto&) { Look(); });
}

void Bookkeeper::Watch(game_foundation::user_data::UserProfileItemInt& currency) {
    listening_ += currency.Updated.Subscribe([this](const auto& change) {
        // Checked at each change, so a balance that dips below zero and recovers within one frame
        // is caught, too.
        EXPECT_GE(change.new_value, 0) << "a balance is negative: " << change.modification_context.description;
        // The player of this test changes his wallet without a reason.
        if (change.new_value < change.old_value && !change.modification_context.description.empty())
            taken_for_ = change.modification_context.description;
    });
}

Belongings Bookkeeper::Count() const {
    auto& wallet = game_.Get<IUserProfileDataProvider>();
    // IsCompleted adds 0 or 1: a highest index of 9 counts as 9 levels, and as 10 once the
    // campaign is completed.
    const auto& campaign = game_.Get<ICampaignGameModeFacade>();
    // After the last level there is no higher one to unlock.
    Belongings belongings{campaign.MaxLevelIndex() + campaign.IsCompleted(), wallet.Coins().Value(),
                          wallet.Gems().Value()};
    // Until the boosters start, after the profile, the counts of a player who never had any are -1.
    std::ranges::transform(BoosterUtils::AllBoosterTypes, belongings.boosters.begin(),
                           [&](auto type) { return std::max(0, game_.Get<IBoosterStorageFacade>().GetAmount(type)); });
    return belongings;
}

auto Bookkeeper::CountBought() const -> Bought {
    const auto& level = game_.Get<puzzle::GameWindowScenario>().SudokuGameLevelController();
    return {.cents = game_.Get<shop::IStoreFacade>().TotalPurchasesInCents(),
            .promised_rewards = int(game_.Get<IProcessUngivenRewardsModuleFacade>().UngivenRewards().size()),
            .time_to_play = level ? level->TimerController().TimeToPlay() : engine::TimeSpan()};
}

// Granting the same payment again does not raise this number. With 3 of 4 payments granted, a new
// grant makes it 4, while a repeated one leaves it at 3.
int Bookkeeper::CountGrantedPayments() const {
    const auto& record = game_.Get<shop::PurchaseRecord>();
    return int(std::ranges::count_if(game_.Get<stand_ins::store::Store>().Payments(),
                                     [&](const auto& payment) { return record.IsGranted(payment.id); }));
}

// A frame that loads a profile is not checked for trades, since its balances are replaced and not
// spent.
void Bookkeeper::Look() {
    Belongings now = Count();
    if (loaded_) {
        // Friends' gifts may come in the same frame, and the boosters after the wallet.
        loaded_->boosters = now.boosters;
        // Only the first load of the run is held against what is owed.
        if (!std::exchange(is_loaded_, true)) CheckLoaded(*loaded_);
        loaded_.reset();
    } else if (is_loaded_) {
        CheckTrade();
    }
    // The campaign is there after the profile.
    if (game_.HasStarted()) {
        EXPECT_GE(now.levels, levels_) << "won levels are lost";
        levels_ = now.levels;
    }
    // Until the game has started, the last known level count stands in for the one just read from
    // the campaign.
    now.levels = levels_;
    // The facts of the frame may be cleared only after CheckTrade has used them.
    taken_for_.clear();
    payments_granted_before_.reset();
    has_got_boosters_ = false;
    bought_ = CountBought();
    if (!is_loaded_) return;

    // A moment is added only on a change, so its time is when that state was first seen. The front
    // one is dropped once the second is older than the limit: at 10 s, moments from 2, 5 and 8 s
    // shrink to 5 and 8, and the one from 5 s still tells what held at 7 s.
    const float time = game_.World().RealTime();
    if (moments_.empty() || moments_.back().belongings != now) moments_.push_back({time, now});
    while (moments_.size() > 1 && moments_[1].since < time - seconds_kept) moments_.pop_front();
}

void Bookkeeper::CheckLoaded(const Belongings& loaded) {
    // Levels are evened out first, so only coins, gems and boosters are compared here; Look checks
    // the levels.
    const auto fits = [&](Belongings one) {
        one.levels = loaded.levels;
        return one == loaded;
    };
    if (owed_.empty() || loaded.coins == coins_on_tablet || std::ranges::any_of(owed_, fits)) return;
    // The phone may have written its own coins over the tablet's, when both wrote at the same time. But it has not won
    // the tablet's levels.
    const int levels = std::ranges::max(owed_, {}, &Belongings::levels).levels;
    // Level indexes start at 0, so with 12 levels won the index 12 is the first one not won on
    // this phone.
    const auto* const next_level = game_.Get<ICampaignGameModeFacade>().TryGetLevelUserData(levels);
    if (next_level && next_level->is_completed) return;
    std::string owed;
    for (const Belongings& one : owed_) owed += "\n" + one.ToText();
    ADD_FAILURE() << "the player has " << loaded.ToText() << ", and should have" << owed;
}

void Bookkeeper::CheckTrade() {
    if (payments_granted_before_)
        EXPECT_GT(CountGrantedPayments(), *payments_granted_before_) << "a payment is granted a second time";
    if (taken_for_.empty()) return;
    const Bought now = CountBought();
    // One kind of gain is enough, and its size is not weighed against the price.
    EXPECT_TRUE(has_got_boosters_ || now.cents > bought_.cents || now.promised_rewards > bought_.promised_rewards ||
                now.time_to_play > bought_.time_to_play)
        << "the player has paid for nothing: " << taken_for_;
}

// Goes from the newest moment back to the first that already held at the safe time. At 10 s with 2
// unsaved seconds, moments from 5, 7.5 and 9 s give those of 9 and 7.5. More unsaved seconds than
// seconds_kept would ask for moments that may be dropped already.
std::vector<Belongings> Bookkeeper::Owed(float unsaved_seconds) const {
    // A profile that was never loaded has not changed.
    if (moments_.empty()) return owed_;
    std::vector<Belongings> owed;
    const float safe_until = game_.World().RealTime() - unsaved_seconds;
    for (auto moment = moments_.rbegin(); moment != moments_.rend(); ++moment) {
        owed.push_back(moment->belongings);
        if (moment->since <= safe_until) break;
    }
    return owed;
}

void Bookkeeper::ExpectEveryPaymentKept() {
    auto& store = game_.Get<shop::IStoreFacade>();
    if (!store.IsInAppsReady()) return;
    const auto& record = game_.Get<shop::PurchaseRecord>();
    for (const auto& payment : game_.Get<stand_ins::store::Store>().Payments()) {
        // A completed payment must either be granted or still wait among the uncompleted
        // purchases, where it is found by its product.
        if (payment.state != stand_ins::store::PaymentState::Completed || record.IsGranted(payment.id)) continue;
        const auto waits = [&](const shop::UncompletedPurchaseData& purchase) {
            return payment.sku == "numbergrove_" + purchase.product->Id();
        };
        EXPECT_TRUE(std::ranges::any_of(store.StoreManager()->UncompletedPurchases(), waits))
            << payment.sku << " is paid for and lost";
    }
}

} // namespace screens
