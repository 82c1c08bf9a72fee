// Notifications on the desktop that the program runs on.
#pragma once

#include <chrono>
#include <condition_variable>
#include <functional>
#include <future>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace stand_ins::phone {

struct Message {
    std::string id, title, text;
};

// Shows notifications by `notify-send`, which hears of the player's click. Where that fails, `gdbus` shows them
// without.
class Desktop {
public:
    // `clicked` is called with the message's id, on another thread.
    explicit Desktop(std::function<void(const std::string& id)> clicked) : clicked_(std::move(clicked)) {}
    ~Desktop() { Clear(); }

    // From any thread.
    void Show(const Message& message);
    // Takes back what can still be seen.
    void Clear();

private:
    void ShowUntilClosed(const Message& message, const std::stop_token& stop);

    const std::function<void(const std::string&)> clicked_;
    std::mutex mutex_;
    std::stop_source seen_;
    // The last member, so that all have ended before the others do.
    std::vector<std::future<void>> shown_;
};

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
