// A device with the client on it and the stand-in collector beside it, on invented time.
//
//     TestDevice device;
//     device->LogEvent("won");
//     device.Deliver();
//     EXPECT_EQ(device.collector.Events("won").size(), 1u);
#pragma once

#include <random>

#include "engine/application/playtest.h"
#include "engine/base/base64.h"
#include "engine/data/json.h"
#include "engine/device/device.h"
#include "library/analytics_clients/ulvo/module/builder.h"
#include "library/analytics_clients/ulvo/umd.h"
#include "stand_ins/collector/collector.h"
#include "tests/library/core/logging/kept_log.h"

namespace ulvo {

using engine::Dictionary;
using engine::TimeSpan;
using engine::device::Reachability;
using engine::device::SetReachability;
using stand_ins::collector::Collector;
using Texts = std::vector<std::string>;

// Made up anew for every test.
struct TestSecrets {
    static std::string Letters(std::size_t count) {
        std::random_device random;
        std::string letters(count, ' ');
        for (char& letter : letters) letter = char('a' + random() % 26);
        return letters;
    }
    UMDSettings Settings() const {
        const std::string encoded = engine::ToBase64(secret);
        return {.server_url_test = std::string("https://") + Collector::test_host,
                .server_url_live = Collector::address,
                .queue_key = {queue_key.substr(0, 18), queue_key.substr(18, 2), queue_key.substr(20)},
                .signing_secret = {encoded.substr(0, 14), encoded.substr(14, 16), encoded.substr(30)}};
    }

    std::string secret = Letters(32), queue_key = Letters(24);
};

// It outlives the starts of the program.
struct TestSurroundings : TestSecrets {
    struct Post {
        engine::net::Request request;
        engine::DateTime time;
        Dictionary Body() const { return engine::ReadJson(request.body).As<Dictionary>(); }
    };
    using SetUp = std::function<void(UlvoClientBuilder&)>;

    explicit TestSurroundings(SetUp set_up = {}) : set_up(std::move(set_up)) {}
    bool HasLogged(std::string_view text) const { return log->Count(text) > 0; }

    Collector collector{secret, {.records = 100'000}};
    std::vector<Post> posts;
    engine::net::InProcessHost host{Collector::live_host, [this](const engine::net::Request& request) {
                                        if (request.method == "POST")
                                            posts.push_back({request, engine::Clock::UtcNow()});
                                        return collector.Answer(request);
                                    }};
    std::shared_ptr<core::logging::KeptLog> log = std::make_shared<core::logging::KeptLog>();
    core::modules::DynamicParametersObserver shared;
    // Has its turn at every start, when the builder has all it needs.
    SetUp set_up;
};

class TestDevice : public TestSurroundings, public engine::application::Playtest {
public:
    // The client has not started yet.
    explicit TestDevice(SetUp set_up = {})
        : TestSurroundings(std::move(set_up)), Playtest([this](engine::application::Application& application) {
              application.services.AddShared(Build(application.preferences));
          }) {}

    IUlvoClient* operator->() { return &Get<IUlvoClient>(); }
    engine::files::Preferences& Preferences() { return Program().preferences; }
    static void WithoutIds(UlvoClientBuilder& builder) {
        UMDOptions& options = builder.GetOptions();
        options.appsflyer_id = options.global_id = options.sharing_device_id = "";
    }

    // Long enough for a few events to reach a collector that is well.
    void Deliver() { Run(2.5f); }
    // Of all that has arrived, or of what came after so many.
    Texts Arrived(std::size_t skipped = 0) const {
        Texts names;
        for (const auto& event : collector.Events()) names.push_back(event.Name());
        return {names.begin() + std::ptrdiff_t(skipped), names.end()};
    }
    // Of the last event of this name, as JSON.
    std::string ParametersOf(std::string_view name) const {
        const auto events = collector.Events(name);
        return events.empty() ? "none" : engine::WriteJson(events.back().Parameters());
    }

    // --- the queue's file, read without the client's help ---
    static std::filesystem::path QueueFile() { return engine::files::DataFolder() / "UMD.bin"; }
    std::string Scrambled(std::string bytes) const {
        for (std::size_t i = 0; i < bytes.size(); ++i) bytes[i] = char(bytes[i] ^ queue_key[i % 23]);
        return bytes;
    }
    // Still scrambled.
    static Texts Records() {
        const std::string bytes = engine::files::ReadFile(QueueFile()).value_or("");
        Texts records;
        for (std::size_t at = 0; at < bytes.size(); at += records.back().size()) {
            std::size_t length = 0;
            for (int i = 0; i < 4; ++i) length = length * 256 + std::uint8_t(bytes.at(at++));
            records.push_back(bytes.substr(at, length));
            EXPECT_EQ(records.back().size(), length) << "the file is cut off";
        }
        return records;
    }
    Texts SavedNames() const {
        Texts names;
        for (const std::string& record : Records())
            names.push_back(engine::ReadJson(Scrambled(record)).Entries()["event_type"].As<std::string>());
        return names;
    }

private:
    std::shared_ptr<IUlvoClient> Build(engine::files::Preferences& preferences) {
        UlvoClientBuilder builder;
        UMDOptions& options = builder.GetOptions();
        options.appsflyer_id = "flyer";
        options.global_id = "player";
        options.sharing_device_id = "shared";
        builder.SetSettings(Settings()).SetPreferences(preferences).SetLogger(log);
        builder.SetLoggerFilter(core::logging::FilterState::Full);
        builder.SetObserverDataListener(std::make_shared<ObserverDataListener>(shared));
        if (set_up) set_up(builder);
        return builder.SetAppId("grove").SetAppVersion("1.2").SetStaticDeviceId("phone").Build();
    }
};

// So many events does a first start bring.
inline constexpr std::size_t first_events = 7;

} // namespace ulvo
