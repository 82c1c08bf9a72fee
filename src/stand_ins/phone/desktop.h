// Notifications on the desktop that the program runs on.
#pragma once

#include <chrono>
#include <condition_variable>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <thread>

namespace stand_ins::phone {

struct Message {
    std::string title, text;
};

// Shows a notification on the desktop, by `notify-send` or else `gdbus`. False when neither works.
bool ShowOnDesktop(const Message& message);

// Shows messages when their time has come. It has a thread of its own, since a game in the background runs no frames.
class Alarms {
public:
    using Time = std::chrono::system_clock::time_point;
    // `show` is called on the thread of the alarms.
    explicit Alarms(std::function<void(const Message&)> show) : show_(std::move(show)) {}

    void Add(Time time, Message message);
    void Clear();

private:
    void Watch(std::stop_token stop);

    const std::function<void(const Message&)> show_;
    std::mutex mutex_;
    std::condition_variable_any changed_;
    std::multimap<Time, Message> waiting_;
    // The last member, so that it has ended before the others do.
    std::jthread thread_;
};

} // namespace stand_ins::phone
