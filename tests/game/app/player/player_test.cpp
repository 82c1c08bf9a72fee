/*
 * Follows one player through the choice between two campaign positions: when it is offered, what
 * it does to campaign, boosters and coins, and that it is then settled. All steps share one game,
 * so each builds on what the step before has left.
 */
#include <gmock/gmock.h>

#include "game/app/player/choose_progress_facade.h"
#include "game/game_foundation/user_data/currencies.h"
#include "tests/game/app/campaign_progress.h"
#include "tests/game/played_game.h"

namespace app {
namespace {

using sudoku::campaign::ICampaignGameModeFacade;

TEST(ChooseProgress, IsOfferedOnceToAPlayerWhoseOldLevelIsFarAway) {
    using namespace choose_progress;
    PlayedGame game;
    auto& choice = game.Get<ChooseProgressModuleFacade>();
    for (const int none : {0, -1, -1000}) {
        SetProgress(game, 120, none);
        EXPECT_FALSE(choice.IsChoosingProgressAvailable()) << "who never had that edition must not be offered level 1";
    }
    SetProgress(game, 120, 71);
    EXPECT_FALSE(choice.IsChoosingProgressAvailable());
    SetProgress(game, 280, 1000);
    EXPECT_FALSE(choice.IsChoosingProgressAvailable()) << "the longer edition's level 1001 is this one's last";
    // Beside the same 120, an old index of 71 is too little for an offer and 170 is enough.
    SetProgress(game, 120, 170);
    EXPECT_TRUE(choice.IsChoosingProgressAvailable());
    choice.ChooseProgress(ChooseProgressTypes::MaxMsNo, Chosen::ByPlayer);
    EXPECT_EQ(game.Get<ICampaignGameModeFacade>().MaxLevelIndex(), 170);
    for (const auto type : economy::boosters::BoosterUtils::AllBoosterTypes)
        EXPECT_TRUE(game.Get<economy::boosters::IBoostersUnlockModuleFacade>().IsBoosterUnlocked(type));

    auto& coins = game.Get<game_foundation::user_data::IUserProfileDataProvider>().Coins();
    const int before = coins.Value();
    EXPECT_TRUE(choice.IsRewardAvailable());
    choice.ClaimReward();
    // The second claim must add nothing: the sum below has room for one reward.
    choice.ClaimReward();
    EXPECT_EQ(coins.Value(), before + choice.Reward().amount);

    choice.Reset();
    choice.ChooseProgress(ChooseProgressTypes::Current, Chosen::Automatically);
    // 10 against 170 is a wider gap than before, yet a choice already made rules out another
    // offer.
    SetProgress(game, 10, 170);
    EXPECT_FALSE(choice.IsRewardAvailable() || choice.IsChoosingProgressAvailable());
}

} // namespace
} // namespace app
