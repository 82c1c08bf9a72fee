/*
 * Sends reports to the server one at a time, in the order of the queue. `current_` is the message
 * for the report at the front, and null means that the next may start. `UploadNext` starts an
 * upload, and the uploader's `UploadCheck` event brings the result to `OnAttempt`, which ends the
 * report, sends it again with its archive or leaves it for the next run. `TakeFirst` clears the
 * message and the front together, which keeps the two in step.
 */
#include "library/diagnostics/reports/upload/server_upload_manager.h"

#include "engine/base/base64.h"
#include "engine/waiting/waits.h"

namespace diagnostics::reports {

using core::logging::IsTrace;

ServerReportUploadManager::ServerReportUploadManager(ReportsParameters& parameters, ServerUploader& uploader,
                                                     core::logging::ILogging* logger)
    : parameters_(parameters),
      uploader_(uploader),
      logger_(logger),
      attempts_(uploader.UploadCheck.Subscribe(this, &ServerReportUploadManager::OnAttempt)) {}

void ServerReportUploadManager::UploadReport(const Report& report) {
    // A report that is already waiting or being sent is not queued twice.
    if (std::ranges::find(queue_, report) != queue_.end()) return;
    queue_.push_back(report);
    UploadNext();
}

void ServerReportUploadManager::Forget(const std::string& id) {
    const auto place = std::ranges::find(queue_, id, &Report::Id);
    // The front stays, because `current_` belongs to it and `TakeFirst` would otherwise remove a
    // different report.
    if (place != queue_.end() && place != queue_.begin()) queue_.erase(place);
}

void ServerReportUploadManager::UploadNext() {
    // `GiveUp` frees `current_`, so a report that can't be prepared makes way for the next. The
    // loop ends when an upload is under way or the queue is empty.
    while (!current_ && !queue_.empty()) {
        // Reading the archive may log an error, whose report would come here at once. This marks the queue as busy.
        current_ = std::make_shared<UploadData>();
        const Report report = queue_.front();
        try {
            *current_ = UploadData::Of(report, parameters_);
        } catch (const std::exception& error) {
            GiveUp({}, error.what());
            continue;
        }
        // Unique reports take their archive along at once. Others go without it first: if the
        // server answers 449, a second request carries the archive.
        if (report.IsUnique())
            UploadWithArchive({current_});
        else
            uploader_.Upload(current_);
    }
}

// Attempts for a message other than the current one are ignored.
void ServerReportUploadManager::OnAttempt(const UploadArgs& attempt) {
    // After a network error the uploader tries again by itself.
    if (attempt.data != current_ || !attempt.response.network_error.empty()) return;
    // Copied now, because `current_` may be null by the time the id is logged.
    const std::string id = current_->log_name;
    // An answer that is missing or can't be read counts as -1 and so reaches the default branch.
    switch (attempt.response.server_response.value_or(ServerResponse()).rc) {
        case ServerResponse::Accepted:
        case ServerResponse::Refused:
            Finish(attempt);
            break;
        case ServerResponse::WantsArchive:
            // The archive was sent already. A server that asks for it again would do so for ever.
            if (!current_->log_data.empty()) {
                TakeFirst();
                break;
            }
            UploadWithArchive(attempt);
            // An empty archive makes `UploadWithArchive` give up and clear `current_`; then
            // nothing was restarted and nothing is traced.
            if (current_ == attempt.data) IsTrace(logger_, this).LogFormat("Restart upload ({0}) with 'log_data'", id);
            break;
        case ServerResponse::ServerError:
            IsTrace(logger_, this)
                .LogFormat("Remove report({0}) from upload because server! response code = 500(server error)", id);
            Finish(attempt);
            break;
        // The report is not marked as finished, so the next run sends it again. Now it is the turn of the next one.
        default:
            TakeFirst();
    }
    // Does nothing if the same report is being sent again, since `current_` is still set.
    UploadNext();
}

void ServerReportUploadManager::UploadWithArchive(UploadArgs upload) {
    const DataContainer data = queue_.front().data;
    // Archives up to and including the limit are encoded right here; larger ones are read and
    // encoded on another thread.
    if (data.Size() <= ServerUploader::large_archive)
        return UploadWith(engine::ToBase64(data.AllData()), std::move(upload));
    reading_ = ReadAndUpload(data, std::move(upload));
    reading_.Start();
}

// The arguments are taken by value so that they live in the coroutine across the wait.
engine::Routine ServerReportUploadManager::ReadAndUpload(DataContainer data, UploadArgs upload) {
    const auto read = [data] { return engine::ToBase64(data.AllData()); };
    UploadWith(co_await engine::OnThread(read), std::move(upload));
    // An empty archive frees the queue after `OnAttempt` or `UploadNext` has long returned, so the
    // next report has to be started from here.
    UploadNext();
}

void ServerReportUploadManager::UploadWith(std::string log_data, UploadArgs upload) {
    current_->log_data = std::move(log_data);
    if (current_->log_data.empty())
        GiveUp(std::move(upload), "'log_data' empty or null");
    else
        uploader_.Upload(current_);
}

void ServerReportUploadManager::GiveUp(UploadArgs upload, const std::string& reason) {
    // Logged before `Finish`, which takes this report off the queue.
    IsTrace(logger_, this).LogFormat("Remove report({0}) from upload because {1}", queue_.front().Id(), reason);
    upload.response.data_error = reason;
    Finish(upload);
}

void ServerReportUploadManager::Finish(const UploadArgs& upload) {
    // The report leaves the queue before listeners run, so one that adds a report here can start
    // the next upload at once.
    UploadReportComplete.RaiseSafely(TakeFirst());
    UploadComplete.Raise(upload);
}

Report ServerReportUploadManager::TakeFirst() {
    Report first = std::move(queue_.front());
    queue_.pop_front();
    current_ = nullptr;
    return first;
}

} // namespace diagnostics::reports
