/*
 * Turns the list of packets into one block of bytes and back. `Save` encodes and writes the whole
 * list each time, under a lock that puts competing saves in order. `Load` and `Save` turn failures
 * into one exception type that names the path, so the queue has one thing to catch and log.
 */
#include "library/analytics_clients/ulvo/queue/queue_file.h"

#include <fmt/format.h>

#include "engine/base/log_listener.h"

namespace ulvo {

static constexpr std::size_t length_size = 4;

UMDEvent QueuedEvent::Unpacked() const {
    // `value` throws if the JSON does not yield an event.
    UMDEvent event = UMDEvent::FromJson(json).value();
    event.UpdateEventTime(event_time);
    return event;
}

UMDEventPacketsIO::UMDEventPacketsIO(const std::filesystem::path& folder, std::shared_ptr<IUMDClientIO> files,
                                     UMDCrypt crypt)
    : path_(folder / "UMD.bin"),
      files_(files ? std::move(files) : std::make_shared<UlvoClientIO>()),
      crypt_(std::move(crypt)) {}

Packets UMDEventPacketsIO::Load() const {
    try {
        return files_->FileExists(path_) ? Decode(files_->ReadAllBytes(path_)) : Packets();
    } catch (const std::exception& failure) {
        std::string error = failure.what();
        // A failed renaming is added to the message, so that it doesn't hide the first error.
        try {
            files_->MoveFile(path_, path_.string() + ".damaged");
        } catch (const std::exception& another) {
            error += fmt::format(" (and it can't be put aside: {})", another.what());
        }
        throw UMDEventPacketsIOException(
            fmt::format("Failed to load packets history from \"{}\" with error: {}", path_.string(), error));
    }
}

void UMDEventPacketsIO::Save(const Packets& packets, std::uint64_t edition) {
    const std::scoped_lock lock(writing_);
    // Checked under the lock: if edition 5 was written while the save of 4 waited, 4 must not
    // replace it.
    if (edition <= saved_edition_) return;
    // Keeps log lines from listeners, which may be waiting for this lock. The caller logs failures for them.
    const engine::ConsoleOnly no_listeners;
    try {
        if (!files_->DirectoryExists(path_.parent_path())) files_->CreateDirectory(path_.parent_path());
        files_->WriteAllBytes(path_, Encode(packets));
    } catch (const std::exception& failure) {
        throw UMDEventPacketsIOException(
            fmt::format("Failed to save packets history \"{}\" with error: {}", path_.string(), failure.what()));
    }
    // Set only after the write. After a failure the old edition stays, so the queue remains dirty
    // and is saved again.
    saved_edition_ = edition;
}

// Works on its own copy of the bytes, as they are unscrambled in place. One to three bytes left at
// the end are ignored.
Packets UMDEventPacketsIO::Decode(std::string bytes) const {
    Packets packets;
    for (std::span<char> rest = bytes; rest.size() >= length_size;) {
        std::size_t length = 0;
        // The bytes 0, 0, 1, 44 give 1 * 256 + 44 = 300. Without the cast, a byte above 127 could
        // be negative and spoil the higher bits.
        for (const char byte : rest.first(length_size)) length = length << 8 | std::uint8_t(byte);
        rest = rest.subspan(length_size);
        if (length > rest.size())
            throw engine::FormatError(
                fmt::format("Requested pack size ({}) is bigger than amount of bytes left in the stream ({}).", length,
                            rest.size()));
        crypt_.Crypt(rest.first(length));
        // An entry that yields no event is skipped, while a wrong length above gives up the whole
        // file, as the next entry can't be found.
        if (auto event = UMDEvent::FromJson({rest.data(), length})) {
            event->UpdateJson();
            packets.push_back(std::make_shared<QueuedEvent>(*event));
        }
        rest = rest.subspan(length);
    }
    return packets;
}

std::string UMDEventPacketsIO::Encode(const Packets& packets) const {
    std::size_t size = 0;
    for (const Packet& packet : packets) size += length_size + packet->json.size();
    std::string bytes;
    bytes.reserve(size);
    for (const Packet& packet : packets) {
        const std::size_t length = packet->json.size();
        for (const int shift : {24, 16, 8, 0}) bytes += char(length >> shift);
        bytes += packet->json;
        // Only the JSON is scrambled; `Decode` needs the length first. It makes the same call to
        // unscramble, so `Crypt` must undo itself.
        crypt_.Crypt(std::span(bytes).last(length));
    }
    return bytes;
}

} // namespace ulvo
