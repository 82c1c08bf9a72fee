/*
 * Brings a player to the main menu or the shop and records the custom events raised since the
 * fixture was built. The constructor's subscription files them by type, in the order they come,
 * and tests read them back as JSON strings.
 */
#include "tests/game/feature_windows/shopper.h"

#include "engine/data/json.h"
#include "engine/device/device.h"
#include "game/economy/api/boosters.h"
#include "game/sudoku/api/campaign.h"
#include "tests/game/logged_in.h"

namespace feature_windows {

Shopper::Shopper() {
    Store().asks_player = false;
    // The subscription is the last member, so it ends before the map it writes to and the game are
    // destroyed.
    listening_ = game.Get<game_foundation::custom_events::ICustomEventsManager>().CustomEvent.Subscribe(
        [this](const auto& event, auto&) {
            engine::Dictionary plain;
            // Only text and 32-bit integers are kept; an event without parameters still leaves an
            // entry, made from an empty dictionary.
            for (const auto& [key, value] : event.params.value_or(engine::Dictionary()))
                if (value.IsText() || value.template If<std::int32_t>()) plain[key] = value;
            heard_[event.event_type].push_back(engine::WriteJson(plain));
        });
}

// Reachability is set outside the game object, so it has to be reset here or it would carry over
// into the next test.
Shopper::~Shopper() { engine::device::SetReachability(std::nullopt); }

void Shopper::EnterMenu(int level_index) {
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(level_index);
    SkipPresent(game);
    SkipLoginReminder(game);
    WaitForInApps(game);
    game.TapOn("StartGame/Play");
    ExpectWindow(game, "MainMenu");
    game.Run(1);
}

void Shopper::EnterShop(int level_index) {
    EnterMenu(level_index);
    game.TapOn("MainMenu/Gems");
    ExpectWindow(game, "Shop");
}

int Shopper::Hints() {
    return game.Get<economy::boosters::IBoosterStorageFacade>().GetAmount(economy::boosters::BoosterType::Hint);
}

} // namespace feature_windows
