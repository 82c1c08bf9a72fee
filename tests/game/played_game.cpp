/*
 * Runs the whole game for a test and makes taps, window changes and questions wait until the
 * windows are at rest. At each start the application is assembled, changed by the test and
 * launched, and `FinishStartUp` sees it through to its last entry. The opener is registered on the
 * way. It stands below the scenarios that `Open` adds, so their results come back to it through
 * `Resume`, and `LastResult` reads them there. When the game object goes, the captured log is held
 * against the errors that the test announced.
 */
#include "tests/game/played_game.h"

#include "game/app/api/startup.h"
#include "game/composition/composition.h"
#include "game/render/api/render_manager.h"
#include "game/window_layer/controls/finger_guard.h"
#include "game/window_layer/scenarios/window_scenario.h"
#include "library/ui_framework/navigation/navigation_manager.h"
#include "tests/game/without_lessons.h"

using namespace ui_framework::navigation;

namespace {

// Stands below the scenarios that a test opens, and keeps what they leave.
struct Opener final : BaseScenario {
    Opener() : BaseScenario("Opener") {}
    // Keeps the result before the base class resumes. It stays until `Open` clears it for the next
    // scenario.
    void Resume(const ResumeScenarioModel& model) override {
        result = model.scenario_result;
        BaseScenario::Resume(model);
    }
    ScenarioResult result;
};

// Every test plays on an American device unless it sets the variable itself: elsewhere the start asks for consent.
[[maybe_unused]] const int pinned_locale = setenv("LC_ALL", "en_US.UTF-8", /*overwrite=*/1);

} // namespace

// Checks both ways: an error that holds no expected text fails the test, and so does an expected
// text that no error holds. Texts are struck off a copy, so `expected_` stays whole and the same
// error may come again. As the first base of `PlayedGame` this is destroyed last, so what is
// logged while `Playtest` is taken down counts too.
WatchedLog::~WatchedLog() {
    std::vector<std::string> absent = expected_;
    for (const engine::LogLine& line : log.Lines()) {
        if (line.channel != engine::LogChannel::Error && line.channel != engine::LogChannel::Exception) continue;
        const auto fits = [&](const std::string& text) { return line.text.find(text) != std::string::npos; };
        if (std::ranges::none_of(expected_, fits)) ADD_FAILURE() << "logged by " << line.sender << ": " << line.text;
        std::erase_if(absent, fits);
    }
    for (const std::string& text : absent) ADD_FAILURE() << "not logged: " << text;
}

PlayedGame::PlayedGame(Begin prepare, StartUp start_up)
    : Playtest([prepare = std::move(prepare)](engine::application::Application& application) {
          composition::Assemble(application);
          application.services.Add<Opener>().As<BaseScenario>();
          // Comes before `prepare`, so that a test which passes `WithLessons` can add the lessons
          // after this.
          WithoutLessons(application);
          if (prepare) prepare(application);
          composition::Launch(application);
      }) {
    if (start_up == StartUp::RunThrough) FinishStartUp();
}

void PlayedGame::Start(StartUp start_up) {
    Playtest::Start();
    if (start_up == StartUp::RunThrough) FinishStartUp();
}

bool PlayedGame::HasStarted() { return Get<app::startup::IGameInitializer>().IsFinished(); }

// Waits for whichever comes first, the end of the start or the consent popup. The tap goes to the
// base class, past the settling that `TapOn` of this class adds.
void PlayedGame::FinishStartUp() {
    // A first start that no backend answers asks for consent everywhere.
    RunUntil([this] { return HasStarted() || World().FindRoot("GDPRPopup"); });
    if (World().FindRoot("GDPRPopup")) {
        Run(0.1f);
        Playtest::TapOn("GDPRPopup/Accept");
    }
    EXPECT_TRUE(RunUntil([this] { return HasStarted(); })) << "the game does not start";
    Settle();
}

// Does nothing unless the start window's scenario is the current one, so a second call does no
// harm. The opener takes its place, and the wait makes sure that it runs before anything is put on
// top of it.
void PlayedGame::CloseStartWindow() {
    NavigationManager& navigation = NavigationManager::Current();
    if (!navigation.CurrentScenario() || navigation.CurrentScenario()->ScenarioToken() != "StartGame") return;
    Settle();
    navigation.CompleteCurrentScenario(nullptr, Get<Opener>().ScenarioToken());
    EXPECT_TRUE(RunUntil([this] { return Get<Opener>().IsRunning(); }));
    Get<render::IGameRenderManager>().EnableRendering();
}

void PlayedGame::Open(window_layer::ScenarioType type, ScenarioModel model) {
    CloseStartWindow();
    Opener& opener = Get<Opener>();
    // Cleared before the new scenario is added, or the result of an earlier one could pass for its
    // own.
    opener.result = nullptr;
    // The opener runs already when `CloseStartWindow` has just brought it, or when an earlier
    // `Open` left it on top.
    if (!opener.IsRunning()) NavigationManager::Current().AddScenario(opener.ScenarioToken());
    opener.AddModalScenario(engine::ToText(type), std::move(model));
    Settle();
}

// Settles first, because the opener gets the result only when it resumes.
const ScenarioResult& PlayedGame::LastResult() {
    Settle();
    return Get<Opener>().result;
}

std::string PlayedGame::TopWindow() {
    Settle();
    return Get<window_layer::IOpenWindows>().CurrentWindowToken();
}

std::string PlayedGame::TopScenario() {
    Settle();
    const BaseScenario* const top = NavigationManager::Current().CurrentScenario();
    return top ? top->ScenarioToken() : "";
}

void PlayedGame::Settle() {
    // The cast gives null both when there is no scenario and when the current one has no windows,
    // and either counts as rest. Otherwise the scenario must run and have finished changing its
    // windows.
    const auto is_at_rest = [this, &windows = Get<window_layer::IOpenWindows>()] {
        // Under the stand-ins' panel the windows stand still, also half way.
        if (World().FindRoot("StandInPanel")) return true;
        const auto* const top = dynamic_cast<const window_layer::BaseWindowScenario*>(windows.CurrentScenario());
        return !top || (top->IsRunning() && !top->IsChangingWindows());
    };
    EXPECT_TRUE(RunUntil(is_at_rest, 10)) << "the windows do not come to rest";
}

// Throws when the object does not show up within 10 seconds, which ends the test there, while
// windows that never settle are only noted as a failure.
void PlayedGame::TapOn(std::string_view path) {
    if (!RunUntil([&] { return Sees(path); }, 10))
        throw engine::KeyError("there is no " + std::string(path) + " to tap; on top is the window '" +
                               Get<window_layer::IOpenWindows>().CurrentWindowToken() + "'");
    Settle();
    // Looked up after settling, since the object may have gone meanwhile. The guard can vanish
    // during the wait as well, so the condition asks for it each time. A guard that still sleeps
    // after 3 seconds does not stop the tap.
    if (const auto* const object = Find(path))
        if (const engine::Ref guard = object->Get<window_layer::controls::FingerGuard>())
            RunUntil([&] { return !guard || guard->IsAwake(); }, 3);
    Playtest::TapOn(path);
}

void PlayedGame::PressBack() {
    Settle();
    Playtest::PressBack();
}

void PlayedGame::SavePicture(const std::string& name) {
    const auto file = std::filesystem::path(CONTENT_FOLDER).parent_path() / "pictures" / (name + ".png");
    // Taken from the finished path, so a name such as "shop/open" gets its subfolder too.
    std::filesystem::create_directories(file.parent_path());
    EXPECT_TRUE(TakePicture(file)) << file;
}
