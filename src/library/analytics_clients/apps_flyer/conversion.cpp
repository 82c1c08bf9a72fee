/*
 * Shortens conversion data to a record of four entries, hands that to the setter, and reports the
 * media source to the backend when it differs from the last accepted one. SendConversionData
 * controls the order: it maps the data, publishes the record, compares the source with the
 * preferences and only then awaits the request. The preferences change only after the backend has
 * accepted the source.
 */
#include "library/analytics_clients/apps_flyer/conversion.h"

#include "engine/base/text.h"
#include "library/core/tasks/waiting.h"
#include "library/server/client/manager.h"
#include "library/server/http/messages/secrets.h"

namespace apps_flyer {
namespace {

using core::logging::ILogging;
using core::runtime::ToText;
using engine::Dictionary;
using engine::Value;

// Holds the last media source that the backend accepted. Under another key the stored value would
// not be found, and the source would be reported again.
constexpr const char* accepted_key = "AppsFlyer_media_source";

core::logging::LoggerFacade Warning(ILogging* logger) { return core::logging::IsWarn(logger, {}, module_tag); }
core::logging::LoggerFacade Debug(ILogging* logger) { return core::logging::IsDebug(logger, {}, module_tag); }

// The order of the checks matters: an organic status wins before media_source is looked at, so
// "Organic" without a source gives "organic" and no warning. A missing status, or a missing or
// null source, gives "#UNDEFINED" with a warning.
std::string MediaSourceOf(const Dictionary& data, ILogging* logger) {
    const auto undefined = [logger](std::string_view why) {
        Warning(logger).Log(why);
        return "#UNDEFINED";
    };
    const Value *const status = data.Find("af_status"), *const source = data.Find("media_source");
    if (!status) return undefined("af_status does not exist. This should not happen!");
    if (engine::EqualIgnoringCase(ToText(*status), "organic")) return "organic";
    if (!source) return undefined("media_source is not presented.");
    if (source->IsNull()) return undefined("media_source is null.");
    return ToText(*source);
}

// A missing entry and a text that does not fit the pattern both end as null, so the record has its
// "install_time" key in either case.
Value InstallTimeOf(const Dictionary& data) {
    const Value* const text = data.Find("install_time");
    const auto time = text ? engine::ParseDateTime(ToText(*text), "yyyy-MM-dd HH:mm:ss.fff") : std::nullopt;
    return time ? std::make_shared<engine::DateTime>(*time) : nullptr;
}

// Returns whether the backend has accepted the media source.
engine::Task<bool> SendMediaSourceAsync(std::string source, IRlvClientController* controller, ILogging* logger) {
    const auto refuse = [logger](std::string_view why) {
        Warning(logger).Log(why);
        return false;
    };
    if (!controller) co_return refuse("RLV Controller is null. Media source will not be send.");
    if (source.empty()) co_return refuse("Media source will not be send as it is null or empty.");
    // The module is asked for only after the controller has finished its initialisation, and the
    // result is still tested for null.
    co_await core::tasks::WaitTask(*controller->GetInitTask());
    const auto client = controller->GetModule();
    if (!client) co_return refuse("RLV client has failed to begin. Media source will not be send.");

    const auto protocol = client->CreateBuilderProtocolWithDictionaryResponse()
                              .SetTypeRequest("set_media_source")
                              .SetAuthorizeRequire()
                              .AddParameter("media_source", source)
                              .Build();
    const auto response = co_await client->RequestManager().CreateRequest(protocol)->SendAsTask();
    // The facade is tested first, so the response is turned into text and masked only when debug
    // entries are wanted.
    if (const auto log = Debug(logger)) log.Log("Your response is " + server::http::Masked(response.AsString()));
    if (!response.IsError()) co_return true;
    co_return refuse("Media_source request error: " + server::http::MaskedEmails(response.MessageError()) + " (rc " +
                     engine::ToText(response.ResponseCode()) + ")");
}

} // namespace

Dictionary MapConversionData(const Dictionary& data, ILogging* logger) {
    const Value* const campaign = data.Find("campaign");
    return {{"prefix", "af"},
            {"media_source", MediaSourceOf(data, logger)},
            {"campaign", campaign ? *campaign : ""},
            {"install_time", InstallTimeOf(data)}};
}

engine::Task<> SendConversionData(CallbackData data, Connections connections, std::shared_ptr<ILogging> logger) {
    if (!data) co_return Warning(logger.get()).Log("Conversion data is null. Nothing to send.");
    const Dictionary record = MapConversionData(*data, logger.get());
    // The other modules get the record before the checks below, so they have it even when the
    // source is not new or the request fails.
    core::tasks::InvokeSafe(connections.conversion_data_setter, record);

    engine::files::Preferences& preferences = *connections.preferences;
    const std::string source = ToText(*record.Find("media_source")), accepted = preferences.Text(accepted_key);
    // Case is ignored: when "Organic" was accepted, "organic" is not sent again.
    if (engine::EqualIgnoringCase(source, accepted))
        co_return Debug(logger.get())
            .Log("No updates from previous media_source ('" + server::http::Masked(accepted) + "').");
    // After a refusal the old value stays, so the next conversion data with this source tries
    // again. The coroutine holds its connections by value, which keeps the controller alive during
    // the wait; the preferences are not owned and must still exist afterwards.
    if (!co_await SendMediaSourceAsync(source, connections.rlv_controller.get(), logger.get())) co_return;
    preferences.Set(accepted_key, source);
    preferences.Save();
}

} // namespace apps_flyer
