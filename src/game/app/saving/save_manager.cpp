#include "game/app/saving/save_manager.h"

#include "game/game_foundation/logger/project_logger.h"

namespace app::saving {

using engine::scene::Phase;

engine::Task<> CustomSaveManager::Initialize(core::serialize::IRepositoryProvider& provider,
                                             ProfileExternalSignalsController& signals,
                                             std::vector<Feature*> features) {
    if (provider_) co_return;
    provider_ = &provider;
    features_ = std::move(features);
    for (Feature* const feature : features_)
        changes_ += feature->MementoChanged.Subscribe(this, &CustomSaveManager::HandleMementoChanged);
    changes_ += signals.LocalProfileChanged.Subscribe(this, &CustomSaveManager::HandleLocalProfileChanged);
    try {
        co_await Load();
    } catch (...) {
        changes_ = {};
        provider_ = nullptr;
        throw;
    }
    BeginSaving();
}

// --- loading ---

engine::Task<> CustomSaveManager::Load() {
    is_loading_ = true;
    std::exception_ptr error;
    do {
        is_profile_replaced_ = false;
        try {
            error = nullptr;
            co_await LoadOnce();
        } catch (...) {
            error = std::current_exception();
        }
    } while (is_profile_replaced_);
    is_loading_ = false;
    if (error) std::rethrow_exception(error);
}

engine::Task<> CustomSaveManager::LoadOnce() {
    std::exception_ptr error;
    const auto for_each_feature = [&](const auto& step) {
        for (Feature* const feature : features_) try {
                step(*feature);
            } catch (...) {
                if (!error) error = std::current_exception();
            }
    };

    not_loaded_ = {features_.begin(), features_.end()};
    for_each_feature([](Feature& feature) { feature.Stop(); });
    try {
        const IDataRepository profile = provider_->Load();
        co_await MigrateProfile(profile);
        if (is_profile_replaced_) co_return;
        for_each_feature([&](Feature& feature) {
            const std::string name = feature.MementoName();
            if (profile.HasKey(name)) feature.SetMemento(profile.GetNestedRepository(name));
            not_loaded_.erase(&feature);
        });
    } catch (...) {
        error = std::current_exception();
    }
    // A start can be tried again. In the middle of the game, what has no new data goes on with the old.
    const bool is_start = frames_.IsEmpty();
    if (!error || !is_start) for_each_feature([](Feature& feature) { feature.Run(); });
    if (error) std::rethrow_exception(error);
}

engine::Task<> CustomSaveManager::MigrateProfile(IDataRepository profile) {
    ChangedKeys changed_keys;
    for (ISaveMigrationCommand* const migration : migrations_) co_await migration->Migrate(profile, changed_keys);
    for (Feature* const feature : features_)
        if (changed_keys.contains(feature->MementoName())) changed_.insert(feature);
    is_save_needed_ |= !changed_keys.empty();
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
        game_foundation::logger::ProjectLogger::LogError("Can't save " + feature->MementoName() + ": " +
                                                         engine::Describe(error));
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
