// Opens, closes, completes, taps and fails in any order: between frames, during movements and inside every call-back.
#include <fmt/format.h>

#include <random>

#include "engine/base/text.h"
#include "engine/input/input.h"
#include "game/app/api/library_modules.h"
#include "game/render/api/render_manager.h"
#include "library/diagnostics/center.h"
#include "tests/game/window_layer/test_windows.h"

namespace window_layer::test_windows {
namespace {

// Plays random sequences on the real navigation. A move may trigger call-backs, and these may make
// further moves, so the sequences nest. All choices are drawn from one generator, so adding or
// reordering a draw changes what each seed plays.
struct RandomWindowPlay : WindowLayerFixture {
    // The count must be above 0. The result lies between 0 and count - 1.
    int Below(int count) { return int(random() % unsigned(count)); }
    TestScenario& Any() { return *scenarios[std::size_t(Below(int(scenarios.size())))]; }
    TestScenario& Top() { return dynamic_cast<TestScenario&>(*Navigation().CurrentScenario()); }

    // Makes one random move. It may throw a StateError when the navigation refuses it.
    void Meddle() {
        // Two moves in three go to the top scenario; the others may hit one that is covered or not
        // open at all.
        TestScenario& scenario = Below(3) == 0 ? Any() : Top();
        const std::string other = Any().ScenarioToken();
        const int choice = Below(12);
        // Written before the move is made, so a move that throws or hangs is still in the story.
        story += fmt::format(" {}:{}>{}", choice, scenario.ScenarioToken(), other);
        auto& input = game.World().Part<engine::input::Input>();
        switch (choice) {
            case 0:
                return Navigation().AddScenario(other);
            case 1:
                return scenario.AddModalScenario(other, PauseAnimation::Play);
            case 2:
                return scenario.AddModalScenario(other, nullptr, {Below(2) == 0, 0.1f * float(Below(3))});
            case 3:
            case 4:
                return scenario.CompleteScenario();
            case 5:
                return scenario.CompleteScenario(other);
            case 6:
                // A scenario without a window has nothing to open a second one from.
                if (scenario.CurrentWindowController()) scenario.Open(scenario.SecondWindow()).Detach();
                return;
            case 7:
                // Closing is tried only on a second window that is fully there; the first one goes
                // with its scenario.
                if (scenario.CurrentWindowType() == scenario.SecondWindow() && !scenario.IsChangingWindows())
                    Below(2) == 0 ? scenario.CloseWindow().Detach() : scenario.CloseWindowInstantly();
                return;
            case 8:
                input.PressKey(engine::input::Key::Back);
                return input.ReleaseKey(engine::input::Key::Back);
            case 9:
                Any().CompleteModalScenario(scenario.ScenarioToken(), nullptr, other);
                return;
            default:
                input.Press({540, 960});
                return input.Release();
        }
    }
    // Only a StateError counts as a refusal; other exceptions go on and fail the test.
    void MeddleIgnoringRefusals() {
        try {
            Meddle();
        } catch (const engine::StateError&) {
        }
    }

    void CallBack(const std::string& who, std::string_view name) {
        if (meddles_left <= 0 || Below(12) != 0) return;
        // Counted down before the move, since the move can lead back into this method. That bounds
        // the nesting.
        --meddles_left;
        story += fmt::format(" [in {} {}", who, name);
        // Thrown past the closing bracket, so an open bracket in the story marks a call-back that
        // failed.
        if (Below(4) == 0) throw engine::StateError("stumbled");
        MeddleIgnoringRefusals();
        story += "]";
    }
    // Loads take up to 0.15 seconds and sometimes fail, but only while moves are left. Afterwards
    // they end at once, so that the game can come to rest.
    engine::Task<> Load() {
        if (meddles_left > 0 && Below(3) == 0) co_await engine::Seconds(0.05f * float(Below(4)));
        if (meddles_left > 0 && Below(12) == 0) throw engine::StateError("stumbled");
    }

