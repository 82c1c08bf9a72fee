/*
 * Turns version texts into versions and number codes, and keeps the record of the versions a
 * profile has seen. SetMemento replaces that record with a saved one; Run then fills in what a new
 * profile lacks and lists the running version.
 */
#include "game/app/config/version_manager.h"

#include "engine/base/numbers.h"
#include "engine/base/text.h"

namespace app::versions {

static engine::Version Parsed(const std::string& text) {
    if (const auto version = engine::Version::Parse(text)) return *version;
    throw engine::FormatError("'" + text + "' is no version");
}

// The parts weigh 1,000,000, 10,000, 100 and 1, so "1.12.3" gives 1,000,000 + 120,000 + 300 =
// 1,120,300. A part that is no number counts as 0, and a fifth part adds nothing, as the weight
// has then been divided down to 0.
std::int32_t GetVersionCode(std::string_view version) {
    // Without a sign, so that a sum beyond all bounds wraps around.
    std::uint32_t code = 0, weight = 1'000'000;
    for (const std::string_view part : engine::Split(version, '.')) {
        code += weight * std::uint32_t(engine::ParseNumber<std::int32_t>(part).value_or(0));
        weight /= 100;
    }
    return std::int32_t(code);
}

int DeviceVersionProvider::CiBuildNumber() const {
    // A missing file or an unreadable number is remembered as 0 as well, so the asset is looked up
    // once.
    if (!build_number_) {
        const auto file = assets_.Resource<engine::assets::TextAsset>("buildnumber");
        build_number_ = file ? engine::ParseNumber<int>(engine::Trimmed(file->text)).value_or(0) : 0;
    }
    return *build_number_;
}

engine::Version VersionDataModel::MigrationVersion() const {
    return Parsed(migration_version.empty() ? "0.0.0" : migration_version);
}

engine::Version VersionManager::CurrentVersion() const { return Parsed(device_.version_string); }
engine::Version VersionManager::InstalledVersion() const { return Parsed(data_.installed_version); }

std::int32_t VersionManager::InstalledVersionCode() const {
    InstalledVersion(); // throws where a code of 0 would mislead
    return GetVersionCode(data_.installed_version);
}

bool VersionManager::IsVersionWasInstalled(std::string_view version) const {
    return std::ranges::count(data_.all_installed_versions, version) > 0;
}

void VersionManager::MigrationCompleted() {
    is_migration_over_ = true;
    data_.migration_version = data_.installed_version;
    MementoChanged.Raise(*this);
}

void VersionManager::SetMemento(const core::serialize::IDataRepository& memento) {
    VersionDataModel read;
    read.DeSerialize(memento);
    // Both texts are checked before `data_` changes, so a throw leaves the current record as it
    // was. Empty texts pass, as Run and MigrationVersion deal with them.
    for (const std::string& version : {read.installed_version, read.migration_version})
        if (!version.empty()) Parsed(version);
    data_ = std::move(read);
}

void VersionManager::Run() {
    // An empty version marks a new profile. Date and version are set together here, and later runs
    // leave them alone.
    if (data_.installed_version.empty()) {
        data_.installed_date = clock_.GetUtcNowDateTime();
        data_.installed_version = device_.version_string;
        MementoChanged.Raise(*this);
    }
    if (!IsVersionWasInstalled(device_.version_string)) {
        data_.all_installed_versions.push_back(device_.version_string);
        MementoChanged.Raise(*this);
    }
    // A profile that arrives later in the run, such as that of somebody who logs in, has just been brought over.
    if (is_migration_over_ && MigrationVersion() == engine::Version::Parse("0.0.0")) MigrationCompleted();
}

} // namespace app::versions
