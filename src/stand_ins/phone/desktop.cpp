#include "stand_ins/phone/desktop.h"

#include <fcntl.h>
#include <poll.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace stand_ins::phone {

static constexpr const char* application_name = "Number Grove";
// The name of the desktop entry and of its icon, which the desktop knows once the game is installed.
static constexpr const char* desktop_entry = "number_grove";

// Runs a program without a shell until it closes its output, and tells what it has printed. When it is stopped, it is
// asked to end, and a second later it has to.
static std::string OutputOf(std::vector<std::string> words, const std::stop_token& stop) {
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);

    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0) return "";
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, ends[1], STDOUT_FILENO);
    posix_spawn_file_actions_addopen(&files, STDERR_FILENO, "/dev/null", O_WRONLY, 0);
    pid_t process = 0;
    const int error = posix_spawnp(&process, arguments[0], &files, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&files);
    close(ends[1]);

    std::string output;
    if (error == 0) {
        const std::stop_callback end(stop, [process] { kill(process, SIGINT); });
        pollfd more{ends[0], POLLIN, 0};
        for (char bytes[100];;) {
            const bool was_asked = stop.stop_requested();
            const int is_there = poll(&more, 1, 1000);
            // A program that it has started may keep the output open.
            if (is_there == 0 && was_asked) break;
            const ssize_t size = is_there > 0 ? read(ends[0], bytes, sizeof bytes) : 0;
            if (is_there > 0 && size <= 0) break;
            output.append(bytes, std::size_t(size));
        }
        kill(process, SIGKILL);
    }
    close(ends[0]);
    if (error == 0) waitpid(process, nullptr, 0);
    return output;
}

// As `gdbus` reads a string.
static std::string Quoted(const std::string& text) {
    std::string quoted = "\"";
    for (const char letter : text) {
        if (letter == '"' || letter == '\\') quoted += '\\';
        quoted += letter;
    }
    return quoted + '"';
}

void Desktop::Show(const Message& message) {
    const std::lock_guard lock(mutex_);
    std::erase_if(shown_,
                  [](const auto& one) { return one.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
    shown_.push_back(std::async(std::launch::async, &Desktop::ShowUntilClosed, this, message, seen_.get_token()));
}

void Desktop::Clear() {
    const std::lock_guard lock(mutex_);
    std::exchange(seen_, std::stop_source()).request_stop();
}

void Desktop::ShowUntilClosed(const Message& message, const std::stop_token& stop) {
    // It prints the notification's number once that is seen, and the action when the player clicks. The action
    // "default" is a click on the notification itself, and its name is not shown.
    const std::string output =
        OutputOf({"notify-send", "--print-id", "--app-name", application_name, "--icon", desktop_entry, "--hint",
                  std::string("string:desktop-entry:") + desktop_entry, "--action",
                  std::string("default=") + application_name, "--", message.title, message.text},
                 stop);
    if (output.find("default") != output.npos) clicked_(message.id);
    if (!output.empty() || stop.stop_requested()) return;
    // Who sends it, what it replaces, icon, title, text, buttons, hints, and how long it stays.
    // clang-format off
    OutputOf({"gdbus", "call", "--session", "--timeout", "2",
              "--dest", "org.freedesktop.Notifications",
              "--object-path", "/org/freedesktop/Notifications",
              "--method", "org.freedesktop.Notifications.Notify",
              Quoted(application_name), "uint32 0", Quoted(desktop_entry), Quoted(message.title), Quoted(message.text),
              "@as []", "@a{sv} {}", "int32 -1"}, stop);
    // clang-format on
}

void Alarms::Add(Time time, Message message) {
    const std::lock_guard lock(mutex_);
    waiting_.emplace(time, std::move(message));
    if (!thread_.joinable()) thread_ = std::jthread([this](std::stop_token stop) { Watch(stop); });
    changed_.notify_one();
}

void Alarms::Clear() {
    const std::lock_guard lock(mutex_);
    waiting_.clear();
}

void Alarms::Watch(std::stop_token stop) {
    std::unique_lock lock(mutex_);
    while (changed_.wait(lock, stop, [this] { return !waiting_.empty(); }) && !stop.stop_requested()) {
        const Time first = waiting_.begin()->first;
        if (first > std::chrono::system_clock::now()) {
            changed_.wait_until(lock, stop, first,
                                [&] { return waiting_.empty() || waiting_.begin()->first != first; });
            continue;
        }
        const Message due = std::move(waiting_.extract(waiting_.begin()).mapped());
        lock.unlock();
        show_(due);
        lock.lock();
    }
}

} // namespace stand_ins::phone
