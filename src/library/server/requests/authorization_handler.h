// Where requests wait for the sign-in. It starts one for them, and after a failure another, ever more slowly. A failure
// never ends a wait.
#pragma once

#include "engine/waiting/task.h"
#include "library/core/logging/logging.h"
#include "library/core/tasks/handlers.h"
#include "library/server/http/connectivity/waiting_list.h"
#include "library/server/requests/session.h"

namespace server::requests {

class AuthorizationHandler {
public:
    AuthorizationHandler(ISession& session, std::shared_ptr<core::logging::ILogging> logger);

    std::string GetSid() const { return session_.Sid(); }
    // A sign-in runs, or the pause before the next one does.
    bool IsBlockStartAuth() const { return session_.IsProcessAuthorize() || !pause_.IsDone(); }

    // Both are false when the request may go at once. Else the waiter is called after the next sign-in that succeeds.
    // The type is for the log.
    bool AddWait(const std::string& type, const http::Waiter& waiter);
    // For a request that was refused under this session id; one that is older than the present needs no new sign-in.
    bool WaitAuth(const std::string& type, const std::string& refused_sid, const http::Waiter& waiter);

private:
    bool HasSession() const { return !IsBlockStartAuth() && !GetSid().empty(); }
    void AddToWait(const std::string& type, const http::Waiter& waiter);
    void StartAuth();
    void TakeSignIn(bool is_authorized);
    void Log(const std::string& type, std::string_view what);

    ISession& session_;
    std::shared_ptr<core::logging::ILogging> logger_;
    http::WaitingList waiting_;
    core::tasks::DelayIterator pauses_;
    engine::Routine pause_;
    engine::Subscription sign_ins_;
};

} // namespace server::requests
