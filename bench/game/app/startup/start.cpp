// How long the real program takes to start and how much memory it holds, beside a bare window. Each is a process of its
// own, timed from its launch to a line of its log.
#include <benchmark/benchmark.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <thread>

namespace {

namespace fs = std::filesystem;
using Time = std::chrono::steady_clock;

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
        execl(program.c_str(), program.c_str(), nullptr);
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

void Start(benchmark::State& state, const char* program, std::vector<Moment> moments) {
    const fs::path home = fs::temp_directory_path() / ("number_grove_start_" + std::to_string(getpid()));
    fs::create_directories(home);
    setenv("XDG_DATA_HOME", home.c_str(), 1);
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    std::map<std::string, std::vector<double>> runs;
    for (auto _ : state)
        for (const auto& [name, figure] : RunOnce(fs::path(CONTENT_FOLDER).parent_path() / program, moments))
            runs[name].push_back(figure);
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

} // namespace
