/*
 * Records what the game tells the attribution service and makes up the answers locally. Answers
 * are handed to AnswerLater instead of being raised within the call, and for the conversion data
 * and the invite link a non-empty error in the behaviour selects the failure callback. InitSdk has
 * to run before GenerateUserInviteLink, because it sets the id with which the link ends.
 */
#include "stand_ins/telemetry/apps_flyer.h"

#include <iostream>

#include "engine/data/json.h"
#include "engine/device/device.h"
#include "engine/files/files.h"
#include "stand_ins/backend/call.h"
#include "stand_ins/common/answer_later.h"
#include "stand_ins/common/own_files.h"

namespace stand_ins::telemetry {

// The callback is captured by reference, so the AppsFlyer that owns it must still exist when the
// answer is raised. The text is moved into the lambda and needs no such care.
static void RaiseLater(const AppsFlyer::Callback& callback, std::string text) {
    AnswerLater([&callback, text = std::move(text)] { callback.RaiseToEach(text); });
}

void AppsFlyer::InitSdk(std::string, std::string app_id) {
    // Thrown before Note, so a failed call is not listed and the id stays as it was.
    if (!behaviour.init_error.empty()) throw engine::Error(behaviour.init_error);
    Note("InitSdk", id_, "af-" + backend::Fingerprint(app_id + engine::device::UniqueId()));
}

void AppsFlyer::StartSdk() {
    Note("StartSdk", is_started, true);
    if (behaviour.conversion_error.empty())
        RaiseLater(ConversionDataSuccess, ConversionJson());
    else
        RaiseLater(ConversionDataFail, behaviour.conversion_error);
}

std::string AppsFlyer::ConversionJson() const {
    const auto file = FolderOf("AppsFlyer") / "install_time";
    const auto known = engine::files::ReadFile(file);
    const std::string installed = known.value_or(engine::Format(engine::Clock::UtcNow(), "yyyy-MM-dd HH:mm:ss.fff"));
    if (!known) {
        std::error_code ignored;
        std::filesystem::create_directories(file.parent_path(), ignored);
        engine::files::WriteFile(file, installed);
    }
    // The file was read before it was written, so the first start still reports true here; later
    // starts find the file and report its time with false.
    engine::Dictionary data{{"install_time", installed}, {"is_first_launch", !known}};
    // Comes last, so a configured entry replaces a computed one of the same key.
    for (const auto& [key, value] : behaviour.conversion) data[key] = value;
    return engine::WriteJson(data);
}

void AppsFlyer::SendEvent(std::string name, Parameters parameters) {
    calls.Add("SendEvent");
    events.Add({std::move(name), std::move(parameters)});
}

void AppsFlyer::LogAdRevenue(AdRevenue revenue, Parameters parameters) {
    calls.Add("LogAdRevenue");
    revenues.Add({std::move(revenue), std::move(parameters)});
}

void AppsFlyer::AttributeAndOpenStore(std::string app_id, std::string campaign, Parameters parameters) {
    // The id of the application is copied, not moved, because the link below still needs it.
    Note("AttributeAndOpenStore", last_store_visit, {app_id, std::move(campaign), std::move(parameters)});
    RaiseLater(OpenStoreLinkGenerated, "https://links.numbergrove.invalid/store/" + app_id);
}

void AppsFlyer::GenerateUserInviteLink(Parameters) {
    calls.Add("GenerateUserInviteLink");
    if (behaviour.invite_error.empty())
        RaiseLater(InviteLinkGenerated, "https://links.numbergrove.invalid/" + one_link_id_ + "/" + id_);
    else
        RaiseLater(InviteLinkGeneratedFailure, behaviour.invite_error);
}

void AppsFlyer::AfLog(std::string_view name, std::string_view text) {
    if (is_debug) std::clog << "[AppsFlyer] " << name << ' ' << text << '\n';
}

} // namespace stand_ins::telemetry
