/*
 * Tests that one copy of the game runs per data folder and that later copies hand it their links
 * over a local socket. The constructor of a later copy blocks until it is answered or can take the
 * first one's place, so the tests run such copies on other threads or while a thread is listening.
 * The last two tests cover a minimised application that a link must wake, and a message to the
 * player where there is no display.
 */
#include "engine/application/only_copy.h"

#include <SDL.h>
#include <gmock/gmock.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <future>

#include "engine/application/application.h"
#include "engine/base/log_listener.h"
#include "engine/files/files.h"
#include "engine/graphics/screen.h"
#include "tests/engine/files/temporary_folder.h"

namespace engine::application {
namespace {

using namespace std::chrono_literals;

struct OnlyCopyTest : testing::Test {
    const TemporaryFolder home;
    // Written by the listening thread, so a test reads it only after that thread was joined.
    std::vector<std::string> links;
    const OnlyCopy::Opened remember = [this](const std::string& link, const auto& answer) {
        links.push_back(link);
        // The sender waits for this call before it counts its link as handed over.
        answer();
    };
};

TEST_F(OnlyCopyTest, ASecondCopyHandsItsLinkToTheFirst) {
    const OnlyCopy first(home.path);
    ASSERT_TRUE(first);
    // The first copy is still starting.
    auto early = std::async(std::launch::async, [&] { return OnlyCopy(home.path, "grove://one").HasHandedOver(); });
    // Gives the early copy time to send its link while nobody listens yet; the link has to wait
    // instead of getting lost.
    std::this_thread::sleep_for(50ms);
    std::jthread listening = first.ListenForLinks(remember);
    EXPECT_TRUE(early.get());
    // A copy started without a link hands over an empty one, so the first still hears of it.
    for (const std::string link : {"", "grove://two?id=3"}) {
        const OnlyCopy second(home.path, link);
        EXPECT_FALSE(second);
        EXPECT_TRUE(second.HasHandedOver());
    }
    // Assigning an empty jthread asks the old one to stop and joins it.
    listening = {};
    EXPECT_THAT(links, testing::ElementsAre("grove://one", "", "grove://two?id=3"));
}

TEST_F(OnlyCopyTest, OnlyWellFormedLinksOfTheSameUserGetThrough) {
    const OnlyCopy first(home.path);
    EXPECT_EQ(std::filesystem::status(home.path / "opened_links").permissions(),
              std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    std::jthread listening = first.ListenForLinks(remember);
    // Like any program of the same user.
    const auto write = [&](const std::string& bytes) {
        // SOCK_SEQPACKET keeps the bounds of messages, so one send is one link and needs no length
        // or terminator.
        const int sender = socket(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0);
        sockaddr_un address{};
        address.sun_family = AF_UNIX;
        // The address was zeroed, so leaving out the last byte keeps the path terminated.
        std::strncpy(address.sun_path, (home.path / "opened_links").c_str(), sizeof address.sun_path - 1);
        EXPECT_EQ(connect(sender, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
        EXPECT_EQ(send(sender, bytes.data(), bytes.size(), 0), ssize_t(bytes.size()));
        char answer = 0;
        // Even a refused message is answered, and waiting for it keeps the links in the order of
        // the writes.
        EXPECT_EQ(recv(sender, &answer, 1, 0), 1);
        close(sender);
    };
    // Too long, a line break, a zero byte, invalid UTF-8 and nothing at all. The explicit length
    // 11 keeps the part after the zero byte. Each of them arrives as an empty link.
    for (const std::string& bytes : {"grove://" + std::string(100'000, 'a'), std::string("grove://a\nb"),
                                     std::string("grove://a\0b", 11), std::string("grove://\xff"), std::string()})
        write(bytes);
    write("grove://good");
    listening = {};
    EXPECT_THAT(links, testing::ElementsAre("", "", "", "", "", "grove://good"));
}

TEST_F(OnlyCopyTest, ACopyThatStartsWhileTheFirstEndsTakesItsPlace) {
    auto first = std::make_unique<OnlyCopy>(home.path);
    // It takes the link, but runs no frame any more in which it could follow it.
    std::promise<std::function<void()>> call;
    std::jthread listening = first->ListenForLinks([&](auto&, auto answer) { call.set_value(std::move(answer)); });
    auto next = std::async(std::launch::async, [&] { return bool(OnlyCopy(home.path, "grove://late")); });
    // Destroys the answer without calling it. The waiting copy must not take that for a handover.
    call.get_future().get() = nullptr;
    listening = {};
    // It still has files to write.
    std::this_thread::sleep_for(50ms);
    // Only now is the place free, and the next copy becomes the first instead of having handed
    // over its link.
    first.reset();
    EXPECT_TRUE(next.get());
}

// It runs no frames, and sleeps until its window hears of something.
TEST_F(OnlyCopyTest, ALinkWakesAMinimisedGame) {
    files::SetDataFolder(home.path);
    {
        Application application;
        ASSERT_TRUE(application.PrepareDevices());
        std::promise<std::string> heard;
        const auto hearing = application.LinkOpened.Subscribe([&](const std::string& link) {
            heard.set_value(link);
            application.world.Quit();
        });
        // Not before the first frames, because a window that is shown ends the pause.
        std::promise<void> minimised;
        const auto minimising = application.world.On(scene::Phase::Tick).Subscribe([&](auto&) {
            // Ticks come before there is a window, too.
            if (!application.world.Part<graphics::Screen>().Window() || application.world.FrameCount() < 20) return;
            application.SetPaused(true);
            minimised.set_value();
        });
        // Plays the desktop while Run keeps the test's own thread busy. Declared last, it is
        // joined before the application and the promises it uses are destroyed.
        const std::jthread desktop([&, link = heard.get_future()] {
            minimised.get_future().wait();
            // Long enough for the loop to have gone to sleep, so that the link really has to wake
            // it.
            std::this_thread::sleep_for(500ms);
            application.OpenLink("grove://wake");
            if (link.wait_for(20s) == std::future_status::ready) return;
            ADD_FAILURE() << "it sleeps on";
            // Ends Run if the link did not, so the test fails instead of hanging.
            SDL_Event quit{.type = SDL_QUIT};
            SDL_PushEvent(&quit);
        });
        EXPECT_EQ(application.Run(), 0);
    }
    files::SetDataFolder({});
}

TEST_F(OnlyCopyTest, ARunWithoutADisplayAsksNobody) {
    LogCapture log;
    // SDL has this program show its box where it has no display itself.
    files::WriteFile(home.path / "zenity", "#!/bin/sh\ntouch \"$0.asked\"\n");
    // The script leaves a file beside itself when it is started, which is how the test would
    // notice a box.
    std::filesystem::permissions(home.path / "zenity", std::filesystem::perms::owner_all);
    // Copied, because setenv may invalidate what getenv returned.
    const std::string path = std::getenv("PATH");
    setenv("PATH", (home.path.string() + ":" + path).c_str(), /*overwrite=*/1);
    TellPlayer("Somebody has to read this");
    setenv("PATH", path.c_str(), /*overwrite=*/1);
    EXPECT_FALSE(std::filesystem::exists(home.path / "zenity.asked"));
    EXPECT_EQ(log.Count(LogChannel::Error, "Somebody has to read this"), 1);
}

} // namespace
} // namespace engine::application
