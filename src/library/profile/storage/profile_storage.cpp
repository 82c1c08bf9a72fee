#include "library/profile/storage/profile_storage.h"

#include <atomic>
#include <mutex>

#include "engine/data/json.h"
#include "library/profile/storage/save_keys.h"

namespace profile {

static constexpr std::size_t longest_short_change = 4096;
static constexpr float seconds_before_another_try = 1;

// --- what both threads share ---

class ProfileStorage::Writer {
public:
    explicit Writer(std::shared_ptr<IProfileFiles> files) : files_(std::move(files)) {}

    // False when `WriteAll` is on its way already and takes these along.
    bool Add(Texts texts, std::uint64_t commit) {
        const std::scoped_lock lock(waiting_lock_);
        texts.merge(waiting_);
        waiting_.swap(texts);
        last_added_ = commit;
        return !std::exchange(is_on_its_way_, true);
    }

    // Goes on by itself until nothing waits, as no frames run while the game is away. False when the disk refuses.
    bool WriteAll() {
        const std::scoped_lock one_at_a_time(writing_lock_);
        std::unique_lock lock(waiting_lock_);
        bool is_written = true;
        while (is_written && !waiting_.empty()) {
            Texts texts = std::exchange(waiting_, {});
            const std::uint64_t commit = last_added_;
            lock.unlock();
            is_written = WriteTogether(texts);
            lock.lock();
            // Of two texts for one file, `merge` keeps the newer.
            if (!is_written) waiting_.merge(texts);
            last_tried_ = is_written ? commit : last_added_;
        }
        is_on_its_way_ = false;
        return is_written;
    }

    // A job that comes late must not write over the next owner of the files.
    void Close() {
        WriteAll();
        const std::scoped_lock lock(writing_lock_, waiting_lock_);
        waiting_.clear();
    }

    bool HasTried(std::uint64_t commit) const { return last_tried_ >= commit; }

private:
    bool WriteTogether(const Texts& texts) {
        const auto write = [this](const auto& file) { return files_->Write(file.first, file.second); };
        if (texts.size() == 1) return write(*texts.begin());
        engine::Dictionary journal;
        for (const auto& [name, text] : texts) journal.Append(name, text);
        return files_->Write(save_keys::journal, engine::WriteJson(std::move(journal))) &&
               std::ranges::all_of(texts, write) && files_->Remove(save_keys::journal);
    }

    const std::shared_ptr<IProfileFiles> files_;
    // The frame only ever waits for the second, which is never held while a file is written.
    std::mutex writing_lock_, waiting_lock_;
    Texts waiting_;
    bool is_on_its_way_ = false;
    std::uint64_t last_added_ = 0;
    std::atomic<std::uint64_t> last_tried_ = 0;
};

// --- the main thread ---

ProfileStorage::ProfileStorage(std::shared_ptr<IProfileFiles> files)
    : files_(std::move(files)), writer_(std::make_shared<Writer>(files_)) {
    const auto journal = engine::TryReadJson(files_->Read(save_keys::journal).value_or(""));
    if (!journal || !journal->IsDictionary()) return;
    const Change change(*this);
    for (const auto& [name, text] : journal->As<engine::Dictionary>())
        if (text.IsText()) Save(name, text.As<std::string>());
}

ProfileStorage::~ProfileStorage() { writer_->Close(); }

std::string ProfileStorage::Load(const std::string& name, std::string_view missing) {
    const auto [entry, is_new] = known_.try_emplace(name);
    if (is_new) entry->second = files_->Read(name).value_or("");
    return entry->second.empty() ? std::string(missing) : entry->second;
}

void ProfileStorage::Save(const std::string& name, std::string text) {
    const auto [entry, is_new] = known_.try_emplace(name);
    if (!is_new && entry->second == text) return;
    const Change change(*this);
    entry->second = text;
    staged_[name] = std::move(text);
}

void ProfileStorage::KeepAsideUnlessJson(const std::string& name) {
    if (!engine::TryReadJson(files_->Read(name).value_or(""))) files_->KeepAside(name);
}

engine::Until ProfileStorage::Written() const {
    const std::uint64_t commit = commits_ + (staged_.empty() ? 0 : 1);
    return engine::Until([writer = writer_, commit] { return writer->HasTried(commit); });
}

void ProfileStorage::Commit() {
    if (staged_.empty()) return;
    std::size_t length = 0;
    for (const auto& [name, text] : staged_) length += text.size();
    if (!writer_->Add(std::exchange(staged_, {}), ++commits_)) return;
    if (length <= longest_short_change && writer_->WriteAll()) return;
    writing_ = WriteInBackground();
    writing_.Start();
}

engine::Routine ProfileStorage::WriteInBackground() {
    while (!co_await engine::OnThread([writer = writer_] { return writer->WriteAll(); }))
        co_await engine::RealSeconds(seconds_before_another_try);
}

} // namespace profile
