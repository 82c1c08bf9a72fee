#pragma once

#include "engine/scene/world.h"
#include "game/app/saving/migrations/migration.h"
#include "library/core/serialize/memento.h"

namespace app::saving {

// Somebody else has replaced a whole profile: this device's, or the copy of the server's.
struct ProfileExternalSignalsController {
    engine::Event<> LocalProfileChanged, ExternalProfileChanged;
};

// Hands every feature its data and starts it; from then on writes those that have changed, once a frame.
class CustomSaveManager {
public:
    using Feature = core::serialize::IMementoController;
    CustomSaveManager(engine::scene::World& world, const std::vector<ISaveMigrationCommand*>& migrations)
        : world_(world), migrations_(migrations) {}

    // Ends when the features run. When it throws nothing is saved, and another call tries again; after a success
    // another call does nothing. The provider's `Save` throws when it has taken nothing.
    engine::Task<> Initialize(core::serialize::IRepositoryProvider& provider, ProfileExternalSignalsController& signals,
                              std::vector<Feature*> features);
    // Changes wait while it is locked.
    void SetSaveLockState(bool is_locked) { is_locked_ = is_locked; }
    // The provider has not taken its last change yet.
    bool IsWaitingToBeSaved(Feature& feature) const { return changed_.contains(&feature); }

private:
    // Again and again, until the profile has stayed the same meanwhile.
    engine::Task<> Load();
    engine::Task<> LoadOnce();
    engine::Task<> MigrateProfile(IDataRepository profile);
    void HandleLocalProfileChanged();
    void HandleMementoChanged(Feature& feature);
    void BeginSaving();
    void SaveIfNeeded();
    // False when nothing was written.
    bool TryWrite(const std::vector<Feature*>& features, std::exception_ptr& error);

    engine::scene::World& world_;
    const std::vector<ISaveMigrationCommand*>& migrations_;
    core::serialize::IRepositoryProvider* provider_ = nullptr;
    std::vector<Feature*> features_;
    std::set<Feature*> changed_;
    // Could not take the profile's data: what they hold must not replace it.
    std::set<Feature*> not_loaded_;
    // Could not be written the last time, which the log has told.
    std::set<Feature*> not_written_;
    engine::Subscriptions changes_, frames_;
    bool is_loading_ = false, is_profile_replaced_ = false, is_save_needed_ = false, is_locked_ = false;
};

} // namespace app::saving
