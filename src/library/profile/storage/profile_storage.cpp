#include "library/profile/storage/profile_storage.h"

#include <mutex>

#include "engine/data/json.h"
#include "library/profile/storage/save_keys.h"

namespace profile {

static constexpr float seconds_before_another_try = 1;

// --- what both threads share ---

class ProfileStorage::Writer {
public:
    explicit Writer(std::shared_ptr<IProfileFiles> files) : files_(std::move(files)) {}

    void Add(Texts texts) {
        const std::scoped_lock lock(waiting_lock_);
        texts.merge(waiting_);
        waiting_.swap(texts);
    }
    bool IsIdle() {
        const std::scoped_lock lock(waiting_lock_);
        return waiting_.empty() && !is_writing_;
    }
    // Then it takes along what has been added.
    bool IsWriting() {
        const std::scoped_lock lock(waiting_lock_);
        return is_writing_;
    }

    // Goes on by itself until nothing waits, as no frames run while the game is away. False when the disk refuses.
    bool WriteAll() {
        const std::scoped_lock one_at_a_time(writing_lock_);
        std::unique_lock lock(waiting_lock_);
        is_writing_ = true;
        bool is_written = true;
        while (is_written && !waiting_.empty()) {
            Texts texts = std::exchange(waiting_, {});
            lock.unlock();
            is_written = std::ranges::all_of(
                texts, [this](const auto& file) { return files_->Write(file.first, *file.second); });
            lock.lock();
            // Of two texts for one file, `merge` keeps the newer.
            if (!is_written) waiting_.merge(texts);
        }
        is_writing_ = false;
        return is_written;
    }

    // A job that comes late must not write over the next owner of the files.
    void Close() {
        const std::scoped_lock lock(writing_lock_, waiting_lock_);
        waiting_.clear();
    }

private:
    const std::shared_ptr<IProfileFiles> files_;
    // The frame only ever waits for the second, which is never held while a file is written.
    std::mutex writing_lock_, waiting_lock_;
    Texts waiting_;
    bool is_writing_ = false;
};

// --- the main thread ---

ProfileStorage::ProfileStorage(std::shared_ptr<IProfileFiles> files)
    : files_(std::move(files)), writer_(std::make_shared<Writer>(files_)) {
    const Journal left_over(files_->Read(save_keys::journal).value_or(""));
    const Change change(*this);
    for (const std::string& name : left_over.Names()) Save(name, left_over.Replay(name, *Known(name)));
}

ProfileStorage::~ProfileStorage() {
    WriteJournal();
    writer_->WriteAll();
    if (IsAllInTheFiles()) files_->Remove(save_keys::journal);
    writer_->Close();
}

ProfileStorage::Text& ProfileStorage::Known(const std::string& name) {
    const auto [entry, is_new] = known_.try_emplace(name);
    if (is_new) entry->second = std::make_shared<std::string>(files_->Read(name).value_or(""));
    return entry->second;
}

std::string ProfileStorage::Load(const std::string& name, std::string_view missing) {
    const std::string& text = *Known(name);
    return text.empty() ? std::string(missing) : text;
}

void ProfileStorage::Save(const std::string& name, std::string text) {
    Text& known = Known(name);
    if (*known == text) return;
    const Change change(*this);
    replaced_.try_emplace(name, std::exchange(known, std::make_shared<std::string>(std::move(text))));
}

void ProfileStorage::KeepAsideUnlessJson(const std::string& name) {
    if (!engine::TryReadJson(files_->Read(name).value_or(""))) files_->KeepAside(name);
}

engine::Until ProfileStorage::Written() const {
    return engine::Until([this] { return replaced_.empty(); });
}

engine::Task<> ProfileStorage::WhenOnDisk() const {
    co_await engine::Until([this] { return replaced_.empty() && waiting_for_journal_.empty(); });
}

void ProfileStorage::Commit() {
    if (replaced_.empty()) return;
    if (IsAllInTheFiles()) journal_ = {};
    for (const auto& [name, before] : std::exchange(replaced_, {})) {
        journal_.Add(name, *before, *known_[name]);
        waiting_for_journal_[name] = known_[name];
    }
    if (WriteJournal() && writer_->IsWriting()) return;
    writing_ = WriteInBackground();
    writing_.Start();
}

bool ProfileStorage::WriteJournal() {
    if (waiting_for_journal_.empty()) return true;
    if (!files_->Write(save_keys::journal, journal_.ToString())) return false;
    writer_->Add(std::exchange(waiting_for_journal_, {}));
    return true;
}

bool ProfileStorage::IsAllInTheFiles() const { return waiting_for_journal_.empty() && writer_->IsIdle(); }

engine::Routine ProfileStorage::WriteInBackground() {
    while (true) {
        co_await engine::OnThread([writer = writer_] { return writer->WriteAll(); });
        if (IsAllInTheFiles()) break;
        co_await engine::RealSeconds(seconds_before_another_try);
        WriteJournal();
    }
    files_->Remove(save_keys::journal);
}

} // namespace profile
