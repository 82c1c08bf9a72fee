// Everything that a player has earned, as one document from the name of a feature to its data: on the device at once,
// on the server soon after.
//
//     profile.AddOperations(Dictionary{{"Wallet", Dictionary{{"coins", 120}}}});
//     const Dictionary saved = profile.GetLocalProfile().GetData();
//
// A change only ever sets: a key that vanishes from a feature's data stays in the profile, and a dot in a key becomes
// a level of its own on the server. What can go away belongs in a list.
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

// `GetData` is the document as it was last stored, in a copy that shares nothing with it.
class IProfile : public virtual core::tasks::IDataSourceReadonly<Dictionary> {
public:
    virtual bool IsEmpty() const = 0;
    virtual std::string GetDataAsString() const = 0;

    engine::Event<const ProfileEventArgs&> ChangeEvent;
};

// --- how far device and server are in step ---

// Callers compare them: from `WaitValidation` on, loading and migration are over. `DataError` lasts until the next
// start; changes are still kept then, but not sent.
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
    // Ends when all that was added so far is on the disk; never, while the disk refuses it.
    virtual engine::Task<> WhenOnDisk() = 0;
    // Whether the server has accepted every change under this key of the document, from the player who is signed in
    // now.
    virtual bool IsOnServer(std::string_view key) const = 0;

    // What the player has on this device.
    virtual IProfile& GetLocalProfile() = 0;
    // What the server is known to have.
    virtual IProfile& GetRemoteProfile() = 0;
    // Empties both, on the device only. Has ended already: with a failure while a validation runs.
    virtual std::shared_ptr<core::tasks::ITaskSourceState> ClearProfile() = 0;

    // For values of the local document that prove unreadable, the better first: what the server has or is being sent,
    // and the local document that the server's has last replaced in this run.
    virtual std::vector<Dictionary> GetOtherCopies() = 0;
    // Another device may have written meanwhile: nothing more is sent until the server has been asked.
    virtual void CheckServer() = 0;

    virtual IProfileSync& SyncInfo() = 0;
    virtual IMigration& Migration() = 0;
};

} // namespace profile
