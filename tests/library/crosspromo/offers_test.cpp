#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "engine/graphics/resources/texture.h"
#include "tests/library/crosspromo/promo_device.h"

namespace cross_promo {
namespace {

using engine::net::Reply;
using testing::HasSubstr;
using testing::ThrowsMessage;

TEST(CrossPromoBuilding, SaysWhatIsMissing) {
    const engine::LogCapture log;
    server::TestClient device;
    CrossPromoBuilder builder;
    const auto build = [&] { builder.Build(); };
    EXPECT_THAT(build, ThrowsMessage<engine::NullError>(HasSubstr("use SetRlvManager")));
    builder.SetRlvManager(&device.Client()).InitializeMagicBonus().SetCollectedActionId("acorns").Apply();
    EXPECT_THAT(build, ThrowsMessage<engine::NullError>(HasSubstr("MagicBonusProjectName, use SetProjectName")));
    builder.InitializeMagicBonus().SetProjectName("grove");
    EXPECT_THAT(build, ThrowsMessage<engine::NullError>(HasSubstr("requires App Install Checker")));
}

TEST(CrossPromoOffers, CallersShareOneLoadAndGoOnAfterItsListeners) {
    PromoDevice device;
    StaticCrossPromo& games = device.promo->StaticCrossPromo;
    std::vector<std::size_t> heard;
    const auto listening = games.Loaded.Subscribe([&](auto&) { heard.push_back(games.Data().size()); });
    const auto load_twice = [](StaticCrossPromo& games) -> engine::Task<> {
        co_await games.Load();
        co_await games.Load();
    };
    load_twice(games).Detach();
    games.Load().Detach();
    device.Run(5);
    EXPECT_EQ(heard, (std::vector<std::size_t>{3, 3}));
    EXPECT_EQ(device.backend.Count("in.static_crosspromo_projects"), 2);
    EXPECT_EQ(games.Data()[0].AttributionParameters().Campaign, "grove_crosspromo_static_kite_harbour");

    device.ChangeAnswers("in.static_crosspromo_projects", {{"rc", 7}});
    EXPECT_EQ(device.ResultOf(games.Load())->State(), State::Error);
    EXPECT_EQ(heard.back(), 0u);
}

TEST(CrossPromoOffers, PromotionsComeAsTheBackendWroteThem) {
    PromoDevice device;
    const auto& promotions = device.ResultOf(device.promo->Promotions.Load())->Data();
    ASSERT_EQ(promotions.size(), 1u);
    EXPECT_EQ(promotions[0].Heading, "Pebble Pond");
    EXPECT_EQ(promotions[0].AttributionParameters().Parameters,
              (LinkParameters{{"pid", "af_cross_promotion"}, {"c", "new_levels"}, {"af_siteid", "attributed"}}));
}

TEST(CrossPromoOffers, AnInstalledGameOpensByItsDeepLinkAndOnlyWebAddressesOpen) {
    const engine::LogCapture log;
    PromoDevice device;
    std::vector<std::string> opened;
    engine::device::SetAddressOpener([&](const std::string& address) { return opened.push_back(address), true; });
    const DeeplinkStuff game({.link = "https://a.invalid/?id=1", .deeplink = "https://b.invalid/"},
                             *device.promo->opener);
    game.Open({{"p", "1"}});
    device.is_other_game_installed = true;
    game.Open({{"p", "1"}, {"q", "2"}});
    DeeplinkStuff({.deeplink = "file:///bin/sh"}, *device.promo->opener).Open();
    engine::device::SetAddressOpener({});
    EXPECT_THAT(opened, testing::ElementsAre("https://a.invalid/?id=1&p=1", "https://b.invalid/?p=1&q=2"));
}

struct CrossPromoPictures : testing::Test {
    static std::string Png(int width) {
        const auto png =
            engine::graphics::WritePng({.width = width, .height = 1, .pixels = std::vector<std::uint8_t>(width * 4)});
        return {png.begin(), png.end()};
    }
    bool Loads(const std::string& address) { return device.ResultOf(pictures.GetOrLoadTexture(address)) != nullptr; }

    PromoDevice device;
    Reply reply = Reply::Of(200, Png(3));
    int downloads = 0;
    engine::net::InProcessHost host{"pictures.invalid", [this](const auto&) { return ++downloads, reply; }};
    TexturesProvider pictures{"Pictures", device.log};
    const std::string url = "https://pictures.invalid/../../a.png";
};

TEST_F(CrossPromoPictures, AreDownloadedOnceAndAgainWhenTheirFileIsDamaged) {
    const auto first = pictures.GetOrLoadTexture(url), second = pictures.GetOrLoadTexture(url);
    EXPECT_EQ(device.ResultOf(first), device.ResultOf(second));
    EXPECT_EQ(pictures.GetOrLoadTexture(url).Result()->Width(), 3);
    EXPECT_EQ(downloads, 1);

    engine::files::WriteFile(pictures.FileOf(url), Png(3).substr(0, 50));
    EXPECT_TRUE(Loads(url) && Loads(url));
    EXPECT_EQ(downloads, 2);
}

TEST_F(CrossPromoPictures, DamagedHugeEndlessAndLocalOnesAreRefusedAndLeaveNoFile) {
    const engine::LogCapture log;
    for (const Reply& bad :
         {Reply::Of(200, Png(3).substr(0, 50)), Reply::Of(200), Reply::Of(404, Png(3)),
          Reply::Of(200, Png(TexturesProvider::largest_side + 1)),
          Reply::Of(200, Png(3) + std::string(TexturesProvider::largest_file, ' ')), Reply{.seconds = Reply::never}}) {
        reply = bad;
        EXPECT_FALSE(Loads(url));
    }
    EXPECT_EQ(downloads, 6);

    const auto local = engine::files::DataFolder() / "private.png";
    engine::files::WriteFile(local, Png(3));
    EXPECT_FALSE(Loads("file://" + local.string()) || Loads(local) || Loads(""));
    EXPECT_FALSE(std::filesystem::exists(engine::files::DataFolder() / "Pictures"));
}

TEST_F(CrossPromoPictures, FilesAreNamedByADigestAndUnusedOnesAreDeletedOnce) {
    EXPECT_EQ(pictures.FileOf("abc").filename(), "98500190-d23c-b04f-d696-3f7d28e17f72.png");
    ASSERT_TRUE(Loads(url) && Loads(url + "?old"));
    pictures.PruneOnce({url, ""});
    pictures.PruneOnce({});
    EXPECT_TRUE(exists(pictures.FileOf(url)));
    EXPECT_FALSE(exists(pictures.FileOf(url + "?old")));
    pictures.DeleteTexturesExcludingSpecified({""});
    EXPECT_FALSE(exists(pictures.FileOf(url).parent_path()));
}

} // namespace
} // namespace cross_promo
