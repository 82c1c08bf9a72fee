#include "stand_ins/backend/backend.h"

#include <gtest/gtest.h>

#include "engine/data/json.h"
#include "engine/files/files.h"
#include "engine/scene/world.h"
#include "engine/waiting/task.h"
#include "tests/stand_ins/backend/served_backend.h"

namespace stand_ins::backend {
namespace {

net::Request EventRequest(const Dictionary& event, const std::string& sid = "") {
    return {.url = std::string(Backend::address) + "/event",
            .method = "POST",
            .headers = {{"sid", sid}},
            .body = engine::WriteJson(event)};
}

// Looks only at the body. A test that needs the status code calls Answer itself.
Value Ask(Backend& backend, const net::Request& request) {
    return engine::ReadJson(backend.Answer(request).response.body);
}
// Only for answers that hold an rc, since the result of Find is used unchecked.
int RcOf(const Value& answer) { return answer.As<Dictionary>().Find("rc")->As<int>(); }

// Without a token the device signs in anonymously, with one it signs in to that account.
Value SignIn(Backend& backend, const std::string& device, const std::string& facebook_token = "") {
    return Ask(
        backend,
        EventRequest({{"type", facebook_token.empty() ? "in.anonymous_authorization" : "in.facebook_authorization"},
                      {"device", Dictionary{{"uid", device}}},
                      {"token", facebook_token}}));
}

// Takes the request by value, so that it lives in the coroutine and not with a caller who may be
// gone when it resumes.
engine::Task<net::Response> Send(net::Request request) {
    net::WebRequest sent(std::move(request));
    co_return co_await sent;
}

TEST(StandInBackend, AnAccountBringsItsPlayerToAnotherDevice) {
    Backend backend;
    const std::string player = TextIn(SignIn(backend, "phone"), "user_uid");
    EXPECT_NE(TextIn(SignIn(backend, "tablet"), "user_uid"), player);
    // Signing in to a new account keeps the phone's player and ties it to "anna". The tablet then
    // receives this player through the account and keeps it when it signs in anonymously.
    EXPECT_EQ(TextIn(SignIn(backend, "phone", "anna"), "user_uid"), player);
    EXPECT_EQ(TextIn(SignIn(backend, "tablet", "anna"), "user_uid"), player);
    EXPECT_EQ(TextIn(SignIn(backend, "tablet"), "user_uid"), player);

    Backend without_memory;
    // A backend that has seen nothing gives the phone the same player, so the id of a new player
    // follows from the device.
    EXPECT_EQ(TextIn(SignIn(without_memory, "phone"), "user_uid"), player);
}

TEST(StandInBackend, KnowsAPlayerAlsoWhenItsTableOfAccountsIsDamaged) {
    Backend backend;
    const std::string player = TextIn(SignIn(backend, "phone", "anna"), "user_uid");
    backend.GetState().Change("accounts") = Dictionary();
    EXPECT_EQ(TextIn(SignIn(backend, "phone", "anna"), "user_uid"), player);
    // The phone's player already belongs to "anna", so another account on the same phone must not
    // get it.
    EXPECT_NE(TextIn(SignIn(backend, "phone", "ben"), "user_uid"), player);
}

TEST(StandInBackend, KeepsSessionsInItsFolderAndTakesATestersTroubleAndAnswers) {
    // The process id keeps runs at the same time out of each other's folder.
    const auto folder = std::filesystem::temp_directory_path() / ("number_grove_backend_" + std::to_string(getpid()));
    Backend first(folder);
    const std::string sid = TextIn(SignIn(first, "phone"), "sid");
    engine::files::WriteFile(folder / "answers.json", R"({"in.start_migration": {"rc": 1}})");
    engine::files::WriteFile(folder / "behaviour.json", R"({"fault": "InternalError", "times": 1})");

    // Shares nothing with the first but the folder, so the session it accepts below was read from
    // there.
    Backend second(folder);
    // Uses up the one fault from behaviour.json, so the same request succeeds on the next line.
    EXPECT_EQ(second.Answer(EventRequest({{"type", "in.set_locale"}}, sid)).response.code, 500);
    EXPECT_EQ(RcOf(Ask(second, EventRequest({{"type", "in.set_locale"}}, sid))), 0);
    EXPECT_EQ(RcOf(Ask(second, EventRequest({{"type", "in.start_migration"}}, sid))), 1);
    second.ExpireSessions();
    EXPECT_EQ(RcOf(Ask(second, EventRequest({{"type", "in.set_locale"}}, sid))), 401);
    std::filesystem::remove_all(folder);
}

TEST(StandInBackend, UnderstandsEveryWayToAsk) {
    // The name comes from the path, or from an event in the query or the body, with or without
    // percent encoding. An app that is a dictionary gives its key, here "store", and unreadable
    // JSON gives an empty name.
    const struct {
        std::string path, body, name;
    } cases[]{
        {"time", "", "time"},
        {"payable?device_id=7", "", "payable"},
        {"event?event=%7B%22type%22%3A%22in.gdpr%22%7D", "", "in.gdpr"},
        {"ask", "event=%7b%22app%22%3a+%22server_variables%22%7d", "server_variables"},
        {"ask", R"(event={"app":{"store":"googleplay"}})", "store"},
        {"event", "{broken", ""},
    };
    for (const auto& [path, body, name] : cases)
        EXPECT_EQ(Call::From({.url = "https://host/" + path, .body = body}).name, name) << path << body;
}

TEST(StandInBackend, AnswersOnALaterFrameAndWithinTheLimitsOfTheRequest) {
    engine::scene::World world;
    Backend backend;
    const net::InProcessHost host = backend.Listen();
    // Expects the answer after exactly this many steps of one second: it must not be there before
    // any of them, and must be there after the last.
    const auto result_after = [&](int seconds, net::Request request) {
        const auto sent = Send(std::move(request));
        for (int i = 0; i < seconds; ++i) {
            EXPECT_FALSE(sent.IsDone());
            world.Step(1);
        }
        return sent.Result().result;
    };
    const std::string time = std::string(Backend::address) + "/time";
    EXPECT_EQ(result_after(1, {.url = time}), net::Result::Success);
    EXPECT_EQ(result_after(1, {.url = time, .largest_answer = 5}), net::Result::DataProcessingError);
    EXPECT_EQ(result_after(1, {.url = "https://nobody.invalid/time"}), net::Result::ConnectionError);
    // No answer comes at all, so the request ends by its own limit of 4 seconds.
    backend.SetTrouble({.fault = Fault::Silent, .times = 1});
    EXPECT_EQ(result_after(4, {.url = time, .longest_seconds = 4}), net::Result::Timeout);
    // A delay of 3 seconds stays below the limit of 4, so the request is late but succeeds.
    backend.SetTrouble({.seconds = 3, .only = "time"});
    EXPECT_EQ(result_after(3, {.url = time, .longest_seconds = 4}), net::Result::Success);
}

TEST(StandInBackend, AHandlerThatThrowsIsLoggedAndAnErrorOfTheServer) {
    engine::LogCapture console;
    engine::scene::World world;
    Backend backend;
    const net::InProcessHost host = backend.Listen();
    // The exception must not escape into the world's step: the sender gets code 500 and the
    // message goes to the log.
    backend.Add("in.gift", Backend::Session::NotNeeded,
                [](const Call&, State&) -> Dictionary { throw engine::KeyError("no gifts"); });
    const auto sent = Send(EventRequest({{"type", "in.gift"}}));
    world.Step(1);
    EXPECT_EQ(sent.Result().code, 500);
    ASSERT_EQ(console.Lines().size(), 1u);
    EXPECT_NE(console.Lines()[0].text.find("no gifts"), std::string::npos);
}

TEST(StandInBackend, AnswersOverASocket) {
    engine::scene::World world;
    Backend backend;
    const ServedBackend served(backend);
    // The session was opened by a direct call. It is also valid over the socket, because the same
    // backend answers both.
    net::Request request = EventRequest({{"type", "in.set_locale"}}, TextIn(SignIn(backend, "phone"), "sid"));
    request.url = served.Address() + "event";
    // A real socket answers in its own time, so the loop steps until the answer is there and
    // doesn't count frames.
    const auto sent = Send(request);
    while (!sent.IsDone()) world.Step(0.01f);
    EXPECT_EQ(RcOf(engine::ReadJson(sent.Result().body)), 0);
}

} // namespace
} // namespace stand_ins::backend
