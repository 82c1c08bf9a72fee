/*
 * Takes the profile's files off a played disk, so that the server holds the one copy left, and
 * starts from it with one wrong value at a time.
 */
#include "tests/game/app/saving/mishaps/mishaps.h"

namespace app::saving {
namespace {

// It has no other copy.
TEST_F(Mishaps, AWrongValueOnTheServerCostsANewDeviceNoMoreThanItself) {
    Disk played = PlayAnEvening();
    std::erase_if(played, [](const auto& file) { return IsOfProfile(file.first); });
    for (const WrongValue& wrong : WrongValuesOnServer()) {
        SCOPED_TRACE(wrong.place + " = " + wrong.json);
        ASSERT_NO_FATAL_FAILURE(StartWithWrongValueOnServer(played, wrong));
        if (wrong.place != "CampaignGameModeFacade") EXPECT_EQ(Progress().first, 12);
        // The server got 12 wins, hence 1200; the later 1234 was erased. "Wallet" and
        // "Wallet.gold" both excuse the coins.
        if (wrong.place != "CampaignGameModeFacade" && !coins_key.starts_with(wrong.place))
            EXPECT_EQ(Progress().second, 1200);
        ASSERT_NO_FATAL_FAILURE(ExpectTheNextWinToBeKept());
    }
}

} // namespace
} // namespace app::saving
