#include "engine/files/lasting.h"

#include <zlib.h>

#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <thread>

#include "engine/files/flushing.h"
#include "engine/waiting/ready_threads.h"
#include "engine/waiting/waits.h"

namespace engine::files {
namespace {

using Path = std::filesystem::path;

Path DraftOf(const Path& path) { return path.string() + ".draft"; }

// The first line of a draft.
std::string ChecksumLine(std::string_view bytes) {
    return std::to_string(crc32_z(1, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size())) + '\n';
}

std::optional<std::string> ReadDraft(const Path& path) {
    const auto draft = ReadFile(DraftOf(path));
    if (!draft) return std::nullopt;
    std::string bytes = draft->substr(draft->find('\n') + 1);
    return draft->starts_with(ChecksumLine(bytes)) ? std::optional(std::move(bytes)) : std::nullopt;
}

// Turns drafts into flushed files. A failed write is logged, and the log's listeners may write again: so `lock_` is
// never held during one.
class Flusher {
public:
    ~Flusher() {
        {
            const std::scoped_lock lock(lock_);
            is_ending_ = true;
        }
        changed_.notify_one();
        if (thread_.joinable()) thread_.join();
    }

    // Answers the number of the draft that is about to be written: 1 for the first of this run.
    int BeginDraft(const Path& path) {
        const std::scoped_lock lock(lock_);
        return ++newest_drafts_[path];
    }
    bool Knows(const Path& path) {
        const std::scoped_lock lock(lock_);
        return newest_drafts_.contains(path);
    }
    void Add(const Path& path, std::string bytes, int number) {
        const std::scoped_lock lock(lock_);
        std::erase_if(waiting_, [&](const Draft& older) { return older.path == path; });
        waiting_.push_back({path, std::move(bytes), number});
        if (GetFlushing() != Flushing::Real) return Waits::RunJob(FinishLastingWrites, {});
        if (!thread_.joinable()) thread_ = StartThread([this] { Work(); });
        changed_.notify_one();
    }

    void FlushAll() {
        const std::scoped_lock one_at_a_time(flushing_lock_);
        std::unique_lock lock(lock_);
        for (const Draft& draft : std::exchange(waiting_, {})) {
            lock.unlock();
            const bool is_flushed = WriteFlushedFile(draft.path, draft.bytes) == Result::Done;
            lock.lock();
            if (std::error_code ignored; is_flushed && draft.number == newest_drafts_[draft.path])
                std::filesystem::remove(DraftOf(draft.path), ignored);
        }
    }

private:
    struct Draft {
        Path path;
        std::string bytes;
        int number;
    };

    void Work() {
        while (WaitForDrafts()) FlushAll();
    }
    bool WaitForDrafts() {
        std::unique_lock lock(lock_);
        changed_.wait(lock, [this] { return is_ending_ || !waiting_.empty(); });
        return !waiting_.empty();
    }

    std::mutex flushing_lock_, lock_;
    std::condition_variable changed_;
    std::deque<Draft> waiting_;
    std::map<Path, int> newest_drafts_;
    std::thread thread_;
    bool is_ending_ = false;
};

Flusher flusher;

} // namespace

Result WriteLastingFile(const Path& path, std::string_view bytes) {
    if (GetFlushing() == Flushing::Pretended) return WriteFlushedFile(path, bytes);
    const int number = flusher.BeginDraft(path);
    const Result result = WriteFile(DraftOf(path), ChecksumLine(bytes).append(bytes));
    if (result == Result::Done) flusher.Add(path, std::string(bytes), number);
    return result;
}

std::optional<std::string> ReadLastingFile(const Path& path) {
    auto draft = ReadDraft(path);
    if (!draft) return ReadFile(path);
    // The run that wrote it was killed before the flush.
    if (!flusher.Knows(path)) flusher.Add(path, *draft, flusher.BeginDraft(path));
    return draft;
}

void FinishLastingWrites() { flusher.FlushAll(); }

} // namespace engine::files
