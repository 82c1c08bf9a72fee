/*
 * Carries out what the tests of mishaps share: playing, stopping and starting the game, changing
 * the server's state, and reading or writing the profile's files. At finds a value by its dotted
 * place, and the tables of wrong values, the server helpers and the checks are built on it. A
 * usual path is to play an evening, take its disk, restore it with one thing changed, start, and
 * compare the progress. ChangeState works on the state file, while OnServer asks the server of the
 * running game, so the first belongs before a start and the second after it.
 */
#include "tests/game/app/saving/mishaps/mishaps.h"

#include "game/economy/api/boosters.h"
#include "game/economy/api/ungiven_rewards.h"
#include "game/events/api/daily_spin.h"
#include "game/shop/api/store.h"
#include "game/shop/api/store_manager.h"
#include "game/sound/api/sound_manager.h"
#include "game/sudoku/api/module.h"
#include "library/core/io/hash_utils.h"
#include "library/core/io/system_io.h"
#include "stand_ins/backend/backend.h"
#include "stand_ins/store/store.h"

namespace app::saving {

using core::serialize::IMementoController;
using engine::List;
using stand_ins::backend::Backend;

// Takes one name off the front and goes on with the rest: "levels.0.id" looks up "levels", then
// item 0, then "id". A name that a dictionary lacks is added, so assigning to a new place works,
// but a list throws for an index it does not have.
Value& At(Value& value, std::string_view place) {
    const std::string name(place.substr(0, place.find('.')));
    Value& member = value.IsList() ? value.Items().at(std::stoul(name)) : value.Entries()[name];
    return name == place ? member : At(member, place.substr(name.size() + 1));
}

void WrongValue::PutInto(Value& document) const {
    if (!json.empty()) {
        At(document, place) = engine::ReadJson(json);
        return;
    }
    // For a place without a dot this is npos. The parent is then the document itself, and npos + 1
    // wraps to 0, so the whole place is the name to remove.
    const std::size_t dot = place.rfind('.');
    Value& parent = dot == place.npos ? document : At(document, place.substr(0, dot));
    // The first item goes whatever the number in the place, which fits AddPlaces, as it names only
    // item 0 of a list.
    if (parent.IsList())
        parent.Items().erase(parent.Items().begin());
    else
        parent.Entries().Remove(place.substr(dot + 1));
}

// Lists a value's places depth first: {"ad": {"x": 1}} gives "ad" and "ad.x". Anything but a
// dictionary or a filled list has no members, which ends the recursion.
static void AddPlaces(const Value& value, const std::string& prefix, std::vector<std::string>& places) {
    Dictionary members = value.IsDictionary() ? value.As<Dictionary>() : Dictionary();
    if (value.IsList() && !value.As<List>().empty()) members["0"] = value.As<List>().front();
    for (const auto& [name, member] : members) {
        // At would split such a name at its dot and miss the member, so it is left out with all
        // below it.
        if (name.find('.') != name.npos) continue;
        places.push_back(prefix + name);
        AddPlaces(member, prefix + name + '.', places);
        // Ends the walk after a member called "0", so that a dictionary with numbers for names
        // does not add a row for each of its many like members.
        if (name == "0") break;
    }
}

std::vector<WrongValue> WrongValuesFor(const Value& document) {
    std::vector<std::string> places;
    AddPlaces(document, "", places);
    std::vector<WrongValue> rows;
    const char* const others[]{"null", "[7]", R"({"x": 7})", "-1"};
    // The size is read before the insert and grows by two for each place, so the second value goes
    // round: the first place gets null, the second [7], the fifth null again.
    for (const std::string& place : places)
        rows.insert(rows.end(), {{place, R"("many")"}, {place, others[rows.size() / 2 % std::size(others)]}});
    return rows;
}

// --- playing ---

Value Mishaps::Features() {
    Dictionary features;
    for (IMementoController* const feature : game.Program().services.GetAll<IMementoController>())
        features[feature->MementoName()] = *feature->GetMemento().GetRawDictionary();
    return features;
}

// The coins are set and not added, so twelve levels always go with 1200 coins. A test can then
// tell a half saved change by a pair that does not match.
void Mishaps::Win(int levels) {
    while (levels-- > 0) {
        Campaign().CompleteCurrentLevel(500, 2, 60);
        Wallet().Coins().SetValue(Campaign().MaxLevelIndex() * 100, {});
    }
}

void Mishaps::Wait(int seconds) {
    // Four steps of a quarter second make one second of game time, so Wait(3) is 12 steps.
    for (int frame = 0; frame < seconds * 4; ++frame) game.World().Step(0.25f);
}

// The network is set before the game runs, so the start itself already meets it. A failed ASSERT
// leaves only this function, which is why callers wrap it in ASSERT_NO_FATAL_FAILURE when they
// must not go on.
void Mishaps::Start(Reachability network) {
    engine::device::SetReachability(network);
    complaints.Clear();
    game.Start(PlayedGame::StartUp::Watch);
    // A start may stop at the privacy question instead of finishing, and FinishStartUp then takes
    // it the rest of the way.
    ASSERT_TRUE(game.RunUntil([&] { return game.HasStarted() || game.Sees("GDPRPopup"); }, 20))
        << "the game does not start";
    if (!game.HasStarted()) game.FinishStartUp();
}

void Mishaps::UseTheFeatures() {
    game.Get<economy::boosters::IBoosterStorageFacade>().Add(economy::boosters::BoosterType::Hint, 7, {});
    game.Get<sudoku::ISudokuModuleFacade>().ChangeEnterNumberFirstState(true);
    game.Get<sound::ISoundManager>().SetIsMusicEnabled(false);

    auto& wheel = game.Get<events::daily_spin::IDailySpinFacade>();
    wheel.GetSpinController(events::daily_spin::SpinPriceType::Free)->Spin(wheel.GetPossibleSpinRewards()).Detach();

    auto& store = game.Get<shop::IStoreFacade>();
    game.Get<stand_ins::store::Store>().behaviour.asks_player = false;
    ASSERT_TRUE(game.RunUntil([&] { return store.IsInAppsReady(); }));
    store.StoreManager()->Get("no_ads")->PurchaseMethods().back()->InitiatePurchase(
        {economy::rewards::RewardModificationReason::Shop, "no_ads", "Store"});
    Wait(5);
    auto& ungiven = game.Get<economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade>();
    for (const auto& purchase : ungiven.UncompletedPurchases()) ungiven.ProcessUncompletedPurchase(purchase);
    Value features = Features();
    // Makes sure that the purchase went through, or the saved evening would hold no trace of a
    // payer.
    ASSERT_EQ(At(features, "StoreFacade.store_user_data.is_payer"), true);

    // Features that nothing above has touched report a change too, so that their data is among
    // what gets saved.
    for (IMementoController* const feature : game.Program().services.GetAll<IMementoController>())
        feature->MementoChanged.Raise(*feature);
}

Disk Mishaps::PlayAnEvening() {
    Win(12);
    UseTheFeatures();
    // This wait is online and lets the twelve levels reach the server. The coins change only after
    // the network is gone, and one more second lets the device save them before the kill.
    Wait(12);
    engine::device::SetReachability(Reachability::None);
    Wait(3);
    Wallet().Coins().SetValue(1234, {});
    Wait(1);
    game.Kill();
    return ReadDisk();
}

// --- the server ---

void Mishaps::ChangeState(const std::function<void(Value& state)>& change) {
    Value state = ReadState();
    change(state);
    engine::files::WriteFile(StateFile(), engine::WriteJson(state));
}

Value Mishaps::OnServer() {
    auto& state = game.Get<Backend>().GetState();
    // The loop ends with the last session in the order of the map, and that one names the player.
    // There must be at least one session, so the game has to have signed in before.
    Value session = state.Change("sessions").begin()->second;
    for (const auto& [sid, later] : state.Change("sessions")) session = later;
    return state.Find("profiles", At(session, "user_uid").As<std::string>());
}

int Mishaps::LevelsOnServer() {
    Value player = OnServer();
    return int(At(player, "document." + levels_key).ToInt64());
}

std::pair<int, int> Mishaps::ProgressOnServer() {
    Value player = OnServer();
    // A player without a profile counts as 0 levels and 0 coins.
    if (player.IsNull()) return {};
    return {LevelsOnServer(), At(player, "document." + coins_key).ToInt64()};
}

// Nothing is written back, so this relies on the caller's Value sharing its contents with the
// server's. The new token marks the write as another device's.
void Mishaps::PlayElsewhere(Value player, int levels) {
    At(player, "token") = "of the tablet";
    Dictionary won;
    for (int level = 0; level < levels; ++level)
        won[std::to_string(level)] = Dictionary{{"level_index", level}, {"is_completed", true}};
    // The right side is evaluated first, so VersionManager is read from the old document before
    // the new one takes its place. Whatever is not named here, such as the wallet, is gone.
    At(player, "document") = Dictionary{{"CampaignGameModeFacade", Dictionary{{"completed_levels_count", levels},
                                                                              {"completed_levels_dictionary", won}}},
                                        {"VersionManager", At(player, "document.VersionManager")}};
}

void Mishaps::StartWithWrongValueOnServer(const Disk& disk, const WrongValue& wrong) {
    // The state file is part of the disk, so it can be changed only after the disk is back.
    power.Restore(game, disk);
    ChangeState([&](Value& state) {
        At(PlayerIn(state), "token") = "of the tablet";
        wrong.PutInto(At(PlayerIn(state), "document"));
    });
    ASSERT_NO_FATAL_FAILURE(Start());
    Wait(3);
}

std::vector<WrongValue> Mishaps::WrongValuesOnServer() {
    Value state = ReadState();
    std::vector<WrongValue> rows;
    // Each chosen place is tried twice, once with its wrong value and once missing, as empty JSON
    // means removal.
    for (const WrongValue& wrong : SomeOf(WrongValuesFor(At(PlayerIn(state), "document")), 4))
        rows.insert(rows.end(), {wrong, {wrong.place, ""}});
    // These are played at every run. The counts lie around the evening's twelve levels: 2 is
    // below, 13 just above and 300 far above.
    rows.insert(rows.end(), {{"Wallet", ""},
                             {"Advertisement.ad", ""},
                             {"BoosterStorageFacade.Hint", "-1"},
                             {levels_key, R"("many")"},
                             {levels_key, "2"},
                             {levels_key, "13"},
                             {levels_key, "300"},
                             {"Wallet", R"({"x": 7})"},
                             {"VersionManager.installed_version", "7"}});
    return rows;
}

// With 12 levels before, the restart must show 13 and 1300 coins. It has no network, so they can
// come only from the device.
void Mishaps::ExpectTheNextWinToBeKept() {
    const int levels = Progress().first;
    Win(1);
    Wait(1);
    ASSERT_NO_FATAL_FAILURE(Start(Reachability::None));
    EXPECT_EQ(Progress(), std::pair(levels + 1, levels * 100 + 100));
}

// --- the profile's files ---

Path Mishaps::FileOf(const Disk& disk, const std::string& key) {
    // Profile files are named by a hash of their key, so the key is hashed and compared. A missing
    // file throws, and no caller goes on with an empty path.
    for (const auto& [path, bytes] : disk)
        if (path.filename() == core::io::HashUtils::FastGuid(key) && IsOfProfile(path)) return path;
    throw engine::KeyError(key);
}

Value Mishaps::DocumentIn(std::string bytes) {
    // Crypt changes the bytes in place and the same call serves both directions. Reading decrypts
    // and then decodes, so BytesOf must encode first and encrypt last.
    core::io::CryptControl(true).Crypt(bytes);
    return engine::ReadJson(core::io::Decoded(bytes, core::io::Encoding::Utf16));
}

std::string Mishaps::BytesOf(const Value& document) {
    std::string bytes = core::io::Encoded(engine::WriteJson(document), core::io::Encoding::Utf16);
    core::io::CryptControl(true).Crypt(bytes);
    return bytes;
}

} // namespace app::saving
