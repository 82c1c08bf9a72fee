// Whatever happens to one file, one value or one answer, the game starts, and has the best progress that any intact
// copy holds. The tables are made of what a played evening leaves behind, so a new feature or config joins by itself.
// Only some of their rows are played, unless LONG_RUNS asks for more; each has its own folder, to run beside the
// others.
#pragma once

#include <gmock/gmock.h>

#include <random>

#include "engine/data/json.h"
#include "engine/device/device.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/sudoku/api/campaign.h"
#include "tests/game/power_supply.h"

namespace app::saving {

using engine::Dictionary;
using engine::Value;
using engine::device::Reachability;
using Path = std::filesystem::path;

inline const std::string levels_key = "CampaignGameModeFacade.completed_levels_count", coins_key = "Wallet.gold";

// The same ones at every run.
template <class Row>
std::vector<Row> SomeOf(std::vector<Row> rows, std::size_t usually, std::size_t in_long_runs = 2000) {
    std::ranges::shuffle(rows, std::mt19937(28));
    rows.resize(std::min(rows.size(), LONG_RUNS ? in_long_runs : usually));
    return rows;
}

// A place is a path with dots, on which a number may stand for an item of a list.
Value& At(Value& value, std::string_view place);

struct WrongValue {
    // Without any JSON, the place is missing.
    std::string place, json;

    void PutInto(Value& document) const;
};
// Every place gets a word, and one of several other values. Of a list, and of the levels, the first stands for all.
std::vector<WrongValue> WrongValuesFor(const Value& document);

struct Mishaps : testing::Test {
    auto& Wallet() { return game.Get<game_foundation::user_data::IUserProfileDataProvider>(); }
    auto& Campaign() { return game.Get<sudoku::campaign::ICampaignGameModeFacade>(); }
    // Levels and coins.
    std::pair<int, int> Progress() { return {Campaign().MaxLevelIndex(), Wallet().Coins().Value()}; }
    // What each feature would save now, by its name.
    Value Features();

    // Each win leaves as many hundred coins as levels are won.
    void Win(int levels);
    void Wait(int seconds);
    void Start(Reachability network = Reachability::LocalNetwork);
    // Buys, turns the wheel and changes settings, and has every feature saved.
    void UseTheFeatures();
    // The server has twelve levels. The coins earned after them, 1234 in all, are on the device only.
    Disk PlayAnEvening();

    // --- the server, whose state is a file while the game does not run ---
    static Path StateFile() { return engine::files::DataFolder() / "StandIns/Backend/state.json"; }
    static Value ReadState() { return engine::ReadJson(engine::files::ReadFile(StateFile()).value()); }
    static void ChangeState(const std::function<void(Value& state)>& change);
    static Value& PlayerIn(Value& state) { return At(state, "profiles").Entries().begin()->second; }
    // Of the player who is signed in.
    Value OnServer();
    int LevelsOnServer();
    std::pair<int, int> ProgressOnServer();
    // As another device that has won so many levels, and has saved little else.
    static void PlayElsewhere(Value player, int levels);
    // Starts from this disk, after another device has written the value into the server's profile.
    void StartWithWrongValueOnServer(const Disk& disk, const WrongValue& wrong);
    // Of the evening's profile on the server.
    static std::vector<WrongValue> WrongValuesOnServer();
    void ExpectTheNextWinToBeKept();

    // --- the profile's files ---
    static bool IsOfProfile(const Path& path) { return path.string().find("DataProfile") != std::string::npos; }
    static Path FileOf(const Disk& disk, const std::string& key);
    static Value DocumentIn(std::string bytes);
    static std::string BytesOf(const Value& document);

    PowerSupply power;
    PlayedGame game;
    engine::LogCapture complaints;
};

} // namespace app::saving
