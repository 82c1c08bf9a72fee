// What every request can do, in whichever layer it was made.
//
// Requests are shared and come unsent. One that is sent keeps itself alive until it completes, so nobody has to hold
// it. Its handlers are kept as long: what they use must be a service. Who lives shorter subscribes to `OnComplete`.
// When the application or the request's client ends, the request just ceases, and nobody is called.
#pragma once

#include "engine/waiting/task.h"
#include "library/server/http/messages/response.h"

namespace server::http {

// A stopped request passes through Canceled and ends as Completed, with a response that says so.
NAMED_ENUM(RequestStatus, std::int32_t, Created, Sending, Completed, Canceled)

class IHttpRequest : public std::enable_shared_from_this<IHttpRequest> {
public:
    IHttpRequest() = default;
    IHttpRequest(const IHttpRequest&) = delete;
    virtual ~IHttpRequest() = default;

    // Ignored while the request is being sent. A request that has completed can be sent again.
    void Send();
    // Sends, and ends with the response.
    engine::Task<HttpResponse> SendAsTask();
    // Completes the request at once, with a response that says so. Ignored unless the request is being sent.
    void StopSend();

    RequestStatus Status() const { return status_; }
    bool IsSending() const { return status_ == RequestStatus::Sending; }
    // Null as long as a backend request waits for its first sign-in.
    virtual const HttpRequestParameters* RequestData() const = 0;
    // Null until it has completed, and again from the next send on.
    const std::shared_ptr<const HttpResponse>& Response() const { return response_; }
    // The progress of a download, from 0 to 1.
    virtual float Progress() const = 0;

    // Raised once for every send, after the request's own handlers. When one of those has sent the request again,
    // `Response` is null.
    engine::Event<IHttpRequest&> OnComplete;
    engine::Event<RequestStatus> OnChangeStatus;

    std::string RequestUrl() const;
    std::string RequestAsString() const;
    // The type of the request; without one the end of its address, or "Unknown".
    std::string GetRequestType() const;
    // What went wrong, in words; none for a request that has completed well.
    std::optional<std::string> Failure() const;

protected:
    virtual void OnSend() = 0;
    // Must complete the request.
    virtual void OnStopSend() = 0;
    virtual void OnCompleteSend(const HttpResponse& response) {}
    // Ends every timer, wait and transfer, and calls nobody. Comes before every completion.
    virtual void Cease() = 0;

    void Complete(std::shared_ptr<const HttpResponse> response);

    // Tells whether the request was stopped or sent anew meanwhile. To be made before a call to handlers or listeners,
    // and asked after it.
    class ThisSend {
    public:
        explicit ThisSend(IHttpRequest& request) : request_(request.shared_from_this()), number_(request.sends_) {}
        bool IsOver() const { return !request_->IsSending() || request_->sends_ != number_; }

    private:
        std::shared_ptr<IHttpRequest> request_;
        int number_;
    };

private:
    friend class RequestOwner;
    void SetStatus(RequestStatus status);
    void Abandon();

    RequestStatus status_ = RequestStatus::Created;
    int sends_ = 0;
    bool is_abandoned_ = false;
    std::shared_ptr<const HttpResponse> response_;
    std::shared_ptr<IHttpRequest> self_while_sending_;
    std::vector<engine::Completion<HttpResponse>> tasks_;
};

// A member of whatever requests rely on. It does not keep requests alive; when it is destroyed, they cease for good.
class RequestOwner {
public:
    RequestOwner() = default;
    RequestOwner(const RequestOwner&) = delete;
    ~RequestOwner();

    void Adopt(std::weak_ptr<IHttpRequest> request);

private:
    std::vector<std::weak_ptr<IHttpRequest>> requests_;
};

// Told of a request that another has made to do its work.
using RequestCreateCallback = std::function<void(IHttpRequest& root, IHttpRequest& inner)>;

} // namespace server::http
