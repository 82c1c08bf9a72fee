// Whatever happens to one file, one value or one answer, the game starts, and has the best progress that any intact
// copy holds. The tables are made of what a played evening leaves behind, so a new feature or config joins by itself.
// Only some of their rows are played, unless LONG_RUNS asks for more.
#include <gmock/gmock.h>

#include <random>

#include "engine/data/json.h"
#include "engine/device/device.h"
#include "game/app/api/server_configs.h"
#include "game/app/api/versions.h"
#include "game/economy/api/boosters.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/screens/api/main_menu.h"
#include "game/sudoku/api/module.h"
#include "library/core/io/hash_utils.h"
#include "library/core/io/system_io.h"
#include "library/profile/operations/profile_utils.h"
#include "stand_ins/backend/backend.h"
#include "tests/game/customer.h"
#include "tests/game/played_level.h"
#include "tests/game/power_supply.h"

namespace app::saving {
namespace {

using engine::Dictionary;
using engine::List;
using engine::Value;
using engine::device::Reachability;
using stand_ins::backend::Backend;
using Path = std::filesystem::path;

const std::string levels_key = "CampaignGameModeFacade.completed_levels_count", coins_key = "Wallet.gold";

// The same ones at every run.
template <class Row>
std::vector<Row> SomeOf(std::vector<Row> rows, std::size_t usually, std::size_t in_long_runs = 2000) {
    std::ranges::shuffle(rows, std::mt19937(28));
    // The shuffle comes before the cut, so the sample is spread over the table. A table shorter
    // than the limit stays whole, because a larger resize would append empty rows.
    rows.resize(std::min(rows.size(), LONG_RUNS ? in_long_runs : usually));
    return rows;
}

// A place is a path with dots, on which a number may stand for an item of a list.
Value& At(Value& value, std::string_view place) {
    // Without a dot, find gives npos and the name is the whole place, which ends the recursion.
    // "Wallet.gold" first steps into Wallet, then returns gold. In a list the name must be a
    // number, or stoul throws.
    const std::string name(place.substr(0, place.find('.')));
    Value& member = value.IsList() ? value.Items().at(std::stoul(name)) : value.Entries()[name];
    return name == place ? member : At(member, place.substr(name.size() + 1));
}

// Of a list, and of the levels, the first stands for all.
void AddPlaces(const Value& value, const std::string& prefix, std::vector<std::string>& places) {
    Dictionary members = value.IsDictionary() ? value.As<Dictionary>() : Dictionary();
    // A list becomes a dictionary with the one member "0", so the loop below serves both. An empty
    // list adds no places beneath itself.
    if (value.IsList() && !value.As<List>().empty()) members["0"] = value.As<List>().front();
    for (const auto& [name, member] : members) {
        // At would split such a name, so no place can lead to it.
        if (name.find('.') != name.npos) continue;
        places.push_back(prefix + name);
        AddPlaces(member, prefix + name + '.', places);
        // Whatever is listed after "0" is skipped: of levels "0" and "1", the second adds no
        // places.
        if (name == "0") break;
    }
}

// The value stays text, so that a failing row can print it. PutInto changes the document it is
// given, so callers hand it one made for that row.
struct WrongValue {
    std::string place, json;

    void PutInto(Value& document) const { At(document, place) = engine::ReadJson(json); }
};

std::vector<WrongValue> WrongValuesFor(const Value& document) {
    std::vector<std::string> places;
    AddPlaces(document, "", places);
    std::vector<WrongValue> rows;
    // Every place gets a word, and one of the others.
    const char* const others[]{"null", "[7]", R"({"x": 7})"};
    // Two rows are added per place, so half the size counts the places done: the first gets null,
    // the second [7], the third the dictionary, the fourth null again.
    for (const std::string& place : places)
        rows.insert(rows.end(), {{place, R"("many")"}, {place, others[rows.size() / 2 % std::size(others)]}});
    return rows;
}

// One game on a disk that can be read, changed and restored between starts. Many tests play, kill
// the game, spoil the disk or the server's file, and start again; Progress and ProgressOnServer
// then tell what each side holds.
struct Mishaps : testing::Test {
    auto& Wallet() { return game.Get<game_foundation::user_data::IUserProfileDataProvider>(); }
    auto& Campaign() { return game.Get<sudoku::campaign::ICampaignGameModeFacade>(); }
    std::pair<int, int> Progress() { return {Campaign().MaxLevelIndex(), Wallet().Coins().Value()}; }

