// The program as a process of its own: real time, real threads, real files, and a real end.
#include <fcntl.h>
#include <gmock/gmock.h>
#include <poll.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <random>

#include "engine/application/only_copy.h"
#include "engine/graphics/screen.h"
#include "game/app/api/startup.h"
#include "game/composition/composition.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/sudoku/api/campaign.h"
#include "tests/engine/files/temporary_folder.h"

namespace composition {
namespace {

namespace fs = std::filesystem;
using namespace std::chrono_literals;
using Time = std::chrono::steady_clock;

// Without a display, and with its data below the folder.
class Process {
public:
    Process(std::vector<std::string> command, const fs::path& home) {
        std::vector<std::string> variables{"XDG_DATA_HOME=" + home.string(), "SDL_VIDEODRIVER=offscreen",
                                           "ALSOFT_DRIVERS=null", "MESA_SHADER_CACHE_DISABLE=true"};
        int ends[2];
        EXPECT_EQ(pipe2(ends, O_CLOEXEC), 0);
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        for (const int output : {1, 2}) posix_spawn_file_actions_adddup2(&actions, ends[1], output);
        EXPECT_EQ(posix_spawn(&id_, command[0].c_str(), &actions, nullptr, Pointers(command).data(),
                              Pointers(variables).data()),
                  0);
        posix_spawn_file_actions_destroy(&actions);
        close(ends[1]);
        output_ = ends[0];
    }
    ~Process() {
        Kill();
        close(output_);
    }

    // Until it has said the text, has ended, or the time is over.
    void Listen(Time::duration longest, std::string_view text = "\a") {
        for (const auto end = Time::now() + longest; Time::now() < end && said.find(text) == said.npos;) {
            pollfd output{output_, POLLIN};
            if (poll(&output, 1, 1) <= 0) continue;
            char bytes[4096];
            const ssize_t count = read(output_, bytes, sizeof bytes);
            if (count <= 0) return;
            said.append(bytes, std::size_t(count));
        }
    }
    // The answer is how it has ended, as `waitpid` tells it.
    int Kill() {
        if (id_ <= 0) return status_;
        kill(id_, SIGKILL);
        waitpid(std::exchange(id_, 0), &status_, 0);
        Listen(1s);
        return status_;
    }
    // The number that last followed the word.
    std::optional<int> Last(const std::string& word) const {
        const std::size_t place = said.rfind(word);
        return place == said.npos ? std::nullopt : std::optional(std::atoi(said.c_str() + place + word.size()));
    }
    std::string said;

private:
    static std::vector<char*> Pointers(std::vector<std::string>& texts) {
        std::vector<char*> pointers;
        for (std::string& text : texts) pointers.push_back(text.data());
        pointers.push_back(nullptr);
        return pointers;
    }
    pid_t id_ = 0;
    int output_ = -1, status_ = 0;
};

// Not a test: the player whom the next one kills. He earns a coin in every frame, and wins a level with every fourth.
TEST(RealProgram, DISABLED_Player) {
    if (!std::getenv("XDG_DATA_HOME")) GTEST_SKIP() << "the data of whoever runs the tests is not played with";
    engine::application::Application application;
    application.world.Part<engine::graphics::Screen>().SetPhone(180, 320, 70);
    Assemble(application);
    Launch(application);
    auto& services = application.services;
    const auto say = [](const std::string& word, int number) { engine::Log("player", word + std::to_string(number)); };
    bool has_begun = false;
    const auto play = application.world.On(engine::scene::Phase::Tick).Subscribe([&](auto&) {
        if (!services.Get<app::startup::IGameInitializer>().IsFinished()) return;
        auto& coins = services.Get<game_foundation::user_data::IUserProfileDataProvider>().Coins();
        auto& campaign = services.Get<sudoku::campaign::ICampaignGameModeFacade>();
        if (!std::exchange(has_begun, true)) {
            say("levels astray ", campaign.MaxLevelIndex() - std::min(coins.Value() / 4, 200));
            say("came with ", coins.Value());
        }
        say("has saved ", coins.Value());
        coins.ChangeValue(1, {});
        if (coins.Value() % 4 == 0 && coins.Value() <= 800) campaign.CompleteCurrentLevel(500, 3, 60);
    });
    application.Run();
}

// Whatever a frame has earned is safe when the next one begins.
TEST(RealProgram, IsKilledAtAnyMomentAndLosesNothing) {
    const TemporaryFolder home;
    const unsigned seed = std::random_device()();
    SCOPED_TRACE("seed " + std::to_string(seed));
    std::mt19937 random(seed);
    const int kills = std::getenv("LONG_RUNS") ? 100 : 4;
    int saved = 0;
    Time::duration start_takes{};
    for (int round = 0; round <= kills; ++round) {
        const auto began = Time::now();
        Process game(
            {"/proc/self/exe", "--gtest_also_run_disabled_tests", "--gtest_filter=RealProgram.DISABLED_Player"},
            home.path);
        const bool lets_it_start = round % 2 == 0 || round == kills;
        if (lets_it_start) {
            game.Listen(120s, "came with ");
            start_takes = Time::now() - began;
            game.Listen(round == 0 ? 900ms : 1ms * int(random() % 900));
        } else {
            game.Listen(start_takes * int(50 + random() % 60) / 100);
        }
        const int status = game.Kill();
        ASSERT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL) << game.said;
        ASSERT_THAT(game.said, testing::Not(testing::ContainsRegex("profile is lost|execution failed")));

        const auto coins = game.Last("came with ");
        ASSERT_TRUE(coins || !lets_it_start) << game.said;
        if (!coins) continue;
        ASSERT_GE(*coins, saved) << game.said;
        ASSERT_EQ(game.Last("levels astray "), 0) << "coins and levels are of different frames";
        saved = game.Last("has saved ").value_or(*coins);
    }
}

TEST(RealProgram, ASecondCopySaysSoAndEnds) {
    const TemporaryFolder home;
    const std::string program = fs::path(CONTENT_FOLDER).parent_path() / "number_grove";
    const fs::path data = home.path / "NumberGrove";
    fs::create_directories(data);
    {
        const engine::application::OnlyCopy first(data);
        Process second({program}, home.path);
        second.Listen(60s);
        EXPECT_THAT(second.said, testing::HasSubstr("Number Grove is running already."));
        EXPECT_TRUE(fs::is_empty(data));
    }
    Process only({program}, home.path);
    only.Listen(120s, "All commands execution completed");
    EXPECT_FALSE(engine::application::OnlyCopy(data)) << only.said;
    only.Kill();
    EXPECT_TRUE(engine::application::OnlyCopy(data));
}

} // namespace
} // namespace composition
