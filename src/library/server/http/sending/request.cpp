/*
 * Leads a request from `Send` through the derived class's `OnSend` to `Complete`, which tells
 * listeners and tasks. `self_while_sending_` keeps the request alive meanwhile and also marks the
 * send as open, so a second completion does nothing. The world's `RequestOwner` holds weak
 * references and abandons the requests still alive when it is destroyed.
 */
#include "library/server/http/sending/request.h"

#include "engine/scene/world.h"
#include "library/server/http/messages/urls.h"

namespace server::http {
namespace {

struct RequestsOfTheWorld : RequestOwner {
    explicit RequestsOfTheWorld(engine::scene::World&) {}
};

} // namespace

void IHttpRequest::Send() {
    engine::scene::World* const world = engine::scene::World::Current();
    if (!world || is_abandoned_ || IsSending() || status_ == RequestStatus::Canceled) return;
    // One adoption, at the first send, covers all later ones.
    if (sends_++ == 0) world->Part<RequestsOfTheWorld>().Adopt(weak_from_this());
    self_while_sending_ = shared_from_this();
    response_ = nullptr;
    // A listener to the status may stop the request and send it again. The inner send then makes
    // `sends_` 2 and runs `OnSend`; the outer one still holds 1 and leaves it alone.
    const ThisSend send(*this);
    SetStatus(RequestStatus::Sending);
    if (!send.IsOver()) OnSend();
}

engine::Task<HttpResponse> IHttpRequest::SendAsTask() {
    // Entered before `Send`, because an answer from the cache completes the request within that
    // call. During a running send, the task simply joins it.
    const engine::Task<HttpResponse> task = tasks_.emplace_back().Task();
    Send();
    return task;
}

void IHttpRequest::StopSend() {
    if (!IsSending()) return;
    const auto self = shared_from_this();
    SetStatus(RequestStatus::Canceled);
    if (!is_abandoned_) OnStopSend();
}

void IHttpRequest::Complete(std::shared_ptr<const HttpResponse> response) {
    const auto self = std::exchange(self_while_sending_, nullptr);
    if (!self) return;
    Cease();
    response_ = response;
    // Taken out before anyone is called, so that a handler that sends again gets its new task
    // answered by the new send and not by this response.
    auto tasks = std::exchange(tasks_, {});
    SetStatus(RequestStatus::Completed);
    OnCompleteSend(*response);
    if (!is_abandoned_) OnComplete.RaiseToEach(*this);
    for (auto& task : tasks)
        if (!is_abandoned_) task.TrySet(*response);
}

void IHttpRequest::SetStatus(RequestStatus status) {
    if (std::exchange(status_, status) != status) OnChangeStatus.RaiseToEach(status);
}

void IHttpRequest::Abandon() {
    is_abandoned_ = true;
    // Set directly, not through `SetStatus`, so that no listener is called.
    if (IsSending()) status_ = RequestStatus::Canceled;
    Cease();
    self_while_sending_ = nullptr;
}

std::string IHttpRequest::RequestUrl() const { return RequestData() ? RequestData()->Data.Url : ""; }
std::string IHttpRequest::RequestAsString() const { return RequestData() ? RequestData()->Data.Body.AsString() : ""; }

std::string IHttpRequest::GetRequestType() const {
    if (RequestData() && !RequestData()->Type.empty()) return RequestData()->Type;
    const std::string from_url = RequestTypeFromUrl(RequestUrl());
    return from_url.empty() ? "Unknown" : from_url;
}

std::optional<std::string> IHttpRequest::Failure() const {
    const std::string request = "Request(" + GetRequestType() + ") ";
    if (!response_) return request + "is returned a response as null";
    if (response_->IsCanceled()) return request + "was stopped";
    if (!response_->IsError()) return std::nullopt;
    return request + "completed(" + engine::ToText(response_->GetTypeError()) + ") with error(" +
           response_->MessageError() + ")";
}

RequestOwner::~RequestOwner() {
    // The list is swapped out before the walk, so a request adopted meanwhile lands in a new list
    // and is met in the next round.
    while (!requests_.empty())
        for (const auto& adopted : std::exchange(requests_, {}))
            if (const auto request = adopted.lock()) request->Abandon();
}

void RequestOwner::Adopt(std::weak_ptr<IHttpRequest> request) {
    // Requests that are gone make room before the list grows.
    if (requests_.size() == requests_.capacity()) {
        // Sweeping only when the list is full keeps adoption cheap. Of 8 entries with 3 expired, 5
        // stay and room for 10 is reserved, so the next sweep is some adoptions away.
        std::erase_if(requests_, [](const auto& adopted) { return adopted.expired(); });
        requests_.reserve(2 * requests_.size());
    }
    requests_.push_back(std::move(request));
}

} // namespace server::http
