// A web client on invented time, whose server and public sites answer as a test tells them.
#pragma once

#include <gmock/gmock.h>

#include "engine/device/device.h"
#include "engine/files/files.h"
#include "engine/net/in_process.h"
#include "engine/scene/world.h"
#include "library/server/http/web_client.h"
#include "tests/engine/files/temporary_folder.h"

namespace server::http {

namespace net = engine::net;
using engine::device::Reachability;
using net::Reply;

// Puts messages one after another into one string, as "tag message" lines, so that a test can look
// for words that must or must not be there. The level and the log name are dropped. IsLog agrees
// to everything, so what is missing from the text was not held back here.
struct KeptLog final : core::logging::ILogging {
    using Level = core::logging::TypeLog;
    using Name = core::logging::LogName;
    bool IsLog(Level, const Name&, const Name&) override { return true; }
    void Log(Level, const Name&, const Name& tag, std::string_view message) override {
        text += tag.Text() + " " + std::string(message) + "\n";
    }
    std::string text;
};

// The wait is set to Reply::never, so a request that gets this has to end by a timeout or by being
// stopped.
inline Reply Silence() { return {.seconds = Reply::never}; }

class WebTest : public testing::Test {
protected:
    static constexpr const char* address = "https://server.invalid";

    WebTest() { engine::files::SetDataFolder(device.path); }
    // The client goes before the world, and both go before the process-wide settings are put back,
    // so neither sees them change. The members are destroyed after this body, so the folder of
    // `device` still exists while the data folder is being reset.
    ~WebTest() override {
        client = nullptr;
        world = nullptr;
        engine::device::SetReachability({});
        engine::files::SetDataFolder({});
    }

    // The path "time" has to match the "/time" that Serve looks for, or the server pings would be
    // counted among the requests of a test.
    WebBuilder Builder() const {
        WebBuilder builder;
        builder.SetLogger(log).SetLoggerFilter(core::logging::FilterState::Full).SetServerUrl(address);
        return builder.SetServerPing(std::make_shared<EmptyRequestModel>("time", form_content, "GET"));
    }
    // A client that has found out how the connection is.
    void Connect(const WebBuilder& builder) {
        client = builder.Build();
        Run(0.125f);
    }
    void Connect() { Connect(Builder()); }
    HttpRequestBehaviourBuilder Request(std::string path = "thing") {
        return client->RequestManager().CreateRequestBehaviourBuilder(
            std::make_shared<EmptyRequestModel>(std::move(path), form_content, "GET"));
    }

    // A step of 1/32 second is exact in binary, so the sum gathers no rounding error: Run(1) makes
    // 32 steps and Run(0.125f) makes 4. A length between two steps is rounded up.
    void Run(float seconds) {
        for (float passed = 0; passed < seconds; passed += 1 / 32.f) world->Step(1 / 32.f);
    }
    // Sends it, unless it is under way, and waits a quarter of an hour at most.
    HttpResponse Finish(const std::shared_ptr<IHttpRequest>& request) {
        const auto response = request->SendAsTask();
        // The limit is 28800 steps of world time, so a request that does not end cannot hang the
        // loop.
        for (int frame = 0; frame < 900 * 32 && !response.IsDone(); ++frame) world->Step(1 / 32.f);
        return response.Result();
    }
    // The whole seconds between one request and the next.
    std::vector<int> Pauses() const {
        std::vector<int> pauses;
        // Requests at 0, 1.03 and 4.1 seconds give 1 and 3, as fractions are cut off. The time an
        // answer took is part of the pause. Fewer than two requests give an empty list.
        for (std::size_t i = 1; i < times.size(); ++i) pauses.push_back(int(times[i] - times[i - 1]));
        return pauses;
    }
    // One for each request; the last stays.
    void AnswerWith(std::vector<Reply> replies) {
        // The function owns its copy of the replies and its place in them, so a new call starts
        // from the first again. With two replies the requests get 0, 1, 1, 1 and so on. The list
        // must not be empty, because size() - 1 would wrap around.
        answer = [replies, next = std::size_t()](const net::Request&) mutable {
            return replies[std::min(next++, replies.size() - 1)];
        };
    }

    TemporaryFolder device;
    std::unique_ptr<engine::scene::World> world = std::make_unique<engine::scene::World>();
    std::shared_ptr<KeptLog> log = std::make_shared<KeptLog>();
    std::shared_ptr<IWebClient> client;

    bool has_internet = true, has_server = true;
    int internet_pings = 0, server_pings = 0;
    // All but the pings.
    net::InProcessHost::Answer answer = [](const net::Request&) { return Reply::Of(200, "{}"); };
    std::vector<net::Request> requests;
    std::vector<float> times;

private:
    // Pings are told apart first, by the method HEAD or the path, and are answered from the two
    // flags. They leave `requests`, `times` and `answer` untouched, so a test can count its own
    // requests exactly.
    Reply Serve(const net::Request& request) {
        const auto ping = [](int& count, bool is_there) {
            ++count;
            return is_there ? Reply::Of(200) : Reply::Refusal();
        };
        if (request.method == "HEAD") return ping(internet_pings, has_internet);
        if (request.url.ends_with("/time")) return ping(server_pings, has_server);
        requests.push_back(request);
        times.push_back(world->RealTime());
        return answer(request);
    }

    // Declared last, because Serve uses the members above: they exist before the host can call it
    // and outlive the host.
    net::InProcessHost host_{"server.invalid", [this](const net::Request& request) { return Serve(request); }};
};

} // namespace server::http
