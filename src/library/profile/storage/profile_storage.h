// The texts that the profile keeps. They only make sense together (a document, the operations that tell the server of
// it, the token that says whose it is), so all that is saved during one `Change` survives a kill together or not at
// all: it goes into a journal first, and from there into the files.
//
//     const ProfileStorage::Change change(storage);
//     storage.Save(save_keys::local_user_profile, document);
//     storage.Save(save_keys::dirty_operations, operations);
//
// A few short texts are written at once, everything else on another thread, in the order of the changes.
#pragma once

#include <map>

#include "engine/waiting/task.h"
#include "library/profile/storage/profile_files.h"

namespace profile {

class ProfileStorage {
public:
    // Finishes a change that the last run was killed in.
    explicit ProfileStorage(std::shared_ptr<IProfileFiles> files);
    // Writes what still waits.
    ~ProfileStorage();

    // A change inside another is part of it.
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

    // As it was last saved; `missing` in place of nothing or of an empty text.
    std::string Load(const std::string& name, std::string_view missing = "");
    void Save(const std::string& name, std::string text);
    void KeepAsideUnlessJson(const std::string& name);

    // Until all that was saved so far is on the disk, or the disk has refused it.
    engine::Until Written() const;

private:
    using Texts = std::map<std::string, std::string>;
    class Writer;

    void Commit();
    engine::Routine WriteInBackground();

    std::shared_ptr<IProfileFiles> files_;
    Texts known_, staged_;
    int open_changes_ = 0;
    std::uint64_t commits_ = 0;
    std::shared_ptr<Writer> writer_;
    engine::Routine writing_;
};

} // namespace profile
