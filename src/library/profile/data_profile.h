// The player's profile: everything that he has earned, as one JSON document with the data of each feature under its
// name. It is saved on the device at once, and on the server soon after.
//
//     profile.AddOperations(Dictionary{{"Wallet", Dictionary{{"coins", 120}}}});
//     const Dictionary saved = profile.GetLocalProfile().GetData();
//
// Saving only ever sets values. A key that vanishes from a feature's data stays in the profile, so what can go away
// belongs in a list. A key must not hold a dot, which the server takes for a step into a nested dictionary.
#pragma once

#include "engine/waiting/task.h"
#include "library/core/tasks/task_source.h"
#include "library/profile/operations/profile_operation.h"

namespace profile {

// --- the two documents ---

// `Internal` when the library replaced or emptied the document, `External` for the game's writes and their answers.
NAMED_ENUM(TypeChangeProfile, std::int32_t, Internal, External)
NAMED_ENUM(TypeVolumeChangeProfile, std::int32_t, Full, Keys)

struct ProfileEventArgs {
    TypeChangeProfile type_change = TypeChangeProfile::Internal;
    // None when the whole document changed.
    std::optional<std::vector<std::string>> keys;

    TypeVolumeChangeProfile Volume() const {
        return keys ? TypeVolumeChangeProfile::Keys : TypeVolumeChangeProfile::Full;
    }
};

// One of the two documents. `GetData` returns it as it was last stored, in a copy that the caller may change.
class IProfile : public virtual core::tasks::IDataSourceReadonly<Dictionary> {
public:
    virtual bool IsEmpty() const = 0;
    virtual std::string GetDataAsString() const = 0;

    engine::Event<const ProfileEventArgs&> ChangeEvent;
};

// --- how far device and server are in step ---

// Callers compare the states: from `WaitValidation` on, loading and migration are over. `DataError` lasts until the
// next start of the program; changes are still saved on the device then, but not sent to the server.
NAMED_ENUM(ProfileState, std::int32_t, NotInit, WaitLoadData, WaitMigration, WaitValidation, WaitForNewSendData,
           WaitResponse, DataError)

// Why a validation runs: the first load met changes on the device, or the server's copy is checked against ours.
NAMED_ENUM(ValidationState, std::int32_t, None, SyncFirstLoad, CheckSync)

class IProfileSync {
public:
    virtual ~IProfileSync() = default;

    virtual ProfileState GetState() const = 0;
    virtual ValidationState GetValidationState() const = 0;
    bool IsSync() const { return GetState() == ProfileState::WaitForNewSendData; }
    bool IsLoaded() const { return IsSync() || GetState() == ProfileState::WaitResponse; }

    engine::Event<ProfileState> ChangeState;
    engine::Event<ValidationState> ChangeValidationState;
    // Before the two documents are compared, after which the server's may replace the local one. Whoever holds changes
    // back adds them now.
    engine::Event<> Comparing;
    // Once, after the first load; also when its validation ended in `DataError`.
    engine::Event<> OnLoaded;
};

class IMigration {
public:
    virtual ~IMigration() = default;
    // The player's id in an earlier edition. It counts only in the state `WaitMigration`.
    virtual void SetMigrationUid(std::string uid) = 0;
};

// --- the module ---

// Can be read and written from the moment it is built, whatever the server does.
class IDataProfile {
public:
    virtual ~IDataProfile() = default;

    virtual void AddOperations(const Operations& operations) = 0;
    // Takes the values in which `diff` differs from the local document. False, with an error in the log, when one of
    // them can't be written as JSON: then none is taken.
    virtual bool AddOperations(const Dictionary& diff) = 0;
    // Ends when all that was added so far would survive a power cut. Does not end while the disk refuses to be written.
    virtual engine::Task<> WhenOnDisk() = 0;
    virtual bool IsOnDisk() const = 0;
    virtual bool IsRefusedByDisk() const = 0;
    // Whether the server has accepted every change under this key of the document, from the player who is signed in
    // now. An empty key stands for the whole document.
    virtual bool IsOnServer(std::string_view key) const = 0;
    // Whether the local document belongs to an account, by which its player finds it on every device.
    virtual bool HasAccount() const = 0;

    // What the player has on this device.
    virtual IProfile& GetLocalProfile() = 0;
    // What the server is known to have.
    virtual IProfile& GetRemoteProfile() = 0;
    // Empties both documents, on the device only. The returned source has already ended. It has failed, and nothing is
    // emptied, while a validation runs.
    virtual std::shared_ptr<core::tasks::ITaskSourceState> ClearProfile() = 0;

    // Other copies of the document, from which data can be restored that proves unreadable in the local one. The better
    // copy comes first: the server's, with the changes that are still to be sent. The second is the local document that
    // a server's document of the same player has last replaced in this run.
    virtual std::vector<Dictionary> GetOtherCopies() = 0;
    // Asks the server whether another device has written to the profile. Nothing more is sent before it has answered.
    virtual void CheckServer() = 0;
    // Writes that don't get through are repeated less and less often. This ends the present pause.
    virtual void SendSoon() = 0;

    virtual IProfileSync& SyncInfo() = 0;
    virtual IMigration& Migration() = 0;
};

} // namespace profile
