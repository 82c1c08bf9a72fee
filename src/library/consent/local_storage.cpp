/*
 * Keeps the answer and its two flags as texts in a child of the module's storage, named by a GUID
 * made from the device id. The constructor first opens that child, then moves values under old
 * keys into it, so the getters see them at once. Each getter has its own default for a missing
 * key.
 */
#include "library/consent/local_storage.h"

#include "engine/base/numbers.h"
#include "library/core/io/hash_utils.h"

namespace consent {

constexpr const char *consent_key = "PDC::consent", *is_required_key = "PDC::isConsentRequired",
                     *is_sync_key = "PDC::isSync", *old_consent_key = "gdpr_consent";

LocalStorage::LocalStorage(core::io::DataStorage& module_storage, engine::files::Preferences* preferences,
                           std::string_view device_id, core::logging::ILogging* logger)
    : storage_(module_storage.GetOrCreateChild(core::io::HashUtils::GenerateGuid(device_id))) {
    // Reads before it removes, since the value would be gone otherwise. A text that is no number
    // counts as missing.
    const auto from_storage = [&](const char* key, int missing) {
        const int value = engine::ParseNumber<int>(module_storage.Load(key)).value_or(missing);
        module_storage.RemoveKey(key);
        return value;
    };
    const auto from_preferences = [&](const char* key, int missing) {
        const int value = preferences->Int(key, missing);
        preferences->Delete(key);
        return value;
    };
    // The old consent key alone decides whether to migrate, and the module's storage goes before
    // the preferences. As the key is removed on the way, the next start finds nothing to move from
    // there.
    if (module_storage.HasKey(old_consent_key)) {
        Migrate("From old storage", from_storage, logger);
    } else if (preferences && preferences->Has(old_consent_key)) {
        Migrate("From preferences", from_preferences, logger);
        preferences->Save();
    }
}

void LocalStorage::Migrate(const char* source, const std::function<int(const char*, int)>& take,
                           core::logging::ILogging* logger) {
    // Only the consent key is known to exist. An old status of 1 without flags is stored as "1",
    // "1" and "1", so it counts as synchronized, while a fresh storage does not.
    const int status = take(old_consent_key, 0);
    const int is_required = take("gdpr_is_consent_required", 1), is_sync = take("gdpr_sync", 1);
    storage_->Save(consent_key, std::to_string(status));
    storage_->Save(is_required_key, std::to_string(is_required));
    storage_->Save(is_sync_key, std::to_string(is_sync));
    core::logging::LogBuilder(core::logging::IsInfo(logger, "LocalStorage", "Migration"))
        .AddNode(source)
        .AddNode("consent", status)
        .AddNode("consentRequired", is_required)
        .AddNode("sync", is_sync)
        .Build();
}

bool LocalStorage::IsExistStatus() const { return storage_->HasKey(consent_key); }

UserConsentStatus LocalStorage::Status() const {
    using enum UserConsentStatus;
    // Goes through 0 when the text can't be parsed. A status can therefore exist and still be
    // Undefined.
    const auto status = UserConsentStatus(engine::ParseNumber<int>(storage_->Load(consent_key)).value_or(0));
    return status == Approved || status == Declined ? status : Undefined;
}
// The enum's number is what is stored, so renumbering its values would change the meaning of saved
// answers.
void LocalStorage::SetStatus(UserConsentStatus status) { storage_->Save(consent_key, std::to_string(int(status))); }

bool LocalStorage::IsConsentRequired() const { return storage_->Load(is_required_key, "1") == "1"; }
void LocalStorage::SetIsConsentRequired(bool is_required) { storage_->Save(is_required_key, is_required ? "1" : "0"); }

bool LocalStorage::IsSyncWithServer() const { return storage_->Load(is_sync_key, "0") == "1"; }
void LocalStorage::SetIsSyncWithServer(bool is_synchronized) {
    storage_->Save(is_sync_key, is_synchronized ? "1" : "0");
}

void LocalStorage::Delete() {
    // Afterwards the getters are back at their defaults: undefined, required and not synchronized.
    for (const char* const key : {consent_key, is_required_key, is_sync_key}) storage_->RemoveKey(key);
}

} // namespace consent
