// The shipped game talks to nobody: the answers of servers and other companies come from the program itself.
#include <linux/filter.h>
#include <linux/seccomp.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/syscall.h>

#include "tests/engine/files/temporary_folder.h"
#include "tests/game/composition/process.h"
#include "tests/game/played_level.h"

namespace composition {
namespace {

// From now on the system ends this process when any of its threads opens a socket that could reach another machine.
void ForbidNetworkSockets() {
    constexpr auto number_at = offsetof(seccomp_data, nr), family_at = offsetof(seccomp_data, args);
    sock_filter rules[] = {
        BPF_STMT(BPF_LD | BPF_W | BPF_ABS, number_at),       BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, SYS_socket, 0, 4),
        BPF_STMT(BPF_LD | BPF_W | BPF_ABS, family_at),       BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, AF_INET, 1, 0),
        BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, AF_INET6, 0, 1), BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_KILL_PROCESS),
        BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ALLOW),
    };
    const sock_fprog program{std::size(rules), rules};
    ASSERT_EQ(prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0), 0);
    ASSERT_EQ(prctl(PR_SET_SECCOMP, SECCOMP_MODE_FILTER, &program), 0);
}

// Not a test: the player whom the next one watches. In the end he does open a socket, which shows that he is watched.
TEST(Offline, DISABLED_Player) {
    ForbidNetworkSockets();
    {
        PlayedGame game;
        game.TapOn("StartGame/Play");
        SolveLevel(game);
        game.TapOn("WinLevel/Next");
        game.Run(60);
    }
    engine::Log("player", "has played a level");
    socket(AF_INET, SOCK_DGRAM, 0);
}

TEST(Offline, AStartAndALevelOpenNoNetworkSocket) {
    const TemporaryFolder home;
    Process player({"/proc/self/exe", "--gtest_also_run_disabled_tests", "--gtest_filter=Offline.DISABLED_Player"},
                   home.path);
    player.Listen(std::chrono::minutes(5));
    const int status = player.Wait();
    EXPECT_THAT(player.said, testing::HasSubstr("has played a level"));
    EXPECT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGSYS) << player.said;
}

} // namespace
} // namespace composition
