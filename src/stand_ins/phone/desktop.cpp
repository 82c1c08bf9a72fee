#include "stand_ins/phone/desktop.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <vector>

namespace stand_ins::phone {

static constexpr const char* application_name = "Number Grove";

// Without a shell, and without its output. True when it has ended well.
static bool RunProgram(std::vector<std::string> words) {
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    for (const int stream : {STDOUT_FILENO, STDERR_FILENO})
        posix_spawn_file_actions_addopen(&files, stream, "/dev/null", O_WRONLY, 0);
    pid_t process = 0;
    const int error = posix_spawnp(&process, arguments[0], &files, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&files);

    int status = 0;
    return error == 0 && waitpid(process, &status, 0) == process && status == 0;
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

bool ShowOnDesktop(const Message& message) {
    if (RunProgram({"notify-send", "--app-name", application_name, "--", message.title, message.text})) return true;
    // Who sends it, what it replaces, icon, title, text, buttons, hints, and how long it stays.
    // clang-format off
    return RunProgram({"gdbus", "call", "--session", "--timeout", "2",
                       "--dest", "org.freedesktop.Notifications",
                       "--object-path", "/org/freedesktop/Notifications",
                       "--method", "org.freedesktop.Notifications.Notify",
                       Quoted(application_name), "uint32 0", Quoted(""), Quoted(message.title), Quoted(message.text),
                       "@as []", "@a{sv} {}", "int32 -1"});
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
