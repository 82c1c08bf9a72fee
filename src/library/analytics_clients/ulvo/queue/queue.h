// The queue in which every event waits until the collector has accepted it. When it is full, the oldest events are
// dropped.
//
// It is saved every ten seconds, and whenever the player leaves. Reading or writing a full queue takes longer than a
// frame, so a background thread does it while frames run.
#pragma once

#include <deque>
#include <future>

#include "library/analytics_clients/ulvo/basics/update_manager.h"
#include "library/analytics_clients/ulvo/queue/queue_file.h"

namespace ulvo {

enum class Urgency { WithTheNextCycle, ImmediateSend };

class UMDEventPacketsListManager {
public:
    UMDEventPacketsListManager(std::shared_ptr<UMDEventPacketsIO> file, UMDUpdateManager& host);

    // Whether the saved queue has been read. Until then, any use of the queue blocks while the file is read.
    bool IsLoaded() const { return !loading_.valid(); }

    // The oldest first.
    const std::deque<Packet>& Events();
    bool Contains(const Packet& packet) { return std::ranges::count(Events(), packet) > 0; }
    // Saves the queue at once when the player is away.
    void Add(const UMDEvent& event);
    // Does nothing when the packet is not in the queue.
    void Remove(const Packet& packet);
    void Clear();
    // Writes the file before it returns. A failure is logged, and the next save tries again.
    void Save();

    engine::Event<const Packet&, Urgency> ElementsWereAdded;

private:
    engine::Routine LoadAndKeepSaving();
    void FinishLoading();
    // A function that saves the queue as it is now. It may run on any thread.
    std::function<void()> SaveOfThisMoment() const;
    bool IsDirty() const { return file_->SavedEdition() != edition_; }
    // Drops the oldest events until there is room for so many bytes. Returns how many were dropped.
    int MakeRoom(std::size_t bytes);

    const std::shared_ptr<UMDEventPacketsIO> file_;
    // The file is read by the thread that first waits for this.
    std::shared_future<Packets> loading_;
    std::deque<Packet> events_;
    // The size of all events' JSON in bytes.
    std::size_t size_ = 0;
    // Grows with every change of the queue. It starts ahead of the file's, so that the first save always writes.
    std::uint64_t edition_ = 1;
    bool is_saving_ = false;
    engine::Subscriptions subscriptions_;
};

} // namespace ulvo
