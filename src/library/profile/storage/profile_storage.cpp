#include "library/profile/storage/profile_storage.h"

#include <mutex>

#include "library/profile/storage/save_keys.h"

namespace profile {

static constexpr float seconds_before_another_try = 1;

// --- what both threads share ---

class ProfileStorage::Writer {
public:
    explicit Writer(std::shared_ptr<IProfileFiles> files) : files_(std::move(files)) {}

    // Adds texts to be written to their files. `journal` must lead to them and to all texts that were added before.
    void Add(Texts texts, std::string journal, std::int64_t change) {
        const std::scoped_lock lock(waiting_lock_);
        texts.merge(waiting_);
        waiting_.swap(texts);
        journal_ = std::make_shared<std::string>(std::move(journal));
        added_change_ = change;
    }
    std::int64_t FlushedChange() const { return flushed_change_; }
    bool IsRefused() const { return is_refused_; }
    bool IsIdle() {
        const std::scoped_lock lock(waiting_lock_);
        return waiting_.empty() && !is_writing_;
    }
    // While it is writing, it also writes the texts that are added.
    bool IsWriting() {
        const std::scoped_lock lock(waiting_lock_);
        return is_writing_;
    }

    // Goes on until no text waits, without needing another frame, as no frames run while the game is in the background.
    // False when the disk refuses to be written.
    bool WriteAll() {
        const std::scoped_lock one_at_a_time(writing_lock_);
        std::unique_lock lock(waiting_lock_);
        is_writing_ = true;
        bool is_written = true;
        while (is_written && !waiting_.empty()) {
            Texts texts = std::exchange(waiting_, {});
            const Text journal = journal_;
            const std::int64_t change = added_change_;
            lock.unlock();
            is_written = Write(texts, *journal, change);
            lock.lock();
            // Of two texts for one file, `merge` keeps the newer.
            if (!is_written) waiting_.merge(texts);
        }
        is_writing_ = false;
        is_refused_ = !is_written;
        return is_written;
    }

    // A background job that starts late must not overwrite what the next owner of the files has written.
    void Close() {
        const std::scoped_lock lock(writing_lock_, waiting_lock_);
        waiting_.clear();
    }

private:
    bool Write(const Texts& texts, const std::string& journal, std::int64_t change) {
        if (!files_->WriteFlushed(save_keys::flushed_journal, journal)) return false;
        flushed_change_ = change;
        for (const auto& [name, text] : texts)
            if (!files_->WriteFlushed(name, *text)) return false;
        files_->Remove(save_keys::flushed_journal);
        return true;
    }

    const std::shared_ptr<IProfileFiles> files_;
    // The main thread only ever waits for `waiting_lock_`, which is never held while a file is written.
    std::mutex writing_lock_, waiting_lock_;
    Texts waiting_;
    Text journal_;
    std::int64_t added_change_ = 0;
    bool is_writing_ = false;
    std::atomic<std::int64_t> flushed_change_ = 0;
    std::atomic<bool> is_refused_ = false;
};

// --- the main thread ---

ProfileStorage::ProfileStorage(std::shared_ptr<IProfileFiles> files)
    : files_(std::move(files)), writer_(std::make_shared<Writer>(files_)) {
    for (const char* const file : {save_keys::flushed_journal, save_keys::journal}) {
        const Journal left_over(files_->Read(file).value_or(""));
        for (const std::string& name : left_over.Names()) Put(name, left_over.Replay(name, *Known(name)));
        // Each of the two becomes a step of its own: the old flushed journal stays on the disk for a while, and the new
        // journal must lead on from its end.
        AddToJournal();
    }
    checksums_ = core::io::Checksums(*Known(save_keys::checksums));
    if (!IsAllInTheFiles()) StartWriting();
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
    const Change change(*this);
    are_checksums_changed_ |= checksums_.Note(name, text);
    Put(name, std::move(text));
}

void ProfileStorage::Put(const std::string& name, std::string text) {
    Text& known = Known(name);
    if (*known != text)
        replaced_.try_emplace(name, std::exchange(known, std::make_shared<std::string>(std::move(text))));
}

bool ProfileStorage::IsOnDisk() const { return writer_->FlushedChange() >= NewestChange(); }

engine::Task<> ProfileStorage::WhenOnDisk() const {
    co_await engine::Until([this, change = NewestChange()] { return writer_->FlushedChange() >= change; });
}

bool ProfileStorage::IsRefused() const { return is_journal_refused_ || writer_->IsRefused(); }

engine::Until ProfileStorage::OnDiskOrRefused() const {
    return engine::Until([this, change = NewestChange()] { return writer_->FlushedChange() >= change || IsRefused(); });
}

void ProfileStorage::Commit() {
    if (std::exchange(are_checksums_changed_, false)) Put(save_keys::checksums, checksums_.ToString());
    if (AddToJournal()) StartWriting();
}

bool ProfileStorage::AddToJournal() {
    if (replaced_.empty()) return false;
    ++ended_changes_;
    if (IsAllInTheFiles()) journal_ = {};
    for (const auto& [name, before] : std::exchange(replaced_, {})) {
        journal_.Add(name, *before, *known_[name]);
        waiting_for_journal_[name] = known_[name];
    }
    return true;
}

void ProfileStorage::StartWriting() {
    if (WriteJournal() && writer_->IsWriting()) return;
    writing_ = WriteInBackground();
    writing_.Start();
}

bool ProfileStorage::WriteJournal() {
    if (waiting_for_journal_.empty()) return true;
    std::string journal = journal_.ToString();
    is_journal_refused_ = !files_->Write(save_keys::journal, journal);
    if (is_journal_refused_) return false;
    writer_->Add(std::exchange(waiting_for_journal_, {}), std::move(journal), ended_changes_);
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
