#pragma once

#include "engine/scene/world.h"
#include "game/app/saving/migrations/migration.h"
#include "library/core/serialize/memento.h"

namespace app::saving {

// Somebody else has replaced a whole profile: this device's, or the copy of the server's.
struct ProfileExternalSignalsController {
    engine::Event<> LocalProfileChanged, ExternalProfileChanged;
    // That may be about to happen, and what is not saved yet would be lost.
    engine::Event<> ProfilesCompared;
};

class IProfileStore : public core::serialize::IRepositoryProvider {
public:
    // Other copies of the feature's data, the most recent first.
    virtual engine::List OtherCopies(const std::string& name) = 0;
    // Unlike `Save`, it also removes keys that the new data lacks.
    virtual void Replace(const std::string& name, const engine::Value& data) = 0;
    // Keeps the data as it was, for whoever may want to mend it by hand.
    virtual void PutAside(const std::string& name, const engine::Value& unreadable) = 0;
};

// Hands every feature its data and starts it; from then on writes those that have changed, once a frame. Nothing in a
// profile stops it: of data that a feature can't read, the wrong values are replaced or left out.
class CustomSaveManager {
public:
    using Feature = core::serialize::IMementoController;
    CustomSaveManager(engine::scene::World& world, const std::vector<ISaveMigrationCommand*>& migrations)
        : world_(world), migrations_(migrations) {}

    // Ends when the features run; another call does nothing. The provider's `Save` throws when it has taken nothing.
    engine::Task<> Initialize(IProfileStore& provider, ProfileExternalSignalsController& signals,
                              std::vector<Feature*> features);
    // Changes wait while it is locked.
    void SetSaveLockState(bool is_locked) { is_locked_ = is_locked; }
    // The provider has not taken its last change yet.
    bool IsWaitingToBeSaved(Feature& feature) const { return changed_.contains(&feature); }
    // Without features that can't be saved: that may never end.
    bool IsWaitingToBeSaved() const { return !std::ranges::includes(not_written_, changed_); }
    // The features are about to get another profile.
    bool IsLoading() const { return is_loading_; }

private:
    // Again and again, until the profile has stayed the same meanwhile.
    engine::Task<> Load();
    engine::Task<> LoadOnce();
    // Answers what a migration has thrown; the others have run all the same.
    engine::Task<std::exception_ptr> MigrateProfile(IDataRepository profile);
    void GiveData(Feature& feature, IDataRepository profile);
    void Mend(Feature& feature, engine::Value& data, std::exception_ptr error);
    // Exceptions of a feature are logged, and the other features still have their turn.
    void ForEachFeature(const std::function<void(Feature&)>& step);
    void HandleLocalProfileChanged();
    void HandleMementoChanged(Feature& feature);
    void BeginSaving();
    void SaveIfNeeded();
    // False when nothing was written.
    bool TryWrite(const std::vector<Feature*>& features, std::exception_ptr& error);

    engine::scene::World& world_;
    const std::vector<ISaveMigrationCommand*>& migrations_;
    IProfileStore* provider_ = nullptr;
    std::vector<Feature*> features_;
    std::set<Feature*> changed_;
    // Features that could take no data at all. What they hold must not replace what the profile has.
    std::set<Feature*> not_loaded_;
    // Features whose last save has failed, and for which that is logged already.
    std::set<Feature*> not_written_;
    engine::Subscriptions changes_, frames_;
    bool has_given_data_ = false;
    bool is_loading_ = false, is_profile_replaced_ = false, is_save_needed_ = false, is_locked_ = false;
};

} // namespace app::saving
