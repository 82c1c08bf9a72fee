#pragma once

#include "engine/assets/assets.h"
#include "engine/device/device.h"
#include "game/app/api/versions.h"
#include "game/game_foundation/clock/clock.h"
#include "game/game_foundation/saving/save_utils.h"
#include "library/core/serialize/memento.h"
#include "library/core/serialize/saved_record.h"

namespace app::versions {

// The program that runs.
class DeviceVersionProvider {
public:
    explicit DeviceVersionProvider(engine::assets::Assets& assets) : assets_(assets) {}

    std::string version_string{engine::device::application_version};
    // 0 when the build has left none.
    int CiBuildNumber() const;

private:
    engine::assets::Assets& assets_;
    mutable std::optional<int> build_number_;
};

// The versions as the profile keeps them. Migrations read this record before any feature is loaded.
struct VersionDataModel : core::serialize::SavedRecord<VersionDataModel> {
    engine::DateTime installed_date;
    std::string installed_version;
    std::vector<std::string> all_installed_versions;
    std::string migration_version = "0.0.0";

    // Throws `FormatError` when the text is no version.
    engine::Version MigrationVersion() const;
    static void Keys(auto& key, auto& model) {
        key("installed_date", model.installed_date);
        key("installed_version", model.installed_version);
        key("all_installed_versions", model.all_installed_versions);
        key("migration_version", model.migration_version);
    }
};

class VersionManager final : public IVersionManager, public core::serialize::IMementoController {
public:
    VersionManager(game_foundation::clock::ITimeProvider& clock, DeviceVersionProvider& device)
        : clock_(clock), device_(device) {}

    int CiBuildNumber() const override { return device_.CiBuildNumber(); }
    engine::Version CurrentVersion() const override;
    std::string CurrentVersionText() const override { return device_.version_string; }
    std::int32_t CurrentVersionCode() const override { return GetVersionCode(device_.version_string); }
    engine::Version InstalledVersion() const override;
    std::int32_t InstalledVersionCode() const override;
    engine::DateTime RegistrationDate() const override { return data_.installed_date; }
    bool IsVersionWasInstalled(std::string_view version) const override;
    engine::Version MigrationVersion() const override { return data_.MigrationVersion(); }
    void MigrationCompleted() override;

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::VersionManagerSaveKey; }
    core::serialize::IDataRepository GetMemento() override { return core::serialize::DataRepository::Of(data_); }
    // Throws `FormatError` for a version that is none.
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    void Run() override;
    void Stop() override {}

private:
    game_foundation::clock::ITimeProvider& clock_;
    DeviceVersionProvider& device_;
    VersionDataModel data_;
    // Whether the start has marked its profile. `Run` marks those that arrive later.
    bool is_migration_over_ = false;
};

} // namespace app::versions
