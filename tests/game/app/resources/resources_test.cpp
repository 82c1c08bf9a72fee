/*
 * Checks the ways to a template: by name through folders, by type, and by name through grouped
 * references. A failed Create logs an error and gives nothing, while CreateAsync throws.
 */
#include <gtest/gtest.h>

#include "game/app/resources/game_loading_screen.h"
#include "game/app/resources/template_factory.h"
#include "tests/game/played_game.h"

namespace app::resources {
namespace {

TEST(TemplateFactory, FindsTemplatesInFoldersAndInItsTable) {
    PlayedGame game;
    auto& factory = game.Get<ITemplateFactory>();
    game.Get<TemplateFoldersProvider>().template_folders = {"Elsewhere/", ""};
    EXPECT_TRUE(factory.Create("FirstScene"));
    game.ExpectError("Template with name Nothing was not found!");
    game.ExpectError("Template with type Player was not found!");
    EXPECT_FALSE(factory.Create("Nothing") || factory.Create<BundlesFixComponent>(TemplateType::Player));

    const auto window = game.Get<game_loading_screen::GameLoadingScreenDataProvider>().window_template;
    // "Cover" stands in both groups, with an empty reference in the second, which must not hide
    // the first.
    game.Get<TemplateReferencesModel>().groups = {{"First", {{"Cover", window}}}, {"Second", {{"Cover", {}}}}};
    bool is_made = false;
    factory.CreateAsync("Cover", [&](auto& object) { is_made = object.FindChild("Logo"); });
    // The object comes through the callback, so the game has to run on until then.
    EXPECT_TRUE(game.RunUntil([&] { return is_made; }, 1));
    EXPECT_THROW(factory.CreateAsync("cover", {}), engine::ArgumentError);
}

} // namespace
} // namespace app::resources
