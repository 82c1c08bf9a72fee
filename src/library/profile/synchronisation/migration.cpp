/*
 * Has the server migrate the player's profile and remembers on the device for which id that was
 * done. The constructor compares the reset keys seen so far with the completed ones and blanks the
 * stored id while the newest key is still open. Run then skips the work if the stored id equals
 * the current one, and otherwise asks the server until it reports the id as migrated.
 */
#include "library/profile/synchronisation/migration.h"

#include "library/core/serialize/json.h"
#include "library/profile/storage/save_keys.h"

namespace profile {
namespace {

using core::serialize::EngineJsonConverter;

constexpr float seconds_between_looks_for_an_id = 0.5f;
constexpr float seconds_between_tries = 60;

struct MigrationResetKeys {
    std::vector<std::string> reset_keys, complete_reset_keys;

    // False for an empty key and for one seen before, so giving the same key at every start adds
    // nothing.
    bool Add(const std::string& key) {
        if (key.empty() || std::ranges::count(reset_keys, key) > 0) return false;
        reset_keys.push_back(key);
        return true;
    }
    // Only the lengths and the last keys are compared: with reset keys a, b and completed key a
    // the migration is open, with a, b on both sides it is done.
    bool IsComplete() const {
        return reset_keys.empty() ||
               (reset_keys.size() == complete_reset_keys.size() && reset_keys.back() == complete_reset_keys.back());
    }

    static MigrationResetKeys Load(ProfileStorage& storage) {
        return EngineJsonConverter::FromJson<MigrationResetKeys>(storage.Load(save_keys::server_reset_migration));
    }
    void Save(ProfileStorage& storage) const {
        storage.Save(save_keys::server_reset_migration, EngineJsonConverter::ToJson(*this));
    }
    static void Describe(auto& type) {
        type.Field("reset_keys", &MigrationResetKeys::reset_keys);
        type.Field("complete_reset_keys", &MigrationResetKeys::complete_reset_keys);
    }
};

} // namespace

ProfileMigration::ProfileMigration(const ModuleParameters& parameters, ProfileStorage& storage)
    : parameters_(parameters), storage_(storage) {
    const ProfileStorage::Change change(storage_);
    MigrationResetKeys keys = MigrationResetKeys::Load(storage_);
    if (keys.Add(parameters_.reset_migration_key) || !keys.IsComplete()) {
        // The newest key alone stays open. The list can't be empty here, because Add has just
        // filled it or IsComplete has returned false, so end() - 1 is valid.
        keys.complete_reset_keys.assign(keys.reset_keys.begin(), keys.reset_keys.end() - 1);
        if (!storage_.Load(save_keys::server_migration_uid).empty()) storage_.Save(save_keys::server_migration_uid, "");
    }
    keys.Save(storage_);
}

engine::Task<> ProfileMigration::Run() {
    const auto info = core::logging::IsInfo(parameters_.logger.get(), this);
    info.Log("Wait migration uid");
    while (parameters_.migration_uid.empty()) co_await engine::RealSeconds(seconds_between_looks_for_an_id);
    // A copy, because the owner of the parameters can set another id during the waits below.
    const std::string uid = parameters_.migration_uid;
    if (storage_.Load(save_keys::server_migration_uid) == uid)
        co_return info.Log("SkipMigration because migration(" + uid + ") was completed early");

    // The result of Migrate is only logged; IsMigrated alone ends the loop.
    for (int attempts = 0; !parameters_.server->IsMigrated(uid); ++attempts) {
        if (attempts > 0) co_await engine::RealSeconds(seconds_between_tries);
        info.Log("Start migration process");
        info.LogFormat("End migration process with result({0})", co_await parameters_.server->Migrate(uid));
    }

    const ProfileStorage::Change change(storage_);
    storage_.Save(save_keys::server_migration_uid, uid);
    MigrationResetKeys keys = MigrationResetKeys::Load(storage_);
    keys.complete_reset_keys = keys.reset_keys;
    keys.Save(storage_);
}

} // namespace profile
