/*
 * Plays reward flights, in which particles carry an amount from one interface element to another,
 * and checks how they end. The fixture starts a whole game, collects the ids that EffectDone
 * tells, and compares them once a flight is over. A flight that fails, is cancelled or takes too
 * long must still finish its task, remove its canvas and tell its end once. The movers are tested
 * apart from the game, in a bare world stepped by hand, so that positions can be worked out.
 */
#include <gmock/gmock.h>

#include "game/economy/api/ungiven_rewards.h"
#include "game/packs/api/loading.h"
#include "game/render/flights/effects_manager.h"
#include "game/render/flights/movers.h"
#include "game/sudoku/api/campaign.h"
#include "tests/game/played_game.h"

namespace render {
namespace {

using namespace engine;
using testing::ElementsAre;

class FlightsTest : public testing::Test {
protected:
    void Enter() {
        game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(8); // a new player is led past the menu
        game.TapOn("StartGame/Play");
        game.Settle();
        game.Run(1);
    }
    Task<> Fly(std::string id = "profile.coins", std::string to = "profile.coins") {
        return effects.PlayEffect(
            std::make_shared<UiParticlesFlightDynamicEffectController>(id, "MainMenu", "gifts", to, "50"));
    }
    // Taking the ids out of `done` empties it, so one test can check several flights in turn, each
    // for exactly one end. A second EffectDone for the same flight fails here too.
    void ExpectEnd(const Task<>& flight, float seconds = 2) {
        ASSERT_TRUE(game.RunUntil([&] { return flight.IsDone(); }, seconds));
        EXPECT_FALSE(game.Sees("UiParticlesEffectCanvas"));
        EXPECT_EQ(std::exchange(done, {}).size(), 1u);
    }
    // Needs a flight that has just been started: the mover appears some frames after PlayEffect,
    // so the game is run until it can be found.
    graphics::ParticleSystem& Particles() {
        game.RunUntil([&] { return game.World().FindAnywhere<MoveParticlesComponent>(); }, 1);
        return *game.World().FindAnywhere<MoveParticlesComponent>()->particle_system;
    }

