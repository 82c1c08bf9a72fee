/*
 * Drives the debug menu's consent and advertisement pages as a tester would, shows and hides a
 * banner unit by hand, and reads the user consent from the panel that the integration check puts
 * up.
 */
#include "tests/game/ads/watching.h"
#include "tests/game/debug_menu/tester.h"

namespace ads {
namespace {

using AdsDebugPages = debug_menu::Tester;

TEST_F(AdsDebugPages, ATesterSeesTheConsentAndShowsAUnitByHand) {
    game.Run(2);
    OpenPage("Personal Data Consent");
    EXPECT_TRUE(Reads("Has consent: False"));

    OpenPage("Advertisement");
    EXPECT_TRUE(Reads("Module IsReady State: True"));
    Press("Show ad from unit <game_banner>");
    EXPECT_TRUE(game.Sees("StandInBanner"));
    Press("Hide ad from unit <game_banner>");
    EXPECT_FALSE(game.Sees("StandInBanner"));
    Press("Validate integration");
    ASSERT_TRUE(AnAdComes(game));
    EXPECT_EQ(game.TextOf("StandInPanel/Row0"), "User consent yes");
}

} // namespace
} // namespace ads
