/*
 * Gives the game useless configs through the server's state file and checks that it starts all the
 * same. The first test puts wrong values into copies of the packaged configs and looks mainly at
 * the progress, while the second counts campaign levels to tell which config is in use. Both write
 * the state before a start, and then start without network too, so that what the device has kept
 * is tried as well.
 */
#include "game/app/api/server_configs.h"
#include "library/profile/operations/profile_utils.h"
#include "tests/game/app/saving/mishaps/mishaps.h"

namespace app::saving {
namespace {

TEST_F(Mishaps, NoUselessConfigStopsTheStart) {
    Value packaged = Dictionary();
    for (const auto& [name, config] : game.Get<server_configs::ILocalConfigsProvider>().LocalConfigsObjects())
        packaged.Entries()[name] = config;
    const std::size_t levels = Campaign().Levels().size();
    const Disk played = PlayAnEvening();
    std::vector<WrongValue> whole, inner = WrongValuesFor(packaged);
    for (const auto& [name, config] : packaged.Entries())
        for (const char* const json : {"{}", "[]", "7", R"("x")"}) whole.push_back({name, json});
    auto rows = SomeOf(whole, 4);
    std::ranges::copy(SomeOf(inner, 4, 60), std::back_inserter(rows));

    for (const WrongValue& wrong : rows) {
        SCOPED_TRACE(wrong.place + " = " + wrong.json);
        power.Restore(game, played);
        // A fresh copy for each row, so that one row's wrong value does not stay for the next.
        Value configs = profile::utils::CopyOf(packaged);
        wrong.PutInto(configs);
        // "campaign_config.levels" gives "campaign_config". Without a dot, find returns npos and
        // the name is the whole place, which is how a config replaced as a whole is told apart
        // below.
        const std::string name = wrong.place.substr(0, wrong.place.find('.'));
        ChangeState([&](Value& state) { At(state, "base_configs") = Dictionary{{name, At(configs, name)}}; });
        for (const Reachability network : {Reachability::LocalNetwork, Reachability::None}) {
            ASSERT_NO_FATAL_FAILURE(Start(network));
            EXPECT_EQ(Progress(), std::pair(12, 1234));
            if (name == wrong.place) EXPECT_EQ(Campaign().Levels().size(), levels);
        }
    }
}

TEST_F(Mishaps, AUselessConfigMakesWayForThePackagedOneOrTheLastGoodOne) {
    const std::size_t packaged_levels = Campaign().Levels().size();
    const auto offer = [&](const char* json) {
        game.Kill();
        ChangeState(
            [&](Value& state) { At(state, "base_configs") = Dictionary{{"campaign_config", engine::ReadJson(json)}}; });
        Start();
    };
    for (const std::size_t levels : {packaged_levels, std::size_t(2)}) {
        // In the second round the last good config has two levels, so the useless ones after it
        // must leave two, not the packaged number.
        if (levels == 2) offer(R"({"levels": [{"id": "1"}, {"id": "2"}]})");
        for (const char* const json : {"{}", "7", R"({"levels": []})"}) {
            SCOPED_TRACE(json);
            offer(json);
            EXPECT_EQ(Campaign().Levels().size(), levels);
            // Start clears the complaints first, so the one counted here belongs to this start.
            EXPECT_EQ(complaints.Count(engine::LogChannel::Error, "Can't read campaign_config"), 1);
        }
        Start(Reachability::None);
        EXPECT_EQ(Campaign().Levels().size(), levels);
    }
}

} // namespace
} // namespace app::saving
