// Two ready ways to run a request and keep what it has brought.
#pragma once

#include "library/core/tasks/data_source.h"
#include "library/server/requests/request_provider.h"

namespace server {

// One request, built once and sent at every `Run`.
template <class T>
class ConcreteRlvRequest final : public core::tasks::DefaultRunnerWithError<T> {
public:
    ConcreteRlvRequest(requests::RlvRequestProvider& requests, requests::RlvProtocol protocol,
                       std::function<T(const http::HttpResponse&)> converter) {
        const auto request = requests.CreateRequestBuilder(std::move(protocol)).Build();
        completed_ = request->OnComplete.Subscribe([this, converter](http::IHttpRequest& ended) {
            const http::HttpResponse& response = *ended.Response();
            response.IsError() ? this->OnError({response.MessageError()}) : this->OnSuccess(converter(response));
        });
        this->Set([request] { request->Send(); });
    }
    ConcreteRlvRequest(const ConcreteRlvRequest&) = delete;

private:
    engine::Subscription completed_;
};

// A source that makes a new request for every `Send`.
template <class T>
class RequestDataProvider final : public core::tasks::TemplateDataSource<T> {
public:
    using Factory = std::function<requests::RlvRequestBuilder()>;
    // None fails the source.
    using Converter = std::function<std::optional<T>(const http::HttpResponse&)>;

    // Without a converter the answer is read as T.
    explicit RequestDataProvider(Factory factory, Converter converter = {})
        : factory_(std::move(factory)), converter_(std::move(converter)) {}

    // Does nothing while it runs. A time-out of 0 is none.
    void Send(int count_repeat_on_any_error = 0, bool wait_network = false, int common_timeout_in_seconds = 0) {
        if (this->IsProcess()) return;
        this->Dispose();
        request_ = factory_()
                       .RepeatWhileAnyError(count_repeat_on_any_error)
                       .WaitRestoreNetworkConnect(wait_network)
                       .SetGlobalTimeoutInSeconds(common_timeout_in_seconds)
                       .Build();
        this->Start();
    }
    T GetData() const override { return data_; }

private:
    void OnLoadData() override {
        if (!request_) request_ = factory_().Build();
        completed_ = request_->OnComplete.Subscribe([this](http::IHttpRequest& request) { Take(*request.Response()); });
        request_->Send();
    }
    void OnStopLoadData() override {
        completed_ = {};
        if (request_) request_->StopSend();
    }
    void OnClear() override {
        OnStopLoadData();
        request_ = nullptr;
        data_ = T();
    }
    void Take(const http::HttpResponse& response) {
        if (response.IsError()) return this->TaskFail(response.MessageError());
        std::optional<T> data = converter_ ? converter_(response) : response.GetAs<T>();
        if (!data) return this->TaskFail();
        data_ = std::move(*data);
        this->TaskSuccess();
    }

    Factory factory_;
    Converter converter_;
    std::shared_ptr<http::IHttpRequest> request_;
    engine::Subscription completed_;
    T data_{};
};

} // namespace server
