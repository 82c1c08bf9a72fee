#include "tests/game/app/saving/mishaps/mishaps.h"

namespace app::saving {
namespace {

TEST_F(Mishaps, NoWrongValueOnTheServerCostsLevelsOrCoins) {
    const Disk played = PlayAnEvening();
    for (const WrongValue& wrong : WrongValuesOnServer()) {
        SCOPED_TRACE(wrong.place + " = " + wrong.json);
        ASSERT_NO_FATAL_FAILURE(StartWithWrongValueOnServer(played, wrong));
        // The server's profile wins the tie, unless it has lost its campaign.
        const bool has_own_coins = wrong.place == "CampaignGameModeFacade" || coins_key.starts_with(wrong.place);
        EXPECT_EQ(Progress(), std::pair(12, has_own_coins ? 1234 : 1200));
        ASSERT_NO_FATAL_FAILURE(ExpectTheNextWinToBeKept());
    }
}

} // namespace
} // namespace app::saving
