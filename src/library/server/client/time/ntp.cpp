/*
 * Asks a time server by datagram and keeps the answer as Unix seconds. `Synchronize` sends a
 * question and starts a routine that looks for the answer once a frame, while the timer replaces
 * an unanswered question with a new one. The running timer also marks that asking is under way, so
 * a second `Synchronize` does nothing.
 */
#include "library/server/client/time/ntp.h"

#include "library/core/runtime/application.h"
#include "library/core/tasks/invoke_safe.h"

namespace server {

using namespace core::logging;

static constexpr std::size_t packet_size = 48;

// Reads bytes 40 to 43, highest first, as seconds since 1900. For example, 3,913,056,000 gives
// 1,704,067,200, the start of 2024.
std::optional<std::int64_t> ReadNtpAnswer(std::string_view bytes) {
    constexpr std::int64_t from_1900_to_1970 = 2'208'988'800;
    if (bytes.size() < packet_size) return std::nullopt;
    std::int64_t seconds = 0;
    for (const unsigned char byte : bytes.substr(40, 4)) seconds = seconds << 8 | byte;
    if (seconds == 0) return std::nullopt;
    // The count begins anew in February 2036.
    if (seconds < from_1900_to_1970) seconds += std::int64_t(1) << 32;
    return seconds - from_1900_to_1970;
}

// The timer's length comes from `settings_`, as `settings` has been moved from by then.
// `settings_` must therefore stay declared before `timer_`.
Ntp::Ntp(Settings settings, ILogging& logger)
    : settings_(std::move(settings)),
      logger_(logger),
      timer_(engine::TimeSpan::Seconds(settings_.timeout_in_seconds), [this] { OnTimeout(); }) {}

void Ntp::Init() {
    if (!quitting_)
        quitting_ = core::runtime::ApplicationHelper::GetInstance().AddApplicationQuitListener([this] { Dispose(); });
}

void Ntp::Dispose() {
    StopSynchronize();
    quitting_.End();
}

void Ntp::Synchronize() {
    if (IsBeginSynchronized()) return;
    Init();
    StartAttempt();
    poll_ = AwaitAnswer();
    poll_.Start();
}

void Ntp::StopSynchronize() {
    poll_ = {};
    attempt_.reset();
    timer_.Stop();
}

std::int64_t Ntp::Time() const { return time_ ? *time_ : std::int64_t(engine::Clock::UtcNow().UnixSeconds()); }

void Ntp::StartAttempt() {
    is_synchronized_ = false;
    std::string question(packet_size, 0);
    question[0] = 0x1B; // no leap second, version 3, a client
    // Replaces the former exchange, so the routine, which reads `attempt_` anew each frame, looks
    // only at the latest question's answer.
    attempt_.emplace(settings_.host, settings_.port, std::move(question), settings_.timeout_in_seconds);
    timer_.Restart();
    IsTrace(&logger_, this, "Request").Log("Sync start");
}

void Ntp::OnTimeout() {
    // The next attempt begins before the listeners are called, as they may stop it.
    StartAttempt();
    core::tasks::InvokeSafe("TimeoutHandler", FailSynchronized);
}

engine::Routine Ntp::AwaitAnswer() {
    std::optional<std::int64_t> received;
    while (!received) {
        co_await engine::NextFrame();
        received = ReadNtpAnswer(attempt_->Answer().value_or(""));
    }
    IsTrace(&logger_, this, "Request").Log("Sync end");
    if (!time_) IsInfo(&logger_, this, "Init").Log("End");
    // A later answer can't turn the time back: after 1,000, an answer of 990 leaves 1,000.
    time_ = std::max(*received, time_.value_or(0));
    is_synchronized_ = true;
    StopSynchronize();
    Synchronized.RaiseToEach();
}

} // namespace server
