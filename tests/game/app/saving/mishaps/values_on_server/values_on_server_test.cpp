/*
 * Starts from two disks of one evening, before and after the last coins reached the server,
 * against the same wrong values on the server, and checks that both end alike.
 */
#include "tests/game/app/saving/mishaps/mishaps.h"

namespace app::saving {
namespace {

TEST_F(Mishaps, NoWrongValueOnTheServerCostsLevelsOrCoins) {
    const Disk unsent = PlayAnEvening();
    Start();
    Wait(12);
    // Without this the second disk could hold unsent coins as well, and both rounds would test the
    // same.
    ASSERT_EQ(ProgressOnServer(), std::pair(12, 1234));
    game.Kill();
    const Disk sent = ReadDisk();
    const std::vector<WrongValue> rows = WrongValuesOnServer();
    for (const Disk* const played : {&unsent, &sent})
        for (const WrongValue& wrong : rows) {
            SCOPED_TRACE((played == &sent ? "sent: " : "unsent: ") + wrong.place + " = " + wrong.json);
            ASSERT_NO_FATAL_FAILURE(StartWithWrongValueOnServer(*played, wrong));
            EXPECT_EQ(Progress(), std::pair(12, 1234));
            Value features = Features();
            EXPECT_EQ(At(features, "BoosterStorageFacade.Hint"), 7);
            EXPECT_EQ(At(features, "Advertisement.ad.disabled"), true);
            ASSERT_NO_FATAL_FAILURE(ExpectTheNextWinToBeKept());
        }
}

} // namespace
} // namespace app::saving
