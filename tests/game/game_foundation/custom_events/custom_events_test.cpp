/*
 * Checks how a thrown event turns into a queue of handlers. The manager first lets its subscribers
 * put handlers into one shared list, then executes them in list order, starting the next when the
 * running one raises Done. The handlers here write into a vector called heard, so its order shows
 * who ran when. Two further tests pin the numbers of the trigger types and the factory that builds
 * handlers from parameters.
 */
#include <gmock/gmock.h>

#include "engine/waiting/task.h"
#include "game/game_foundation/custom_events/custom_events_manager.h"

namespace game_foundation::custom_events {
namespace {

using testing::ElementsAre;

struct Handler : ICustomEventHandler {
    Handler(std::vector<std::string>& heard, std::string name) : heard(heard), name(std::move(name)) {}
    bool IsDone() const override { return is_done; }
    void Execute() override { heard.push_back(name); }
    // is_done is set before Done is raised, so a subscriber that asks IsDone() during the event
    // already gets true.
    void Finish(bool success) {
        is_done = true;
        Done.Raise(success);
    }
    std::vector<std::string>& heard;
    std::string name;
    bool is_done = false;
};

TEST(CustomEvents, RunTheHandlersOneAfterAnother) {
    CustomEventsManager bus;
    // Nobody has subscribed yet, so this throw has to pass without effect.
    bus.ThrowEvent(CustomEventTriggerType::AppLoaded);
    std::vector<std::string> heard;
    const auto first = std::make_shared<Handler>(heard, "first"), second = std::make_shared<Handler>(heard, "second");
    const auto one = bus.CustomEvent.Subscribe([&](const CustomEventData& data, CustomEventHandlers& handlers) {
        heard.push_back(engine::ToText(data.event_type));
        EXPECT_FALSE(data.params);
        // A null entry must be skipped without breaking the chain: "first" still runs after it.
        handlers.push_back(nullptr);
        handlers.push_back(first);
    });
    const auto other = bus.CustomEvent.Subscribe([&](auto&, CustomEventHandlers& handlers) {
        heard.push_back("other");
        handlers.push_back(second);
    });
    bus.ThrowEvent(CustomEventTriggerType::LevelStarted);
    // Both subscribers are heard before any handler runs, and "second" waits because "first" has
    // not raised Done.
    EXPECT_THAT(heard, ElementsAre("LevelStarted", "other", "first"));
    // A failed handler does not stop the queue: "second" starts although success is false.
    first->Finish(false);
    EXPECT_THAT(heard, ElementsAre("LevelStarted", "other", "first", "second"));
    second->Finish(true);
    engine::DropAllTasks();
}

TEST(CustomEvents, StartTheNextHandlerInsideTheEndOfTheLast) {
    struct Hasty : Handler {
        using Handler::Handler;
        void Execute() override {
            Finish(true);
            heard.push_back("after " + name);
        }
    };
    CustomEventsManager bus;
    std::vector<std::string> heard;
    const auto listener = bus.CustomEvent.Subscribe([&](auto&, CustomEventHandlers& handlers) {
        handlers = {std::make_shared<Hasty>(heard, "first"), std::make_shared<Handler>(heard, "second")};
    });
    bus.ThrowEvent(CustomEventTriggerType::LevelStarted);
    // Finish() inside Execute() starts "second" before the first handler reaches its next
    // statement, so "second" is written ahead of "after first".
    EXPECT_THAT(heard, ElementsAre("second", "after first"));
    engine::DropAllTasks();
}

TEST(CustomEvents, KeepTheirNumbers) {
    // The count fails when a member is added or removed, the table below when a listed name is
    // lost or gets another number.
    EXPECT_EQ(engine::EnumerationOf<CustomEventTriggerType>().Values().size(), 79u);
    for (const auto& [name, number] : std::map<std::string_view, int>{{"AfterWindowActionDone", 8},
                                                                      {"SecondPassed", 25},
                                                                      {"ScenarioActivated", 35},
                                                                      {"AdRewardedButtonClick", 153},
                                                                      {"LevelEnded", 253},
                                                                      {"PlayerNameChanged", 312},
                                                                      {"UserProfileEnergyChanged", 702},
                                                                      {"TutorialGraphStepCompleted", 1004},
                                                                      {"SudokuGameRestartRequest", 1206},
                                                                      {"ChooseProgressWindowButtonClicked", 1651},
                                                                      {"StaticCrossPromoCampaignsChanged", 1753},
                                                                      {"SendPtId", 100000}})
        EXPECT_EQ(int(*engine::ParseEnum<CustomEventTriggerType>(name)), number) << name;
}

TEST(CustomEvents, TheFactoryRefusesAnUnregisteredKind) {
    CustomEventHandlersFactory factory;
    std::vector<std::string> heard;
    factory.Register(CustomEventTriggerType::PlayScenario, [&](const engine::List& parameters) {
        return std::make_shared<Handler>(heard, parameters.at(0).As<std::string>());
    });
    factory.Create(CustomEventTriggerType::PlayScenario, {"step"})->Execute();
    EXPECT_THAT(heard, ElementsAre("step"));
    // AppReview is a valid trigger type, but no creator was registered for it, so Create() throws
    // instead of returning null.
    EXPECT_THROW(factory.Create(CustomEventTriggerType::AppReview, {}), engine::ArgumentError);
}

} // namespace
} // namespace game_foundation::custom_events
