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
    // Whether a sign-in runs, or the pause after a failed one.
    bool IsBlockStartAuth() const { return session_.IsProcessAuthorize() || !pause_.IsDone(); }

    // `AddWait` and `WaitAuth` are false when the request may be sent at once. Otherwise the waiter is called after the
    // next sign-in that succeeds. The type names the request in the log.
    bool AddWait(const std::string& type, const http::Waiter& waiter);
    // For a request that the backend has refused under this session id. When there is a newer session already, no
    // sign-in is needed.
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