    PlayedGame game;
    IDynamicEffectsManager& effects = game.Get<IDynamicEffectsManager>();
    std::vector<std::string> done;
    // Declared last, so it is destroyed first: no late end can reach `done` or the manager after
    // they are gone.
    Subscription ends = effects.EffectDone.Subscribe([this](const std::string& id) { done.push_back(id); });
};

TEST_F(FlightsTest, EveryCoinReachesItsPanelAndTheCountersAreTold) {
    Enter();
    std::vector<std::string> told;
    const Subscription relay =
        game.Get<app::deferred_animations::IDeferredAnimationsManager>().DeferredActionsDone.Subscribe(
            [&](const std::string& id) { told.push_back(id); });
    const Task<> flight = Fly();
    int arrived = 0;
    Particles().GetObject().Get<MoveParticlesComponent>()->WithParticleMoveCompletedCallback([&](int) { ++arrived; });
    game.Run(0.25f);
    game.SavePicture("flight_1");
    EXPECT_EQ(game.TextOf("UiParticlesEffectCanvas"), "50");
    EXPECT_FALSE(game.Find("UiParticlesEffectCanvas")->Get<ui::GraphicRaycaster>());
    // Read while the coins are in the air. The comparison with `arrived` needs all of them to be
    // out by now and none to have landed and left the list.
    const int count = int(Particles().Particles().size());
    game.Run(0.45f);
    game.SavePicture("flight_2");
    ExpectEnd(flight);
    EXPECT_GT(count, 0);
    EXPECT_EQ(arrived, count);
    EXPECT_THAT(told, ElementsAre("profile.coins"));
}

TEST_F(FlightsTest, GiftsFromFriendsFlyAndAreCounted) {
    game.Get<economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade>().StartRewardTransaction(
        economy::rewards::RewardModel{"", "profile.gems", 3}, {}, "FacebookInvite");
    const auto& gems = game.Get<game_foundation::user_data::IUserProfileDataProvider>().Gems();
    // Read after the transaction has begun, so before + 3 fits only if the gems are not added
    // until the menu is entered.
    const int before = gems.Value();
    Enter();
    game.Run(1);
    EXPECT_THAT(done, ElementsAre("profile.gems"));
    EXPECT_EQ(game.TextOf("MainMenu/Gems/Amount"), ToText(before + 3));
}

TEST_F(FlightsTest, AnUnknownElementOrEffectIsLoggedAndEndsTheFlight) {
    Enter();
    game.ExpectError("Can not find registered ui element with id nowhere");
    ExpectEnd(Fly("profile.coins", "nowhere"));
    // Ids are matched with their case: the same letters in lower case are the effect that Fly
    // plays by default.
    game.ExpectError("UiParticlesDataProvider does not contain effect with id Profile.Coins");
    ExpectEnd(Fly("Profile.Coins"));
}

TEST_F(FlightsTest, ABrokenTemplateEndsTheFlight) {
    Enter();
    // A reference, not a copy: the manager has to meet the changed model when the next flight
    // starts.
    auto& model = game.Get<UiParticlesDataProvider>().particles_data_models[0];
    model.object_reference = model.amount_reference;
    ExpectEnd(Fly());
    EXPECT_EQ(game.log.Count(LogChannel::Exception, "has no"), 1);
    model.object_reference.SetGuid("00000000000000000000000000000000");
    ExpectEnd(Fly());
    EXPECT_GT(game.log.Count(LogChannel::Error), 0);
    game.log.Clear();
}

TEST_F(FlightsTest, AFlightEndsEvenWhenItsParticlesOrItsTargetAreDestroyed) {
    Enter();
    Task<> flight = Fly();
    Particles().GetObject().Parent()->Destroy();
    ExpectEnd(flight);

    game.ExpectError("does not end");
    flight = Fly();
    // A looping system never runs out of particles, so only the time limit of the effect can end
    // this flight. Hence the expected error and the wait of 11 seconds instead of 2.
    Particles().loops = true;
    ExpectEnd(flight, 11);

    flight = Fly();
    game.Find("MainMenu/Coins/Icon")->Destroy();
    game.TapOn("MainMenu/Play");
    ExpectEnd(flight);
}

TEST_F(FlightsTest, TwentyFlightsAtOnceAllEndAndWindowsStillTakeTouches) {
    Enter();
    // Odd numbers fly coins and even ones gems, ten of each. The tasks are detached, so the ends
    // are counted by EffectDone alone.
    for (int flight = 0; flight < 20; ++flight) Fly(flight % 2 ? "profile.coins" : "profile.gems").Detach();
    game.Run(2);
    EXPECT_EQ(done.size(), 20u);
    EXPECT_FALSE(game.Sees("UiParticlesEffectCanvas"));
    game.TapOn("MainMenu/Play");
    EXPECT_NE(game.TopWindow(), "MainMenu");
}

TEST_F(FlightsTest, ATrailEndsAtItsTargetWhenItIsCancelledOrWhenItTakesTooLong) {
    const auto token = std::make_shared<packs::loading::UniversalCancelToken>();
    const auto trail = [&] {
        return effects.PlayEffect(std::make_shared<UiParticleTrailEffectController>("spark", "MainMenu", Vector3{0, -4},
                                                                                    Vector3{0, 4}, token));
    };
    Task<> running = trail();
    game.Run(0.65f);
    EXPECT_NEAR(game.Find("UiParticlesEffectCanvas/Head")->Position().y, 4, 0.01);
    ExpectEnd(running);

    running = trail();
    game.Run(0.2f);
    // The trail needs more than 0.6 seconds when left alone, so an end within 0.05 seconds of the
    // abort can only come from the token.
    token->Abort();
    ExpectEnd(running, 0.05f);

    game.ExpectError("The effect spark does not end");
    running = effects.PlayEffect(
        std::make_shared<UiParticleTrailEffectController>("spark", "MainMenu", Vector3{}, Vector3{0, 1e6}, nullptr));
    ExpectEnd(running, 11);
}

TEST(MoversTest, ParticlesGoAtTheirSpeedAndAreCountedAsTheyArrive) {
    scene::World world;
    auto& system = world.New("Effect").Add<graphics::ParticleSystem>();
    // One burst of three at time 0 and no rate after it. With no speed of their own and a lifetime
    // of 9 seconds, the particles are moved by the mover alone and outlive the test.
    system.loops = false, system.duration = 0.1f, system.rate = 0, system.bursts = {{0, 3}};
    system.start_speed = {}, system.start_lifetime = {9, 9};
    auto& mover = system.GetObject().Add<MoveBySpeedParticlesComponent>();
    mover.particle_system = system, mover.move_speed = 4;
    std::vector<int> told;
    mover.WithParticleMoveCompletedCallback([&](int number) { told.push_back(number); })
        .WithMoveDelay(0.5f)
        .WithCompleteCallback([&] { told.push_back(-1); })
        .Play({2.5f, 0});
    // At speed 4 a step of 0.25 seconds covers 1 unit. The first step falls within the delay, the
    // next two reach 1 and 2, and the last stops at the target, 2.5, instead of going on to 3.
    for (const float x : {0.f, 1.f, 2.f, 2.5f}) {
        world.Step(0.25f);
        EXPECT_FLOAT_EQ(system.Particles()[0].position.x, x);
    }
    for (int frame = 0; frame < 4; ++frame) world.Step(0.25f);
    // The -1 shares the list with the particle numbers, which proves that completion is told once
    // and after the last arrival.
    EXPECT_THAT(told, ElementsAre(0, 1, 2, -1));
}

} // namespace
} // namespace render