    // Each win leaves as many hundred coins as levels are won.
    void Win(int levels) {
        while (levels-- > 0) {
            // The coins follow from the level index after the win, so this order is needed. Twelve
            // wins give 1200, and coins that don't match the levels betray half a save.
            Campaign().CompleteCurrentLevel(500, 2, 60);
            Wallet().Coins().SetValue(Campaign().MaxLevelIndex() * 100, {});
        }
    }
    void Wait(int seconds) {
        for (int frame = 0; frame < seconds * 4; ++frame) game.World().Step(0.25f);
    }
    void Start(Reachability network = Reachability::LocalNetwork) {
        engine::device::SetReachability(network);
        complaints.Clear();
        game.Start(PlayedGame::StartUp::Watch);
        // A fatal failure leaves just this method, so callers that must not go on wrap the call in
        // ASSERT_NO_FATAL_FAILURE.
        ASSERT_TRUE(game.RunUntil([&] { return game.HasStarted() || game.Sees("GDPRPopup"); }, 20))
            << "the game does not start";
        if (!game.HasStarted()) game.FinishStartUp();
    }
    // The server has twelve levels. The coins earned after them are on the device only.
    Disk PlayAnEvening() {
        Win(12);
        game.Get<economy::boosters::IBoosterStorageFacade>().Add(economy::boosters::BoosterType::Hint, 7, {});
        Wait(12);
        // The network goes after the server has had twelve seconds to take 12 levels and 1200
        // coins. From then on the coins show the source of a profile: 1200 is the server's, 1234
        // the device's.
        engine::device::SetReachability(Reachability::None);
        Wait(3);
        Wallet().Coins().SetValue(1234, {});
        Wait(1);
        game.Kill();
        return ReadDisk();
    }

    // --- the server, whose state is a file while the game does not run ---
    static Path StateFile() { return engine::files::DataFolder() / "StandIns/Backend/state.json"; }
    static Value ReadState() { return engine::ReadJson(engine::files::ReadFile(StateFile()).value()); }
    static void ChangeState(const std::function<void(Value& state)>& change) {
        Value state = ReadState();
        change(state);
        engine::files::WriteFile(StateFile(), engine::WriteJson(state));
    }
    static Value& PlayerIn(Value& state) { return At(state, "profiles").Entries().begin()->second; }
    // Of the player who is signed in.
    Value OnServer() {
        auto& state = game.Get<Backend>().GetState();
        Value session = state.Change("sessions").begin()->second;
        for (const auto& [sid, later] : state.Change("sessions")) session = later;
        return state.Find("profiles", At(session, "user_uid").As<std::string>());
    }
    std::pair<int, int> ProgressOnServer() {
        Value player = OnServer();
        if (player.IsNull()) return {};
        return {At(player, "document." + levels_key).ToInt64(), At(player, "document." + coins_key).ToInt64()};
    }
    // As another device that has won so many levels, and has saved little else.
    static void PlayElsewhere(Value player, int levels) {
        // The parameter is a copy, but it shares its entries with the server's state, so these
        // writes change the server.
        At(player, "token") = "of the tablet";
        At(player, "document") = Dictionary{{"CampaignGameModeFacade", Dictionary{{"completed_levels_count", levels}}},
                                            {"VersionManager", At(player, "document.VersionManager")}};
    }

    // --- the profile's files ---
    static bool IsOfProfile(const Path& path) { return path.string().find("DataProfile") != std::string::npos; }
    // Files of the profile bear the hash of their key as name. An absent key throws, so that a
    // test can't go on without having spoiled anything.
    static Path FileOf(const Disk& disk, const std::string& key) {
        for (const auto& [path, bytes] : disk)
            if (path.filename() == core::io::HashUtils::FastGuid(key) && IsOfProfile(path)) return path;
        throw engine::KeyError(key);
    }
    static Value DocumentIn(std::string bytes) {
        // Crypt works in place, hence the copy in the parameter. The steps are those of BytesOf in
        // reverse: decrypt, decode from UTF-16, parse.
        core::io::CryptControl(true).Crypt(bytes);
        return engine::ReadJson(core::io::Decoded(bytes, core::io::Encoding::Utf16));
    }
    static std::string BytesOf(const Value& document) {
        std::string bytes = core::io::Encoded(engine::WriteJson(document), core::io::Encoding::Utf16);
        core::io::CryptControl(true).Crypt(bytes);
        return bytes;
    }

