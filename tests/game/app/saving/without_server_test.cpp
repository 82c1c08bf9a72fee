/*
 * Starts a game twice against a backend that is absent, then brings the backend back, to see that
 * coins set meanwhile survive and arrive there.
 */
#include <gtest/gtest.h>

#include "engine/base/container.h"
#include "engine/data/json.h"
#include "game/game_foundation/user_data/currencies.h"
#include "stand_ins/backend/backend.h"
#include "tests/game/played_game.h"

namespace app::saving {
namespace {

using game_foundation::user_data::IUserProfileDataProvider;
using stand_ins::backend::Backend;

TEST(SavingWithoutAServer, TheGameStartsOnItsLocalProfileAndSendsItLater) {
    const auto backend = std::make_shared<Backend>();
    backend->SetTrouble({.fault = stand_ins::backend::Fault::Absent});
    // The test owns the backend, so its trouble and profiles carry over from one start to the
    // next.
    PlayedGame game([&](engine::application::Application& application) { application.services.AddShared(backend); });
    game.Get<IUserProfileDataProvider>().Coins().SetValue(777123, {});
    game.Run(1);

    game.Start();
    EXPECT_EQ(game.Get<IUserProfileDataProvider>().Coins().GetIntValue(), 777123);

    backend->SetTrouble({});
    // Searches the profiles' whole JSON for the digits, so it needn't know where coins are stored.
    const auto has_arrived = [&] {
        return engine::WriteJson(backend->GetState().Change("profiles")).find("777123") != std::string::npos;
    };
    EXPECT_TRUE(game.RunUntil(has_arrived, 120));
    EXPECT_EQ(game.Get<IUserProfileDataProvider>().Coins().GetIntValue(), 777123);
}

} // namespace
} // namespace app::saving
