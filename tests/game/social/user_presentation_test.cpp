/*
 * Checks how a player gets a name and an avatar, which names are accepted, and which changes are
 * saved and reported. Some tests start a whole PlayedGame and look at its packaged content; the
 * others build a bare facade and feed it with Rules and one_name, so that a single rule can be
 * varied at a time. A facade answers for name and avatar once Initialize has succeeded, and a
 * failed attempt may be followed by another.
 */
#include "engine/assets/assets.h"
#include "engine/data/json.h"
#include "game/app/api/server_configs.h"
#include "game/app/startup/entry_provider.h"
#include "game/economy/api/rewards.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/social/raisers.h"
#include "game/social/user_presentation/avatar_icons.h"
#include "game/social/user_presentation/facade.h"
#include "tests/game/played_game.h"

namespace social::user_presentation {
namespace {

using testing::ElementsAre;

// The pattern describes what a name must not contain: a match anywhere refuses the name, so "!"
// refuses "Hi! there". Of the three avatars only "even" and "odd" may be picked at random.
UserPresentationDataModel Rules(std::string regex, int min_length = 0, int max_length = 100) {
    return {.user_name_format_settings = {.name_symbols_regex = std::move(regex),
                                          .name_min_length = min_length,
                                          .name_max_length = max_length},
            .all_user_avatars = {{.avatar_id = "never"},
                                 {.avatar_id = "even", .can_select_by_random = true},
                                 {.avatar_id = "odd", .can_select_by_random = true}}};
}
// One adjective and one noun leave a single possible name, "CalmOwl", which makes the generated
// name predictable.
const UserNameGeneratorDataModel one_name{.adjectives = {"Calm"}, .nouns = {"Owl"}};

TEST(PlayerName, EveryPairOfThePackagedWordsPassesTheRules) {
    PlayedGame game;
    auto& user = game.Get<IUserPresentationFacade>().UserController();
    const auto words = game.Get<app::server_configs::IServerConfigsManager>().GetConfig<UserNameGeneratorDataModel>(
        "user_name_generator_config");
    // With an empty name the comparison below would never meet the player's own name.
    ASSERT_FALSE(user.Name().empty());
    // EXPECT_NE on two booleans demands that exactly one is true: each pair must be valid, except
    // the one the player already bears, which must be refused.
    for (const std::string& adjective : words.adjectives)
        for (const std::string& noun : words.nouns)
            EXPECT_NE(user.ValidateName(adjective + noun), adjective + noun == user.Name()) << adjective << noun;
}

TEST(PlayerName, EveryPackagedAvatarHasAPictureOfItsOwn) {
    PlayedGame game;
    auto& assets = game.Get<engine::assets::Assets>();
    // Holding the pointers keeps the bundle objects alive while assets are looked up in them.
    std::vector<std::shared_ptr<engine::assets::Bundle>> bundles;
    for (const auto& file : std::filesystem::directory_iterator(assets.PackagedFiles() / "BundleResources/bundles"))
        bundles.push_back(assets.Open(file));
    // The cast gives null for an asset of another type, hence the assertion before the first use.
    const auto icons = std::dynamic_pointer_cast<UserAvatarIconsProvider>(assets.FindByPath("data/avatar_icons"));
    ASSERT_TRUE(icons);
    std::set<std::string> pictures;
    // `insert` reports false for a picture that is already in the set, so the second of two
    // avatars sharing one is named in the failure.
    for (const UserAvatarModel& avatar : game.Get<IUserPresentationFacade>().AllAvatarModels())
        EXPECT_TRUE(pictures.insert(icons->GetAvatarIconReference(avatar.avatar_id).Guid()).second) << avatar.avatar_id;
    // An id that belongs to no avatar must fall back to one of the pictures collected above.
    EXPECT_TRUE(pictures.contains(icons->GetAvatarIconReference("unknown").Guid()));
}

TEST(PlayerName, TheStartNamesTheConfigThatIsMissing) {
    using namespace app::server_configs;
    // Claims to have every config except the one named in `missing`, and has no content for any of
    // them.
    struct Incomplete final : IServerConfigsManager {
        bool HasConfig(std::string_view name, TypeConfig) const override { return name != missing; }
        core::serialize::DataRepository GetConfigData(std::string_view, TypeConfig) const override { return {}; }
        std::string missing;
    } configs;
    PlayedGame game;
    auto& services = game.Program().services;
    services.AddExisting(configs).As<IServerConfigsManager>();
    for (const char* const name : {"user_profile_config", "user_name_generator_config"}) {
        // HasConfig reads this on each call, so the gap moves to the other config for the second
        // round.
        configs.missing = name;
        game.ExpectError("Not found config " + configs.missing);
        app::startup::EntryProvider(services, app::startup::Entry::InitializeUserPresentation).GetCommand()->Execute();
    }
}

TEST(PlayerName, ChangesAreSavedAndToldButNotTheFirstName) {
    using Trigger = game_analytics::raisers::Trigger;
    // Declared before the game and therefore destroyed after it, so an event thrown during the
    // game's teardown still finds a living list.
    std::vector<std::string> told;
    engine::Subscription bus;
    // StartUp::Watch leaves the start unfinished, so the subscription below is in place before a
    // first name could be reported.
    PlayedGame game(
        [](auto& program) {
            AddRaiser(program.services, Trigger::PlayerAvatarReceived, PlayerAvatarReceivedEventRaiser);
        },
        PlayedGame::StartUp::Watch);
    bus = game.Get<game_foundation::custom_events::ICustomEventsManager>().CustomEvent.Subscribe(
        [&](const auto& event, auto&) {
            if (engine::ToText(event.event_type).starts_with("Player"))
                told.push_back(engine::WriteJson(engine::Dictionary(*event.params)));
        });
    game.FinishStartUp();
    // Fetched anew on each call, because the game is closed and started again further down and a
    // reference from before must not be used after that.
    const auto presentation = [&]() -> auto& { return game.Get<IUserPresentationFacade>(); };
    auto& user = presentation().UserController();
    const std::string name = user.Name(), avatar = user.AvatarId();
    EXPECT_FALSE(presentation().IsDefaultUserSettingsChanged() ||
                 presentation().AvatarController().IsAvatarUnlocked("owl"));

    // The second round repeats values that are already set. The list below still has one entry for
    // each kind of change, in the order of the calls of the first round.
    for (int time = 0; time < 2; ++time) {
        user.SetName("Jörg 2", "typed");
        game.Get<economy::rewards::IRewardsManager>().ProcessReward(
            economy::rewards::RewardModel{.reward = "avatar.owl"}, {});
        user.SetAvatar("owl", "chosen");
    }
    EXPECT_THAT(told, ElementsAre(R"({"new_name":"Jörg 2","previous_name":")" + name + R"(","method":"typed"})",
                                  R"({"avatar_id":"owl","source":"reward"})",
                                  R"({"avatar_id":"owl","previous_avatar_id":")" + avatar +
                                      R"(","source":"chosen","location":"StartGame"})"));
    // What is checked from here on has to come from the saved state.
    game.Close();
    game.Start();
    EXPECT_EQ(presentation().UserController().Name(), "Jörg 2");
    EXPECT_TRUE(presentation().IsDefaultUserSettingsChanged() &&
                presentation().AvatarController().IsAvatarUnlocked("owl"));
    presentation().AvatarController().LockAvatar("owl", "");
    EXPECT_FALSE(presentation().AvatarController().IsAvatarUnlocked("owl"));
}

// "🌳" is one character but two UTF-16 units, so it reaches the minimum of 2, while two trees make
// four units and exceed 3. "äöü" takes six bytes yet only three units and fits. The empty pattern
// matches everywhere and refuses every name. The last pattern doesn't match its name, but can cost
// a backtracking search exponential time; the answer must still come, as a refusal.
TEST(PlayerName, TheRulesCountUtf16UnitsAndBearAnyPattern) {
    const engine::LogCapture log;
    const std::tuple<UserPresentationDataModel, std::string, bool> cases[]{
        {Rules("!", 2, 3), "a", false},
        {Rules("!", 2, 3), "🌳", true},
        {Rules("!", 2, 3), "äöü", true},
        {Rules("!", 2, 3), "🌳🌳", false},
        {Rules("!"), "Hi! there", false},
        {Rules(R"([^\w])"), "Jörg", true},
        {Rules(R"([\u0400-\u04FF])"), "Яна", false},
        {Rules("!"), "\xFF\xFE", false},
        {Rules(""), "Ann", false},
        {Rules("[unclosed"), "Ann", false},
        {Rules("^(a|a?)+$"), std::string(60, 'a') + "b", false}};
    for (const auto& [rules, name, is_valid] : cases) {
        UserPresentationFacade facade;
        facade.Initialize(rules, one_name);
        EXPECT_EQ(facade.UserController().ValidateName(name), is_valid) << name;
        // Rules that refuse the generated name don't stop the start: "CalmOwl" has seven units
        // where the first cases allow three.
        EXPECT_TRUE(facade.IsInitialized().Value());
    }
    // Counted over all eleven cases, so most refusals must pass without this message.
    EXPECT_EQ(log.Count(engine::LogChannel::Error, "can't be read"), 1);
}

TEST(PlayerName, ConfigsThatOfferNothingToPickFailTheStart) {
    UserPresentationFacade facade;
    // No nouns, then no avatars: each leaves nothing to choose from.
    EXPECT_THROW(facade.Initialize(Rules("!"), {.adjectives = {"Calm"}}), engine::StateError);
    EXPECT_THROW(facade.Initialize({}, one_name), engine::StateError);
    EXPECT_FALSE(facade.IsInitialized().Value());

    facade.Initialize(Rules("!"), one_name);
    EXPECT_EQ(facade.UserController().Name(), "CalmOwl");
    // Two avatars remain possible, so the test can only rule out the third.
    EXPECT_NE(facade.UserController().AvatarId(), "never");
    // The choice depends on the text that is passed, and an empty one is accepted too.
    EXPECT_EQ(facade.AvatarController().GetBotAvatarId(""), "even");
    EXPECT_EQ(facade.AvatarController().GetBotAvatarId("ä"), "even");
    EXPECT_EQ(facade.AvatarController().GetBotAvatarId("a"), "odd");
}

} // namespace
} // namespace social::user_presentation