    PowerSupply power;
    PlayedGame game;
    engine::LogCapture complaints;
};

// --- the power ---

TEST_F(Mishaps, APowerCutAtAnyWriteCostsOnlyTheLastSecond) {
    // What the disk would be if the power failed right after a write, and the number of levels
    // that must be on it by then.
    struct Cut {
        Disk disk;
        int safe_levels = 0;
    };
    std::vector<Cut> cuts;
    int safe_levels = 0;
    power.AfterEachWrite = [&] { cuts.push_back({power.DiskAfterCut(), safe_levels}); };
    for (const Reachability network : {Reachability::LocalNetwork, Reachability::None, Reachability::LocalNetwork}) {
        Start(network);
        for (const int seconds : {1, 6}) {
            Win(1);
            Wait(1);
            // A win counts as safe after a second of waiting. Writes during that second are still
            // recorded with the lower number.
            ++safe_levels;
            Wait(seconds);
        }
    }
    // The replays below write as well, and would go on filling the list. The handler also refers
    // to locals of this test, which go before the power does.
    power.AfterEachWrite = {};

    for (const Cut& cut : SomeOf(std::move(cuts), 12)) {
        power.Restore(game, cut.disk);
        ASSERT_NO_FATAL_FAILURE(Start(Reachability::None));
        const auto [levels, coins] = Progress();
        // A cut in the second after the third win was recorded with 2, and may hold 2 levels or
        // already 3.
        ASSERT_THAT(levels, testing::AnyOf(cut.safe_levels, cut.safe_levels + 1));
        ASSERT_EQ(coins, levels * 100) << "half a change has survived";
        ASSERT_EQ(complaints.Count(engine::LogChannel::Error, "damaged"), 0);
        engine::device::SetReachability(Reachability::LocalNetwork);
        Win(1);
        Wait(20);
        ASSERT_EQ(ProgressOnServer(), std::pair(levels + 1, levels * 100 + 100));
    }
}

TEST_F(Mishaps, TheLevelInProgressAndTheDevicesIdOutlastAPowerCut) {
    OpenLevel(game, 3);
    SolveLevel(game, 2);
    game.LeaveFor(engine::TimeSpan::Seconds(1));
    const std::string id = engine::device::UniqueId();
    game.Program().preferences.Set("the last moment", 1);
    game.Program().preferences.Save();
    power.Cut(game);
    Start();
    EXPECT_EQ(engine::device::UniqueId(), id);
    EXPECT_TRUE(game.Program().preferences.Has("CampaignGameProgress"));
}

// --- one file ---

TEST_F(Mishaps, NoDamagedFileCostsAnything) {
    const Disk played = PlayAnEvening();
    // The order counts: Removed and Folder are tested together by >=, and the numbers 1 to 4 stand
    // for all but Flipped below.
    enum class Harm { Flipped, Emptied, Halved, Removed, Folder };
    std::vector<std::pair<Path, Harm>> of_profile, others;
    // A file of the profile gets all five harms. Another file gets Flipped and one more in turn:
    // Emptied for the first, then Halved, Removed, Folder, and Emptied again for the fifth.
    for (const auto& [path, bytes] : played)
        if (IsOfProfile(path))
            for (const Harm harm : {Harm::Flipped, Harm::Emptied, Harm::Halved, Harm::Removed, Harm::Folder})
                of_profile.emplace_back(path, harm);
        else
            others.insert(others.end(), {{path, Harm::Flipped}, {path, Harm(1 + others.size() / 2 % 4)}});
    auto rows = SomeOf(others, 6);
    std::ranges::copy(SomeOf(of_profile, 12), std::back_inserter(rows));

    std::mt19937 random(1);
    for (const auto& [path, harm] : rows) {
        SCOPED_TRACE(path.string() + " by harm " + std::to_string(int(harm)));
        Disk disk = played;
        std::string& bytes = disk[path];
        // One bit of one byte changes, chosen from a fixed seed. An empty file has no byte to
        // pick, and the remainder by zero would be undefined.
        if (harm == Harm::Flipped && !bytes.empty()) bytes[random() % bytes.size()] ^= char(1 << random() % 8);
        if (harm == Harm::Emptied) bytes.clear();
        if (harm == Harm::Halved) bytes.resize(bytes.size() / 2);
        // Last of the changes to the bytes, because erasing ends the life of the string that they
        // refer to.
        if (harm >= Harm::Removed) disk.erase(path);
        power.Restore(game, disk);
        // Made after the disk is restored without the file, so that the folder takes its place.
        if (harm == Harm::Folder) std::filesystem::create_directories(path);
        ASSERT_NO_FATAL_FAILURE(Start());
        Wait(20);
        EXPECT_EQ(Progress(), std::pair(12, 1234));
        // A server that has damaged its own copy does not know that it has.
        if (path != StateFile() || harm != Harm::Flipped) EXPECT_EQ(ProgressOnServer(), std::pair(12, 1234));
    }
}

TEST_F(Mishaps, APlayerWhoWasNeverOnlineKeepsHisLevelsWithoutHisQueue) {
    power.Restore(game, {});
    Start(Reachability::None);
    Win(40);
    Wait(1);
    game.Kill();
    Disk disk = ReadDisk();
    // The queue is emptied while the 40 levels stay in the profile, so the server has to learn of
    // them from the profile.
    disk[FileOf(disk, "NoValidProfileOperations")].clear();
    power.Restore(game, disk);
    Start();
    Wait(20);
    EXPECT_EQ(Progress(), std::pair(40, 4000));
    EXPECT_EQ(ProgressOnServer(), std::pair(40, 4000));
}

// --- one value ---

TEST_F(Mishaps, NoWrongValueOnTheDeviceCostsAnything) {
    const Disk played = PlayAnEvening();
    const Path file = FileOf(played, "LocalUserProfile");
    auto rows = SomeOf(WrongValuesFor(DocumentIn(played.at(file))), 5);
    rows.insert(rows.end(), {{levels_key, "2"}, {coins_key, "1235"}});
    for (const WrongValue& wrong : rows) {
        SCOPED_TRACE(wrong.place + " = " + wrong.json);
        Disk disk = played;
        Value document = DocumentIn(disk[file]);
        wrong.PutInto(document);
        // Encrypted again like any saved profile, so that the value is wrong and not the bytes
        // around it.
        disk[file] = BytesOf(document);
        power.Restore(game, disk);
        ASSERT_NO_FATAL_FAILURE(Start(Reachability::None));
        EXPECT_EQ(Progress(), std::pair(12, 1234));
    }
}

TEST_F(Mishaps, AProfileWithoutChecksumsIsMendedFromItsCopies) {
    Disk disk = PlayAnEvening();
    disk.erase(FileOf(disk, "Checksums"));
    std::string& bytes = disk[FileOf(disk, "LocalUserProfile")];
    Value document = DocumentIn(bytes);
    // The places lie in three features, which makes three complaints at the first start below and
    // none at the second, once they are mended.
    for (const std::string& place : {coins_key, levels_key, std::string("VersionManager.installed_version")})
        At(document, place) = "many";
    bytes = BytesOf(document);
    power.Restore(game, disk);
    for (const int errors : {3, 0}) {
        Start(Reachability::None);
        EXPECT_EQ(Progress(), std::pair(12, 1234));
        EXPECT_EQ(complaints.Count(engine::LogChannel::Error, "Can't read the saved"), errors);
    }
    EXPECT_THAT(engine::files::ReadFile(engine::files::DataFolder() / "Damaged/Wallet.json").value_or(""),
                testing::HasSubstr("many"));
}

TEST_F(Mishaps, NoWrongValueOnTheServerCostsMoreThanItself) {
    const Disk played = PlayAnEvening();
    Value state = ReadState();
    auto rows = SomeOf(WrongValuesFor(At(PlayerIn(state), "document")), 4);
    rows.insert(rows.end(),
                {{levels_key, R"("many")"}, {"Wallet", R"({"x": 7})"}, {"VersionManager.installed_version", "7"}});
    for (const WrongValue& wrong : rows)
        for (const bool is_new_device : {false, true}) {
            SCOPED_TRACE(wrong.place + " = " + wrong.json + (is_new_device ? " on a new device" : ""));
            Disk disk = played;
            if (is_new_device) std::erase_if(disk, [](const auto& file) { return IsOfProfile(file.first); });
            power.Restore(game, disk);
            ChangeState([&](Value& changed) {
                At(PlayerIn(changed), "token") = "of the tablet";
                wrong.PutInto(At(PlayerIn(changed), "document"));
            });
            ASSERT_NO_FATAL_FAILURE(Start());
            Wait(3);
            // The server's profile wins the tie, unless it has lost its campaign. A new device has no other copy.
            const bool is_campaign_lost = wrong.place == "CampaignGameModeFacade";
            const bool are_coins_lost = coins_key.starts_with(wrong.place);
            if (!is_new_device || !is_campaign_lost) EXPECT_EQ(Progress().first, 12);
            // With equal levels the server's 1200 wins. The device's 1234 shows where its own copy
            // had to fill in.
            if (!is_new_device) EXPECT_EQ(Progress().second, is_campaign_lost || are_coins_lost ? 1234 : 1200);
            if (is_new_device && !are_coins_lost) EXPECT_EQ(Progress().second, 1200);

            Win(1);
            Wait(1);
            const auto won = Progress();
            // Without network, what is seen must come from the disk, so the mended profile and the
            // new win have been saved there.
            ASSERT_NO_FATAL_FAILURE(Start(Reachability::None));
            EXPECT_EQ(Progress(), won);
        }
}

// --- another device ---

TEST_F(Mishaps, SavingGoesOnAfterAProfileThatAMigrationCannotRead) {
    Win(5);
    Wait(12);
    Value player = OnServer();
    PlayElsewhere(player, 60);
    At(player, "document.VersionManager.migration_version") = "3.2.30b";
    // The next save must sign in anew and so meets the tablet's profile. One gem gives it
    // something to save.
    game.Get<Backend>().ExpireSessions();
    Wallet().Gems().ChangeValue(1, {});
    Wait(12);
    EXPECT_EQ(game.Get<versions::IVersionManager>().MigrationVersion(), engine::Version::Parse("3.2.30"));
    Win(12);
    Wait(1);
    Start(Reachability::None);
    EXPECT_EQ(Progress(), std::pair(72, 7200));
}

TEST_F(Mishaps, AGameThatWasPutAsideLooksAtTheServerBeforeItWrites) {
    Win(5);
    Wait(12);
    PlayElsewhere(OnServer(), 60);
    game.LeaveFor(engine::TimeSpan::Seconds(60));
    // This win makes six on the device. Written before a look at the server, it would replace the
    // tablet's sixty.
    Win(1);
    Wait(12);
    EXPECT_EQ(Progress().first, 60);
    EXPECT_EQ(ProgressOnServer().first, 60);
}

TEST_F(Mishaps, NothingOfAReplacedProfileStaysNotEvenInTheOpenMenu) {
    const int gems_at_first = Wallet().Gems().Value();
    SkipPresent(game);
    Win(20);
    Wallet().Gems().SetValue(600, {});
    game.Open(window_layer::ScenarioType::MainMenu, screens::MainMenuWindowScenarioModel{});
    Wait(12);
    // The tablet's document has no wallet, so the 600 gems have to go back to the number of a new
    // player.
    PlayElsewhere(OnServer(), 60);
    game.LeaveFor(engine::TimeSpan::Seconds(60));
    game.Run(3);
    // Sixty won levels make 61 the next. The menu was open through the change, so its texts must
    // have been renewed.
    EXPECT_EQ(game.TextOf("MainMenu/Play"), "Play Level 61");
    EXPECT_EQ(game.TextOf("MainMenu/Gems/Amount"), std::to_string(gems_at_first));
    const auto progress = Progress();
    Start();
    EXPECT_EQ(Progress(), progress);
    EXPECT_EQ(Wallet().Gems().Value(), gems_at_first);
}

// --- one config ---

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
        // A plain copy would share its entries with the packaged configs, and one wrong value
        // would stay for the later rows.
        Value configs = profile::utils::CopyOf(packaged);
        wrong.PutInto(configs);
        const std::string name = wrong.place.substr(0, wrong.place.find('.'));
        ChangeState([&](Value& state) { At(state, "base_configs") = Dictionary{{name, At(configs, name)}}; });
        // The second start has no server to ask, so it shows that the first has left nothing on
        // the device that stops the game.
        for (const Reachability network : {Reachability::LocalNetwork, Reachability::None}) {
            ASSERT_NO_FATAL_FAILURE(Start(network));
            EXPECT_EQ(Progress(), std::pair(12, 1234));
            // A wrong value inside may change the number of levels, so it is compared where the
            // whole config was useless.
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
    // In the first round no good config has come from the server, so the packaged one must serve.
    // In the second a config of two levels is accepted first, and the useless ones after it must
    // leave those two.
    for (const std::size_t levels : {packaged_levels, std::size_t(2)}) {
        if (levels == 2) offer(R"({"levels": [{"id": "1"}, {"id": "2"}]})");
        for (const char* const json : {"{}", "7", R"({"levels": []})"}) {
            SCOPED_TRACE(json);
            offer(json);
            EXPECT_EQ(Campaign().Levels().size(), levels);
            EXPECT_EQ(complaints.Count(engine::LogChannel::Error, "Can't read campaign_config"), 1);
        }
        Start(Reachability::None);
        EXPECT_EQ(Campaign().Levels().size(), levels);
    }
}

} // namespace
} // namespace app::saving
