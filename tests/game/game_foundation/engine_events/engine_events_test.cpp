/*
 * Checks the component that turns world steps and application signals into events. A step may
 * raise OneSecondPassed and then raises EngineUpdate and EngineLateUpdate; focus, pause and quit
 * go to the custom event bus, once Init() has given one, and then to the component's own
 * subscribers. The fixture writes what it hears into one list, so that the order can be compared.
 * The last test reaches the ticks through the service container instead.
 */
#include <gmock/gmock.h>

#include "engine/base/container.h"
#include "engine/data/json.h"
#include "engine/scene/world.h"
#include "game/game_foundation/commands/commands.h"
#include "game/game_foundation/custom_events/custom_events_manager.h"
#include "game/game_foundation/engine_events/engine_event_raiser.h"
#include "game/game_foundation/room.h"

namespace game_foundation::engine_events {
namespace {

using testing::ElementsAre;

// Members are built in the order of declaration: raiser needs world, and listeners comes last so
// that it is destroyed before the list its callbacks write to.
class EngineEventsTest : public testing::Test {
protected:
    EngineEventsTest() {
        listeners += raiser.OneSecondPassed.Subscribe([this] { heard.push_back("tick"); });
        listeners += raiser.EngineUpdate.Subscribe([this](float) { heard.push_back("update"); });
        listeners += raiser.EngineLateUpdate.Subscribe([this](float) { heard.push_back("late"); });
    }
    engine::scene::World world;
    EngineEventRaiser& raiser = world.New("raiser").Add<EngineEventRaiser>();
    std::vector<std::string> heard;
    engine::Subscriptions listeners;
};

TEST_F(EngineEventsTest, TicksOnceForEverySecondOfFramesAndDropsTheRest) {
    const auto ticks = [this](std::initializer_list<float> frames) {
        std::vector<int> ticked;
        for (const float seconds : frames) {
            heard.clear();
            world.Step(seconds);
            ticked.push_back(int(std::ranges::count(heard, "tick")));
        }
        return ticked;
    };
    // Three frames of 0.4 make 1.2, which ticks once and drops the 0.2; if it were kept, the 0.9
    // that follows would tick. 0.9 + 3.7 = 4.6 also gives a single tick, and counting restarts
    // from zero, so 0.9 is silent and 0.1 more completes the second.
    EXPECT_THAT(ticks({0.4f, 0.4f, 0.4f}), ElementsAre(0, 0, 1));
    EXPECT_THAT(ticks({0.9f, 3.7f, 0.9f, 0.1f}), ElementsAre(0, 1, 0, 1));
    // The raiser counts scaled time, so at scale 0 even frames of two seconds never tick.
    world.time_scale = 0;
    EXPECT_THAT(ticks({2, 2}), ElementsAre(0, 0));
}

TEST_F(EngineEventsTest, TicksBeforeTheUpdates) {
    world.Step(1);
    EXPECT_THAT(heard, ElementsAre("tick", "update", "late"));
}

TEST_F(EngineEventsTest, TellsTheBusFirstOnceItHasOne) {
    custom_events::CustomEventsManager bus;
    listeners += bus.CustomEvent.Subscribe([this](const auto& data, auto&) {
        heard.push_back(engine::ToText(data.event_type) +
                        (data.params ? engine::WriteJson(*data.params) : " without parameters"));
    });
    listeners +=
        raiser.EngineApplicationFocus.Subscribe([this](bool is) { heard.push_back(is ? "focus" : "no focus"); });
    listeners += raiser.EngineApplicationQuit.Subscribe([this] { heard.push_back("quit"); });
    // Before Init() there is no bus to tell, so this leaves "no focus" without a GameFocusChanged
    // in front of it.
    world.SetFocus(false);
    raiser.Init(&bus);
    world.SetFocus(true);
    world.SetPaused(true);
    world.Quit();
    EXPECT_THAT(heard, ElementsAre("no focus", R"(GameFocusChanged{"focus_status":true})", "focus",
                                   R"(GamePausedChanged{"pause_status":true})", "GameQuit without parameters", "quit"));
}

TEST(Services, TickAndRunCommands) {
    engine::scene::World world;
    engine::Container services;
    services.AddExisting(world);
    RegisterServices(services);
    int ticks = 0;
    const auto listener = services.Get<IEngineEventRaiser>().OneSecondPassed.Subscribe([&] { ++ticks; });
    // The tick must still arrive after Clear(), so emptying the world may not remove what raises
    // it.
    world.Clear();
    world.Step(1);
    EXPECT_EQ(ticks, 1);
    EXPECT_EQ(services.Get<commands::IGlobalCommandsExecutor>().CommandsCount(), 0);
}

} // namespace
} // namespace game_foundation::engine_events
