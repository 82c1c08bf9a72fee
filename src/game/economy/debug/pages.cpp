/*
 * Draws the debug pages for boosters, currencies, the laddered offer, the one-time reward and the
 * offers. A page holds references to its services, reads them again in each Draw, and acts as soon
 * as a button call returns true. What was read before a press is therefore not refreshed until it
 * is read again, often in the next draw. AddDebugPages registers the pages under their common
 * interface.
 */
#include "game/economy/debug/pages.h"

#include "engine/base/container.h"
#include "game/debug_menu/api/blocks.h"
#include "game/debug_menu/api/debug_menu.h"
#include "game/economy/api/deferred_rewards.h"
#include "game/economy/api/laddered_offer.h"
#include "game/economy/api/offers.h"
#include "game/economy/api/one_time_reward.h"
#include "game/economy/api/reward_names.h"

namespace economy {
namespace {

using namespace debug_menu;
using namespace game_foundation::user_data;

// A reward "a" with amount 5 reads "a:5".
std::string TextOf(const rewards::RewardModel& reward) { return fmt::format("{}:{}", reward.reward, reward.amount); }

// Draws one block of controls for each booster type. Its changes of amount and its resets carry
// the cheat context, so the storage can tell them from ordinary ones.
class BoostersDebugMenu final : public BaseDebugMenu {
public:
    BoostersDebugMenu(IDebugMenuHolder& holder, boosters::IBoosterStorageFacade& storage)
        : BaseDebugMenu(holder, "Boosters"), storage_(storage) {}

    void Draw() override {
        for (const boosters::BoosterType type : boosters::BoosterUtils::AllBoosterTypes) {
            DrawBooster(type);
            gui::Space(30);
        }
    }

private:
    void DrawBooster(boosters::BoosterType type) {
        const auto cheats = boosters::BoostersModificationContextModel::Cheats();
        const std::string name = engine::ToText(type);
        const int count = storage_.GetAmount(type);
        // The number from the field is compared in 64 bits and cut to INT32_MAX, so that for a
        // count of 0 or more the difference below still fits into int.
        const std::int64_t wanted = std::min<std::int64_t>(
            gui::DrawIntFieldWithIncDecButtons(count, name, gui::ScreenWidth() * 0.3f, {1, 5, 10}), INT32_MAX);
        // Only the difference is added: a count of 5 and a field showing 15 add 10. A number equal
        // to the count or lower changes nothing.
        if (wanted > count) storage_.Add(type, int(wanted - count), cheats);

        // Read once for both the label and the action, so a press does what the button said.
        const bool is_unlimited = storage_.IsUnlimitedModeEnabled(type);
        if (gui::DrawFlexibleButton(is_unlimited ? "Disable unlimited mode" : "Enable unlimited mode"))
            storage_.SetUnlimitedModeEnable(type, !is_unlimited);

        // The row is a named object and lives to the end of the method, so it spans both buttons
        // below. A temporary would be gone before the first of them.
        const gui::Row row;
        if (gui::DrawFlexibleButton("Reset " + name)) storage_.Reset(type, cheats);
        // Read after the reset button, so the label shows the flag as it is after a reset.
        const bool is_unasked = storage_.DoNotAskBeforeBuyBooster(type);
        if (gui::DrawFlexibleButton(fmt::format("Do not ask before buy: {}", is_unasked ? "True" : "False")))
            is_unasked ? storage_.RemoveDoNotAskBeforeBuyBooster(type) : storage_.ChangeDoNotAskBeforeBuyBooster(type);
    }

    boosters::IBoosterStorageFacade& storage_;
};

// Shows each currency with a button that sets it to 0 and buttons that add fixed steps.
class UserProfileDebugMenu final : public BaseDebugMenu {
public:
    UserProfileDebugMenu(IDebugMenuHolder& holder, IUserProfileDataProvider& wallet)
        : BaseDebugMenu(holder, "UserProfile"), wallet_(wallet) {}

    void Draw() override {
        DrawCurrency(wallet_.Coins(), {1'000, 1'000'000, 1'000'000'000});
        DrawCurrency(wallet_.Gems(), {100, 1'000, 100'000, 100'000'000});
    }

private:
    // A million is "1kk".
    static std::string Shortened(std::int32_t step) {
        // Each division by a thousand adds one "k": 100'000'000 goes through 100'000 to 100 and
        // gives "100kk". The division drops the remainder, so 1'500 would read "1k". The steps
        // used on this page divide evenly.
        return step < 1000 ? fmt::format("{}", step) : Shortened(step / 1000) + "k";
    }

    static void DrawCurrency(UserProfileItemInt& item, std::initializer_list<std::int32_t> steps) {
        // Both kinds of change below pass this context, which marks them as made from the cheat
        // menu.
        const UserProfileModificationContext context{rewards::RewardModificationReason::CheatMenu,
                                                     rewards::RewardsMetaConst::CheatMenuDescription};
        DrawFact(engine::ToText(item.ProfileItemType()), fmt::format("{} ", item.Value()));
        const gui::Row row;
        if (gui::DrawFlexibleButton("Set to 0")) item.SetValue(0, context);
        // The step itself is handed over, not a new total, so no sum can overflow here.
        for (const std::int32_t step : steps)
            if (gui::DrawFlexibleButton("+" + Shortened(step))) item.ChangeValue(step, context);
    }

