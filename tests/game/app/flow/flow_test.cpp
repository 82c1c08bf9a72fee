/*
 * Covers what leads the player to a window without a tap: links from outside, popups that open by
 * themselves, and the choice of the first menu. Links are split into a type and parameters, and
 * the facade keeps a controller for the latest one it accepts. Popups wait in a queue until a
 * window that was registered for them is ready. The link and menu tests play a whole game, while
 * the popup test builds its own navigation out of bare scenarios.
 */
#include <gmock/gmock.h>

#include "game/app/api/start_flow.h"
#include "game/app/flow/deep_links_facade.h"
#include "game/app/flow/self_acting_scenarios_manager.h"
#include "library/ui_framework/navigation/navigation_manager.h"
#include "tests/game/app/campaign_progress.h"
#include "tests/game/played_game.h"

namespace app {
namespace {

using engine::application::Application;
using testing::ElementsAre;

// In the third link id has no value, y has no equals sign and z has two, so all three are dropped,
// as is everything after the second question mark. Of the two values of x the later one wins.
// Types are matched with their case, so "Offer" is unknown.
TEST(DeepLinks, AreSplitIntoRouteAndParametersWithoutDecoding) {
    using Parameters = deep_links::DeepLinkDataModel::Parameters;
    using enum deep_links::DeepLinksType;
    const std::tuple<const char*, deep_links::DeepLinksType, Parameters> cases[]{
        {"offer?id=a%20b", Offer, {{"id", "a%20b"}}},
        {"saga_map", SagaMap, {}},
        {"daily_sudoku?id=&x=0&&y&z=1=2&x=1?w=1", DailySudoku, {{"x", "1"}}},
        {"Offer", Unknown, {}},
        {"", Unknown, {}}};
    for (const auto& [link, type, parameters] : cases) {
        const auto model = deep_links::GenerateDeepLinksDataModel(link);
        EXPECT_EQ(deep_links::ParseDeepLinkType(model.deep_link_type), type) << link;
        EXPECT_EQ(model.parameters, parameters) << link;
    }
}

TEST(DeepLinks, TheLastLinkCountsWhetherItStartedTheGameOrCameLater) {
    PlayedGame game([](Application& program) { program.launch_link = "roroviziver://offer?id=spring"; });
    auto& links = game.Get<deep_links::IDeepLinksFacade>();
    const auto first = links.CurrentDeepLinkController();
    EXPECT_EQ(first->TryGetParameter("id"), "spring");
    first->MarkAsHandled();

    auto& installed = game.Get<game_analytics::attribution::IAppsFlyerDataProvider>().ConversionDataReceived;
    // This link has a foreign scheme, and the data after it does not come from a first launch, so
    // neither replaces the controller. The same data with is_first_launch as the text "true" does.
    game.Program().LinkOpened.Raise("https://saga_map");
    installed.Raise({{"is_first_launch", false}, {"deep_link_value", "roroviziver://saga_map"}});
    EXPECT_EQ(links.CurrentDeepLinkController(), first);
    installed.Raise({{"is_first_launch", "true"}, {"deep_link_value", "roroviziver://saga_map"}});
    EXPECT_EQ(links.CurrentDeepLinkController()->Type(), deep_links::DeepLinksType::SagaMap);
    game.Program().LinkOpened.Raise("roroviziver://daily_sudoku");
    EXPECT_EQ(links.CurrentDeepLinkController()->Type(), deep_links::DeepLinksType::DailySudoku);
    // The mark belongs to a single controller: the first link was handled, but the new one starts
    // unhandled.
    EXPECT_FALSE(links.CurrentDeepLinkController()->IsHandled());
}

// Makes these members of BaseScenario callable from the test, which plays the part of the windows.
struct Plain final : ui_framework::navigation::BaseScenario {
    using BaseScenario::BaseScenario;
    using BaseScenario::CompleteScenario;
    using BaseScenario::SetReadyForModalScenarios;
};

TEST(StartUpPopups, OpenOneAtATimeWhenTheMenuIsReady) {
    using enum window_layer::ScenarioType;
    engine::scene::World world;
    Plain menu("MainMenu"), review("AppReview"), choice("ChooseProgress"), reward("ChooseProgressReward");
    const auto navigation = ui_framework::navigation::NavigationManagerBuilder::New()
                                .WithScenarios({&menu, &review, &choice, &reward})
                                .Build();
    self_acting_scenarios::SelfActingScenariosManager popups;
    std::vector<std::string> story;
    // Serves both as the callback of each popup and as the listener for the end of the queue. That
    // is why the story closes with "MainMenu", the scenario that is current once no popup is left.
    const auto note = [&] { story.push_back(navigation->CurrentScenario()->ScenarioToken()); };
    const auto done = popups.AllScenariosCompleted.Subscribe(note);

    navigation->AddScenario("MainMenu");
    menu.SetReadyForModalScenarios(false);
    popups.AddOpenContext(menu);
    // Registering a window twice has no lasting effect, as the single RemoveOpenContext further
    // down is enough to stop popups from opening over it.
    popups.AddOpenContext(menu);
    popups.AddScenario({AppReview, nullptr, note});
    popups.AddScenario({ChooseProgressReward, nullptr, note});
    popups.AddScenarioHighPriority({ChooseProgress, nullptr, note});
    // HasScenario does not report a popup that was added with high priority.
    EXPECT_TRUE(story.empty() && popups.HasScenario(AppReview) && !popups.HasScenario(ChooseProgress));

    menu.SetReadyForModalScenarios(true);
    // The urgent popup comes first although it was added last; the others keep the order in which
    // they were added. The step after each completion gives the next one time to open.
    for (Plain* const popup : {&choice, &review, &reward}) {
        ASSERT_EQ(navigation->CurrentScenario(), popup);
        popup->CompleteScenario();
        world.Step(0.1f);
    }
    EXPECT_THAT(story, ElementsAre("ChooseProgress", "AppReview", "ChooseProgressReward", "MainMenu"));

    // An urgent one waits for the next occasion, and a window that offers itself again is one.
    popups.AddScenarioHighPriority({AppReview});
    EXPECT_EQ(navigation->CurrentScenario(), &menu);
    popups.AddOpenContext(menu);
    ASSERT_EQ(navigation->CurrentScenario(), &review);
    review.CompleteScenario();
    world.Step(0.1f);

    popups.RemoveOpenContext(menu);
    popups.AddScenario({AppReview});
    EXPECT_EQ(navigation->CurrentScenario(), &menu);
    popups.RemoveScenarios();
    EXPECT_FALSE(popups.HasAnyScenarios());
}

TEST(StartFlow, TheMainMenuComesAfterTheFirstLevels) {
    PlayedGame game({}, PlayedGame::StartUp::Watch);
    const auto& flow = game.Get<start_flow::IStartFlowModuleFacade>();
    EXPECT_FALSE(flow.IsMainMenuUnlocked());
    game.FinishStartUp();
    // The menu unlocks between level index 2 and 3. The progress is set after the start-up,
    // because SetProgress stops and reruns the campaign of a running game.
    SetProgress(game, 2, 0);
    EXPECT_FALSE(flow.IsMainMenuUnlocked());
    SetProgress(game, 3, 0);
    EXPECT_TRUE(flow.IsMainMenuUnlocked());
}

} // namespace
} // namespace app
