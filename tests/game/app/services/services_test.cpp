/*
 * Tests the services around the start and the menus: texts, deep links, start-up popups, the
 * choice between two progresses, the main menu's unlocking and skins. Where a service depends on
 * the rest of the program, a whole PlayedGame runs; link parsing, popups and skins get just the
 * objects they need. Tests that depend on the player's level go through SetProgress, which
 * replaces the campaign's memento and restarts that feature.
 */
#include <gmock/gmock.h>

#include "game/app/api/skins.h"
#include "game/app/api/start_flow.h"
#include "game/app/services/choose_progress_facade.h"
#include "game/app/services/deep_links_facade.h"
#include "game/app/services/localization_facade.h"
#include "game/app/services/self_acting_scenarios_manager.h"
#include "game/game_foundation/formatting/time_formatter.h"
#include "game/game_foundation/user_data/currencies.h"
#include "library/ui_framework/navigation/navigation_manager.h"
#include "tests/game/played_game.h"

namespace app {
namespace {

using engine::application::Application;
using sudoku::campaign::ICampaignGameModeFacade;
using testing::ElementsAre;

TEST(Localization, GivesTextsAndKeepsItsListenersThroughALoad) {
    PlayedGame game;
    auto& texts = game.Get<localization::LocalizationModuleFacade>();
    EXPECT_EQ(texts.GetValue("Loading", "Retry", {}), "Retry");
    EXPECT_EQ(game_foundation::formatting::TimeFormatter::ToItemTimeString(engine::TimeSpan::Seconds(45)), "45s");

    // Both listeners write into one list, so the order of the two events can be checked as well.
    std::vector<std::string> heard;
    const auto language = texts.CurrentLanguage().Changed.Subscribe([&](const auto& name) { heard.push_back(name); });
    const auto change = texts.LanguageChanged.Subscribe([&] { heard.push_back("changed"); });
    game.ExpectError("language name is null");
    game.ExpectError("language 'Elvish'is not available!");
    // The empty and the unknown name are refused with an error, and English is already current, so
    // none of the three is heard.
    for (const char* const name : {"", "Elvish", "English"}) texts.SetLanguage(name);
    core::serialize::DataRepository elsewhere;
    elsewhere.Put("language", "Elvish");
    // A loaded name is taken over unchecked, and the listener from before the load still hears it.
    // LanguageChanged is not raised for it.
    texts.SetMemento(elsewhere);
    texts.Run();
    // Elvish is not in the list and so has no successor; the next language is then the first
    // available one.
    texts.SetNextLanguage();
    EXPECT_THAT(heard, ElementsAre("Elvish", texts.AvailableLanguages().front(), "changed"));
}

TEST(DeepLinks, AreReadAsTheyStand) {
    using Parameters = deep_links::DeepLinkDataModel::Parameters;
    using enum deep_links::DeepLinksType;
    // Values stay encoded, and names are matched by case, so Offer is unknown. In the long link,
    // id has no value, y no equals sign and z two of them, so all three are dropped; x is given
    // twice and the later 1 replaces the 0; whatever follows the second question mark is ignored.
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

TEST(DeepLinks, TheLastOneCountsWhicheverWayItCame) {
    PlayedGame game([](Application& program) { program.launch_link = "roroviziver://offer?id=spring"; });
    auto& links = game.Get<deep_links::IDeepLinksFacade>();
    const auto first = links.CurrentDeepLinkController();
    EXPECT_EQ(first->TryGetParameter("id"), "spring");
    first->MarkAsHandled();

    auto& installed = game.Get<game_analytics::attribution::IAppsFlyerDataProvider>().ConversionDataReceived;
    // A link with another scheme is not the game's own and leaves the current one in place.
    game.Program().LinkOpened.Raise("https://saga_map");
    installed.Raise({{"is_first_launch", false}, {"deep_link_value", "roroviziver://saga_map"}});
    EXPECT_EQ(links.CurrentDeepLinkController(), first);
    // The flag may arrive as a text or as a boolean. Only the first launch makes the value count
    // as a link.
    installed.Raise({{"is_first_launch", "true"}, {"deep_link_value", "roroviziver://saga_map"}});
    EXPECT_EQ(links.CurrentDeepLinkController()->Type(), deep_links::DeepLinksType::SagaMap);
    game.Program().LinkOpened.Raise("roroviziver://daily_sudoku");
    EXPECT_EQ(links.CurrentDeepLinkController()->Type(), deep_links::DeepLinksType::DailySudoku);
    // The mark set on the first link belongs to that link alone and doesn't carry over.
    EXPECT_FALSE(links.CurrentDeepLinkController()->IsHandled());
}

// Makes these members of the base public, so that the test can complete a scenario and set its
// readiness from outside.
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
    // Records which scenario is on top at the moment of the call, so the story shows the order of
    // the popups.
    const auto note = [&] { story.push_back(navigation->CurrentScenario()->ScenarioToken()); };
    const auto done = popups.AllScenariosCompleted.Subscribe(note);

    navigation->AddScenario("MainMenu");
    // Keeps the popups queued while they are added, so that their order can be seen once the menu
    // is ready.
    menu.SetReadyForModalScenarios(false);
    popups.AddOpenContext(menu);
    // Adding the same menu again must not count twice: further down a single RemoveOpenContext is
    // enough.
    popups.AddOpenContext(menu);
    popups.AddScenario({AppReview, nullptr, note});
    popups.AddScenario({ChooseProgressReward, nullptr, note});
    popups.AddScenarioHighPriority({ChooseProgress, nullptr, note});
    // The urgent popup is kept apart from the ordinary queue, so HasScenario doesn't find it.
    EXPECT_TRUE(story.empty() && popups.HasScenario(AppReview) && !popups.HasScenario(ChooseProgress));

    menu.SetReadyForModalScenarios(true);
    // The urgent one comes first although it was added last; the others follow in the order they
    // were added.
    for (Plain* const popup : {&choice, &review, &reward}) {
        ASSERT_EQ(navigation->CurrentScenario(), popup);
        popup->CompleteScenario();
        // The next popup opens only after a frame has let navigation return from the one just
        // completed.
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
    // With no context left to open over, the popup stays queued until RemoveScenarios drops it.
    popups.AddScenario({AppReview});
    EXPECT_EQ(navigation->CurrentScenario(), &menu);
    popups.RemoveScenarios();
    EXPECT_FALSE(popups.HasAnyScenarios());
}

void SetProgress(PlayedGame& game, int level_index, int in_previous_edition) {
    auto& campaign = game.Get<ICampaignGameModeFacade>();
    sudoku::campaign::CampaignGameModeUserDataProvider progress;
    progress.InitWithData({}, level_index, in_previous_edition);
    // The campaign is stopped while its memento is replaced and run afterwards, so it starts
    // afresh from the new data.
    campaign.Stop();
    campaign.SetMemento(core::serialize::DataRepository::Of(progress));
    campaign.Run();
}

TEST(ChooseProgress, IsOfferedOnceToWhoWasElsewhere) {
    using namespace choose_progress;
    PlayedGame game;
    auto& choice = game.Get<ChooseProgressModuleFacade>();
    // The last level's index, with 0 for the previous edition: even the greatest distance is no
    // reason for an offer when there is nothing to go back to.
    SetProgress(game, int(game.Get<ICampaignGameModeFacade>().Levels().size()) - 1, 0);
    EXPECT_FALSE(choice.IsChoosingProgressAvailable()) << "who never had that edition must not be offered level 1";

    // With 49 given here, 120 against 71 brings no offer and 120 against 170 does. The reward is
    // passed on unchanged.
    choice.Init({49, choice.Reward()});
    SetProgress(game, 120, 71);
    EXPECT_FALSE(choice.IsChoosingProgressAvailable());
    SetProgress(game, 120, 170);
    EXPECT_TRUE(choice.IsChoosingProgressAvailable());
    choice.ChooseProgress(ChooseProgressTypes::MaxMsNo, Chosen::ByPlayer);
    EXPECT_EQ(game.Get<ICampaignGameModeFacade>().MaxLevelIndex(), 170);

    auto& coins = game.Get<game_foundation::user_data::IUserProfileDataProvider>().Coins();
    const int before = coins.Value();
    EXPECT_TRUE(choice.IsRewardAvailable());
    choice.ClaimReward();
    // The second claim must pay nothing, so the coins grow by the amount just once.
    choice.ClaimReward();
    EXPECT_EQ(coins.Value(), before + choice.Reward().amount);

    choice.Reset();
    // A choice made automatically counts as made but earns no reward, so even 10 against 170
    // brings no new offer.
    choice.ChooseProgress(ChooseProgressTypes::Current, Chosen::Automatically);
    SetProgress(game, 10, 170);
    EXPECT_FALSE(choice.IsRewardAvailable() || choice.IsChoosingProgressAvailable());
}

TEST(StartFlow, TheMainMenuComesAfterTheFirstLevels) {
    PlayedGame game({}, PlayedGame::StartUp::Watch);
    const auto& flow = game.Get<start_flow::IStartFlowModuleFacade>();
    // Asked before the start-up has finished, the answer is a plain no and not a failure.
    EXPECT_FALSE(flow.IsMainMenuUnlocked());
    game.FinishStartUp();
    // Progress 2 is still one short under the packaged config; 3 is the first that unlocks the
    // menu.
    SetProgress(game, 2, 0);
    EXPECT_FALSE(flow.IsMainMenuUnlocked());
    SetProgress(game, 3, 0);
    EXPECT_TRUE(flow.IsMainMenuUnlocked());
}

TEST(Skins, FallBackOnTheDefault) {
    // Makes a new template at each call, so comparing pointers tells which one was returned.
    const auto look = [] {
        return std::make_shared<engine::scene::Template>(engine::scene::World::NewPattern("Look"));
    };
    skins::SkinsProvider provider;
    // Two skins share one name, and the first in the list is the one found.
    provider.skins = {{"winter", look()}, {"winter", look()}};
    EXPECT_EQ(provider.GetTemplate("winter"), provider.skins[0].view_template);
    // Names are matched by case, so Winter is not found, and without a default that throws.
    EXPECT_THROW(provider.GetTemplate("Winter"), skins::SkinNotFoundException);
    provider.default_template = look();
    EXPECT_EQ(provider.GetTemplate("Winter"), provider.default_template);
}

} // namespace
} // namespace app
