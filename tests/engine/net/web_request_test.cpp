/*
 * Sends requests through WebRequest to servers on this machine and checks the response, the saved
 * file or what the server received. Send turns the waiting coroutine into a plain call by resuming
 * the waits until the task is done. The servers answer by path, so one server can play several
 * good and bad ones. Several tests also count the requests, to show that nothing was sent.
 */
#include "engine/net/web_request.h"

#include <gmock/gmock.h>

#include "engine/base/text.h"
#include "engine/files/files.h"
#include "engine/net/network_transfer.h"
#include "engine/waiting/task.h"
#include "tests/engine/files/temporary_folder.h"
#include "tests/engine/net/local_server.h"

namespace engine::net {
namespace {

using testing::AllOf;
using testing::Contains;
using testing::ContainsRegex;
using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;
using testing::Pair;
using testing::StartsWith;

Response Send(Request request) {
    // The request is a parameter and not a capture, so it lives in the coroutine's own frame while
    // that is suspended.
    const auto send = [](Request request) -> Task<Response> {
        WebRequest web_request(std::move(request));
        co_return co_await web_request;
    };
    const Task<Response> sending = send(std::move(request));
    while (!sending.IsDone()) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        // Nothing else resumes waiting coroutines here, so without this call the loop would never
        // end.
        Waits::Resume({});
    }
    return sending.Result();
}

TEST(WebRequest, SendsAndReceivesWhatItIsGiven) {
    const LocalServer server([](const std::string& request) -> std::string {
        if (request.starts_with("GET /moved")) return "HTTP/1.1 302 x\r\nLocation: /there\r\n\r\n";
        return "HTTP/1.1 200 OK\r\nX-Mood:  sunny \r\nContent-Length: 5\r\n\r\nhello";
    });
    const Response answer =
        Send({.url = server.Address("form"), .method = "PUT", .headers = {{"X-Name", "grove"}}, .body = "a=1"});
    EXPECT_EQ(answer.result, Result::Success) << answer.error;
    EXPECT_EQ(answer.code, 200);
    EXPECT_EQ(answer.body, "hello");
    // The server sent "X-Mood:  sunny ", so names arrive in lower case and values without the
    // spaces around them.
    EXPECT_THAT(answer.headers, Contains(Pair("x-mood", "sunny")));
    EXPECT_THAT(server.Requests()[0], StartsWith("PUT /form "));
    EXPECT_THAT(server.Requests()[0], HasSubstr("X-Name: grove"));
    EXPECT_THAT(server.Requests()[0], EndsWith("\r\n\r\na=1"));

    // After a redirection the response names the address that finally answered.
    EXPECT_EQ(Send({.url = server.Address("moved")}).url, server.Address("there"));
}

TEST(WebRequestDeathTest, WithoutLibcurlThereIsNoConnection) {
    // Only a new process looks for its libraries anew.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const TemporaryFolder libraries;
    // A file with the library's name that is no library, in the folder searched first, makes
    // loading fail even where libcurl is installed.
    files::WriteFile(libraries.path / "libcurl.so.4", "broken");
    const char* const usual = std::getenv("LD_LIBRARY_PATH");
    const std::string usual_folders = usual ? usual : "";
    // The loader reads this variable when a process starts, so it has to be set before the death
    // test starts its child, and is put back afterwards for the other tests.
    setenv("LD_LIBRARY_PATH", (libraries.path.string() + ":" + usual_folders).c_str(), 1);
    const auto send = [&] {
        const Response answer = Send({.url = "http://127.0.0.1:1/"});
        std::fputs(answer.error.c_str(), stderr);
        // _Exit runs no destructors, so the child removes its folder by hand.
        std::filesystem::remove_all(libraries.path);
        std::_Exit(answer.result == Result::ConnectionError ? 0 : 1);
    };
    // The exit code tells that the result was right, and the pattern that the error names the
    // library.
    EXPECT_EXIT(send(), testing::ExitedWithCode(0), "libcurl.so.4");
    setenv("LD_LIBRARY_PATH", usual_folders.c_str(), 1);
}

TEST(WebRequest, TellsWhatWentWrong) {
    const LocalServer server([](const std::string& request) -> std::string {
        if (request.starts_with("GET /lost")) return "HTTP/1.1 404 x\r\nContent-Length: 4\r\n\r\ngone";
        // Promises 9 bytes and sends 5, so the connection ends too early.
        if (request.starts_with("GET /cut")) return "HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhello";
        // Every other path answers after 0.3 seconds, beyond the limit of 0.1 seconds used below.
        std::this_thread::sleep_for(std::chrono::milliseconds(300));
        return LocalServer::Good("late");
    });
    const Response lost = Send({.url = server.Address("lost")});
    EXPECT_EQ(lost.result, Result::ProtocolError);
    EXPECT_EQ(lost.code, 404);
    EXPECT_EQ(lost.body, "gone");
    EXPECT_EQ(Send({.url = server.Address("cut")}).result, Result::ConnectionError);
    EXPECT_EQ(Send({.url = server.Address("slow"), .longest_seconds = 0.1f}).result, Result::Timeout);
    // "late" has four bytes, one more than allowed.
    EXPECT_EQ(Send({.url = server.Address("slow"), .largest_answer = 3}).result, Result::DataProcessingError);
    EXPECT_EQ(Send({.url = "file:///etc/hostname"}).result, Result::ConnectionError);
    EXPECT_EQ(Send({.url = ""}).result, Result::ConnectionError);
}

TEST(WebRequest, SavesWholeFilesOnly) {
    const LocalServer server([](const std::string& request) -> std::string {
        if (request.starts_with("GET /whole")) return LocalServer::Good("petals");
        if (request.starts_with("GET /lost")) return "HTTP/1.1 404 x\r\nContent-Length: 4\r\n\r\ngone";
        return "HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhello";
    });
    const TemporaryFolder temporary;
    const std::filesystem::path& folder = temporary.path;
    for (const char* const path : {"lost", "cut"}) {
        EXPECT_NE(Send({.url = server.Address(path), .save_to = folder / path}).result, Result::Success);
        // The folder must be empty altogether: neither the file asked for nor a partial one under
        // another name may stay behind.
        EXPECT_TRUE(std::filesystem::is_empty(folder)) << path;
    }
    EXPECT_EQ(Send({.url = server.Address("whole"), .save_to = folder / "whole"}).result, Result::Success);
    EXPECT_EQ(files::ReadFile(folder / "whole"), "petals");
    // The folder "none" does not exist and is not created, so a good answer still fails when it is
    // saved.
    EXPECT_EQ(Send({.url = server.Address("whole"), .save_to = folder / "none" / "whole"}).result,
              Result::DataProcessingError);
}

TEST(WebRequest, SendsNoHeadersOfItsOwnAndNoneThatWereSmuggledIn) {
    const LocalServer server([](const std::string&) { return LocalServer::Good("hello"); });
    // The body has 2 MB because libcurl on its own adds an Expect header to large uploads. The
    // first 300 characters are enough to hold the headers.
    Send({.url = server.Address(""), .method = "POST", .body = std::string(2 << 20, 'x')});
    EXPECT_THAT(Lowered(server.Requests().at(0).substr(0, 300)), Not(ContainsRegex("content-type|expect|accept:")));

    // The line break in the value would start a second header. The request has to fail before it
    // is sent, which is why the server still counts only one below.
    EXPECT_EQ(Send({.url = server.Address(""), .headers = {{"sid", "1\r\nX-Admin: yes"}}}).result,
              Result::ConnectionError);
    EXPECT_EQ(server.Requests().size(), 1u);

    // The server sends its five bytes even to HEAD, and they must not turn up as a body.
    const Response head = Send({.url = server.Address(""), .method = "HEAD"});
    EXPECT_EQ(head.result, Result::Success);
    EXPECT_EQ(head.body, "");
}

TEST(WebRequest, FollowsOnlyRedirectionsThatGiveNothingAway) {
    const LocalServer other([](const std::string&) { return LocalServer::Good("there"); });
    const LocalServer server([&](const std::string& request) {
        const bool is_to = request.find(" /to?") != request.npos;
        const std::size_t start = request.find('?') + 1;
        // A request for /to?X is sent on to X, cut out between the first question mark and the
        // next space. Any other path leads to /round, which leads to itself.
        const std::string location = is_to ? request.substr(start, request.find(' ', start) - start) : "/round";
        return "HTTP/1.1 302 x\r\nLocation: " + location + "\r\nContent-Length: 5\r\n\r\nmoved";
    });
    // This takes two steps: the first redirection stays on the same server at /to?, and the second
    // leads to the other one.
    const std::string away = server.Address("to?/to?" + other.Address(""));
    EXPECT_EQ(Send({.url = away, .headers = {{"sid", "secret"}, {"x-mood", "sunny"}}}).body, "there");
    // Within the same server the sid header is sent again. The other server differs only in its
    // port, yet it gets x-mood without sid.
    EXPECT_THAT(server.Requests().at(1), HasSubstr("secret"));
    EXPECT_THAT(other.Requests().at(0), AllOf(HasSubstr("sunny"), Not(HasSubstr("secret"))));

    // A POST is not carried on to another place. The caller gets the 302 itself, and the other
    // server still has only its one earlier request.
    EXPECT_EQ(Send({.url = away, .method = "POST", .body = "password"}).code, 302);
    EXPECT_EQ(other.Requests().size(), 1u);
    EXPECT_EQ(Send({.url = server.Address("round")}).result, Result::ConnectionError);
    // The permission for local files covers the address that the caller gave, not one that a
    // server names.
    EXPECT_EQ(Send({.url = server.Address("to?file:///etc/passwd"), .may_be_local_file = true}).result,
              Result::ConnectionError);
    // The scheme is compared without regard to case. Going from http to https is allowed, the way
    // back is not.
    EXPECT_TRUE(MayRedirect("http://a/", "HTTPS://b/"));
    EXPECT_FALSE(MayRedirect("https://a/", "http://a/"));
}

TEST(WebRequest, TakesNoEndlessAnswer) {
    // Without a Content-Length the size shows only while the 33 MB arrive. The request sets no
    // limit of its own, so the default one has to stop it.
    const LocalServer server([](const std::string&) { return "HTTP/1.1 200 OK\r\n\r\n" + std::string(33 << 20, 'x'); });
    EXPECT_EQ(Send({.url = server.Address("")}).result, Result::DataProcessingError);
}

TEST(WebRequest, EndsWithItsOwner) {
    const LocalServer server([](const std::string&) {
        std::this_thread::sleep_for(std::chrono::milliseconds(500));
        return LocalServer::Good("late");
    });
    // The server is declared before this and so is destroyed after the time is measured. Its
    // destructor waits for the late answer, which would otherwise count.
    const auto began = std::chrono::steady_clock::now();
    {
        // The address is passed by value, so the coroutine owns it while it waits.
        const auto wait = [](std::string url) -> Routine {
            WebRequest request({.url = std::move(url)});
            co_await request;
            ADD_FAILURE() << "nobody waits any more";
        };
        Routine waiting = wait(server.Address(""));
        waiting.Start();
        // Gives the request time to get under way. The end of the block then destroys the routine
        // together with the request inside it.
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
    }
    // Must not wake the destroyed coroutine, which would reach the ADD_FAILURE above or use freed
    // memory.
    Waits::Resume({});
    // The server answers after 500 milliseconds, so staying below 400 shows that destroying the
    // request did not wait for the answer.
    EXPECT_LT(std::chrono::steady_clock::now() - began, std::chrono::milliseconds(400));
}

} // namespace
} // namespace engine::net
