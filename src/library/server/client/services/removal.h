// Having the player's profile deleted after a delay, and calling that off.
//
// Both requests succeed however they end, and their data tells the outcome. Neither can be stopped: trying it throws.
#pragma once

#include "library/core/io/data_storage_parameter.h"
#include "library/core/tasks/task_source.h"

namespace server {

class IRlvManager;

// All but `Fail` are codes of the backend, which may answer with others, too.
NAMED_ENUM(TypeRemoveProfileResult, std::int32_t, Fail = -1, Success = 0, Duplicate = 222, NeedForceUpdate = 403,
           KeyError = 406, Limit = 429)

struct RemoveProfileResult {
    TypeRemoveProfileResult result = TypeRemoveProfileResult::Fail;
    std::string message;
    std::optional<engine::DateTime> time_of_delete;

    std::string ToString() const;
};

struct CancelRemoveProfileResult {
    bool success = false;
};

class RemoveUserControl {
public:
    RemoveUserControl(IRlvManager& client, core::io::IDataStorage& storage);

    // With `auto_cancel`, calls the last removal off unless that was done already.
    void Init(bool auto_cancel);

    // Starts a removal, or returns the one that runs. However it ends, the client then forgets its session and ids.
    std::shared_ptr<core::tasks::IDataSource<RemoveProfileResult>> RemoveUser(int delay_in_hours);
    // Starts to call a removal off, or returns the request that runs. It repeats until the backend answers.
    std::shared_ptr<core::tasks::IDataSource<CancelRemoveProfileResult>> CancelRemoveUser();
    bool IsApplyCancel() { return is_cancel_applied_.Value(); }

private:
    template <class Result>
    class Request;
    void SendRemoval();
    void EndRemoval(RemoveProfileResult result);
    void SendCancel();

    IRlvManager& client_;
    core::io::DataStorageParameter<bool> is_cancel_applied_;
    int delay_in_hours_ = 0;
    std::shared_ptr<Request<RemoveProfileResult>> removal_;
    std::shared_ptr<Request<CancelRemoveProfileResult>> cancel_;
};

} // namespace server
