/*
 * Keeps requests waiting until there is a session, and runs the sign-ins they need. The first
 * waiter starts a sign-in unless one runs or a pause lasts; its end arrives in `TakeSignIn`, which
 * releases the waiters or plans another attempt.
 */
#include "library/server/requests/authorization_handler.h"

#include "library/server/http/sending/later.h"

namespace server::requests {

AuthorizationHandler::AuthorizationHandler(ISession& session, std::shared_ptr<core::logging::ILogging> logger)
    : session_(session),
      logger_(std::move(logger)),
      sign_ins_(session.SignInEnded.Subscribe(this, &AuthorizationHandler::TakeSignIn)) {}

bool AuthorizationHandler::AddWait(const std::string& type, const http::Waiter& waiter) {
    if (HasSession()) return false;
    AddToWait(type, waiter);
    return true;
}

bool AuthorizationHandler::WaitAuth(const std::string& type, const std::string& refused_sid,
                                    const http::Waiter& waiter) {
    // When "a" was refused and the session is "b" by now, the request can go out again at once.
    if (HasSession() && refused_sid != GetSid()) return false;
    AddToWait(type, waiter);
    return true;
}

void AuthorizationHandler::AddToWait(const std::string& type, const http::Waiter& waiter) {
    if (!waiting_.Add(waiter)) return;
    Log(type, "Add wait authorize");
    if (IsBlockStartAuth()) return;
    Log(type, "Start Authorize");
    StartAuth();
}

void AuthorizationHandler::StartAuth() {
    // `TakeSignIn` plans a new pause only when this one is done, so it is cleared before the
    // sign-in can fail.
    pause_ = {};
    if (!session_.IsProcessAuthorize()) session_.SignInAnonymously();
}

void AuthorizationHandler::TakeSignIn(bool is_authorized) {
    if (is_authorized) {
        // Cleared before the release: a released request that asks `AddWait` again would otherwise
        // still find the way blocked.
        pause_ = {};
        pauses_.Reset();
        Log("", "End Authorize");
        waiting_.Release("End Authorize");
    } else if (pause_.IsDone() && waiting_.Count() > 0) {
        // Reached only while somebody waits. A failed sign-in that nobody waits for is not
        // repeated.
        pause_ = http::CallAfter(float(pauses_.Current()), [this] { StartAuth(); });
        pauses_.MoveNext();
    }
}

void AuthorizationHandler::Log(const std::string& type, std::string_view what) {
    core::logging::LogBuilder(IsDebug(logger_.get(), this, type))
        .AddNode(what)
        .AddNode("Count Callbacks", waiting_.Count())
        .Build();
}

} // namespace server::requests
