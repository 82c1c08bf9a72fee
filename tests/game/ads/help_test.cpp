// The help desk, the privacy policy, and the words and pictures of the stand-in's advertisements.
#include <gmock/gmock.h>

#include "engine/device/device.h"
#include "engine/texts/texts.h"
#include "game/ads/api/support_center.h"
#include "game/ads/help/privacy_policy.h"
#include "stand_ins/help_desk/help_desk.h"
#include "tests/game/ads/watching.h"

namespace ads {
namespace {

using stand_ins::help_desk::HelpDesk;
using testing::HasSubstr;
using testing::Not;

// The help desk is opened twice in one run of the game, so that what is done once per start can be
// told from what is done at each tap: one login, but two reports.
TEST(Help, TheButtonOpensAnswersAndFilesAReportEachTime) {
    PlayedGame game;
    game.Open(window_layer::ScenarioType::SettingsMainMenu);
    for (int time = 0; time < 2; ++time) {
        game.TapOn("SettingsMainMenu/Help");
        game.TapOn("StandInPanel/Row3");
        EXPECT_THAT(game.TextOf("StandInPanel/Row3"), HasSubstr("less than 70%"));
        game.SavePicture("ads/help");
        game.TapOn("StandInPanel/Close");
        game.Run(10);
    }
    const HelpDesk& desk = game.Get<HelpDesk>();
    EXPECT_EQ(desk.logins, 1);
    const auto& metadata = desk.last_config.Find("customMetadata")->As<engine::Dictionary>();
    EXPECT_EQ(*metadata.Find("screen_resolution"), "1080x1920");
    EXPECT_EQ(*metadata.Find("device_id"), *desk.user_data.Find("userId"));

    int reports = 0;
    // A report counts when its text has the button's line in it: the condition adds 1 or 0 to the
    // sum, and a file that cannot be read is taken as empty and adds 0.
    for (const auto& file : std::filesystem::recursive_directory_iterator(stand_ins::FolderOf("Reports")))
        reports +=
            file.is_regular_file() &&
            engine::files::ReadFile(file.path()).value_or("").find("Support button clicked") != std::string::npos;
    EXPECT_EQ(reports, 2);
}

TEST(Help, WithoutAHelpDeskTheButtonDoesNothing) {
    PlayedGame game([](auto& program) {
        program.services.WhenBuilt([](engine::Container& built) { built.Get<HelpDesk>().behaviour.is_missing = true; });
    });
    game.ExpectError("[SupportCenterManager] Initialize failed");
    game.Get<support_center::ISupportCenterManager>().ShowConversation();
    game.Run(1);
    EXPECT_FALSE(game.Sees("StandInPanel"));
}

TEST(Help, ThePolicyIsAPageOnThePanelUnlessItsAddressIsARealOne) {
    PlayedGame game;
    std::vector<std::string> opened;
    engine::device::SetAddressOpener([&](const std::string& address) { return opened.push_back(address), true; });
    game.TapOn("StartGame/Privacy");
    game.Run(0.5f);
    EXPECT_THAT(game.TextOf("StandInPanel"), HasSubstr("nothing leaves this device"));
    game.SavePicture("ads/privacy");
    // Closing the policy here matters: the panel's absence is checked after the second tap, and
    // one left open would fail it.
    game.PressBack();

    game.Get<help::PrivacyPolicyDataProvider>().url = "https://example.org/privacy";
    game.TapOn("StartGame/Privacy");
    game.Run(0.5f);
    EXPECT_FALSE(game.Sees("StandInPanel"));
    EXPECT_THAT(opened, testing::ElementsAre("https://example.org/privacy"));
}

// A term without a text would stand there as it is, and a missing picture is logged.
TEST(Help, EveryTipAnswerAndParagraphHasWordsInEveryLanguage) {
    PlayedGame game;
    auto& texts = game.World().Part<engine::texts::Texts>();
    std::set<std::string> seen;
    // A failed ASSERT inside leaves just this lambda, so the loops go on to the next page.
    const auto read_page = [&] {
        ASSERT_TRUE(AnAdComes(game));
        // Switching the details on directly saves a tap for each row; numbers without a row are
        // skipped, so pages may have fewer than twelve.
        for (int row = 0; row < 12; ++row)
            if (auto* const shown = game.Find("StandInPanel/Row" + std::to_string(row)))
                shown->FindChild("Words/Detail")->SetActive(true);
        EXPECT_THAT(game.TextOf("StandInPanel"), Not(HasSubstr("StandIn")));
        // The set is kept over all pages and languages, so a language that falls back on another's
        // words fails as a repeat. Each language adds 12 tips, one help page and one policy, 14
        // texts; two languages must give 28 different ones.
        EXPECT_TRUE(seen.insert(game.TextOf("StandInPanel/Window")).second) << game.TextOf("StandInPanel");
        game.PressBack();
        // Time for the next advertisement to load, since ShowAd is called on the unit directly,
        // without a window that waits.
        game.Run(1.5f);
    };
    game.Run(1.5f);
    for (const std::string& language : texts.Languages()) {
        texts.SetLanguage(language);
        for (int tip = 0; tip < 12; ++tip) {
            UnitOf(game, "daily_spin").ShowAd({}, {});
            read_page();
        }
        game.Get<support_center::ISupportCenterManager>().ShowConversation();
        read_page();
        game.Get<privacy_policy::IPrivacyPolicyManager>().Show();
        read_page();
    }
}

} // namespace
} // namespace ads
