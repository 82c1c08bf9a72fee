/*
 * Drives the navigation stack with four scripted scenarios and compares what they report with the
 * expected order. The scenarios and the ScenarioActivated listener append to one shared list, so
 * it shows starts, pauses, results and activations in sequence. A test adds scenarios, completes
 * them, and may hold one in its finishing step by replacing window_is_gone with an unset
 * completion. The fixture sets these completions beforehand, so otherwise a chain of steps is over
 * when the call returns. The last tests cover the builder checks and the action storages without
 * the fixture.
 */
#include <gmock/gmock.h>

#include "library/ui_framework/navigation/navigation_manager.h"

namespace ui_framework::navigation {
namespace {

using engine::LogChannel;
using testing::ElementsAre;
using testing::IsEmpty;

// Shared by the scenarios and listeners, because the tests check the order between them. The
// fixture clears it for each test, and many tests clear it again after their setup to compare just
// the later steps.
std::vector<std::string> heard;

struct Score {
    int stars = 3;
};

// Notes each step before it hands over to BaseScenario. The hooks on_start and before_resume let a
// test act or throw at exactly these points.
struct Scenario : BaseScenario {
    explicit Scenario(const char* token, std::function<void(Scenario&)> on_start = {})
        : BaseScenario(token), on_start(std::move(on_start)) {}
    engine::Routine OnExecute() override {
        Note("starts after " + ParentScenarioToken());
        if (on_start) on_start(*this);
        co_return;
    }
    void Pause() override {
        Note("pauses");
        BaseScenario::Pause();
    }
    // The hook runs before the base method, so a hook that throws leaves BaseScenario::Resume
    // uncalled.
    void Resume(const ResumeScenarioModel& model) override {
        const auto score = model.Result<Score>();
        Note("resumes with " + (score ? std::to_string(score->stars) : "nothing"));
        if (before_resume) before_resume();
        BaseScenario::Resume(model);
    }
    // The note marks the beginning of the finish. The base method runs only after window_is_gone
    // is set, which lets a test look at the state in between.
    engine::Task<> Finish() override {
        Note("finishes");
        co_await window_is_gone.Task();
        co_await BaseScenario::Finish();
    }
    // Zero stars differ from the default of 3 and from no result at all, so "resumes with 0" shows
    // that the scenario was closed by a failure.
    ScenarioResult ClosedResult() const override { return Score{0}; }
    void Note(const std::string& what) const { heard.push_back(ScenarioToken() + " " + what); }

    using BaseScenario::CompleteModalScenario;
    using BaseScenario::CompleteScenario;
    using BaseScenario::SetReadyForModalScenarios;
    using BaseScenario::StartRoutine;
    std::function<void(Scenario&)> on_start;
    std::function<void()> before_resume;
    engine::Completion<> window_is_gone;
};

struct NavigationTest : testing::Test {
    NavigationTest() {
        heard.clear();
        for (Scenario* const scenario : {&menu, &shop, &offer, &level}) scenario->window_is_gone.TrySet();
    }

