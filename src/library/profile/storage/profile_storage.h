// The texts that the profile keeps. They only make sense together (a document, the operations that tell the server of
// it, the token that says whose it is), so all that is saved during one `Change` survives a kill or a power cut
// together or not at all: it goes into a journal first, and from there into the files.
//
//     const ProfileStorage::Change change(storage);
//     storage.Save(save_keys::local_user_profile, document);
//     storage.Save(save_keys::dirty_operations, operations);
//
// The journal is small, and written when the change ends: that is enough for a kill. Another thread flushes a second
// copy of it, which is enough for a power cut, and then the files, which are long.
#pragma once

#include <map>

#include "engine/waiting/task.h"
#include "library/core/io/checksums.h"
#include "library/profile/storage/journal.h"
#include "library/profile/storage/profile_files.h"

namespace profile {

class ProfileStorage {
public:
    // Finishes the changes that the last run was killed in.
    explicit ProfileStorage(std::shared_ptr<IProfileFiles> files);
    // Writes all that has not been written yet.
    ~ProfileStorage();

    // A `Change` that begins while another one is open becomes a part of that one.
    class Change {
    public:
        explicit Change(ProfileStorage& storage) : storage_(storage) { ++storage_.open_changes_; }
        ~Change() {
            if (--storage_.open_changes_ == 0) storage_.Commit();
        }
        Change(const Change&) = delete;

    private:
        ProfileStorage& storage_;
    };

    // The text as it was last saved. Returns `missing` in place of an empty text, or when there is none.
    std::string Load(const std::string& name, std::string_view missing = "");
    void Save(const std::string& name, std::string text);
    // A file from before there were checksums has none until it is saved.
    bool HasChecksum(const std::string& name) const { return checksums_.Has(name); }
    // Whether the file held another text than the one that was saved.
    bool IsDamaged(const std::string& name) { return checksums_.Contradicts(name, *Known(name)); }
    void KeepAside(const std::string& name) { files_->KeepAside(name); }

    // Whether all that was saved so far would outlast a power cut.
    bool IsOnDisk() const;
    // Whether the disk did not take the last attempt, as when it is full. There is another one every second.
    bool IsRefused() const;
    // Ends when all that was saved so far, also in a change that is still open, would outlast a power cut.
    engine::Task<> WhenOnDisk() const;
    // Ends when all that was saved so far would outlast a power cut, or when the disk refuses to be written.
    engine::Until OnDiskOrRefused() const;

private:
    // Texts are shared with the writing thread, as copying them would take up too much of a frame.
    using Text = std::shared_ptr<const std::string>;
    using Texts = std::map<std::string, Text>;
    class Writer;

    Text& Known(const std::string& name);
    void Put(const std::string& name, std::string text);
    std::int64_t NewestChange() const { return ended_changes_ + !replaced_.empty(); }
    void Commit();
    // Adds the ended change to the journal in memory. False when the change has replaced nothing.
    bool AddToJournal();
    void StartWriting();
    bool WriteJournal();
    bool IsAllInTheFiles() const;
    engine::Routine WriteInBackground();

    std::shared_ptr<IProfileFiles> files_;
    Texts known_;
    // The texts as they were before the open change.
    Texts replaced_;
    int open_changes_ = 0;
    // How many changes have ended that replaced any text. A change is known by its number in this count.
    std::int64_t ended_changes_ = 0;
    core::io::Checksums checksums_;
    bool are_checksums_changed_ = false;
    // The steps of all changes that may not be in the files yet.
    Journal journal_;
    // The texts that wait until the journal on the disk tells of them: only then may their files be written.
    Texts waiting_for_journal_;
    bool is_journal_refused_ = false;
    std::shared_ptr<Writer> writer_;
    engine::Routine writing_;
};

} // namespace profile