    void PlayOneSequence() {
        meddles_left = 12;
        // Makes one to eight moves, as the count runs down to 0 inclusive.
        for (int move = Below(8); move >= 0; --move) {
            MeddleIgnoringRefusals();
            // A third of the moves are followed by no frame, so the next one meets the game in the
            // middle of a change.
            const int frames = Below(3) == 0 ? 0 : Below(20);
            story += fmt::format(" +{}", frames);
            for (int frame = 0; frame < frames; ++frame) game.Step();
        }
        // From here on call-backs and loads do nothing unusual. The loop runs the game on, and
        // repeats after completing the scenario without a window, because another one may be on
        // top by then.
        meddles_left = 0;
        // The one without a window waits for something, as an advertisement does.
        do game.Run(1.5f);
        while (&Top() == &boosts && (boosts.CompleteScenario(), true));
    }

    std::mt19937 random;
    int meddles_left = 0;
    std::string story;
};

TEST_F(RandomWindowPlay, NeverLeavesADeadScreen) {
    boosts.has_window = false;
    hook = [this](const std::string& who, std::string_view name) { CallBack(who, name); };
    templates.load = [this](std::string) { return Load(); };
    engine::Subscriptions listeners;
    // In the place of the start window, which would lead out of this play.
    Navigation().StackEmptied.RemoveAllListeners();
    // An emptied stack gets the home scenario back, so each sequence has something to end on.
    listeners += Navigation().StackEmptied.Subscribe([this](auto&) { Navigation().AddScenario(home.ScenarioToken()); });
    listeners += game.Get<game_foundation::custom_events::ICustomEventsManager>().CustomEvent.Subscribe(
        [this](auto& event, auto&) {
            // The events up to 8 are those of the windows; other events of the game are left
            // alone.
            if (int(event.event_type) <= 8) CallBack("bus", engine::ToText(event.event_type));
        });
    for (TestScenario* const scenario : scenarios) {
        listeners += scenario->ScenarioStateChanged.Subscribe([this] { CallBack("listener", "state"); });
        listeners +=
            scenario->IsReadyForModalScenariosStateChanged.Subscribe([this] { CallBack("listener", "ready"); });
    }
    for (const char* const expected :
         {"stumbled", "did not open", "is already", "Wrong next scenario type!", "There is no active scenario!"})
        game.ExpectError(expected);
    // Thousands of errors are made on purpose, and the files of a report take some milliseconds for each.
    using namespace app::library_modules;
    FindModule<diagnostics::IDiagnosticCenter>(game.Get<IMasterModuleController>())
        ->Configuration()
        .SetConfig(std::make_shared<diagnostics::ConfigController>(
            engine::Dictionary{{"isCreateReportFromLogsForUploadEnable", false}}));

    const int sequences = LONG_RUNS ? 10000 : 2000;
    for (int seed = 1; seed <= sequences; ++seed) {
        // The game is not restarted between seeds, so a sequence also depends on what the earlier
        // ones left behind; hence the starting scenario in the story.
        random.seed(unsigned(seed));
        story = fmt::format("seed {}, from {}:", seed, Top().ScenarioToken());
        PlayOneSequence();
        ASSERT_TRUE(Answers(Top())) << story;
        ASSERT_TRUE(game.Get<render::IGameRenderManager>().UiCamera().IsEnabled()) << story;

        // Nothing is left of windows that were closed, and those below are out of reach.
        const auto& windows = WindowsManager::Current().All();
        // One active canvas for each window: more would mean a closed window that is still drawn.
        ASSERT_EQ(engine::ui::Canvas::Active(game.World()).size(), windows.size()) << story;
        for (const auto& window : windows) {
            // A second window belongs to the scenario of the same name: CharacterSecond is looked
            // up as Character.
            const std::string owner = engine::Replaced(window->WindowToken(), "Second", "");
            ASSERT_TRUE(Navigation().IsOnStack(owner)) << window->WindowToken() << " is left over; " << story;
            // The last window is the top one and the only one that may take input.
            ASSERT_EQ(window->IsBlocked(), window != windows.back()) << window->WindowToken() << "; " << story;
        }
        // Stops at the first sequence with a failure that did not end the test itself, so its
        // story is the one printed.
        ASSERT_FALSE(HasFailure()) << story;
    }
}

} // namespace
} // namespace window_layer::test_windows
