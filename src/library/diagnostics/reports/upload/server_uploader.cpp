/*
 * Posts queued report requests from a single routine, which ends once the queue is empty. `Upload`
 * adds a request and starts the routine if none is running. Each round works through a copy of the
 * queue: a delivered request leaves the queue, a failed one stays for the next round, and the
 * listeners of `UploadCheck` hear of both.
 */
#include "library/diagnostics/reports/upload/server_uploader.h"

#include "engine/device/device.h"
#include "engine/net/web_request.h"
#include "library/diagnostics/frame/config.h"
#include "library/diagnostics/frame/file_store.h"

namespace diagnostics::reports {

using core::logging::IsDebug;
namespace net = engine::net;

bool ServerUploader::IsOnline() { return engine::device::NetworkReachability() != engine::device::Reachability::None; }

void ServerUploader::Upload(std::shared_ptr<UploadData> data) {
    queue_.push_back(std::move(data));
    // A running routine finds the new request in a later round. A second routine would send the
    // same queue in parallel.
    if (!rounds_.IsDone()) return;
    rounds_ = SendInRounds();
    rounds_.Start();
}

void ServerUploader::Remove(const UploadData& data) {
    const auto place = std::ranges::find(queue_, data.log_name, &UploadData::log_name);
    if (place != queue_.end()) queue_.erase(place);
}

engine::Routine ServerUploader::SendInRounds() {
    while (!queue_.empty()) {
        co_await engine::RealSeconds(1);
        // A copy, because `Remove` and listeners that call `Upload` change `queue_` during the
        // round.
        const auto round = queue_;
        for (const auto& data : round) {
            if (!IsOnline()) {
                // Once the network is back, a new round begins with whatever is queued by then.
                co_await engine::Until(&IsOnline);
                break;
            }
            UploadArgs attempt{data};
            co_await Send(data, attempt.response);
            if (attempt.response.network_error.empty()) Remove(*data);
            UploadCheck.RaiseSafely(attempt);
        }
    }
}

engine::Routine ServerUploader::Send(std::shared_ptr<const UploadData> data, UploadReportResponse& response) {
    // Safe on another thread, because nobody changes a report while it is being sent.
    const auto write = [data] { return data->ToString(); };
    net::Response answer;
    try {
        std::string body;
        if (std::ssize(data->log_data) > large_archive)
            body = co_await engine::OnThread(write);
        else
            body = write();
        const std::string url = parameters_.UploadUrl();
        // A URL ending in "/api" becomes "/api/event"; one that already ends in "/event" is left
        // alone.
        net::WebRequest request({.url = url.ends_with("/event") ? url : url + "/event",
                                 .method = "POST",
                                 .headers = {{"Content-Type", "application/json"}},
                                 .body = std::move(body),
                                 .longest_seconds = ModuleSettings::upload_timeout,
                                 .largest_answer = 1 << 20});
        answer = co_await request;
    } catch (const std::exception& error) {
        // Caught here, so that one bad request doesn't end the routine that sends all the others.
        answer = {.error = error.what(), .code = UploadReportResponse::request_fault};
    }

    response.network_response_code = answer.code;
    if (answer.result != net::Result::Success || answer.code != 200) {
        // The text must not be empty, because `SendInRounds` takes an empty `network_error` for a
        // delivery.
        response.network_error = answer.error.empty() ? "#EMPTY_MSG" : answer.error;
        IsDebug(logger_, this).LogFormat("Failed to upload\nrc({0})\nerror({1})", answer.code, response.network_error);
    } else if ((response.server_response = Converter::FromJson<ServerResponse>(answer.body))) {
        IsDebug(logger_, this).LogFormat("Upload response\n{0}", *response.server_response);
    } else {
        // `network_error` stays unset here, so the request counts as delivered and isn't repeated.
        IsDebug(logger_, this).LogFormat("Couldn't parse server response\n{0}", answer.body);
    }
}

} // namespace diagnostics::reports
