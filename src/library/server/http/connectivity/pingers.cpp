#include "library/server/http/connectivity/pingers.h"

#include "library/server/http/connectivity/physical_network.h"
#include "library/server/http/connectivity/shared_in_world.h"
#include "library/server/http/sending/request_builder.h"

namespace server::http {

void PingServer::Ping() {
    if (std::exchange(is_ping_, true)) return;
    const auto request = requests_.CreateRequestBehaviourBuilder(model_).WaitRestoreNetworkConnect().Build();
    completed_ = request->OnComplete.Subscribe([this](IHttpRequest& ping) {
        is_ping_ = false;
        Complete.RaiseToEach(!ping.Response()->IsError(), &ping.Response()->Info);
    });
    request->Send();
}

std::shared_ptr<PingService> PingService::InternetPing() { return SharedInWorld<PingService>(); }

void PingService::SetSites(const std::vector<std::string>& sites) {
    StopPing();
    requests_.clear();
    HttpRequestBuilder builder({.is_network = &PhysicalNetworkController::IsNetwork});
    for (const std::string& site : sites) {
        builder.SetType("internet_ping").SetMethod("HEAD").SetUrl(site);
        requests_.push_back(builder.SetTimeout({.TimeoutProgress = 5, .TimeoutManual = 7}).Build());
    }
}

void PingService::Ping() {
    Requests one;
    std::ranges::sample(requests_, std::back_inserter(one), 1, random_);
    Test(one);
}

void PingService::PingAll() { Test({requests_.rbegin(), requests_.rend()}); }

void PingService::StopPing() {
    ++tests_;
    awaited_ = 0;
    completions_ = {};
    for (const auto& request : requests_) request->StopSend();
}

void PingService::Test(const Requests& requests) {
    if (IsPing()) return;
    if (requests.empty()) return Complete.RaiseToEach(false, nullptr);
    // Without a network each fails as it is sent, and the last one ends the test.
    awaited_ = int(requests.size());
    const int test = tests_;
    for (const auto& request : requests) {
        if (test != tests_) return;
        completions_ += request->OnComplete.Subscribe(this, &PingService::TakeAnswer);
        request->Send();
    }
}

void PingService::TakeAnswer(IHttpRequest& request) {
    const auto response = request.Response();
    if (response->IsError() && --awaited_ > 0) return;
    StopPing();
    Complete.RaiseToEach(!response->IsError(), response->IsError() ? nullptr : &response->Info);
}

} // namespace server::http
