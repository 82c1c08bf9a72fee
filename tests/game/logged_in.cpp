#include "tests/game/logged_in.h"

#include "game/economy/api/deferred_rewards.h"
#include "game/social/api/facebook.h"

void LogIn(PlayedGame& game, std::vector<stand_ins::people::SocialNetwork::Waiting> requests) {
    auto& network = game.Get<stand_ins::people::SocialNetwork>();
    network.behaviour.dialogs = stand_ins::people::Dialogs::Confirm;
    network.SetRequests(std::move(requests));
    const engine::Task<> login = game.Get<social::facebook::IFacebookWrapperManager>().Login();
    EXPECT_TRUE(game.RunUntil([&] { return login.IsDone(); })) << "the login does not end";
    // Comes after the wait, so that rewards deferred during the login go too.
    game.Get<economy::rewards::IRewardDeferredStorage>().ClearAll();
}

void SkipLoginReminder(PlayedGame& game) {
    game.Get<social::facebook::IFacebookWrapperManager>().MarkLoginRemindAsShown();
}
