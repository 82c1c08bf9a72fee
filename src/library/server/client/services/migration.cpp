/*
 * Runs one migration request at a time and shares its source among callers. `Migration` creates
 * the source and sends the request, a handler reports failed attempts as they happen, and
 * `Complete` stores the result and ends the source. `ResultOf` decides for both handlers what an
 * answer means.
 */
#include "library/server/client/services/migration.h"

#include "library/server/client/manager.h"

namespace server {

// Until `Complete` has run, `GetData` gives `None`.
struct MigrationService::Running final : core::tasks::TaskSource, core::tasks::IDataSourceReadonly<MigrationResult> {
    MigrationResult GetData() const override { return result; }
    MigrationResult result = MigrationResult::None;
};

static MigrationResult ResultOf(const http::HttpResponse& response) {
    if (response.IsCanceled()) return MigrationResult::Error;
    if (!response.IsError()) return MigrationResult::Ok;
    // Only two codes keep their meaning: 1 becomes `NoDiff` and 400 `NoExist`, while 403, say,
    // becomes `Error`. An error with code 0 also becomes `Error`, never `Ok`.
    const auto result = MigrationResult(response.ResponseCode());
    return result == MigrationResult::NoDiff || result == MigrationResult::NoExist ? result : MigrationResult::Error;
}

std::shared_ptr<core::tasks::IDataSourceReadonly<MigrationResult>> MigrationService::Migration(bool force) {
    // The `force` of this call has no effect while another migration runs.
    if (running_) return running_;
    // The local copy keeps the source for the return below, even if `Complete` has already emptied
    // `running_`.
    const auto started = running_ = std::make_shared<Running>();
    started->Start();

    const auto protocol = client_.CreateBuilderProtocolWithDictionaryResponse()
                              .SetTypeRequest("start_migration")
                              .SetAuthorizeRequire()
                              .AddParameter("uid", uid_)
                              .AddParameter("force", force)
                              .Build();
    auto request = client_.RequestManager().CreateRequestBuilder(protocol);
    AddHandlerOfAllAttempts(request, [this](const http::HttpResponse& response) {
        // `NoDiff` and `NoExist` come as errors too, but they are answers and not failed attempts.
        if (!response.IsCanceled() && ResultOf(response) == MigrationResult::Error)
            MigrationFailEvent.RaiseToEach(response.MessageError());
    });
    request.WaitRestoreNetworkConnect()
        .WaitRestoreServerConnect()
        .RepeatWhileServerInnerCode({int(MigrationResult::NoDiff), int(MigrationResult::NoExist)}, {}, http::unlimited)
        .RepeatWhileWebError(http::unlimited)
        .OnRequestComplete([this](const http::HttpResponse& response) { Complete(response); })
        .Run();
    return started;
}

void MigrationService::Complete(const http::HttpResponse& response) {
    // Emptied before the source ends, so that a listener who calls `Migration` again gets a new
    // run and not this finished one.
    const auto ended = std::exchange(running_, nullptr);
    // Both results are set before the source ends: listeners may read either, and `IsMigration`
    // below reads `result_`. It also holds for `NoDiff` and `NoExist`, so those end in success.
    ended->result = result_ = ResultOf(response);
    if (IsMigration()) return ended->TaskSuccess();
    const std::string reason = "Migration was failed(" + response.MessageError() + ")";
    core::logging::IsError(&logger_, this).Log(reason);
    ended->TaskFail(reason);
}

} // namespace server
