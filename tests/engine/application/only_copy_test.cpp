#include "engine/application/only_copy.h"

#include <SDL.h>
#include <gmock/gmock.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <future>

#include "engine/application/application.h"
#include "engine/files/files.h"
#include "engine/graphics/screen.h"
#include "tests/engine/files/temporary_folder.h"

namespace engine::application {
namespace {

using namespace std::chrono_literals;

class OnlyCopyTest : public testing::Test {
protected:
    // Like any program of the same user.
    void Write(const std::string& bytes) const {
        const int sender = socket(AF_UNIX, SOCK_DGRAM | SOCK_CLOEXEC, 0);
        sockaddr_un address{};
        address.sun_family = AF_UNIX;
        std::strncpy(address.sun_path, (home.path / "opened_links").c_str(), sizeof address.sun_path - 1);
        EXPECT_EQ(
            sendto(sender, bytes.data(), bytes.size(), 0, reinterpret_cast<const sockaddr*>(&address), sizeof address),
            ssize_t(bytes.size()));
        close(sender);
    }

    const TemporaryFolder home;
};

TEST_F(OnlyCopyTest, ASecondCopyHandsItsLinkToTheFirst) {
    const OnlyCopy first(home.path);
    ASSERT_TRUE(first);
    // Nobody listens yet, just as when the first copy is stuck.
    for (const std::string link : {"grove://one", "", "grove://two?id=3"}) {
        const OnlyCopy second(home.path, link);
        EXPECT_FALSE(second);
        EXPECT_TRUE(second.HasHandedOver());
    }
    std::vector<std::string> links;
    std::promise<void> all;
    const std::jthread listening = first.ListenForLinks([&](const std::string& link) {
        links.push_back(link);
        if (links.size() == 3) all.set_value();
    });
    ASSERT_EQ(all.get_future().wait_for(20s), std::future_status::ready);
    EXPECT_THAT(links, testing::ElementsAre("grove://one", "", "grove://two?id=3"));
}

TEST_F(OnlyCopyTest, OnlyWellFormedLinksOfTheSameUserGetThrough) {
    const OnlyCopy first(home.path);
    EXPECT_EQ(std::filesystem::status(home.path / "opened_links").permissions(),
              std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    for (const std::string& bytes : {"grove://" + std::string(100'000, 'a'), std::string("grove://a\nb"),
                                     std::string("grove://a\0b", 11), std::string("grove://\xff"), std::string()})
        Write(bytes);
    Write("grove://good");
    std::vector<std::string> links;
    std::promise<void> good;
    const std::jthread listening = first.ListenForLinks([&](const std::string& link) {
        links.push_back(link);
        if (link == "grove://good") good.set_value();
    });
    ASSERT_EQ(good.get_future().wait_for(20s), std::future_status::ready);
    EXPECT_THAT(links, testing::ElementsAre("", "", "", "", "", "grove://good"));
}

TEST_F(OnlyCopyTest, ACopyThatStartsWhileTheFirstEndsTakesItsPlace) {
    auto first = std::make_unique<OnlyCopy>(home.path);
    // It hears of nothing any more, but still has files to write.
    first->ListenForLinks([](auto&) {}).request_stop();
    auto next = std::async(std::launch::async, [&] { return bool(OnlyCopy(home.path, "grove://late")); });
    std::this_thread::sleep_for(50ms);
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
            if (!application.world.Part<graphics::Screen>().Window() || application.world.FrameCount() < 20) return;
            application.SetPaused(true);
            minimised.set_value();
        });
        const std::jthread desktop([&, link = heard.get_future()] {
            minimised.get_future().wait();
            std::this_thread::sleep_for(500ms);
            application.OpenLink("grove://wake");
            if (link.wait_for(20s) == std::future_status::ready) return;
            ADD_FAILURE() << "it sleeps on";
            SDL_Event quit{.type = SDL_QUIT};
            SDL_PushEvent(&quit);
        });
        EXPECT_EQ(application.Run(), 0);
    }
    files::SetDataFolder({});
}

} // namespace
} // namespace engine::application
