#include "game/app/saving/save_manager.h"

#include "game/app/saving/mending.h"
#include "game/game_foundation/logger/project_logger.h"

namespace app::saving {

using engine::Value;
using engine::scene::Phase;
using game_foundation::logger::ProjectLogger;

// Answers what the feature has thrown.
static std::exception_ptr TrySetMemento(core::serialize::IMementoController& feature, const Value& data) try {
    if (!data.IsDictionary()) throw engine::FormatError("it is no dictionary");
    feature.SetMemento(IDataRepository(data.SharedEntries()));
    return nullptr;
} catch (...) {
    return std::current_exception();
}

engine::Task<> CustomSaveManager::Initialize(IProfileStore& provider, ProfileExternalSignalsController& signals,
                                             std::vector<Feature*> features) {
    if (provider_) co_return;
    provider_ = &provider;
    features_ = std::move(features);
    for (Feature* const feature : features_)
        changes_ += feature->MementoChanged.Subscribe(this, &CustomSaveManager::HandleMementoChanged);
    changes_ += signals.LocalProfileChanged.Subscribe(this, &CustomSaveManager::HandleLocalProfileChanged);
    changes_ += signals.ProfilesCompared.Subscribe(this, &CustomSaveManager::SaveIfNeeded);
    co_await Load();
    BeginSaving();
}

// --- loading ---

engine::Task<> CustomSaveManager::Load() {
    is_loading_ = true;
    do {
        is_profile_replaced_ = false;
        co_await LoadOnce();
    } while (is_profile_replaced_);
    is_loading_ = false;
}

engine::Task<> CustomSaveManager::LoadOnce() {
    ForEachFeature(&Feature::Stop);
    IDataRepository profile = provider_->Load();
    const auto give_data = [&](Feature& feature) { GiveData(feature, profile); };
    if (co_await MigrateProfile(profile) && !is_profile_replaced_) {
        // The value that a migration stumbles over is most likely one that its feature can't read either.
        profile = provider_->Load();
        ForEachFeature(give_data);
        if (const std::exception_ptr error = co_await MigrateProfile(profile)) {
            ProjectLogger::LogError("Can't migrate the profile: " + engine::Describe(error));
            provider_->PutAside("Profile", provider_->Load().GetRawDictionary());
        }
    }
    if (is_profile_replaced_) co_return;
    ForEachFeature(give_data);
    has_given_data_ = true;
    ForEachFeature(&Feature::Run);
}

engine::Task<std::exception_ptr> CustomSaveManager::MigrateProfile(IDataRepository profile) {
    ChangedKeys changed_keys;
    std::exception_ptr error;
    for (ISaveMigrationCommand* const migration : migrations_) try {
            co_await migration->Migrate(profile, changed_keys);
        } catch (...) {
            error = std::current_exception();
        }
    for (Feature* const feature : features_)
        if (changed_keys.contains(feature->MementoName())) changed_.insert(feature);
    is_save_needed_ |= !changed_keys.empty();
    co_return error;
}

void CustomSaveManager::GiveData(Feature& feature, IDataRepository profile) {
    const std::string name = feature.MementoName();
    not_loaded_.insert(&feature);
    if (profile.HasKey(name)) {
        Value& data = (*profile.GetRawDictionary())[name];
        if (const std::exception_ptr error = TrySetMemento(feature, data)) Mend(feature, data, error);
    } else if (has_given_data_) {
        // What it holds belongs to the profile that was replaced.
        feature.SetMemento(IDataRepository());
    }
    not_loaded_.erase(&feature);
}

void CustomSaveManager::Mend(Feature& feature, Value& data, std::exception_ptr error) {
    const std::string name = feature.MementoName();
    ProjectLogger::LogError("Can't read the saved " + name +
                            ", which is put aside and mended: " + engine::Describe(error));
    provider_->PutAside(name, data);
    const auto is_readable = [&](const Value& tried) { return !TrySetMemento(feature, tried); };
    data = Salvaged(data, provider_->OtherCopies(name), is_readable).value_or(engine::Dictionary());
    feature.SetMemento(IDataRepository(data.SharedEntries()));
    provider_->Replace(name, data);
}

void CustomSaveManager::ForEachFeature(const std::function<void(Feature&)>& step) {
    for (Feature* const feature : features_) try {
            step(*feature);
        } catch (...) {
            ProjectLogger::LogException(std::current_exception());
        }
}

void CustomSaveManager::HandleLocalProfileChanged() {
    is_profile_replaced_ = true;
    if (!is_loading_) Load().Detach();
}

// --- saving ---

void CustomSaveManager::HandleMementoChanged(Feature& feature) {
    changed_.insert(&feature);
    is_save_needed_ = true;
}

void CustomSaveManager::BeginSaving() {
    frames_ += world_.On(Phase::Present).Subscribe([this](const engine::FrameTime&) { SaveIfNeeded(); });
    // When the player leaves, no frame ends any more, and there may never be another.
    frames_ += world_.On(Phase::Window).Subscribe([this](const engine::FrameTime&) {
        if (!world_.HasFocus() || world_.IsPaused()) SaveIfNeeded();
    });
    frames_ += world_.Quitting.Subscribe(this, &CustomSaveManager::SaveIfNeeded);
    SaveIfNeeded();
}

void CustomSaveManager::SaveIfNeeded() {
    if (is_locked_ || is_loading_ || !std::exchange(is_save_needed_, false)) return;
    std::vector<Feature*> changed;
    for (Feature* const feature : features_)
        if (changed_.erase(feature) > 0 && !not_loaded_.contains(feature)) changed.push_back(feature);

    std::exception_ptr error;
    if (TryWrite(changed, error)) return;
    // One feature's fault must not cost the others their changes.
    for (Feature* const feature : changed) {
        if (TryWrite({feature}, error)) continue;
        changed_.insert(feature);
        // Once more in the next frame, and after that with every other save.
        if (!not_written_.insert(feature).second) continue;
        is_save_needed_ = true;
        ProjectLogger::LogError("Can't save " + feature->MementoName() + ": " + engine::Describe(error));
    }
}

bool CustomSaveManager::TryWrite(const std::vector<Feature*>& features, std::exception_ptr& error) try {
    IDataRepository document;
    for (Feature* const feature : features) document.Put(feature->MementoName(), feature->GetMemento());
    provider_->Save(document);
    for (Feature* const feature : features) not_written_.erase(feature);
    return true;
} catch (...) {
    error = std::current_exception();
    return false;
}

} // namespace app::saving