    // The manager gets plain pointers to these members. They are declared before it, so they are
    // destroyed after it.
    Scenario menu{"Menu"}, shop{"Shop"}, offer{"Offer"}, level{"Level"};
    std::unique_ptr<NavigationManager> manager =
        NavigationManagerBuilder::New().WithEngineLogger().WithScenarios({&menu, &shop, &offer, &level}).Build();
    NavigationManager& navigation = *manager;
    engine::Subscription activations =
        navigation.ScenarioActivated.Subscribe([](const ScenarioActivationModel& activated) {
            heard.push_back(activated.scenario + " is active after " + activated.last_scenario +
                            activated.page_name.value_or(", no page"));
        });
};

TEST_F(NavigationTest, StacksScenariosAndReturnsToThem) {
    const auto model = std::make_shared<IScenarioModelMarkup>();
    model->page_name = ", page 2";
    navigation.AddScenario("Menu", model);
    menu.AddModalScenario("Shop");
    EXPECT_EQ(navigation.CurrentScenario(), &shop);
    shop.CompleteScenario("Offer");
    offer.CompleteScenario(Score());
    // Shop hands over to Offer without waking Menu in between. Menu resumes once, with the 3 stars
    // of the default Score, when Offer ends.
    EXPECT_THAT(heard, ElementsAre("Menu starts after unknown", "Menu is active after unknown, page 2", "Menu pauses",
                                   "Shop starts after Menu", "Shop is active after Menu, no page", "Shop finishes",
                                   "Offer starts after Shop", "Offer is active after Shop, no page", "Offer finishes",
                                   "Menu resumes with 3", "Menu is active after Offer"));
    heard.clear();
    // Shop has left the stack, so neither call has an effect.
    shop.CompleteScenario();
    shop.AddModalScenario("Offer");
    EXPECT_THAT(heard, IsEmpty());
}

TEST_F(NavigationTest, TheLastScenarioStaysUntilAListenerLetsItGo) {
    engine::LogCapture log;
    navigation.AddScenario("Menu");
    menu.CompleteScenario("Level");
    // Without a listener the last scenario is kept and an error is logged, which is why the same
    // call can be made again below.
    EXPECT_EQ(log.Count(LogChannel::Error), 1);
    std::function<void()> go_on;
    // The listener only stores the function it gets. Menu stays Active until that function is
    // called, and then Level starts with Menu as its parent.
    const auto listener = navigation.LastScenarioCompleted.Subscribe([&](const auto& complete) { go_on = complete; });
    menu.CompleteScenario("Level");
    EXPECT_EQ(menu.State(), ScenarioState::Active);
    go_on();
    EXPECT_EQ(menu.State(), ScenarioState::Inactive);
    EXPECT_EQ(navigation.CurrentScenario(), &level);
    EXPECT_EQ(level.ParentScenarioToken(), "Menu");
}

TEST_F(NavigationTest, AScenarioMayCompleteOrOpenAnotherWhileItStarts) {
    menu.on_start = [](Scenario& scenario) { scenario.AddModalScenario("Shop"); };
    shop.on_start = [](Scenario& scenario) { scenario.CompleteScenario("Offer"); };
    offer.on_start = [](Scenario& scenario) { scenario.CompleteScenario(); };
    navigation.AddScenario("Menu");
    // Menu is reported active only at the end, because Shop was put above it during its start.
    // Shop and Offer complete during their own start, so no activation is heard for them.
    EXPECT_THAT(heard, ElementsAre("Menu starts after unknown", "Menu pauses", "Shop starts after Menu",
                                   "Shop finishes", "Offer starts after Shop", "Offer finishes",
                                   "Menu resumes with nothing", "Menu is active after Offer"));
    EXPECT_EQ(navigation.CurrentScenario(), &menu);
}

TEST_F(NavigationTest, ARefusedScenarioLeavesTheOneBelowActive) {
    navigation.AddScenario("Menu");
    navigation.AddScenario("Shop");
    // Each token is refused twice, first as an added scenario and then as the next one after
    // Offer. AddScenario throws, whereas CompleteScenario logs the reason and Offer still leaves.
    // Shop is Active after both.
    for (const auto& [token, reason, as_next] :
         {std::tuple{"Menu", "Scenario 'Menu' is already added!", "Wrong next scenario type!"},
          {"Shop", "Scenario 'Shop' is already added!", "There is no active scenario!"},
          {"Nowhere", "There is no scenario with type Nowhere!", "There is no scenario with type Nowhere!"}}) {
        EXPECT_THAT([&] { navigation.AddScenario(token); }, testing::ThrowsMessage<engine::StateError>(reason));
        EXPECT_EQ(shop.State(), ScenarioState::Active);

        engine::LogCapture log;
        navigation.AddScenario("Offer");
        offer.CompleteScenario(token);
        EXPECT_EQ(log.Count(LogChannel::Error, as_next), 1);
        EXPECT_EQ(shop.State(), ScenarioState::Active);
    }

    engine::LogCapture log;
    shop.CompleteScenario();
    // With no next scenario given, Menu does leave the stack although nobody listens, so the
    // current scenario ends up null.
    menu.CompleteScenario();
    EXPECT_EQ(log.Count(LogChannel::Error, "There is no active scenario!"), 1);
    EXPECT_EQ(navigation.CurrentScenario(), nullptr);
}

TEST_F(NavigationTest, OnlyTheFirstCompletionCounts) {
    for (const char* const token : {"Menu", "Shop", "Offer"}) navigation.AddScenario(token);
    heard.clear();
    // An unset completion keeps Offer finishing, so the second result and CompleteCurrentScenario
    // meet a scenario that has already completed and are ignored.
    offer.window_is_gone = {};
    offer.CompleteScenario(Score{1});
    offer.CompleteScenario(Score{2});
    navigation.CompleteCurrentScenario(nullptr);
    offer.window_is_gone.TrySet();
    EXPECT_THAT(heard, ElementsAre("Offer finishes", "Shop resumes with 1", "Shop is active after Offer"));
}

TEST_F(NavigationTest, AScenarioThatCompletesBelowAnotherFinishesWhenItIsOnTop) {
    for (const char* const token : {"Menu", "Shop", "Offer"}) navigation.AddScenario(token);
    heard.clear();
    // Shop lies below Offer, so its completion is kept for later. When Offer leaves, Shop finishes
    // without being resumed, and Menu gets the first result, 1, not 2.
    shop.CompleteScenario(Score{1});
    shop.CompleteScenario(Score{2});
    EXPECT_THAT(heard, IsEmpty());
    offer.CompleteScenario();
    EXPECT_THAT(heard,
                ElementsAre("Offer finishes", "Shop finishes", "Menu resumes with 1", "Menu is active after Shop"));

    // The last scenario stays until the listener calls the function.
    std::function<void()> go_on;
    const auto listener = navigation.LastScenarioCompleted.Subscribe([&](const auto& complete) { go_on = complete; });
    navigation.AddScenario("Offer");
    menu.CompleteScenario("Level");
    // Menu is covered by Offer, so the listener has not been asked yet. That happens once Offer is
    // gone.
    EXPECT_FALSE(go_on);
    offer.CompleteScenario();
    ASSERT_TRUE(go_on);
    go_on();
    EXPECT_EQ(navigation.CurrentScenario(), &level);
}

TEST_F(NavigationTest, AScenarioCanReplaceItsModalEvenWithAnotherScenarioAbove) {
    navigation.AddScenario("Menu");
    // The second round puts Level, which Menu did not open, above Shop. The replacement of Shop
    // then has to wait until Level is gone.
    for (const bool has_stranger : {false, true}) {
        menu.AddModalScenario("Shop");
        if (has_stranger) navigation.AddScenario("Level");
        heard.clear();
        // Only the opener can complete a modal. In the second round Level runs directly above
        // Shop, but neither Menu nor Shop opened it.
        EXPECT_FALSE(menu.CompleteModalScenario("Level"));
        EXPECT_FALSE(shop.CompleteModalScenario("Level"));
        EXPECT_TRUE(menu.CompleteModalScenario("Shop", nullptr, "Offer"));
        // Shop has already been told to complete, so a second request is refused.
        EXPECT_FALSE(menu.CompleteModalScenario("Shop"));
        if (has_stranger) {
            EXPECT_THAT(heard, IsEmpty());
            level.CompleteScenario();
            // Without this line the list is the same in both rounds.
            std::erase(heard, "Level finishes");
        }
        EXPECT_THAT(heard,
                    ElementsAre("Shop finishes", "Offer starts after Shop", "Offer is active after Shop, no page"));

        // The scenario that took the modal's place belongs to the menu as well.
        EXPECT_TRUE(menu.CompleteModalScenario("Offer", Score{2}));
        EXPECT_THAT(heard, testing::Contains("Menu resumes with 2"));
    }
}

TEST_F(NavigationTest, TheResultOfAModalReachesItsOpenerPastOtherScenarios) {
    for (const char* const token : {"Menu", "Level"}) navigation.AddScenario(token);
    // Menu opens Shop although Level lies between them, so the result 2 belongs to Menu. Level
    // resumes with nothing when Shop leaves, and its own result of 1 gives way to the 2 that
    // waited for Menu.
    menu.AddModalScenario("Shop");
    heard.clear();
    shop.CompleteScenario(Score{2});
    level.CompleteScenario(Score{1});
    EXPECT_THAT(heard, ElementsAre("Shop finishes", "Level resumes with nothing", "Level is active after Shop",
                                   "Level finishes", "Menu resumes with 2", "Menu is active after Shop"));
}

TEST_F(NavigationTest, AScenarioThatWasAddedOverAFinishingOneStays) {
    for (const char* const token : {"Menu", "Shop"}) navigation.AddScenario(token);
    shop.window_is_gone = {};
    shop.CompleteScenario(Score{2});
    navigation.AddScenario("Offer");
    // The end of this finish must remove Shop and not the scenario on top. The result 2 waits
    // below Offer and reaches Menu when Offer ends.
    shop.window_is_gone.TrySet();
    EXPECT_EQ(navigation.CurrentScenario(), &offer);
    EXPECT_EQ(offer.State(), ScenarioState::Active);

    heard.clear();
    offer.CompleteScenario();
    EXPECT_THAT(heard, ElementsAre("Offer finishes", "Menu resumes with 2", "Menu is active after Shop"));
}

TEST_F(NavigationTest, SurvivesExceptionsOfScenarios) {
    engine::LogCapture log;
    navigation.AddScenario("Menu");
    shop.on_start = [](Scenario&) { throw engine::StateError("no shelves"); };
    menu.before_resume = [] { throw engine::StateError("no map"); };
    heard.clear();
    navigation.AddScenario("Shop");
    // Both hooks throw, yet navigation goes on. Shop is closed with ClosedResult, hence the 0, and
    // Menu is announced active although its hook failed. Each throw is logged once, which makes 2.
    EXPECT_THAT(heard, ElementsAre("Menu pauses", "Shop starts after Menu", "Shop finishes", "Menu resumes with 0",
                                   "Menu is active after Shop"));
    EXPECT_EQ(log.Count(LogChannel::Exception), 2);
}

TEST_F(NavigationTest, AScenarioThatFailsWithoutAWindowResumesTheOneBelow) {
    engine::LogCapture log;
    for (const char* const token : {"Menu", "Shop", "Offer"}) navigation.AddScenario(token);
    // Shop fails while it resumes and has Menu below it, so it leaves and Menu becomes current. In
    // the test above the failing Menu was the last scenario and stayed.
    shop.before_resume = [] { throw engine::StateError("no till"); };
    offer.CompleteScenario();
    EXPECT_EQ(navigation.CurrentScenario(), &menu);

    navigation.AddScenario("Level");
    engine::Completion<> answer;
    // The task is a parameter because a coroutine keeps its parameters in its own frame. A
    // captured task would be gone, since the lambda object dies at the end of this statement while
    // the routine still waits.
    level.StartRoutine([](engine::Task<> asked) -> engine::Routine { co_await asked; }(answer.Task()));
    heard.clear();
    answer.TryFail(std::make_exception_ptr(engine::StateError("no board")));
    EXPECT_THAT(heard, ElementsAre("Level finishes", "Menu resumes with 0", "Menu is active after Level"));
    EXPECT_EQ(log.Count(LogChannel::Exception), 2);
}

TEST_F(NavigationTest, NoScenarioCanBeAddedWhileAnotherHandlesAResult) {
    navigation.AddScenario("Menu");
    menu.SetReadyForModalScenarios(true);
    navigation.AddScenario("Shop");
    // Either event may be the last one that makes both conditions true, so the same check is
    // subscribed to both.
    const auto add_popup = [&] {
        if (menu.State() == ScenarioState::Active && menu.IsReadyForModalScenarios()) menu.AddModalScenario("Offer");
    };
    engine::Subscriptions queue;
    queue += menu.ScenarioStateChanged.Subscribe(add_popup);
    queue += menu.IsReadyForModalScenariosStateChanged.Subscribe(add_popup);
    heard.clear();
    shop.CompleteScenario();
    // Menu pauses only after it was announced active, so the popup does not cut into the handling
    // of the result from Shop.
    EXPECT_THAT(heard, ElementsAre("Shop finishes", "Menu resumes with nothing", "Menu is active after Shop",
                                   "Menu pauses", "Offer starts after Menu", "Offer is active after Menu, no page"));
}

TEST_F(NavigationTest, RaisesStateEventsOnlyWhenSomethingChanges) {
    navigation.AddScenario("Menu");
    heard.clear();
    engine::Subscriptions changes;
    changes += menu.ScenarioStateChanged.Subscribe([] { heard.push_back("state"); });
    changes += menu.IsReadyForModalScenariosStateChanged.Subscribe([] { heard.push_back("ready"); });
    menu.Pause();
    // The override notes this call too, but the state stays the same, so no second "state"
    // follows.
    menu.Pause();
    menu.SetReadyForModalScenarios(true);
    menu.SetReadyForModalScenarios(true);
    EXPECT_THAT(heard, ElementsAre("Menu pauses", "state", "Menu pauses", "ready"));
}

TEST(Navigation, NeedsAtLeastOneScenarioAndUniqueTokens) {
    // Holds because the fixture destroys its manager with each test, so none is current here.
    EXPECT_THROW(NavigationManager::Current(), engine::StateError);
    EXPECT_THROW(NavigationManagerBuilder::New().Build(), engine::ArgumentError);
    Scenario one("Menu"), other("Menu");
    EXPECT_THROW(NavigationManagerBuilder::New().WithScenarios({&one, &other}).Build(), engine::KeyError);
}

TEST(ActionsStorage, KeepsTheFirstHandlerOfAnAction) {
    engine::LogCapture log;
    ActionsStorage actions;
    std::string done;
    actions.AddAction("Shop", "Buy", [&](const auto& args) { done = args.action_type_token; });
    // The pair of Shop and Buy is taken, so this handler is dropped with an error and the call
    // below still runs the first one.
    actions.AddAction("Shop", "Buy", [&](const auto&) { done = "other"; });
    EXPECT_EQ(log.Count(LogChannel::Error, "The storage already contains action with type: Buy"), 1);
    (*actions.GetAction("Shop", "Buy"))({"Buy", {}});
    EXPECT_EQ(done, "Buy");
    EXPECT_EQ(actions.GetAction("Offer", "Buy"), nullptr);

    CommonActionsStorage common_actions;
    // An empty handler occupies the token as well, so two rounds log one error.
    for (int times = 0; times < 2; ++times) common_actions.AddAction("Close", {});
    EXPECT_EQ(log.Count(LogChannel::Error, "The storage already contains action with windowType: Close"), 1);
}

} // namespace
} // namespace ui_framework::navigation
