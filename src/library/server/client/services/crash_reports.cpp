/*
 * Queues crash reports and sends them one after another. `SendCrashReport` puts a report at the
 * back and calls `Next`, which takes the front one, turns it into a JSON event and runs the
 * request; the completion handler calls `Next` again, so the queue drains itself. `is_sending_`
 * keeps a second request from starting meanwhile.
 */
#include "library/server/client/services/crash_reports.h"

#include "engine/base/base64.h"
#include "library/core/device_info/device_info.h"
#include "library/server/client/manager.h"

namespace server {
namespace {

// Carries an event text that was made beforehand, so every repeat sends the same report.
class CrashReportRequestModel final : public requests::EmptyEventRequestModel {
public:
    explicit CrashReportRequestModel(std::string event)
        : EmptyEventRequestModel("submit_crash_reports"), event_(std::move(event)) {}
    std::string GetEventString() override { return event_; }

private:
    const std::string event_;
};

} // namespace

// The log is encoded in Base64, and an empty one is replaced first: "Empty" goes out as
// "RW1wdHk=".
std::string CrashReport::CreateEventString(const RequestParameters& parameters) const {
    return core::serialize::JsonConverter::ToJson(engine::Dictionary{
        {"type", "in.submit_crash_reports"},
        {"platform", parameters.GetPlatform()},
        {"is_automatic", true},
        {"version", parameters.GetAppVersion()},
        {"log_data", engine::ToBase64(log_data.empty() ? "Empty" : log_data)},
        {"stacktrace", stacktrace},
        {"additional_data",
         engine::Dictionary{{"device_id", core::device_info::PublicDeviceId(parameters.GetDeviceId())}}},
        {"log_name", "log"},
        {"auto_compression", true},
        {"message", message},
    });
}

// Only waiting reports are compared, as the one being sent has left the queue. Empty stack traces
// don't count as equal; otherwise two different messages without a trace would be merged.
void ReportsManager::SendCrashReport(std::string message, std::string stacktrace, std::string log_data) {
    for (const CrashReport& report : pending_)
        if (report.message == message || (!stacktrace.empty() && report.stacktrace == stacktrace)) return;
    // The report being sent isn't counted, so up to 11 can be held: 10 waiting and one on its way.
    if (pending_.size() == CrashReportLimit) pending_.pop_front();
    pending_.push_back({std::move(message), std::move(stacktrace), std::move(log_data)});
    Next();
}

void ReportsManager::Next() {
    if (is_sending_ || pending_.empty()) return;
    is_sending_ = true;
    // The text must be built before `pop_front`, which destroys the report.
    const auto model =
        std::make_shared<CrashReportRequestModel>(pending_.front().CreateEventString(client_.Parameters()));
    pending_.pop_front();
    client_.RequestManager()
        .CreateRequestBuilder(
            requests::RlvProtocols::CreateProtocolWithDictResponse(model, "", requests::SignIn::NotRequired))
        .RepeatWhileWebError(http::unlimited)
        .RepeatWhileTimeout(http::unlimited)
        .OnRequestComplete([this](const http::HttpResponse&) {
            // Cleared first, or `Next` would return at once and the queue would stand still until
            // the program ended.
            is_sending_ = false;
            Next();
        })
        .Run();
}

} // namespace server
