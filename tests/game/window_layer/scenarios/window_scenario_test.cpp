/*
 * Checks the life of scenarios and their windows: opening, covering, resuming and closing, with
 * the hooks and bus events that go with it. Tests drive the scenarios of the fixture directly and
 * let animations pass by stepping the game. Failures are injected through the shared hook or the
 * template loader, and in the end some window has to answer a tap again. A last test runs a
 * sub-scenario with and without a host.
 */
#include "game/render/api/render_manager.h"
#include "game/screens/api/loading.h"
#include "game/window_layer/api/back_button.h"
#include "game/window_layer/api/window_system.h"
#include "game/window_layer/scenarios/sub_scenario.h"
#include "tests/game/window_layer/test_windows.h"

namespace window_layer::test_windows {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct WindowScenarioTest : WindowLayerFixture {
    // "3 Biome": the number of an event of the windows, and its texts.
    engine::Subscription ListenToBus() {
        // The caller has to keep the returned subscription for as long as it wants to listen.
        return game.Get<game_foundation::custom_events::ICustomEventsManager>().CustomEvent.Subscribe(
            [this](auto& event, auto&) {
                if (int(event.event_type) > 8) return;
                heard.push_back(engine::ToText(int(event.event_type)));
                // Parameters that are not text are left out, so an expected line holds only the
                // number and the texts.
                for (const auto& [key, value] : *event.params)
                    if (value.IsText()) heard.back() += " " + value.template As<std::string>();
            });
    }
    // Replaces any hook set before. The name of the hook is kept as a view, so it has to outlive
    // the fixture's use of it, as a literal does.
    void FailIn(std::string failing_who, std::string_view failing_hook) {
        hook = [=](const std::string& who, std::string_view name) {
            if (who == failing_who && name == failing_hook) throw engine::StateError("stumbled");
        };
    }
    // Filled by the bus listener or by a hook, depending on the test; cleared between steps to
    // compare one step at a time.
    std::vector<std::string> heard;
};

TEST_F(WindowScenarioTest, OpeningAndClosingAModalIsReportedToTheEventBusInOrder) {
    const auto bus = ListenToBus();
    home.AddModalScenario(ScenarioType::Investor);
    game.Settle();
    EXPECT_THAT(heard, ElementsAre("3 Biome", "7 Investor Initialize", "8 Investor Initialize", // its element
                                   "1 Investor Biome popup", "7 Investor Initialize", "8 Investor Initialize"));
    heard.clear();
    Tap();
    EXPECT_THAT(heard, ElementsAre("7 Investor any_button_clicked Ok", "8 Investor any_button_clicked Ok"));
    heard.clear();
    game.PressBack();
    game.Settle();
    EXPECT_THAT(heard, ElementsAre("7 Biome Close_Window", "8 Biome Close_Window", "7 Investor Close_Window",
                                   "8 Investor Close_Window", "5 Investor", "4 Biome", "1 Biome Investor popup"));
    EXPECT_EQ(home.answer, "back");
}

TEST_F(WindowScenarioTest, TheHooksOfAViewAreCalledInOrder) {
    hook = [&](const std::string& who, std::string_view name) {
        // The other views call the same hook, so their calls are left out.
        if (who == "Investor") heard.emplace_back(name);
    };
    home.AddModalScenario(ScenarioType::Investor);
    game.Settle();
    investor.AddModalScenario(ScenarioType::Character);
    // The first press closes Character and unblocks Investor; the second closes Investor itself.
    game.PressBack();
    game.PressBack();
    game.Settle();
    EXPECT_THAT(heard, ElementsAre("Bind", "OnButtonsSubscribe", "OnStartActive", "Blocked", "Unblocked",
                                   "OnButtonsUnsubscribe", "OnStopActive", "Clear"));
}

TEST_F(WindowScenarioTest, OnePressOfTheBackKeyClosesOneWindow) {
    home.AddModalScenario(ScenarioType::Investor);
    game.Settle();
    // These two close at once, inside the press.
    investor.AddModalScenario(ScenarioType::Character);
    // Now four windows lie on each other: Biome, Investor, Character and CharacterSecond.
    character.Open(character.SecondWindow()).Detach();

    auto& back_key = game.Get<IDeviceBackButtonController>();
    back_key.AddBlocker("tutorial");
    // Adding the same blocker again does not count twice: the single removal below frees the key.
    back_key.AddBlocker("tutorial");
    game.PressBack();
    EXPECT_EQ(game.TopWindow(), "CharacterSecond");
    back_key.RemoveBlocker("tutorial");
    for (const char* const next : {"Character", "Investor", "Biome"}) {
        // No frame passes between press and check, so the top window has to change inside the
        // press.
        game.PressBack();
        EXPECT_EQ(game.TopWindow(), next);
    }
}

TEST_F(WindowScenarioTest, AWindowTakesNoActionsWhileItOpensOrCloses) {
    home.AddModalScenario(ScenarioType::Investor);
    game.Step();
    // The window can be seen already, but the tap that follows comes during its opening and must
    // be lost.
    EXPECT_GT(game.Find("Investor")->Get<engine::ui::CanvasGroup>()->alpha, 0);
    Tap();
    EXPECT_THAT(investor.tapped, IsEmpty());
    EXPECT_FALSE(investor.IsWindowOpened(WindowType::Investor) || investor.IsReadyForModalScenarios());
    game.Settle();
    EXPECT_TRUE(investor.IsWindowOpened(WindowType::Investor) && investor.IsReadyForModalScenarios());
    EXPECT_FALSE(investor.IsWindowOpened(WindowType::Biome));

    investor.AddModalScenariosLock(this);
    // These locks are counted, unlike the blockers of the back key: two calls by the same owner
    // need two removals.
    investor.AddModalScenariosLock(this);
    investor.RemoveModalScenariosLock(this);
    EXPECT_FALSE(investor.IsReadyForModalScenarios());
    investor.RemoveModalScenariosLock(this);
    EXPECT_TRUE(investor.IsReadyForModalScenarios());

    investor.CompleteScenario();
    // The closing window may still be on the screen, but its scenario must not hear the tap.
    Tap();
    EXPECT_THAT(investor.tapped, IsEmpty());
    EXPECT_TRUE(Answers(home));
}

TEST_F(WindowScenarioTest, AScenarioThatFailsToOpenResumesTheOneBelow) {
    game.ExpectError("stumbled");
    game.ExpectError("window Investor did not open");
    // Each pair names a place that fails, from the start of the scenario to its last hook. The
    // loader comes last because it stays replaced for the rest of the test.
    for (const auto& [who, name] : {std::pair{"Investor scenario", "OnExecute"},
                                    {"Investor scenario", "opened"},
                                    {"Investor", "Bind"},
                                    {"Investor element", "OnStartActive"},
                                    {"Investor", "OnStartActive"},
                                    {"the bundle", ""}}) {
        FailIn(who, name);
        if (!*name)
            templates.load = [](std::string) -> engine::Task<> {
                // Fails only after a wait, when the call that asked for the window has already
                // returned.
                co_await engine::Seconds(0.1f);
                throw engine::StateError("stumbled");
            };
        // Cleared in each round; otherwise the answer of the round before would satisfy the check.
        home.answer = "";
        home.AddModalScenario(ScenarioType::Investor);
        game.Settle();
        EXPECT_EQ(home.answer, "closed") << who << " " << name;
        EXPECT_TRUE(Answers(home)) << who << " " << name;
    }
}

TEST_F(WindowScenarioTest, AFailureInResumeEndsOnlyAScenarioThatHasNoWindow) {
    game.ExpectError("stumbled");
    FailIn("Investor scenario", "Resume");
    // Without a window there is nothing left to use, so the scenario ends and home answers. With
    // one, Investor stays on top and usable in spite of the error.
    for (const bool has_window : {false, true}) {
        investor.has_window = has_window;
        home.AddModalScenario(ScenarioType::Investor);
        investor.AddModalScenario(ScenarioType::Character);
        // Closing Character is what resumes Investor and so triggers the failure.
        game.PressBack();
        EXPECT_TRUE(Answers(has_window ? investor : home));
    }
}

TEST_F(WindowScenarioTest, AScreenThatFailsToOpenLeadsBackToTheStartWindow) {
    game.ExpectError("stumbled");
    game.ExpectError("did not open");
    game.ExpectError("There is no active scenario!");
    // Leaves the current screen for Investor, which can not load. The argument names a further
    // window that fails, so the way back can be broken too.
    const auto fail_to_leave = [&](std::string also_missing) {
        templates.load = [also_missing](std::string token) {
            if (token == "Investor" || token == also_missing) throw engine::StateError("stumbled");
            return engine::Task<>();
        };
        // The change happens behind the loading screen, which has to go away again once a window
        // is open.
        game.Get<screens::ILoadingScreenWindowController>().Show();
        Navigation().CompleteCurrentScenario(nullptr, "Investor");
        game.Run(1);
        // The camera is switched off during a change of screens and has to be on again after a
        // failure, or the player would be left with a still picture.
        EXPECT_TRUE(game.Get<render::IGameRenderManager>().UiCamera().IsEnabled());
    };
    fail_to_leave("");
    EXPECT_EQ(game.TopWindow(), "StartGame");
    EXPECT_FALSE(game.Sees("Cover"));

    // When that fails as well, the player may try again.
    fail_to_leave("StartGame");
    // The loader still fails, so this first retry has to leave the button in place for the second
    // one.
    game.TapOn("Cover/Retry");
    templates.load = nullptr;
    game.TapOn("Cover/Retry");
    EXPECT_EQ(game.TopWindow(), "StartGame");
    EXPECT_FALSE(game.Sees("Cover"));
}

TEST_F(WindowScenarioTest, AWindowStaysUsableWhenOpeningAnotherOneFails) {
    // Biome is the window that is open already. The refusal must leave it unblocked.
    EXPECT_THROW(home.Open("Biome").Result(), engine::StateError);
    EXPECT_TRUE(Answers(home));
    // Here the refusal comes from the call itself, before a pause animation has hidden the window.
    EXPECT_THROW(home.AddModalScenario("Biome", PauseAnimation::Play), engine::StateError);
    EXPECT_TRUE(Answers(home));

    game.ExpectError("stumbled");
    // Not a coroutine, as it awaits nothing: it throws when it is called, before there is a task.
    templates.load = [](std::string) -> engine::Task<> { throw engine::StateError("stumbled"); };
    EXPECT_THROW(home.Open(home.SecondWindow()).Result(), engine::StateError);
    EXPECT_TRUE(Answers(home));
}

TEST_F(WindowScenarioTest, AWindowStaysBlockedBetweenTwoModalScenarios) {
    home.AddModalScenario("Investor", nullptr, PauseAnimation::Play);
    // The modal scenario goes on the stack only after the pause animation, so home is still
    // current right after the call.
    EXPECT_EQ(Navigation().CurrentScenario(), &home);
    game.Run(0.5f);
    EXPECT_EQ(game.Find("Biome")->Get<engine::ui::CanvasGroup>()->alpha, 0);

    // A scenario without a window can not cover home, so the block and the alpha of home itself
    // show whether it came back too early.
    boosts.has_window = false;
    // Asks for the next modal scenario at the moment home becomes active again. The flag is
    // cleared by the exchange, so later changes to Active do not ask once more.
    const auto popups = home.ScenarioStateChanged.Subscribe([&, is_due = true]() mutable {
        if (home.State() == ScenarioState::Active && std::exchange(is_due, false))
            home.AddModalScenario(ScenarioType::TotalBoosts);
    });
    game.PressBack();
    game.Run(1);
    EXPECT_TRUE(home.IsCurrentWindowBlocked());
    // Home must not flash up between the two: it stays as the first pause animation left it.
    EXPECT_EQ(game.Find("Biome")->Get<engine::ui::CanvasGroup>()->alpha, 0);

    // Or while it is on its way back.
    boosts.CompleteScenario();
    // Asked for straight after the completion, while home is still returning, so no listener is
    // involved this time.
    home.AddModalScenario(ScenarioType::TotalBoosts);
    game.Run(1);
    EXPECT_TRUE(home.IsCurrentWindowBlocked());
    boosts.CompleteScenario();
    EXPECT_TRUE(Answers(home));
}

TEST_F(WindowScenarioTest, AWindowAnswersAgainAfterAModalScenarioWithoutAWindow) {
    // Opening and closing a second window first makes sure that it is the remaining window that
    // gets unblocked later.
    home.Open(home.SecondWindow()).Detach();
    game.PressBack();
    game.Settle();
    boosts.has_window = false;
    home.AddModalScenario(ScenarioType::TotalBoosts);
    boosts.CompleteScenario();
    EXPECT_TRUE(Answers(home));
}

TEST_F(WindowScenarioTest, AModalThatWasAskedForDoesNotOpenAfterItsScenarioHasCompleted) {
    hook = [&](const std::string&, std::string_view name) { heard.emplace_back(name); };
    home.AddModalScenario(ScenarioType::Investor);
    // The delay leaves time to complete Investor before Equipment is due to open.
    investor.AddModalScenario("Equipment", nullptr, {.delay_after_pause = 0.1f});
    investor.CompleteScenario();
    EXPECT_TRUE(Answers(home));
    // The hook hears all scenarios, so neither Equipment nor Investor itself may report that it
    // opened.
    EXPECT_THAT(heard, testing::Not(testing::Contains("opened")));
}

TEST_F(WindowScenarioTest, AWindowThatLoadsSlowlyStaysBelowALaterModalScenario) {
    templates.load = [](std::string token) -> engine::Task<> {
        // Only Investor is slow, so Equipment, asked for later, has its window first.
        if (token == "Investor") co_await engine::Seconds(0.2f);
    };
    home.AddModalScenario(ScenarioType::Investor);
    investor.AddModalScenario(ScenarioType::Equipment);
    // When the window of Investor arrives it has to be put below Equipment and must not take its
    // input.
    EXPECT_TRUE(Answers(equipment));
    game.PressBack();
    EXPECT_TRUE(Answers(investor));
}

TEST_F(WindowScenarioTest, AStillPictureHidesTheChangeToTheNextScreen) {
    auto& ui_camera = game.Get<render::IGameRenderManager>().UiCamera();
    home.CompleteScenario(ScenarioType::Character);
    // Home is completing already, so this second request is ignored and Character stays the next
    // screen.
    home.CompleteScenario(ScenarioType::Investor);
    game.Step();
    // The interface is not drawn during the change; the still picture stands in for it until the
    // new window is there.
    EXPECT_FALSE(ui_camera.IsEnabled());
    EXPECT_TRUE(Answers(character));
    EXPECT_TRUE(ui_camera.IsEnabled());
}

TEST_F(WindowScenarioTest, ATimedBlockFollowsTheTopWindowAndEnds) {
    auto& blocker = game.Get<IUiBlockTimeController>();
    blocker.Block(0.5f);
    EXPECT_TRUE(home.IsCurrentWindowBlocked());
    home.AddModalScenario(ScenarioType::Character);
    // 0.4 of 0.5 seconds are over. The block has moved on to the new top window.
    game.Run(0.4f);
    EXPECT_TRUE(blocker.IsBlock() && character.IsCurrentWindowBlocked());
    EXPECT_TRUE(Answers(character));
    // The last 0.1 seconds run out while Character is made to answer.
    EXPECT_FALSE(blocker.IsBlock());
    game.PressBack();
    // Home was blocked when the time began, and must not keep that block after it has ended.
    EXPECT_TRUE(Answers(home));
}

TEST(SubScenario, PassesItsRequestsToItsHostAndWorksWithoutOne) {
    struct Tab : BaseSubScenario {
        Tab() : BaseSubScenario(SubScenarioType::Shop) {}
        // Makes one request of each kind. The completion comes after the wait for the window, so
        // its arrival tells whether the task has gone on.
        engine::Task<std::shared_ptr<IViewModelMarkup>> OnExecute(ScenarioModel) override {
            AddModalScenario(ScenarioType::Offer);
            co_await CloseWindow();
            CompleteScenario(ScenarioType::Game);
            co_return nullptr;
        }
        void InitActionsStorage(const std::string& window) override { Actions().AddAction(window, "Buy", {}); }
        void Finish() override {}
    } tab;
    // Without a host the requests go nowhere and the wait ends at once, so the task is done when
    // the call returns.
    EXPECT_TRUE(tab.OnExecute(nullptr).IsDone());

    // Used through the interface because Tab's own InitActionsStorage hides the overload that
    // takes the storage.
    ISubScenario& hosted = tab;
    ui_framework::navigation::ActionsStorage actions;
    hosted.InitActionsStorage(actions, "MainMenu");
    EXPECT_TRUE(actions.GetAction("MainMenu", "Buy"));

    std::string next;
    engine::Completion<> closed;
    // The host decides when the window counts as closed: the task stays open until the completion
    // is set.
    hosted.CloseWindowCallback = [&] { return closed.Task(); };
    const auto host = hosted.CompleteScenarioCallback.Subscribe([&](auto, auto&, auto& token, auto&) { next = token; });
    hosted.OnExecute(nullptr).Detach();
    // Execution is held at CloseWindow, so the request to complete has not been made yet.
    EXPECT_EQ(next, "");
    closed.TrySet();
    // Setting the completion resumes the task inside that call, so no frame is needed before the
    // check.
    EXPECT_EQ(next, "Game");
}

} // namespace
} // namespace window_layer::test_windows
