// A pinger finds out whether a place can be reached right now.
#pragma once

#include <random>

#include "library/server/http/behaviour/request_manager.h"

namespace server::http {

class IPing {
public:
    virtual ~IPing() = default;

    // Whether a test runs. No other begins meanwhile.
    virtual bool IsPing() const = 0;
    // `Ping` tests one of the pinger's addresses, `PingAll` all of them at once.
    virtual void Ping() = 0;
    virtual void PingAll() = 0;
    virtual void StopPing() = 0;

    // The arguments are whether the test has succeeded, and the answer that has decided it, which may be null.
    engine::Event<bool, const HttpResponseInfo*> Complete;
};

// Sends one request to the client's server as soon as there is a network. It can't be stopped.
class PingServer final : public IPing {
public:
    PingServer(std::shared_ptr<IHttpRequestModel> model, ServerRequestManager& requests)
        : model_(std::move(model)), requests_(requests) {}

    bool IsPing() const override { return is_ping_; }
    void Ping() override;
    void PingAll() override { Ping(); }
    void StopPing() override {}

private:
    std::shared_ptr<IHttpRequestModel> model_;
    ServerRequestManager& requests_;
    bool is_ping_ = false;
    engine::Subscription completed_;
};

// Tests several sites. It succeeds with the first good answer, and fails when the last of them has failed.
class PingService final : public IPing {
public:
    explicit PingService(const std::vector<std::string>& sites = {}) { SetSites(sites); }
    // All web clients of the application share one for the internet.
    static std::shared_ptr<PingService> InternetPing();

    // Ends a test that runs.
    void SetSites(const std::vector<std::string>& sites);
    bool HasSites() const { return !requests_.empty(); }

    bool IsPing() const override { return awaited_ > 0; }
    void Ping() override;
    void PingAll() override;
    void StopPing() override;

private:
    using Requests = std::vector<std::shared_ptr<IHttpRequest>>;
    void Test(const Requests& requests);
    void TakeAnswer(IHttpRequest& request);

    Requests requests_;
    int awaited_ = 0, tests_ = 0;
    engine::Subscriptions completions_;
    std::minstd_rand random_{std::random_device()()};
};

} // namespace server::http
