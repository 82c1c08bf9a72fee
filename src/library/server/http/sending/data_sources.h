// A request as a data source: starting the source sends it, unless it is under way or has ended already.
#pragma once

#include "library/core/tasks/data_source.h"
#include "library/server/http/sending/request.h"

namespace server::http {

template <class T>
class RequestDataSource : public core::tasks::TemplateDataSource<T> {
public:
    explicit RequestDataSource(std::shared_ptr<IHttpRequest> request) : request_(std::move(request)) {}

    T GetData() const override {
        // The result of a request that has ended is there for the asking.
        if (!this->IsProcess() && !this->IsCompleted() && request_->Response())
            const_cast<RequestDataSource*>(this)->Start();
        return result_;
    }

protected:
    // Reads the result from a response without an error. An exception makes the source fail.
    virtual T GetRequestResult(const HttpResponse& response) = 0;

private:
    void OnLoadData() override {
        if (request_->Response()) return TakeResponse();
        completed_ = request_->OnComplete.Subscribe([this](IHttpRequest&) { TakeResponse(); });
        request_->Send();
    }
    void OnStopLoadData() override {
        completed_ = {};
        request_->StopSend();
    }
    void TakeResponse();

    std::shared_ptr<IHttpRequest> request_;
    engine::Subscription completed_;
    T result_{};
};

class HttpResponseRequestDataSource final : public RequestDataSource<HttpResponse> {
public:
    using RequestDataSource::RequestDataSource;

private:
    HttpResponse GetRequestResult(const HttpResponse& response) override { return response; }
};

template <class T>
class ResultRequestDataSource final : public RequestDataSource<T> {
public:
    // The converter gets the text of the answer, and throws when that is of no use. Without one the answer is read as
    // T.
    explicit ResultRequestDataSource(std::shared_ptr<IHttpRequest> request,
                                     std::function<T(std::string_view)> converter = {})
        : RequestDataSource<T>(std::move(request)), converter_(std::move(converter)) {}

private:
    T GetRequestResult(const HttpResponse& response) override {
        return converter_ ? converter_(response.AsString()) : response.GetAs<T>().value_or(T());
    }

    std::function<T(std::string_view)> converter_;
};

namespace detail {
// Inside a catch block. The answer is what it has logged.
std::string LogFailedConversion(const IHttpRequest& request, const std::type_info& wanted);
} // namespace detail

template <class T>
void RequestDataSource<T>::TakeResponse() {
    completed_ = {};
    if (const auto failure = request_->Failure()) return this->TaskFail(*failure);
    try {
        result_ = GetRequestResult(*request_->Response());
    } catch (const std::exception&) {
        return this->TaskFail(detail::LogFailedConversion(*request_, typeid(T)));
    }
    this->TaskSuccess();
}

} // namespace server::http
