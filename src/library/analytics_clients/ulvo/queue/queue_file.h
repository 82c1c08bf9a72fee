// "UMD.bin": for each event, the oldest first, its length in four bytes from the highest down and its scrambled JSON.
#pragma once

#include <mutex>

#include "library/analytics_clients/ulvo/basics/client_io.h"
#include "library/analytics_clients/ulvo/basics/crypt.h"
#include "library/analytics_clients/ulvo/events/event.h"

namespace ulvo {

// An event in the queue. Only its JSON is kept, as thousands of events may wait. It is immutable, so threads can share
// it.
struct QueuedEvent {
    explicit QueuedEvent(const UMDEvent& event) : json(event.Json()), event_time(event.event_time) {}
    UMDEvent Unpacked() const;

    const std::string json;
    const std::uint64_t event_time;
};
// Packets are compared by address: two events with the same JSON are two packets.
using Packet = std::shared_ptr<const QueuedEvent>;
using Packets = std::vector<Packet>;

struct UMDEventPacketsIOException : engine::Error {
    using Error::Error;
};

// Thread-safe. `Load` and `Save` throw `UMDEventPacketsIOException`.
class UMDEventPacketsIO {
public:
    UMDEventPacketsIO(const std::filesystem::path& folder, std::shared_ptr<IUMDClientIO> files, UMDCrypt crypt);

    // Reads all events, or throws. A damaged file is renamed, so that no save overwrites it.
    Packets Load() const;
    // `edition` grows with every change of the queue. A save that was overtaken by a newer one writes nothing.
    void Save(const Packets& packets, std::uint64_t edition);
    std::uint64_t SavedEdition() const { return saved_edition_; }

private:
    Packets Decode(std::string bytes) const;
    std::string Encode(const Packets& packets) const;

    const std::filesystem::path path_;
    const std::shared_ptr<IUMDClientIO> files_;
    const UMDCrypt crypt_;
    std::mutex writing_;
    std::atomic<std::uint64_t> saved_edition_ = 0;
};

} // namespace ulvo