    IUserProfileDataProvider& wallet_;
};

// Lists the ladder's rewards in order and lets only the available one be taken.
class LadderedOfferDebugMenu final : public BaseDebugMenu {
public:
    LadderedOfferDebugMenu(IDebugMenuHolder& holder, gifts::ILadderedOfferFacade& ladder,
                           game_foundation::clock::ITimeProvider& time)
        : BaseDebugMenu(holder, "LadderedOffer"), ladder_(ladder), time_(time) {}

    void Draw() override {
        // The clock is drawn before the availability check, so it can still be used while the
        // feature is unavailable.
        DrawDebugClock(time_);
        gui::Space(30);
        if (!DrawFeatureAvailability(ladder_)) return;
        // Without an available reward this is -1, which equals no step, so every reward button is
        // disabled. It is read once per draw: the reward that a press makes available is enabled
        // in the next draw, and one pass cannot run on through the ladder.
        const int next = ladder_.GetAvailableRewardIndex().value_or(-1);
        for (int step = 0; step < int(ladder_.AllRewards().size()); ++step) {
            // The guard lives for one round of the loop, so it covers a single button and never
            // the reset button after the loop.
            const gui::DisabledIf disabled(step != next);
            const std::string reward = TextOf(ladder_.AllRewards()[step].reward_model);
            // With next at 2, steps 0 and 1 read "Received: ", the later ones "Get Reward: ", and
            // only step 2 can be pressed.
            if (gui::DrawButton((step < next ? "Received: " : "Get Reward: ") + reward))
                ladder_.ReceiveAvailableReward();
        }
        gui::Space(20);
        if (gui::DrawButton("Reset All")) ladder_.Reset();
    }

private:
    gifts::ILadderedOfferFacade& ladder_;
    game_foundation::clock::ITimeProvider& time_;
};

// Shows the reward as a button that receives it, or as a disabled one once it has been received.
class OneTimeRewardDebugMenu final : public BaseDebugMenu {
public:
    OneTimeRewardDebugMenu(IDebugMenuHolder& holder, gifts::IOneTimeRewardFacade& gift,
                           rewards::IRewardDeferredStorage& deferred)
        : BaseDebugMenu(holder, "OneTimeReward"), gift_(gift), deferred_(deferred) {}

    void Draw() override {
        if (!DrawFeatureAvailability(gift_)) return;
        const std::string reward = TextOf(gift_.Reward().reward);
        if (gift_.IsRewardReceived()) {
            // The guard ends with this branch, so "Reset all" below stays enabled.
            const gui::DisabledIf disabled(true);
            gui::DrawButton("Reward: " + reward + " received");
        } else if (gui::DrawButton("Receive " + reward)) {
            gift_.ReceiveReward();
            // Clearing comes after receiving, so anything that receiving has put into the deferred
            // storage is cleared too.
            deferred_.ClearAll();
        }
        if (gui::DrawButton("Reset all")) gift_.Reset();
    }

private:
    gifts::IOneTimeRewardFacade& gift_;
    rewards::IRewardDeferredStorage& deferred_;
};

// Shows the history of every offer and, for active ones, the data of the current activation.
class OffersDebugMenu final : public BaseDebugMenu {
public:
    OffersDebugMenu(IDebugMenuHolder& holder, offers::IOffersFacade& offers)
        : BaseDebugMenu(holder, "Offers"), offers_(offers) {}

    void Draw() override {
        // Activation runs before the offers are read, so its effects show in the same draw.
        if (gui::DrawButton("Try activate offers")) offers_.TryActivateOffers();
        gui::Space(20);
        gui::DrawLabelField("Offers:");
        for (const offers::OfferModel& offer : offers_.AllOffers()) {
            gui::Space(20);
            DrawOffer(offer);
        }
    }

private:
    void DrawOffer(const offers::OfferModel& offer) {
        const std::string& id = offer.offer_id;
        const offers::OfferUserDataModel history = offers_.GetOfferUserDataModel(id);
        gui::DrawLabelField(std::string(40, '='));
        DrawFact("Id", id);
        DrawFact("Is active", offers_.IsOfferActive(id));
        DrawFact("Last activation date Utc", history.last_activation_date);
        DrawFact("Last deactivation date Utc", history.last_deactivation_date);
        DrawFact("Global offer purchase count", history.purchase_count);
        DrawFact("Global offer activation count", history.activation_count);
        // The data of an active offer is asked for only after this check, so an inactive offer
        // ends with its history.
        if (!offers_.IsOfferActive(id)) return;

        const offers::ActiveOfferUserDataModel active = offers_.GetActiveOfferUserDataModel(id);
        DrawFact("Active offer purchase count", active.purchase_count);
        DrawFact("Activation date Utc", active.activation_date);
        DrawFact("Is duration unlimited", offer.duration_model.is_duration_unlimited);
        // An offer of unlimited duration has no end to show, so neither its expiration date nor
        // its timer is read.
        if (offer.duration_model.is_duration_unlimited) return;
        DrawFact("Expiration date Utc", active.expiration_date);
        DrawFact("Time left seconds", offers_.GetOfferTimerController(id).TimeLeftToken().Value().TotalSeconds());
    }

    offers::IOffersFacade& offers_;
};

} // namespace

// The page classes are hidden in the unnamed namespace above, so this is the only way to register
// them, and a new page needs its own line here.
void AddDebugPages(engine::Container& services) {
    services.Add<BoostersDebugMenu>().As<IDebugMenu>();
    services.Add<UserProfileDebugMenu>().As<IDebugMenu>();
    services.Add<LadderedOfferDebugMenu>().As<IDebugMenu>();
    services.Add<OneTimeRewardDebugMenu>().As<IDebugMenu>();
    services.Add<OffersDebugMenu>().As<IDebugMenu>();
}

} // namespace economy
