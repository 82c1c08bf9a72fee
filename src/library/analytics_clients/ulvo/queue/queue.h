// Where every event waits until the collector has accepted it. When it is full, the oldest are lost.
//
// Its file follows it every ten seconds, and whenever the player leaves. A full one takes longer to read or write than
// a frame lasts, so another thread does that for as long as frames run.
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

    // Until it is, any use of the queue blocks while the file is read.
    bool IsLoaded() const { return !loading_.valid(); }

    // The oldest first.
    const std::deque<Packet>& Events();
    bool Contains(const Packet& packet) { return std::ranges::count(Events(), packet) > 0; }
    // Saves at once while the player is away.
    void Add(const UMDEvent& event);
    // Nothing for one that is not there.
    void Remove(const Packet& packet);
    void Clear();
    // The file has it when this returns. A failure is logged, and the next save tries again.
    void Save();

    engine::Event<const Packet&, Urgency> ElementsWereAdded;

private:
    engine::Routine LoadAndKeepSaving();
    void FinishLoading();
    // Can be done on any thread.
    std::function<void()> SaveOfThisMoment() const;
    bool IsDirty() const { return file_->SavedEdition() != edition_; }
    // Answers how many had to go.
    int MakeRoom(std::size_t bytes);

    const std::shared_ptr<UMDEventPacketsIO> file_;
    // Read by the thread that first waits for it.
    std::shared_future<Packets> loading_;
    std::deque<Packet> events_;
    // The bytes of all events' JSON.
    std::size_t size_ = 0;
    // Ahead of the file from the start: the first save writes it in any case.
    std::uint64_t edition_ = 1;
    bool is_saving_ = false;
    engine::Subscriptions subscriptions_;
};

} // namespace ulvo
