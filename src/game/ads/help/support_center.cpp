/*
 * Connects the support button with the help desk and with the diagnostic reports. Initialize must
 * come first: it finds the account for this platform and installs the help desk, and without that
 * ShowConversation does nothing. Each tap then gathers one set of facts about the device and the
 * build, which goes both to the help desk and into the report.
 */
#include "game/ads/help/support_center.h"

#include <fmt/format.h>

#include "engine/files/files.h"
#include "engine/graphics/graphics_device.h"
#include "game/game_foundation/helpers/platform.h"
#include "game/game_foundation/logger/project_logger.h"
#include "library/diagnostics/center.h"
#include "library/diagnostics/reports/sources/unique_reports.h"

namespace ads::help {

using game_foundation::helpers::PlatformConsts;

// The first entry with the id counts. The pointer leads into `platforms`, so it is good only while
// that list stays unchanged.
const SupportCenterPlatformDataModel* SupportCenterDataProvider::GetPlatformDataModel(
    std::string_view platform_id) const {
    const auto found = std::ranges::find(platforms, platform_id, &SupportCenterPlatformDataModel::platform_id);
    return found == platforms.end() ? nullptr : &*found;
}

// The account is looked up before the instance is fetched, so a platform without one leaves
// `help_desk_` null, and that is what ShowConversation checks.
void SupportCenterManager::Initialize() {
    const auto fail = [](const std::string& reason) {
        game_foundation::logger::ProjectLogger::LogError("[SupportCenterManager] Initialize failed: " + reason);
    };
    const auto* const account = data_.GetPlatformDataModel(PlatformConsts::platform_id);
    if (!account) return fail("there is no HelpDeskInitDataModel for " + std::string(PlatformConsts::platform_id));
    help_desk_ = sdk_.GetInstance();
    if (!help_desk_) return fail("the help desk's instance is null");
    help_desk_->Install(account->app_id, account->domain, config_);
}

void SupportCenterManager::ShowConversation() {
    if (!help_desk_) return;
    // The login waits for the first tap and happens once in a run: exchange sets the flag and
    // returns its old value, so later taps skip it.
    if (!std::exchange(is_logged_in_, true)) help_desk_->Login({{"userId", ids_.PublicDeviceId().value_or("")}});
    const engine::Dictionary metadata = Metadata();
    // A copy, because the metadata belongs to this tap alone and `config_` is const.
    engine::Dictionary config = config_;
    config["customMetadata"] = metadata;
    help_desk_->ShowFaqs(std::move(config));
    // SupportClicked follows the report, so its listeners run when the report has already been
    // handed over.
    FileReport(metadata);
    SupportClicked.Raise();
}

// FileReport reads these values by key, so a key that is renamed or removed here must change there
// too. An id that is not known becomes an empty text.
engine::Dictionary SupportCenterManager::Metadata() const {
    using engine::ToText;
    const auto& screen = world_.Part<engine::graphics::Screen>();
    return {{"version", versions_.CurrentVersionText()},
            {"platform", std::string(PlatformConsts::platform_name)},
            {"language", ToText(engine::device::SystemLanguage())},
            {"screen_dpi", ToText(screen.Density())},
            {"screen_resolution", fmt::format("{}x{}", int(screen.Size().x), int(screen.Size().y))},
            {"system_memory_size", ToText(engine::device::MemoryInMegabytes())},
            {"graphics_memory_size", ToText(engine::graphics::GraphicsDeviceOf(screen).memory_in_megabytes)},
            {"sharing_device_id", ids_.SharingDeviceId().value_or("")},
            {"device_id", ids_.PublicDeviceId().value_or("")},
            {"persistent_data_path", engine::files::DataFolder().string()}};
}

// The diagnostic center is looked up at every tap. Without one no report is filed, but the help
// desk has been opened all the same.
void SupportCenterManager::FileReport(const engine::Dictionary& metadata) const {
    const auto center = app::library_modules::FindModule<diagnostics::IDiagnosticCenter>(registry_);
    if (!center) return;
    // The result of Find is used unchecked, so only keys that Metadata fills may be asked for.
    const auto of = [&](const char* key) { return metadata.Find(key)->As<std::string>(); };
    const std::string text = fmt::format(
        "Feedback. Number Grove. Version {}. {}. {}. {}. {}.\n Technical information:\ndpi:{}.\nsystemMemorySize:{}."
        "\ngraphicsMemorySize:{}.\nSharing DeviceId:{}.\nIdDevice:{}.\npersistentDataPath:'{}'.",
        of("version"), of("platform"), of("language"), of("screen_dpi"), of("screen_resolution"), of("screen_dpi"),
        of("system_memory_size"), of("graphics_memory_size"), of("sharing_device_id"), of("device_id"),
        of("persistent_data_path"));
    diagnostics::reports::ReportsExtensions::CreateReport(center->Reports.get(), this, "SupportCenter",
                                                          "Support button clicked.\n[Data]\n" + text);
}

} // namespace ads::help
