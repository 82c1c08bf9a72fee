// Runs a program beside the test.
#pragma once

#include <fcntl.h>
#include <gmock/gmock.h>
#include <poll.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

namespace composition {

// It runs without a display, keeps its data below the folder and prints its whole log, unless `variables` change that.
class Process {
public:
    using Time = std::chrono::steady_clock;

    Process(std::vector<std::string> command, const std::filesystem::path& home,
            std::vector<std::string> variables = {}) {
        // Of two values, one library would heed the first and another the last.
        const auto has = [&](const std::string& name) {
            return std::ranges::any_of(variables, [&](const auto& variable) { return variable.starts_with(name); });
        };
        for (const auto& [name, value] : {std::pair<std::string, std::string>("XDG_DATA_HOME=", home.string()),
                                          {"SDL_VIDEODRIVER=", "offscreen"},
                                          {"ALSOFT_DRIVERS=", "null"},
                                          {"MESA_SHADER_CACHE_DISABLE=", "true"},
                                          {"NUMBER_GROVE_LOG=", "all"}})
            if (!has(name)) variables.push_back(name + value);
        // These name what a sanitizer has to pass over.
        for (const std::string name : {"ASAN_OPTIONS", "TSAN_OPTIONS"})
            if (const char* const options = std::getenv(name.c_str())) variables.push_back(name + "=" + options);
        int ends[2];
        EXPECT_EQ(pipe2(ends, O_CLOEXEC), 0);
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        for (const int output : {1, 2}) posix_spawn_file_actions_adddup2(&actions, ends[1], output);
        EXPECT_EQ(posix_spawn(&id_, command[0].c_str(), &actions, nullptr, Pointers(command).data(),
                              Pointers(variables).data()),
                  0);
        posix_spawn_file_actions_destroy(&actions);
        close(ends[1]);
        output_ = ends[0];
    }
    ~Process() {
        Kill();
        close(output_);
    }

    // Reads the output until it contains the text, the program has ended, or the time is over.
    void Listen(Time::duration longest, std::string_view text = "\a") {
        for (const auto end = Time::now() + longest; Time::now() < end && said.find(text) == said.npos;) {
            pollfd output{output_, POLLIN};
            if (poll(&output, 1, 1) <= 0) continue;
            char bytes[4096];
            const ssize_t count = read(output_, bytes, sizeof bytes);
            if (count <= 0) return;
            said.append(bytes, std::size_t(count));
        }
    }
    void Signal(int signal) const { kill(id_, signal); }
    // Waits for a program that is about to end by itself, and kills it if that takes too long. The result is that of
    // `Kill`.
    int Wait() {
        for (int tries = 0; id_ > 0 && tries < 10'000; ++tries, usleep(1000))
            if (waitpid(id_, &status_, WNOHANG) == id_) id_ = 0;
        return Kill();
    }
    // The result is the status of `waitpid`.
    int Kill() {
        if (id_ <= 0) return status_;
        kill(id_, SIGKILL);
        waitpid(std::exchange(id_, 0), &status_, 0);
        Listen(std::chrono::seconds(1));
        return status_;
    }
    // The number behind the last occurrence of the word in the output.
    std::optional<int> Last(const std::string& word) const {
        const std::size_t place = said.rfind(word);
        return place == said.npos ? std::nullopt : std::optional(std::atoi(said.c_str() + place + word.size()));
    }
    std::string said;

private:
    static std::vector<char*> Pointers(std::vector<std::string>& texts) {
        std::vector<char*> pointers;
        for (std::string& text : texts) pointers.push_back(text.data());
        pointers.push_back(nullptr);
        return pointers;
    }
    pid_t id_ = 0;
    int output_ = -1, status_ = 0;
};

} // namespace composition
