// The runner, the blocks that show nothing, the launcher and the controller of the steps.
#include <gmock/gmock.h>

#include "engine/data/json.h"
#include "engine/ui/control.h"
#include "game/economy/api/boosters.h"
#include "game/game_foundation/features_activator/features.h"
#include "game/tutorial/graph/authoring.h"
#include "game/window_layer/api/open_windows.h"
#include "library/ui_framework/windows/windows_manager.h"
#include "tests/game/played_level.h"
#include "tests/game/tutorial/scene.h"

namespace tutorial {
namespace {

using enum graph::NodeExecuteCompletionStatus;
using testing::ElementsAre;
using window_layer::ScenarioType;

// The condition is pasted into the JSON text as it is, so it must not contain quotes or
// backslashes.
auto If(const std::string& condition) { return Block("ConditionBlock", R"("condition": ")" + condition + '"'); }
bool TakesBackKey(Scene& scene) { return scene.Get<window_layer::IDeviceBackButtonController>().IsBackButtonEnabled(); }

// Both ids count as empty, yet they compare as different, so code that needs to know whether the
// field was there must compare and not just ask IsEmpty().
TEST(GraphData, TellsAMissingIdFromAnEmptyOneAndNamesItsBlocks) {
    const auto read = [](const char* text) {
        return engine::FromValue<graph::GroupNodeDataCondition>(engine::ReadJson(text));
    };
    const graph::StringId missing = read("{}").id, empty = read(R"({"id": ""})").id;
    EXPECT_TRUE(missing.IsEmpty() && empty.IsEmpty());
    EXPECT_NE(missing, empty);
    EXPECT_NE(graph::AuthoringAsset(), graph::AuthoringAsset());

    Scene scene;
    const auto& lessons = scene.Get<steps::TutorialGraphConfig>().all_steps;
    // The id is the projection of the search. The result is used without a check against end(), so
    // the lesson must exist in the configuration.
    const auto lesson = std::ranges::find(lessons, "menu_at_rest", &graph::GraphConfig::id);
    scene.Play(*lesson);
    // The registry is static and is filled by playing the lesson: its keys join the name of the
    // group and the number of the block.
    EXPECT_TRUE(graph::RunRegistries::blocks.contains("step_0/1"));
}

// The group "start" runs through all its blocks although the first one fails, and the last one
// decides: If("true") gives Success, so the Fail connection to "no" is not taken. "nowhere" has no
// group and costs one logged error, after which "yes" still runs.
TEST(GraphRunner, FollowsTheConnectionsForTheStatusOfTheLastBlock) {
    Scene scene;
    scene.ExpectError("Graph [a] error with node == null.");
    scene.Play(Graph("a", {{.id = "start",
                            .blocks = {If("false"), Say("goes_on"), If("true")},
                            .out_connections_info = {{"no", Fail}, {"nowhere", Success}, {"yes", Success}},
                            .out_connections = {"no"}},
                           {.id = "no", .blocks = {Say("no")}},
                           {.id = "yes", .blocks = {Say("yes")}, .out_connections = {"waits", "end", "late"}},
                           {.id = "waits", .blocks = {WaitForCue("x"), Say("stopped")}},
                           {.id = "late", .blocks = {WaitForCue("x"), Say("late")}}}));
    // "end" is not among the groups: reaching it completes the step while two groups still wait
    // for the cue. "waits" was begun before it and is stopped, so "stopped" is not said. "late"
    // comes after it in the list and still runs on when the cue arrives.
    EXPECT_TRUE(scene.Tutorial().IsStepCompleted("a"));
    scene.Cue("x");
    EXPECT_EQ(scene.said, "goes_on yes late ");
}

// Plays the same graph with both kinds of join. "start" also leads straight to "join", but "join"
// names just "x" and "y" as its inputs, so that direct arrival must not open it.
TEST(GraphRunner, JoinsBranches) {
    for (const auto& [join, after_first] :
         {std::pair("AllInputInTriggerBlock", ""), {"AnyConditionBlock", "joined "}}) {
        Scene scene;
        scene.Play(Graph("a", {{.id = "start", .out_connections = {"x", "y", "join"}},
                               {.id = "x", .blocks = {WaitForCue("x")}, .out_connections = {"join"}},
                               {.id = "y", .blocks = {WaitForCue("y")}, .out_connections = {"join"}},
                               {.id = "join",
                                .blocks = {Block(join), Say("joined"), WaitForCue("never")},
                                .in_connections = {"x", "y"}}}));
        // The direct connection from "start" has been followed by now, and neither kind of join
        // has let it through.
        EXPECT_EQ(scene.said, "");
        scene.Cue("x");
        EXPECT_EQ(scene.said, after_first);
        scene.Cue("y");
        // With AnyConditionBlock the second branch arrives while the group still waits for
        // "never". The text must then appear once, not twice.
        EXPECT_EQ(scene.said, "joined ") << join;
    }
}

// Between the waiting blocks stand Say blocks, so the text in said shows how far the sequence has
// come at each check.
TEST(FlowBlocks, WaitForFramesSecondsAndOneEventEach) {
    Scene scene;
    scene.Play(Sequence("a", {Block("WaitFrameBlock", R"("frames_count": -1)"), Say("now"), Block("WaitFrameBlock"),
                              Say("frames"), Block("WaitBlock", R"("time": 1)"), Say("second"), WaitForCue("3"),
                              Say("3"), WaitForCue("3"), WaitForCue("True"), Say("flag")}));
    // A count of -1 does not hold the sequence up, so "now" is there after one step. The next
    // block has no count and keeps "frames" back until a later step.
    scene.Step();
    EXPECT_EQ(scene.said, "now ");
    scene.Step();
    // 0.9 seconds are short of the one second that WaitBlock asks for. The 0.2 seconds below bring
    // the sum to 1.1 and let it pass.
    scene.Run(0.9f);
    EXPECT_EQ(scene.said, "now frames ");
    scene.Run(0.2f);
    // 4 does not match. The number 3 matches the text "3" and frees the first wait. true then
    // meets the second wait for "3" and is lost, because a cue is not kept for a later block.
    for (const engine::Value& cue : engine::List{4, 3, true}) scene.Cue(cue);
    EXPECT_EQ(scene.said, "now frames second 3 ");
    // The text "3" frees the second wait, and after it true matches "True". The cue has to be sent
    // again because the earlier one passed unheard.
    for (const engine::Value& cue : engine::List{"3", true}) scene.Cue(cue);
    EXPECT_EQ(scene.said, "now frames second 3 flag ");
}

// A logged message of type Exception counts as an error for the scene, which is why it is
// expected, but it does not make the block fail.
TEST(FlowBlocks, LogAndTellTheStatistics) {
    Scene scene;
    scene.ExpectError("ouch");
    engine::Dictionary told;
    // Copies the parameters out of the event, since they are compared after the call has returned,
    // and ignores events of other types.
    const auto events = scene.Bus().CustomEvent.Subscribe([&](const auto& event, auto&) {
        if (event.event_type == CustomEventTriggerType::TutorialGraphStepCompleted) told = *event.params;
    });
    EXPECT_EQ(
        scene.Do({Block("LogMessageBlock", R"("message": "ouch", "log_type": "Exception")"),
                  Block("ThrowStepCompletedAnalyticsEventBlock", R"("tutorial_name": "rules", "step_name": "row")")}),
        Success);
    // The block renames its fields: tutorial_name is told as "name" and step_name as "step_id".
    EXPECT_EQ(told, (engine::Dictionary{{"name", "rules"}, {"step_id", "row"}}));
}

// Each row holds a block, its fields and a part of the error that it must log. The blocks name a
// window, element, view or command that does not fit the open Game window, or repeat an argument,
// and each must end with Fail instead of throwing.
TEST(Blocks, FailWhenTheyDoNotFitTheScreenAndLeaveNothingLocked) {
    const std::tuple<std::string, std::string, std::string> misfits[]{
        {"CloseWindowBlock", R"("window_type": "Shop")", "Current window is not: Shop"},
        {"DoActionWindowBlock", R"("window_type": "MainMenu")", "Current window is not: MainMenu"},
        {"OpenWindowBlock", R"("window_type": "Game")", "Game"},
        {"SetUiElementActiveBlock", R"("window_type": "Game", "element_id": "x")",
         "Invalid element: x in window type: Game"},
        {"SetUiElementInteractableBlock", R"("window_type": "Game", "element_id": "Timer")", "not clickable"},
        {"AddTutorialVisualStepBlock", R"("window_type": "Shop")", "compositeController type is not: Shop"},
        {"AddTutorialCharacterBlock", R"("config": {"template_id": "Yeti"})",
         "There is no character view with id Yeti!"},
        {"SendEventBlock", R"("args": [{"key": "a"}, {"key": "a"}])", "argument a twice"},
        {"SetTouchesControllerActiveBlock", "", "Can't find command with type: SetTouchesControllerActiveBlockCommand"},
        {"SetSelfActingScenariosEnabledStateBlock", "", "type: SetSelfActingScenariosEnabledStateBlockCommand"}};
    Scene scene;
    // With a level open the current window is Game, which is what makes the rows for Shop and
    // MainMenu wrong.
    OpenLevel(scene, 1);
    for (const auto& [kind, fields, error] : misfits) {
        // Has to come before the block runs, because the error is logged during Do.
        scene.ExpectError(error);
        EXPECT_EQ(scene.Do({Block(kind, fields)}), Fail) << kind;
        // Checked after each row and not once at the end, so that a lock left behind is blamed on
        // the block that left it.
        EXPECT_TRUE(TakesBackKey(scene));
    }
}

// Opens and closes things in three ways: a window by its type, a scenario through an action of the
// current window, and a modal scenario that is completed without being named.
TEST(UiBlocks, DriveWindowsAndScenarios) {
    Scene scene;
    OpenLevel(scene, 1);
    const std::string overlap = R"("window_type": "TutorialOverlap")";
    EXPECT_EQ(scene.Do({Block("OpenWindowBlock", overlap)}), Success);
    EXPECT_EQ(scene.TopWindow(), "TutorialOverlap");
    EXPECT_EQ(scene.Do({Block("CloseWindowBlock", overlap)}), Success);

    // Stands for a press on the settings button. The block names the window that must be current
    // and the action to send to it.
    scene.Do(
        {Block("DoActionWindowBlock", R"("window_type": "Game", "action_type": "GameWindowSettingsButtonClicked")")});
    EXPECT_EQ(scene.TopScenario(), "SettingsGame");
    EXPECT_EQ(scene.Do({Block("CloseWindowBlock", R"("window_type": "SettingsGame")")}), Success);
    EXPECT_EQ(scene.TopScenario(), "Game");

    scene.Do({Block("AddModalScenarioBlock", R"("scenario_type": "QuitGame")")});
    EXPECT_EQ(scene.TopWindow(), "QuitGame");
    // Takes no fields: it ends whatever scenario is on top, here QuitGame, and the Game window
    // below it comes back.
    scene.Do({Block("CompleteCurrentScenarioBlock")});
    EXPECT_EQ(scene.TopWindow(), "Game");
}

TEST(UiBlocks, SwitchElementsAndFeatures) {
    Scene scene;
    OpenLevel(scene, 1);
    // None of these blocks says whether to switch on or off, and without that field they switch
    // off.
    scene.Do({Block("SetUiElementActiveBlock", R"("window_type": "Game", "element_id": "Undo")"),
              Block("SetUiElementInteractableBlock", R"("window_type": "Game", "element_id": "Notes")"),
              Block("ChangeFeatureElementsActivityStateBlock",
                    R"("feature_name": "GameWindowHud", "feature_elements": ["Colours"])")});
    EXPECT_FALSE(scene.Sees("Game/Undo"));
    EXPECT_FALSE(scene.Find("Game/Notes")->Get<engine::ui::Button>()->IsInteractable());
    EXPECT_FALSE(scene.Sees("Game/Colours"));
    // Settings belongs to the same window and was not named, so it shows that the blocks touch
    // just the elements they list.
    EXPECT_TRUE(scene.Sees("Game/Settings"));

    // The same lock sign is checked before and after, so the change must come from the feature
    // that is switched on between the checks.
    EXPECT_TRUE(scene.Sees("Game/MagicEye/Locked"));
    scene.Do({Block("ChangeFeatureActivityStateBlock", R"("feature_name": "BoosterMagicEye", "is_active": true)")});
    EXPECT_FALSE(scene.Sees("Game/MagicEye/Locked"));
}

// Do returns when its blocks are done, but the locks stay. They belong to the back button and the
// window, not to the step that set them, and are opened by the same blocks without their flag.
TEST(UiBlocks, HoldLocksUntilAnotherBlockOpensThem) {
    Scene scene;
    // The window is kept in a variable so that both checks look at the same one.
    const auto window = ui_framework::windows::WindowsManager::Current().GetCurrentWindowController();
    scene.Do({Block("SetBackButtonLockBlock", R"("is_locked": true)"),
              Block("UpdateCurrentWindowLockStateBlock", R"("lock": true)")});
    EXPECT_FALSE(TakesBackKey(scene));
    EXPECT_TRUE(window->IsBlocked());
    scene.Do({Block("SetBackButtonLockBlock"), Block("UpdateCurrentWindowLockStateBlock")});
    EXPECT_TRUE(TakesBackKey(scene));
    EXPECT_FALSE(window->IsBlocked());

    auto& saving = scene.Get<app::saving::ITransactionsStorage>();
    const auto lock = Block("ChangeTransactionStateBlock", R"("transaction_is_active": true)");
    // The step takes the save lock, gives it back after the first cue and takes it again as its
    // last block, so it ends with the lock held.
    scene.Play(Sequence("a", {lock, WaitForCue("x"), Block("ChangeTransactionStateBlock"), WaitForCue("x"), lock}));
    EXPECT_TRUE(saving.TransactionIsActive());
    scene.Cue("x");
    EXPECT_FALSE(saving.TransactionIsActive());
    // A lock that outlives its step would keep the game from saving, so the end of the step logs
    // this error and releases the lock, as the last check shows.
    scene.ExpectError("step a has ended with the save lock held");
    scene.Cue("x");
    EXPECT_FALSE(saving.TransactionIsActive());
}

TEST(TutorialBlocks, GiveBoostersAndMarkCellsAndSteps) {
    Scene scene;
    OpenLevel(scene, 0);
    const auto give =
        Block("AddBoosterBlock", R"("booster_type": "Hint", "boosters_count": 2, "add_only_if_zero": true)");
    // The first block finds no hints and adds 2. The second finds 2 and adds nothing because of
    // add_only_if_zero. The third names no count and adds 1, which makes 3.
    scene.Do({give, give, Block("AddBoosterBlock", R"("booster_type": "Hint")")});
    EXPECT_EQ(scene.Get<economy::boosters::IBoosterStorageFacade>().GetAmount(economy::boosters::BoosterType::Hint), 3);

    // The range goes from cell 1 to cell 3, and the id "given" names the marker, so that a later
    // block can find it again.
    const std::string range = R"("random_filled_cell": true, "random_cell_id": "given", "random_cell_range": [1, 3])";
    scene.Do({Block("HighlightCellViewBlock", range + R"(, "is_highlighted": true)")});
    // Without cell_indexes no marker appears, although the range and the flag are set.
    EXPECT_FALSE(scene.Sees("Game/given"));
    scene.Do({Block("HighlightCellViewBlock", range + R"(, "is_highlighted": true, "cell_indexes": [0])")});
    // The marker lies on cell 1, within the range, and not on cell 0 that the list names. The
    // distance leaves less than one unit for rounding.
    EXPECT_LT((scene.PlaceOf(*scene.Find("Game/given")) - PlaceOfCell(scene, 1)).Length(), 1);
    // Without is_highlighted the block takes away the marker with the same id.
    scene.Do({Block("HighlightCellViewBlock", range + R"(, "cell_indexes": [0])")});
    EXPECT_FALSE(scene.Sees("Game/given"));

    // The condition block is last, so its answer is the status of the whole sequence. Without
    // target_state, as in the second call, the step counts as not completed and the same condition
    // fails.
    EXPECT_EQ(scene.Do({Block("SetTutorialStepCompletionStateBlock", R"("step_id": "x", "target_state": "Completed")"),
                        If("[IsTutorialStepCompleted.x]")}),
              Success);
    EXPECT_EQ(scene.Do({Block("SetTutorialStepCompletionStateBlock", R"("step_id": "x")"),
                        If("[IsTutorialStepCompleted.x]")}),
              Fail);
}

// Gives each description the event type that a cue raises, so that a test has to state just the
// arguments, and puts them all into one enabled tutorial scenario. The list is taken by value
// because it is changed and then moved.
graph::ScenarioConfig StartedByCue(std::vector<graph::ScenarioExecuteDescription> descriptions) {
    for (auto& description : descriptions)
        description.custom_event_type = CustomEventTriggerType::TutorialStepDetailedInternal;
    return {graph::GraphScenarioType::Tutorial,
            {{.is_enabled = true, .execute_descriptions = std::move(descriptions)}}};
}

// Steps with a lower priority number come first, and those with equal numbers in the order of the
// list: a, b, c. "false" never holds, and "other" also asks for a window that the cue does not
// bring.
TEST(ScenarioLauncher, PlaysTheStepsWhoseConditionsHoldByPriorityAlsoAfterOneWasStopped) {
    Scene scene;
    const auto step = [](const std::string& id) { return Sequence(id, {Say(id), WaitForCue(id)}); };
    const std::vector<graph::BlockParam> go{{"cue", "go"}};
    const graph::ScenarioConfig config = StartedByCue({
        {.scenario_step = step("c"),
         .custom_event_args = go,
         .condition = {"not [IsTutorialStepCompleted.a]"},
         .priority = 2},
        {.scenario_step = step("a"), .custom_event_args = go, .priority = 1},
        {.scenario_step = step("b"), .custom_event_args = go, .priority = 1},
        {.scenario_step = step("false"), .custom_event_args = go, .condition = {"false"}},
        {.scenario_step = step("other"), .custom_event_args = {{"cue", "go"}, {"window", "Game"}}},
    });
    // The launcher runs before the configuration is added, so it has to take up scenarios that
    // arrive later.
    auto& launcher = scene.Get<graph::ScenarioLauncher>();
    launcher.Run();
    launcher.AddScenarioConfig(config);
    scene.Cue("go");
    // The second cue comes while "a" is being played. It must neither begin "a" anew nor put the
    // waiting steps in line twice.
    scene.Cue("go");
    EXPECT_EQ(scene.said, "a ");
    // Completes "a", and "b" begins. Stopping "b" makes room for "c", although its condition asks
    // that "a" is not completed: the conditions were judged when "go" came, and at that time it
    // held.
    scene.Cue("a");
    scene.Tutorial().TryStopCurrentScenario();
    scene.Cue("c");
    EXPECT_EQ(scene.said, "a b c ");
    EXPECT_FALSE(scene.Tutorial().IsStepCompleted("b"));

    launcher.RemoveScenarioConfig(config);
    // "b" was stopped and never completed, so it could start again on this cue if its
    // configuration were still there.
    scene.Cue("go");
    EXPECT_FALSE(scene.Tutorial().HasActiveScenario());
}

// Plays the same step twice and follows the count in the event, the text said by its blocks and
// the list that is saved.
TEST(TutorialSteps, AreCountedSavedAndRepeatedOnlyWhenRepeatable) {
    Scene scene;
    std::vector<int> counts;
    const auto events = scene.Bus().CustomEvent.Subscribe([&](const auto& event, auto&) {
        if (event.event_type == CustomEventTriggerType::TutorialStepCompleted)
            counts.push_back(int(event.params->Find("step")->ToInt64()));
    });
    const StepPointer step = Sequence("a", {WaitForCue("x"), Say("on")});
    EXPECT_TRUE(scene.Play(step));
    EXPECT_FALSE(TakesBackKey(scene));
    // Just one step is active at a time, so Play refuses "b" while "a" still waits for its cue.
    EXPECT_FALSE(scene.Play(Sequence("b", {})));
    // Completes the step although its block still waits. The step now counts as done, so the next
    // Play is refused until it is marked as repeatable.
    scene.Tutorial().CompleteScenarioRequest();
    EXPECT_FALSE(scene.Play(step));
    step->is_repeatable = true;
    EXPECT_TRUE(scene.Play(step));
    // One cue reaches two runs: the one that was completed on request and the repeated one. Both
    // go on to "on".
    scene.Cue("x");
    EXPECT_EQ(scene.said, "on on ") << "a step that is completed on request runs on";
    EXPECT_THAT(counts, ElementsAre(1, 2));

    // The reset and the second of running come before the kill, so the list is read back from what
    // was saved. It holds "a" once, although the step was completed twice.
    scene.Tutorial().ResetStep("a");
    scene.Run(1);
    scene.Kill();
    scene.Start();
    EXPECT_THAT(scene.Get<steps::TutorialGraphDataRepositoryStorage>().CompletedSteps(), ElementsAre("a"));
}

// The first listener throws while the step is being completed. The change must still be announced,
// and once only, since it is the signal for saving.
TEST(TutorialSteps, AreSavedAlthoughAListenerFails) {
    Scene scene;
    scene.ExpectError("no listener");
    engine::Subscriptions listeners;
    listeners += scene.Tutorial().ScenarioCompleted.Subscribe([](auto&) { throw engine::StateError("no listener"); });
    int saves = 0;
    listeners += scene.Tutorial().MementoChanged.Subscribe([&](auto&) { ++saves; });
    // A sequence without blocks completes within Play, so no cue is needed.
    scene.Play(Sequence("a", {}));
    EXPECT_EQ(saves, 1);
}

TEST(TutorialSteps, LetTheClockOfTheLevelGoOnWhenTheyAreStopped) {
    Scene scene;
    OpenLevel(scene, 1);
    scene.Play(Sequence("a", {WaitForCue("x"), Say("on")}));
    // Completing a step that is not being played leaves the current one alone.
    scene.Tutorial().CompleteStep("b");
    EXPECT_EQ(scene.Tutorial().CurrentScenarioId(), "a");
    // Completing the whole tutorial stops the step that is played, unlike CompleteScenarioRequest
    // in the test above: the cue that follows brings no "on".
    scene.Tutorial().CompleteTutorial();
    EXPECT_TRUE(scene.Tutorial().IsTutorialCompleted());
    // The text of the clock is read after the stop and compared two seconds later, which is enough
    // for the shown seconds to change.
    const std::string time = scene.TextOf("Game/Timer");
    scene.Cue("x");
    scene.Run(2);
    EXPECT_EQ(scene.said, "");
    EXPECT_NE(scene.TextOf("Game/Timer"), time);
    scene.Tutorial().ResetTutorial();
    EXPECT_FALSE(scene.Tutorial().IsTutorialCompleted());
}

// An override counts only while at least one of its steps can start. In the menu none can, with
// the first level open core_gameplay can, and once that is completed none is left, as draft_number
// cannot start there.
TEST(TutorialSteps, OverrideNavigationWhileOneCanStart) {
    Scene scene;
    scene.Get<steps::TutorialGraphConfig>().overridable_navigation_steps_configs = {
        {.from = ScenarioType::MainMenu, .to = ScenarioType::Game, .steps = {"draft_number", "core_gameplay"}}};
    EXPECT_EQ(scene.Tutorial().CheckNavigationOverride(ScenarioType::MainMenu), std::nullopt);
    OpenLevel(scene, 0);
    EXPECT_EQ(scene.Tutorial().CheckNavigationOverride(ScenarioType::MainMenu), ScenarioType::Game);
    // The argument is the scenario that the player comes from, and just MainMenu is configured.
    EXPECT_EQ(scene.Tutorial().CheckNavigationOverride(ScenarioType::Shop), std::nullopt);
    scene.Tutorial().CompleteStep("core_gameplay");
    EXPECT_EQ(scene.Tutorial().CheckNavigationOverride(ScenarioType::MainMenu), std::nullopt);
    // An unknown id is an error and not a plain no, so a misspelt step does not pass for one that
    // has to wait.
    EXPECT_THROW(scene.Tutorial().IsStepCanStart("unknown"), engine::KeyError);
}

} // namespace
} // namespace tutorial
