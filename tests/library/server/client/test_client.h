// A device with the backend client on it and the stand-in backend beside it, on invented time.
//
//     TestClient device;
//     device.SignIn();
//     device.backend.SetTrouble({.fault = Fault::Silent});
//     device.Kill();
//     device.Start();
#pragma once

#include <gtest/gtest.h>

#include "engine/application/playtest.h"
#include "engine/data/json.h"
#include "library/server/client/module/builder.h"
#include "stand_ins/backend/backend.h"

namespace server {

using stand_ins::backend::Backend;
using stand_ins::backend::Call;
using stand_ins::backend::Fault;

// It outlives the starts of the program.
struct TestSurroundings {
    // Of the client, at every level.
    struct KeptLog final : core::logging::ILogging {
        using LogName = core::logging::LogName;
        bool IsLog(core::logging::TypeLog, const LogName&, const LogName&) override { return true; }
        void Log(core::logging::TypeLog level, const LogName& sender, const LogName& tag,
                 std::string_view message) override {
            core::logging::LogStringFactory::CreateStringBuilder(text, level, sender, tag, message);
        }
        std::string text;
    };

    Backend backend{};
    engine::net::InProcessHost host = backend.Listen();
    std::shared_ptr<KeptLog> log = std::make_shared<KeptLog>();
    // Has its turn at every start, when the builder has all it needs.
    std::function<void(RlvClientBuilder&)> set_up;
    Config config;
};

class TestClient : public TestSurroundings, public engine::application::Playtest {
public:
    explicit TestClient(std::function<void(RlvClientBuilder&)> set_up = {}, Config config = {})
        : TestSurroundings{.set_up = std::move(set_up), .config = std::move(config)},
          Playtest([this](engine::application::Application& application) { application.services.AddShared(Build()); }) {
    }

    IRlvManager& Client() { return Get<IRlvManager>(); }
    IRlvManager* operator->() { return &Client(); }

    // Waits for the one that happens by itself.
    void SignIn() {
        AuthorizeService& service = Client().AuthorizeService();
        EXPECT_TRUE(RunUntil([&] { return service.Info().IsAuthorized() && !service.IsProcessAuthorize(); }, 300));
    }
    // Any request that needs the session: "in.set_locale".
    requests::RlvRequestBuilder RequestWithSession() {
        auto protocol = Client().CreateBuilderProtocolWithDictionaryResponse();
        return Client().RequestManager().CreateRequestBuilder(
            protocol.SetTypeRequest("set_locale").SetAuthorizeRequire().Build());
    }
    http::HttpResponse ResponseTo(const std::shared_ptr<http::IHttpRequest>& request) {
        EXPECT_TRUE(RunUntil([&] { return request->Response() != nullptr; }, 300));
        return request->Response() ? *request->Response() : http::HttpResponse();
    }
    // Runs until it has ended in any way, and gives its data.
    auto Await(const auto& source) {
        EXPECT_TRUE(RunUntil([&] { return !source->IsProcess(); }, 300));
        return source->GetData();
    }

    // All answers to calls of this name get these entries from now on, in place of earlier ones.
    void ChangeAnswers(const std::string& name, engine::Dictionary entries) {
        changes_[name] = backend.Answering.Subscribe([=](const Call& call, engine::Dictionary& answer) {
            if (call.name == name)
                for (const auto& [key, value] : entries) answer[key] = value;
        });
    }
    // The parameters of the last call of this name, as JSON.
    std::string Sent(const std::string& name) { return sent_[name]; }
    int Logged(std::string_view text) const {
        int count = 0;
        for (std::size_t place = 0; (place = log->text.find(text, place)) != text.npos; ++place) ++count;
        return count;
    }

private:
    std::shared_ptr<IRlvManager> Build() const {
        RlvClientBuilder builder;
        builder.SetConfig(config).SetServerUrl(Backend::address).SetAppServerDomainName("grove").SetDataCrypt(false);
        builder.SetLogger(log).SetLoggerFilter(core::logging::FilterState::Full);
        builder.Parameters().SetDeviceId("phone").SetDeviceTokens({"shared"}).SetAppsFlyerId("attributed");
        if (set_up) set_up(builder);
        return builder.Build();
    }

    std::map<std::string, std::string> sent_;
    engine::Subscription listening_ = backend.Answering.Subscribe(
        [this](const Call& call, engine::Dictionary&) { sent_[call.name] = engine::WriteJson(call.parameters); });
    std::map<std::string, engine::Subscription> changes_;
};

} // namespace server
