/*
 * Gives tests short steps for being a customer: set up a wallet or saved progress, find and buy a
 * product, and take the rewards. Saved values are changed through a feature's memento, while
 * purchases go through real taps and drags. The window helpers wait for a window before they touch
 * it, so they can follow a purchase directly.
 */
#include "tests/game/customer.h"

#include "engine/graphics/screen.h"
#include "game/economy/api/one_time_reward.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/shop/api/store.h"
#include "game/sudoku/api/campaign.h"
#include "game/window_layer/api/open_windows.h"

using game_foundation::user_data::IUserProfileDataProvider;

// The old value is removed before the new one is put under the same key. The feature is stopped
// while its state is exchanged, starts again from it, and then raises the event so that listeners
// learn of the change.
static void ChangeSaved(core::serialize::IMementoController& feature, const char* key, auto value) {
    auto saved = feature.GetMemento();
    saved.Remove(key);
    saved.Put(key, value);
    feature.Stop();
    feature.SetMemento(saved);
    feature.Run();
    feature.MementoChanged.Raise(feature);
}

int CoinsOf(PlayedGame& game) { return game.Get<IUserProfileDataProvider>().Coins().Value(); }
int GemsOf(PlayedGame& game) { return game.Get<IUserProfileDataProvider>().Gems().Value(); }

void SetMoney(PlayedGame& game, int coins, int gems) {
    game.Get<IUserProfileDataProvider>().Coins().SetValue(coins, {});
    game.Get<IUserProfileDataProvider>().Gems().SetValue(gems, {});
}

void SkipPresent(PlayedGame& game) {
    ChangeSaved(game.Get<economy::gifts::IOneTimeRewardFacade>(), "is_rewards_received", true);
}

void SetEarlierProgress(PlayedGame& game, int level_index) {
    auto& campaign = game.Get<sudoku::campaign::ICampaignGameModeFacade>();
    // The facade does not offer the memento itself. A cast of a reference throws if the object
    // behind it is no controller.
    ChangeSaved(dynamic_cast<core::serialize::IMementoController&>(campaign), "max_ms_no", level_index);
}

void WaitForInApps(PlayedGame& game) {
    EXPECT_TRUE(game.RunUntil([&] { return game.Get<shop::IStoreFacade>().IsInAppsReady(); }));
}

void FindInShop(PlayedGame& game, const std::string& category, const std::string& product_id) {
    game.TapOn("Shop/Tabs/" + category);
    game.Run(0.1f);
    const engine::Vector2 screen = game.World().Part<engine::graphics::Screen>().Size();
    for (int drags = 0; drags < 10; ++drags) {
        const auto* const button = game.Find("Shop/" + product_id + "/Buy");
        if (!button) throw engine::KeyError(category + " does not sell " + product_id);
        const float height = game.PlaceOf(*button).y / screen.y;
        if (height > 0.16f && height < 0.84f) return;
        // Drags by a fifth of the screen towards the middle. A button at 0.9 calls for a drag from
        // 0.5 to 0.3, one at 0.1 for a drag to 0.7. The accepted band, 0.16 to 0.84, is wider than
        // a step, so a drag does not jump over it.
        game.Drag({screen.x / 2, screen.y / 2}, {screen.x / 2, screen.y * (height < 0.5f ? 0.7f : 0.3f)}, 1);
        game.Run(3);
    }
}

void TapBuy(PlayedGame& game, const std::string& category, const std::string& product_id) {
    FindInShop(game, category, product_id);
    game.TapOn("Shop/" + product_id + "/Buy");
}

void ExpectWindow(PlayedGame& game, const std::string& window) {
    // Asked anew at each call, so the failure message names the window that is on top after the
    // waiting.
    const auto top = [&] { return game.Get<window_layer::IOpenWindows>().CurrentWindowToken(); };
    EXPECT_TRUE(game.RunUntil([&] { return top() == window; }, 10)) << "it is " << top() << ", not " << window;
    game.Settle();
}

std::string TakeRewards(PlayedGame& game, const std::string& window) {
    ExpectWindow(game, window);
    game.Run(2);
    // The amounts must be read before the tap, which takes the window away.
    const std::string amounts = game.TextOf(window + "/Rewards");
    game.TapOn(window + "/Shade");
    EXPECT_TRUE(game.RunUntil([&] { return !game.Sees(window + "/Shade"); }, 2)) << "one tap does not end it";
    game.Settle();
    return amounts;
}
