// The player's answer to the question of consent, stored on the device under its device id.
#pragma once

#include "library/consent/platform/consent_platform.h"
#include "library/core/io/data_storage.h"

namespace consent {

class LocalStorage {
public:
    // Takes over what earlier versions have left in the module's storage or in the preferences, which may be null.
    LocalStorage(core::io::DataStorage& module_storage, engine::files::Preferences* preferences,
                 std::string_view device_id, core::logging::ILogging* logger);

    bool IsExistStatus() const;
    // Undefined when no status is stored, or it can't be read.
    UserConsentStatus Status() const;
    void SetStatus(UserConsentStatus status);
    // True until it is set.
    bool IsConsentRequired() const;
    void SetIsConsentRequired(bool is_required);
    // False until it is set.
    bool IsSyncWithServer() const;
    void SetIsSyncWithServer(bool is_synchronized);

    void Delete();

private:
    // `take` reads an old key and removes it.
    void Migrate(const char* source, const std::function<int(const char* key, int missing)>& take,
                 core::logging::ILogging* logger);

    std::shared_ptr<core::io::DataStorage> storage_;
};

} // namespace consent
