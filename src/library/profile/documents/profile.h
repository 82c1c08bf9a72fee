// The two documents that are stored on the device: the player's own, and the one that the server is known to have.
#pragma once

#include "library/core/tasks/data_source.h"
#include "library/profile/data_profile.h"
#include "library/profile/operations/profile_utils.h"
#include "library/profile/storage/profile_storage.h"

namespace profile {

class Profile : public core::tasks::TemplateDataSource<Dictionary>, public IProfile {
public:
    Dictionary GetData() const override { return utils::ReadDocument(GetDataAsString()); }
    std::string GetDataAsString() const override { return storage_.Load(key_, "{}"); }
    bool IsEmpty() const override;
    // The live document, which is ahead of the stored one between a change and its `Save`.
    const Dictionary& Value() const { return Document(); }

    // These three store the document at once and raise `ChangeEvent`.
    void SetData(const Dictionary& document);
    void SetData(std::string_view text);
    void Clear();

    // These change single values. Nothing is stored, and no event raised, before the next `Save`.
    void SetPair(const std::string& key, const engine::Value& value);
    void RemoveKey(const std::string& key);
    // Applies a "$set" or an "$unset" to the document, and ignores any other operation.
    void Apply(const ProfileOperation& operation);
    void Save();
    // Stores the document, and counts the keys of these operations among those that have changed.
    void Save(const Operations& operations);

protected:
    Profile(ProfileStorage& storage, std::string key, core::logging::ILogging* logger)
        : storage_(storage), key_(std::move(key)), logger_(logger) {}
    Dictionary& Document() const;

    ProfileStorage& storage_;

private:
    void OnStopLoadData() override;
    void Store();

    std::string key_;
    core::logging::ILogging* logger_;
    // The live document, read from the storage when it is first needed.
    mutable std::optional<Dictionary> document_;
    Keys dirty_keys_;
};

// The document that the player has on this device. As a data source it succeeds as soon as it is started.
class LocalProfile final : public Profile {
public:
    LocalProfile(ProfileStorage& storage, core::logging::ILogging* logger);

    // Both apply changes to the live document and return the operations that the server must be sent for them. The
    // caller then passes these operations to `Save`.
    Operations AddOperationsWithSkipDuplicates(const Operations& operations, Operations* skipped = nullptr);
    Operations AddOperationsWithSkipDuplicates(const Dictionary& diff);

private:
    void OnLoadData() override;
};

// The document that the server is known to have. As a data source it raises `ExternalLoadEvent` when it is started, and
// runs until a listener of that event ends it.
class RemoteProfile final : public Profile {
public:
    RemoteProfile(ProfileStorage& storage, core::logging::ILogging* logger, std::string application_version);

    // The keys that the server refused. A newer version of the game tries them again.
    Keys GetSkipKeys() const;
    void SetSkipKeys(const Keys& keys);
    void ResetSkipKeys();

    engine::Event<> ExternalLoadEvent;
    engine::Event<const Keys&> SkipKeysExpiredTimeEvent;

private:
    void OnLoadData() override;
    void OnComplete() override;

    std::string application_version_;
};

// Both documents, and the operations that change the two together.
class ProfileObject {
public:
    ProfileObject(ProfileStorage& storage, core::logging::ILogging* logger, std::string application_version)
        : local(storage, logger), remote(storage, logger, std::move(application_version)), logger_(logger) {}

    // Starts both data sources. Only the first call counts.
    void Load();
    bool IsLoaded() const { return is_loaded_; }
    void Save();
    void Clear();
    void Reset(const Dictionary& document);

    LocalProfile local;
    RemoteProfile remote;

private:
    core::logging::ILogging* logger_;
    bool is_loaded_ = false;
};

} // namespace profile
