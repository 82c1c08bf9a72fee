/*
 * Passes log messages to the crash reports through two bounded queues. OutputLog puts each message
 * into the first, and HandOverArrived empties it, at once on the main thread or else at the next
 * frame. HandOver then writes a message or moves it to the second queue, until Firebase has
 * started and the frame has room.
 */
#include "game/app/logger/crash_log/firebase_log_output.h"

namespace app::logger {

static void KeepNewest(std::deque<std::string>& messages, std::string message) {
    // At 100 messages the oldest is dropped, so the queue never grows beyond that.
    if (messages.size() == FirebaseLogOutput::most_held_back) messages.pop_front();
    messages.push_back(std::move(message));
}

static std::string TakeOldest(std::deque<std::string>& messages) {
    std::string oldest = std::move(messages.front());
    messages.pop_front();
    return oldest;
}

void FirebaseLogOutput::OnUpdateParameters(const diagnostics::Parameters& parameters) {
    is_active_ = parameters.Get<bool>("firebaseLogEnabled", is_active_);
}

void FirebaseLogOutput::OutputLog(const diagnostics::logs::ILogProvider&, const diagnostics::logs::LogData& record) {
    if (!is_active_) return;
    KeepNewest(arrived_, record.message);
    if (std::this_thread::get_id() == main_thread_) HandOverArrived();
}

void FirebaseLogOutput::BeginFrame() {
    const auto lock = diagnostics::LockLogs();
    written_in_frame_ = 0;
    HandOverArrived();
}

void FirebaseLogOutput::HandOverArrived() {
    // Writing a message may cause another log line. The nested call ends here, and its message
    // waits for the next hand-over.
    if (std::exchange(is_handing_over_, true)) return;
    // Only those that are there now: each may bring another.
    for (std::size_t left = arrived_.size(); left > 0; --left)
        core::tasks::InvokeSafe([this] { HandOver(TakeOldest(arrived_)); });
    is_handing_over_ = false;
}

void FirebaseLogOutput::HandOver(std::string message) {
    const bool is_ready = firebase_ && firebase_->Init().IsCompleted();
    if (!is_ready || written_in_frame_ >= most_in_a_frame) return KeepNewest(held_back_, std::move(message));
    int taken = 0;
    for (; taken < most_in_a_frame && !held_back_.empty(); ++taken) Write(TakeOldest(held_back_));
    // Older messages go first to keep the order. With 3 held back, those and the new one are
    // written; with 10, the new one has to wait.
    taken == most_in_a_frame ? KeepNewest(held_back_, std::move(message)) : Write(std::move(message));
}

void FirebaseLogOutput::Write(std::string message) {
    ++written_in_frame_;
    crashlytics_.Log(std::move(message));
}

} // namespace app::logger
