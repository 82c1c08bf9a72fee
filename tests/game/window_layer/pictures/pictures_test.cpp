/*
 * Checks the dictionaries that map ids to sprite references, and the views that show a sprite by
 * id. Lookups validate the dictionary first and throw while it has a mistake. A view tries the id
 * of its model, then the fallback id, then the default sprite, and switches its image off when
 * nothing is left. Sprites load asynchronously, so a result that arrives late must not replace a
 * newer choice or bring back a hidden picture.
 */
#include "game/window_layer/pictures/sprite_views.h"
#include "library/bundles/references/loading.h"
#include "library/core/io/hash_utils.h"
#include "tests/game/window_layer/views_page.h"

namespace window_layer::pictures {
namespace {

using bundles::references::SpriteReference;
using Entries = std::vector<std::pair<std::string, std::string>>;

// Puts each entry into a group of its own, so the duplicates in these tests are duplicates across
// groups.
std::shared_ptr<SpriteReferencesDictionary> DictionaryOf(const Entries& entries) {
    const auto dictionary = std::make_shared<SpriteReferencesDictionary>();
    for (const auto& [id, guid] : entries) dictionary->groups.push_back({"", {{id, SpriteReference(guid)}}});
    return dictionary;
}

std::string AllOf(const engine::LogCapture& log) {
    std::string text;
    for (const auto& line : log.Lines()) text += line.text;
    return text;
}

TEST(PictureDictionaries, IgnoreUpperAndLowerCaseInIds) {
    const auto dictionary = DictionaryOf({{"Coins", "1"}});
    dictionary->default_reference = SpriteReference("2");
    EXPECT_EQ(dictionary->GetSpriteReferenceOrDefault("COINS").Guid(), "1");
    EXPECT_EQ(dictionary->GetSpriteReferenceOrDefault("gems").Guid(), "2");
    // Ids that differ only in case count as the same key, so the pair is a duplicate and even a
    // lookup of another id throws.
    EXPECT_THROW(DictionaryOf({{"Coins", "1"}, {"coins", "2"}})->HasReference("x"), engine::KeyError);
}

TEST(PictureDictionaries, RefuseEveryLookupWhileTheyHaveAMistake) {
    // Duplicates are named in the order in which their ids first appear: b, a, a, b gives 'b',
    // 'a'. Only the part of the message that belongs to the mistake is compared.
    const std::pair<Entries, std::string> cases[]{
        {{{"a", "1"}, {"a", "2"}, {"", "3"}}, "пустые ключи!"},
        {{{"b", "1"}, {"a", ""}, {"a", "3"}, {"b", "4"}}, "дубликаты ключей: 'b', 'a'!"},
        {{{"a", ""}, {"b", "1"}, {"c", ""}}, "пустыми спрайтами: 'a', 'c'!"}};
    for (const auto& [entries, message] : cases) {
        const engine::LogCapture log;
        const auto dictionary = DictionaryOf(entries);
        // A failed validation is not remembered as done: the second lookup throws as well and logs
        // the message again, hence the count of 2.
        for (int i = 0; i < 2; ++i) EXPECT_THROW(dictionary->HasReference("a"), engine::FormatError);
        EXPECT_EQ(log.Count(engine::LogChannel::Error, message), 2) << AllOf(log);
    }

    const engine::LogCapture log;
    // a and c share sprite 1, b and d share sprite 2. The empty references of e and f are equal
    // too, but must not be reported as a shared sprite.
    const auto twins = DictionaryOf({{"a", "1"}, {"b", "2"}, {"c", "1"}, {"d", "2"}, {"e", ""}, {"f", ""}});
    EXPECT_FALSE(twins->ValidateOptionalFields());
    twins->default_reference = SpriteReference("1");
    EXPECT_FALSE(twins->ValidateOptionalFields());
    EXPECT_THAT(AllOf(log), testing::HasSubstr("дефолтный спрайт!"));
    EXPECT_THAT(AllOf(log), testing::HasSubstr("спрайтов: {'a', 'c'}; {'b', 'd'}!"));
}

TEST(PictureDictionaries, TheRunningGameCanLoadThePictureOfEveryReward) {
    PlayedGame game;
    // Loading needs frames of the game to go on, so the game is stepped until the result is there.
    const auto loaded = [&](auto reference) {
        const auto loading = LoadRequired(reference);
        game.RunUntil([&] { return loading.IsDone(); });
        return loading.Result();
    };
    // The asset is addressed by the MD5 hash of its name, which serves as its guid.
    const auto dictionary = std::dynamic_pointer_cast<SpriteReferencesDictionary>(
        loaded(bundles::references::AssetObjectReference(core::io::ComputeMD5Hash("asset:data/reward_pictures"))));
    // Stops here on a null or invalid dictionary, because the loop below dereferences it.
    ASSERT_TRUE(dictionary && dictionary->Validate());
    for (const auto& entry : dictionary->AllReferences()) EXPECT_TRUE(loaded(entry.reference)) << entry.id;
}

struct ChosenPictures : ViewsPage {
    // Tells an image that is switched off ("nothing") from one that is on but has no sprite
    // ("blank"), so a view that forgets to hide its image is noticed.
    std::string Seen() { return !image.IsEnabled() ? "nothing" : image.Sprite() ? image.Sprite()->name : "blank"; }
    engine::ui::Image& image = At<engine::ui::Image>("Picture");
    ImageFromSpriteDictionaryView& view = At<ImageFromSpriteDictionaryView>("Picture");
    // Shared with the shown model, so a test can change the picture after Show by setting this
    // value.
    std::shared_ptr<DynamicValueModel<std::string>> id =
        std::make_shared<DynamicValueModel<std::string>>("profile.coins");
};

TEST_F(ChosenPictures, AMissingPictureGivesWayToTheFallbackAndThenToTheDefault) {
    Show<ImageByIdWithFallbackViewModel>("Picture", id, "profile.gems");
    EXPECT_EQ(Seen(), "coin");
    id->SetValue("unknown");
    EXPECT_EQ(Seen(), "gem");
    Hide("Picture");
    EXPECT_EQ(Seen(), "nothing");

    // The id is still "unknown" and this model has no fallback, so the default sprite is used.
    Show<ImageByIdWithFallbackViewModel>("Picture", id);
    EXPECT_EQ(Seen(), "gift");
    view.use_default_sprite_if_empty = false;
    // The default sprite is valid but not allowed here. The error names both, which tells a wrong
    // id from a missing default.
    ExpectError("Id: 'other'; fallback id: ''; use default sprite: 'False'; default sprite is valid: 'True'");
    id->SetValue("other");
    EXPECT_EQ(Seen(), "nothing");
}

TEST_F(ChosenPictures, AModelMayNameAnotherCollection) {
    const std::string lamp = view.resource_collection->GetSpriteReference("booster.magiclamp")->Guid();
    // The same id leads to another sprite in this collection, so the picture shown tells which
    // collection was asked.
    view.custom_resource_collections = {{"night", DictionaryOf({{"profile.coins", lamp}})}};
    view.native_size = true;
    // Names of collections are matched with their case, unlike ids: "Night" is not found and the
    // view's own collection answers with the coin.
    for (const auto& [collection, picture] : {std::pair{"night", "lamp"}, {"Night", "coin"}}) {
        Show<ImageByIdWithFallbackViewModel>("Picture", "profile.coins", collection);
        EXPECT_EQ(Seen(), picture);
        EXPECT_EQ(image.Rect().Size(), image.NativeSize());
        Hide("Picture");
    }
}

TEST_F(ChosenPictures, ASlowLoadDoesNotReplaceANewerPicture) {
    // From here on loads wait until the test finishes them by their index, in the order in which
    // they were requested.
    slow_loads.emplace();
    Show<ImageByIdWithFallbackViewModel>("Picture", id);
    id->SetValue("profile.gems");
    EXPECT_EQ(Seen(), "nothing");
    // The newer request finishes first and the older one last; the older result has to be dropped.
    slow_loads->at(1)();
    slow_loads->at(0)();
    Step();
    EXPECT_EQ(Seen(), "gem");

    id->SetValue("booster.hint");
    Hide("Picture");
    // The picture was hidden while this load was running, so its end must not switch the image on
    // again.
    slow_loads->at(2)();
    Step();
    EXPECT_EQ(Seen(), "nothing");
}

TEST_F(ChosenPictures, RenderersInTheWorldGetTheirSpriteAndLoseItWithTheModel) {
    auto& renderer = *AddLook("world_picture").Get<engine::graphics::SpriteRenderer>();
    Show<ImageByIdWithFallbackViewModel>("world_picture", id);
    ASSERT_TRUE(renderer.IsEnabled() && renderer.sprite);
    EXPECT_EQ(renderer.sprite->name, "coin");
    Hide("world_picture");

    // The same renderer now serves a view that takes a reference directly, without a lookup by id.
    At("Labels").Add<SpriteReferenceView>().sprite = renderer;
    Show<SpriteReferenceViewModel>("Labels", view.resource_collection->default_reference);
    ASSERT_TRUE(renderer.IsEnabled() && renderer.sprite);
    EXPECT_EQ(renderer.sprite->name, "gift");
    Hide("Labels");
    // Hiding also takes the sprite away, so the renderer does not keep hold of it.
    EXPECT_FALSE(renderer.sprite);
}

} // namespace
} // namespace window_layer::pictures
