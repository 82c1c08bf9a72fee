/*
 * Checks two look-ups that must cope with unknown names: texts by language and templates by skin.
 * The language test also follows what listeners hear when a stored profile is put in place of the
 * current one.
 */
#include <gmock/gmock.h>

#include "game/app/api/skins.h"
#include "game/app/presentation/localization_facade.h"
#include "game/game_foundation/formatting/time_formatter.h"
#include "tests/game/played_game.h"

namespace app {
namespace {

using testing::ElementsAre;

TEST(Localization, GivesTextsAndKeepsListenersWhenTheProfileIsReplaced) {
    PlayedGame game;
    auto& texts = game.Get<localization::LocalizationModuleFacade>();
    EXPECT_EQ(texts.GetValue("Loading", "Retry", {}), "Retry");
    EXPECT_EQ(game_foundation::formatting::TimeFormatter::ToItemTimeString(engine::TimeSpan::Seconds(45)), "45s");

    std::vector<std::string> heard;
    const auto language = texts.CurrentLanguage().Changed.Subscribe([&](const auto& name) { heard.push_back(name); });
    const auto change = texts.LanguageChanged.Subscribe([&] { heard.push_back("changed"); });
    game.ExpectError("language name is null");
    game.ExpectError("language 'Elvish'is not available!");
    // None of these three calls may be heard: the first two are refused with the errors expected
    // above, and "English" brings no change.
    for (const char* const name : {"", "Elvish", "English"}) texts.SetLanguage(name);
    core::serialize::DataRepository elsewhere;
    elsewhere.Put("language", "Elvish");
    // Stored data is not refused as SetLanguage refuses it: "Elvish" is announced first, and an
    // available language follows.
    texts.SetMemento(elsewhere);
    texts.Run();
    texts.SetNextLanguage();
    EXPECT_THAT(heard, ElementsAre("Elvish", texts.AvailableLanguages().front(), "changed"));
}

TEST(Skins, AnUnknownSkinHasTheDefaultLook) {
    // Makes a new template with each call, so that comparing pointers tells which entry was found.
    const auto look = [] {
        return std::make_shared<engine::scene::Template>(engine::scene::World::NewPattern("Look"));
    };
    skins::SkinsProvider provider;
    provider.skins = {{"winter", look()}, {"winter", look()}};
    // Of two skins with one name the first wins.
    EXPECT_EQ(provider.GetTemplate("winter"), provider.skins[0].view_template);
    EXPECT_THROW(provider.GetTemplate("Winter"), skins::SkinNotFoundException);
    provider.default_template = look();
    EXPECT_EQ(provider.GetTemplate("Winter"), provider.default_template);
}

} // namespace
} // namespace app
