// Has the backend bring over the profile that the player had under an older id. It asks until the answer is definite.
#pragma once

#include "library/core/tasks/task_source.h"
#include "library/server/http/messages/response.h"

namespace server {

class IRlvManager;

// `Ok`, `NoDiff` and `NoExist` are definite answers, and their numbers the backend's codes.
NAMED_ENUM(MigrationResult, std::int32_t, None = -1, Ok = 0, NoDiff = 1, NoExist = 400, Error = 500)

class MigrationService {
public:
    MigrationService(std::string uid, IRlvManager& client, core::logging::ILogging& logger)
        : uid_(std::move(uid)), client_(client), logger_(logger) {}

    // Starts a migration, or returns the one that runs. `force` is passed on to the backend.
    std::shared_ptr<core::tasks::IDataSourceReadonly<MigrationResult>> Migration(bool force);
    // The result of the last migration that has ended in this run.
    MigrationResult GetMigrationResult() const { return result_; }
    bool IsMigration() const { return result_ != MigrationResult::None && result_ != MigrationResult::Error; }

    // Raised for every attempt that fails, with its error.
    engine::Event<const std::string&> MigrationFailEvent;

private:
    struct Running;
    void Complete(const http::HttpResponse& response);

    const std::string uid_;
    IRlvManager& client_;
    core::logging::ILogging& logger_;
    std::shared_ptr<Running> running_;
    MigrationResult result_ = MigrationResult::None;
};

} // namespace server
