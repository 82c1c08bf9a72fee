// How long the real program takes to start and how much memory it holds, beside a bare window. Each is a process of its
// own, timed from its launch to a line of its log. For the taps this program plays the game itself, as "--player".
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <thread>

#include "engine/application/looking.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "game/app/api/startup.h"
#include "game/composition/composition.h"
#include "game/sudoku/api/campaign.h"
#include "game/window_layer/api/window_system.h"
#include "library/ui_framework/windows/window_controller.h"

namespace {

namespace fs = std::filesystem;
using Time = std::chrono::steady_clock;

// Taps Play from the first frame that shows the button until a tap is taken, and says what comes of it.
int Play() {
    using namespace engine::application;
    using engine::scene::Phase;
    Application application;
    if (!application.PrepareDevices()) return 1;
    composition::Assemble(application);
    composition::Launch(application);
    auto& world = application.world;
    auto& services = application.services;

    engine::Subscriptions listeners;
    bool is_taken = false;
    const auto hear_action = [&](auto&, const auto& action) {
        if (action.action_type_token != "StartGameWindowPlayButtonClicked") return;
        is_taken = true;
        std::fputs("tap taken\n", stderr);
    };
    listeners += services.Get<window_layer::IBindingsWindowsLinker>().WindowShown.Subscribe(
        [&](auto& window) { listeners += window.WindowActionDone.Subscribe(hear_action); });
    // Only who has won some levels is led to the menu.
    listeners += services.Get<app::startup::IGameInitializer>().InitializationFinished.Subscribe([&] {
        auto& campaign = services.Get<sudoku::campaign::ICampaignGameModeFacade>();
        if (campaign.MaxLevelIndex() < 100) campaign.ResetToLevel(100);
    });
    // As a frame begins, what is there has been shown, if the last one had a window.
    bool had_window = false;
    listeners += world.On(Phase::Window).Subscribe([&](auto&) {
        if (!std::exchange(had_window, world.Part<engine::graphics::Screen>().Window() != nullptr)) return;
        if (FindActive(world, "MainMenu/Play") && !FindActive(world, "Cover")) std::fputs("menu shown\n", stderr);
        const auto* const button = is_taken ? nullptr : FindActive(world, "StartGame/Play");
        auto& input = world.Part<engine::input::Input>();
        // A button takes taps even while nobody could see it.
        if (!button || FindActive(world, "StartGame/Safe")->Get<engine::ui::CanvasGroup>()->alpha < 0.5f) return;
        // Like the bare window's, a frame counts when the driver has drawn it.
        glFinish();
        std::fputs("start window shown\n", stderr);
        if (!input.Touches().empty()) return;
        input.Press(PlaceOnScreen(world, *button));
        input.Release();
    });
    return application.Run();
}

struct Moment {
    const char *counter, *line;
};

double MegabytesOf(pid_t process) {
    std::ifstream status("/proc/" + std::to_string(process) + "/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with("VmRSS:")) return std::stod(line.substr(6)) / 1024;
    return 0;
}

// Each figure of one run.
std::map<std::string, double> RunOnce(const fs::path& program, const std::vector<Moment>& moments) {
    int ends[2];
    if (pipe(ends) != 0) return {};
    const auto launched = Time::now();
    const pid_t process = fork();
    if (process == 0) {
        for (const int output : {1, 2}) dup2(ends[1], output);
        // One that never gets there must not be waited for forever.
        alarm(10);
        execl(program.c_str(), program.c_str(), program.filename() == "bench_start" ? "--player" : nullptr, nullptr);
        _exit(1);
    }
    close(ends[1]);
    std::map<std::string, double> figures;
    FILE* const log = fdopen(ends[0], "r");
    for (char line[1024]; figures.size() < moments.size() && std::fgets(line, sizeof line, log);)
        for (const Moment& moment : moments)
            if (std::strstr(line, moment.line))
                figures.emplace(moment.counter,
                                std::chrono::duration<double, std::milli>(Time::now() - launched).count());
    // What comes after the start is drawn by then.
    std::this_thread::sleep_for(std::chrono::milliseconds(700));
    if (figures.size() == moments.size()) figures["megabytes"] = MegabytesOf(process);
    kill(process, SIGKILL);
    waitpid(process, nullptr, 0);
    std::fclose(log);
    return figures;
}

// A first start finds nothing: no profile, no kept shaders, and none in the driver's own cache.
enum class Starts { Later, First };

void Start(benchmark::State& state, const char* program, std::vector<Moment> moments, Starts starts = Starts::Later) {
    const fs::path home = fs::temp_directory_path() / ("number_grove_start_" + std::to_string(getpid()));
    for (const char* const variable : {"XDG_DATA_HOME", "XDG_CACHE_HOME"}) setenv(variable, home.c_str(), 1);
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("NUMBER_GROVE_LOG", "all", 1);
    std::map<std::string, std::vector<double>> runs;
    for (auto _ : state) {
        if (starts == Starts::First) fs::remove_all(home);
        fs::create_directories(home);
        for (const auto& [name, figure] : RunOnce(fs::path(CONTENT_FOLDER).parent_path() / program, moments))
            runs[name].push_back(figure);
    }
    fs::remove_all(home);
    if (!runs.contains("megabytes")) return state.SkipWithError("it does not start");
    for (auto& [name, figures] : runs) {
        std::ranges::sort(figures);
        state.counters[name] = figures[figures.size() / 2];
    }
}

BENCHMARK_CAPTURE(Start, BareWindow, "bare_window", {{"first_frame_ms", "first frame"}})->Iterations(7);
BENCHMARK_CAPTURE(Start, Game, "number_grove",
                  {{"first_entry_ms", "Command execution started"},
                   {"start_window_ms", "Total time for start window"},
                   {"finished_ms", "All commands execution completed"}})
    ->Iterations(7);
const std::vector<Moment> way_to_the_menu = {
    {"start_window_shown_ms", "start window shown"}, {"tap_taken_ms", "tap taken"}, {"main_menu_ms", "menu shown"}};
BENCHMARK_CAPTURE(Start, Player, "bench_start", way_to_the_menu)->Iterations(7);
BENCHMARK_CAPTURE(Start, FirstTime, "bench_start", way_to_the_menu, Starts::First)->Iterations(7);

} // namespace

int main(int count, char** arguments) {
    if (count > 1 && arguments[1] == std::string_view("--player")) return Play();
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
