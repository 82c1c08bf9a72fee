/*
 * Gets the device ids that the applications of one iOS group share. OnLoadData configures the
 * plug-in with this game's id, reads the list of tokens and, for debugging, logs which
 * applications are in the group. If the plug-in throws, the game's own id alone becomes the
 * result, so other code still has an id to work with.
 */
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "library/core/serialize/json.h"
#include "library/device_services/sharing_device_id/providers.h"

namespace device_services::sharing_device_id {
namespace {

using core::serialize::EngineJsonConverter;

struct SharingDeviceDataIosModel {
    std::string package, uid;
    std::vector<std::string> previous_uids;
    static void Describe(auto& type) {
        type.Field("package", &SharingDeviceDataIosModel::package);
        type.Field("uid", &SharingDeviceDataIosModel::uid);
        type.Field("prev_uids", &SharingDeviceDataIosModel::previous_uids);
    }
};

// Used only for the debug log; the ids themselves come from the separate token list.
struct GeneralSharingDeviceDataIos {
    std::string version_code = "1";
    SharingDeviceDataIosModel app_data;
    std::vector<SharingDeviceDataIosModel> external;
    static void Describe(auto& type) {
        type.Field("version_code", &GeneralSharingDeviceDataIos::version_code);
        type.Field("app_data", &GeneralSharingDeviceDataIos::app_data);
        type.Field("external", &GeneralSharingDeviceDataIos::external);
    }
};

} // namespace

void IosSharingDeviceIdProvider::OnLoadData() {
    // Read before the try block, because the fallback needs it too.
    const std::string id = own_id_();
    std::vector<std::string> tokens;
    try {
        tokens = ReadTokens(id);
        LogGroup();
    } catch (...) {
        core::logging::IsError(logger_.get(), this)
            .LogFormat("Can't get current sharing data. Use the game's own id\n{0}", std::current_exception());
        // Replaces whatever had been read before the exception.
        tokens = {id};
    }
    Succeed(std::move(tokens));
}

std::vector<std::string> IosSharingDeviceIdProvider::ReadTokens(const std::string& own_id) {
    // Must come before any reading, including that in LogGroup, since it tells the plug-in which
    // group to use. An empty own id is replaced by the device's unique id.
    plugin_.Configurate(own_id.empty() ? engine::device::UniqueId() : own_id, app_group_id_,
                        std::string(engine::device::application_id));
    const engine::Value read = core::serialize::JsonConverter::FromJson(plugin_.GetTokensJson());
    std::vector<std::string> tokens;
    // Anything but a list gives no tokens, and entries that are not text are skipped: ["a", 5,
    // "b"] gives a and b. An empty result is not an error here.
    if (const auto* const list = read.If<engine::List>())
        for (const engine::Value& token : *list)
            if (token.IsText()) tokens.push_back(token.As<std::string>());
    core::logging::IsInfo(logger_.get(), this).LogFormat("Load tokens success: {0}", tokens.size());
    return tokens;
}

void IosSharingDeviceIdProvider::LogGroup() {
    const auto log = core::logging::IsDebug(logger_.get(), this);
    // Leaves before the plug-in is asked, so the group is not read and parsed when debug logging
    // is off.
    if (!log) return;
    const auto group = EngineJsonConverter::TryFromJson<GeneralSharingDeviceDataIos>(plugin_.GetSharingDataJson());
    if (!group) return;
    // Names packages only and leaves out the uids. Without other applications the text ends in
    // "External:EMPTY".
    std::string text = "Current: " + group->app_data.package + "\nExternal:";
    text += group->external.empty() ? "EMPTY\n" : "\n";
    for (const auto& other : group->external) text += other.package + "\n";
    log.Log(text);
}

} // namespace device_services::sharing_device_id
