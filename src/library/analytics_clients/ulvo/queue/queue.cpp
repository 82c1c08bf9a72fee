/*
 * Holds the waiting events in memory and mirrors them to the file. Whatever reads or changes the
 * list first calls `FinishLoading`, so saved events stand ahead of new ones. Each change raises
 * `edition_`, and a save is skipped while the file already has that edition. Writers get a copy of
 * the list, so it can change while a thread writes.
 */
#include "library/analytics_clients/ulvo/queue/queue.h"

#include <fmt/format.h>

#include "library/analytics_clients/ulvo/basics/constants.h"
#include "library/analytics_clients/ulvo/basics/debug_logger.h"

namespace ulvo {
namespace {

constexpr std::size_t largest_size = UMDConstant::MaxSizeEventsFileInBytesWithoutLength;

// These events are sent at once, as the program may end before the next sending cycle.
Urgency UrgencyOf(const UMDEvent& event) {
    // An event of one of these types still waits for the cycle when it has no parameter list.
    constexpr std::string_view immediate[]{"AppClosedEvent", "AppPausedEvent", "ANR_ERROR"};
    const bool is_immediate = event.has_parameter_list && std::ranges::count(immediate, event.event_type);
    return is_immediate ? Urgency::ImmediateSend : Urgency::WithTheNextCycle;
}

// Logs the current exception. Only for catch blocks.
void LogFailure() {
    // Rethrowing gives the exception its type back. With no current exception, `throw` would end
    // the program.
    try {
        throw;
    } catch (const UMDEventPacketsIOException& failure) {
        DebugLogger::LogError(failure.what());
    } catch (...) {
        DebugLogger::LogError("Unhandled exception:\n" + engine::Describe(std::current_exception()));
    }
}

} // namespace

UMDEventPacketsListManager::UMDEventPacketsListManager(std::shared_ptr<UMDEventPacketsIO> file, UMDUpdateManager& host)
    : file_(std::move(file)), loading_(std::async(std::launch::deferred, &UMDEventPacketsIO::Load, file_)) {
    host.StartRoutine(LoadAndKeepSaving());
    subscriptions_ += host.ApplicationPause.Subscribe([this](bool is_paused) {
        if (is_paused) Save();
    });
    subscriptions_ += host.ApplicationFocus.Subscribe([this](bool has_focus) {
        if (!has_focus) Save();
    });
    subscriptions_ += host.ApplicationQuit.Subscribe([this] { Save(); });
}

engine::Routine UMDEventPacketsListManager::LoadAndKeepSaving() {
    // The lambda holds its own copy of the future, as `FinishLoading` may empty `loading_`
    // meanwhile. `wait` doesn't throw when reading fails; `get` does so later, in `FinishLoading`.
    co_await engine::OnThread([loading = loading_] { loading.wait(); });
    FinishLoading();
    while (true) {
        co_await engine::RealSeconds(UMDConstant::EventPackagesSavePause);
        try {
            // The copy is made here, before the thread starts, so the thread never touches
            // `events_`.
            if (IsDirty()) co_await engine::OnThread(SaveOfThisMoment());
        } catch (...) {
            LogFailure();
        }
    }
}

void UMDEventPacketsListManager::FinishLoading() {
    if (IsLoaded()) return;
    // Emptied before the result is used, so that an event added by the logging below finds the
    // queue loaded. After a failure the queue starts empty.
    const auto loading = std::exchange(loading_, {});
    try {
        events_.assign(loading.get().begin(), loading.get().end());
        for (const Packet& packet : events_) size_ += packet->json.size();
        DebugLogger::Debug(fmt::format("Loaded {} events", events_.size()));
    } catch (...) {
        LogFailure();
    }
}

const std::deque<Packet>& UMDEventPacketsListManager::Events() {
    FinishLoading();
    return events_;
}

void UMDEventPacketsListManager::Add(const UMDEvent& event) {
    FinishLoading();
    const Packet packet = std::make_shared<QueuedEvent>(event);
    // Must be checked before `MakeRoom`, which lowers `size_`.
    const bool is_full = size_ + packet->json.size() > largest_size;
    const int lost = MakeRoom(packet->json.size());
    events_.push_back(packet);
    size_ += packet->json.size();
    ++edition_;
    if (is_full)
        DebugLogger::Log(
            fmt::format("Limit size file in {} bytes was reached. Remove old events({}).", largest_size, lost));
    // When the player leaves, this queue is saved before the game hears of it. Events that the game logs then need
    // another save.
    if (UMDUpdateManager::IsPlayerAway()) Save();
    ElementsWereAdded.Raise(packet, UrgencyOf(event));
}

int UMDEventPacketsListManager::MakeRoom(std::size_t bytes) {
    int lost = 0;
    // With a limit of 100, a size of 90 and 30 new bytes, events go until the size is 70 or less.
    // An event above the whole limit empties the queue and is still added.
    for (; size_ + bytes > largest_size && !events_.empty(); ++lost) {
        size_ -= events_.front()->json.size();
        events_.pop_front();
    }
    return lost;
}

void UMDEventPacketsListManager::Remove(const Packet& packet) {
    const auto found = std::ranges::find(Events(), packet);
    // The packet may be gone already, dropped by `MakeRoom` or `Clear` while its request was
    // running.
    if (found == events_.end()) return;
    size_ -= packet->json.size();
    events_.erase(found);
    ++edition_;
}

void UMDEventPacketsListManager::Clear() {
    FinishLoading();
    events_.clear();
    size_ = 0;
    ++edition_;
    DebugLogger::Debug("Clear events");
}

void UMDEventPacketsListManager::Save() {
    FinishLoading();
    // Logging a failure may add an event to this queue, which would save it again.
    if (std::exchange(is_saving_, true)) return;
    try {
        if (IsDirty()) SaveOfThisMoment()();
    } catch (...) {
        LogFailure();
    }
    is_saving_ = false;
}

std::function<void()> UMDEventPacketsListManager::SaveOfThisMoment() const {
    // Packets and edition are taken together. If edition 7 is being written when an event makes it
    // 8, the file ends at 7 and the queue still counts as dirty.
    return [file = file_, packets = Packets(events_.begin(), events_.end()), edition = edition_] {
        file->Save(packets, edition);
    };
}

} // namespace ulvo
