#include "tests/game/app/saving/mishaps/mishaps.h"

namespace app::saving {
namespace {

TEST_F(Mishaps, NoWrongValueOnTheServerCostsLevelsOrCoins) {
    const Disk played = PlayAnEvening();
    for (const WrongValue& wrong : WrongValuesOnServer()) {
        SCOPED_TRACE(wrong.place + " = " + wrong.json);
        ASSERT_NO_FATAL_FAILURE(StartWithWrongValueOnServer(played, wrong));
        EXPECT_EQ(Progress(), std::pair(12, 1234));
        ASSERT_NO_FATAL_FAILURE(ExpectTheNextWinToBeKept());
    }
}

} // namespace
} // namespace app::saving
