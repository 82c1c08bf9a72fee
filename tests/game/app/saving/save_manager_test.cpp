/*
 * Plays the save manager against a made-up profile store, one migration and two features that keep
 * a number, then checks which profile is kept when the device and the server disagree. The fixture
 * itself is the store and the migration: it loads from a text and collects accepted writes in a
 * list. A feature's change raises an event and is usually written at a later step of the world, so
 * tests change something, let frames pass and compare the writes. A shared story records the order
 * of the calls.
 */
#include "game/app/saving/save_manager.h"

#include <gmock/gmock.h>

#include "engine/data/json.h"
#include "engine/files/files.h"
#include "game/app/saving/profile_resolver.h"
#include "game/app/saving/transactions_storage.h"

namespace app::saving {
namespace {

using engine::LogChannel;
using testing::ElementsAre;
using testing::IsEmpty;

// Keeps a number; 13 can't be loaded, 14 can't be given, and 15 is refused by the profile.
struct Counter final : core::serialize::IMementoController {
    Counter(std::string name, std::string& story) : name(std::move(name)), story(story) {}
    // The number is set before the event, so whoever hears it can already ask for the new memento.
    void Change(int value) {
        number = value;
        MementoChanged.Raise(*this);
    }
    std::string MementoName() const override { return name; }
    IDataRepository GetMemento() override {
        if (number == 14) throw engine::StateError("no memento");
        IDataRepository memento;
        memento.Put("n", number);
        return memento;
    }
    void SetMemento(const IDataRepository& memento) override {
        if (memento.Get("n", 0) == 13) throw engine::FormatError("bad memento");
        number = memento.Get("n", 0);
        story += "set " + name + ", ";
    }
    void Run() override { story += "run " + name + ", "; }
    void Stop() override { story += "stop " + name + ", "; }

    std::string name;
    std::string& story;
    int number = 0;
};

struct SaveManager : testing::Test, IProfileStore, ISaveMigrationCommand {
    IDataRepository Load() override { return IDataRepository(engine::ReadJson(profile).SharedEntries()); }
    void Save(const IDataRepository& repository) override {
        const std::string text = engine::WriteJson(repository.GetRawDictionary());
        // Looks for the digits in the whole text, so one bad feature gets the entire write
        // refused, with b's good data in it. The throw comes before push_back, so saves lists
        // accepted writes.
        if (text.find("15") != text.npos) throw engine::ArgumentError("refused");
        saves.push_back(text);
    }
    engine::List OtherCopies(const std::string&) override { return engine::ReadJson(copies).Items(); }
    void Replace(const std::string& name, const engine::Value& data) override {
        story += "mend " + name + " to " + engine::WriteJson(data) + ", ";
    }
    void PutAside(const std::string& name, const engine::Value&) override { story += "put aside " + name + ", "; }
    engine::Task<> Migrate(IDataRepository, ChangedKeys& changed_keys) override {
        for (int frame = 0; frame < migration_frames; ++frame) co_await engine::NextFrame();
        if (migration_fails) throw engine::FormatError("bad migration");
        changed_keys.merge(migrated);
    }

    engine::Task<> Initialize() { return manager.Initialize(*this, signals, {&a, &b}); }
    void Replace(std::string text) {
        // The text goes first, because whoever hears the signal loads from it.
        profile = std::move(text);
        signals.LocalProfileChanged.Raise();
    }
    // What was saved in them.
    std::vector<std::string> Frames(int count = 1) {
        while (count-- > 0) world.Step(0.01f);
        // The list is emptied at each call, so a result holds what is new since the last one. With
        // a count of 0 no frame passes, which shows what was saved at once.
        return std::exchange(saves, {});
    }

    engine::LogCapture log;
    std::string profile = R"({"a": {"n": 1}})", copies = "[]", story;
    std::vector<std::string> saves;
    ChangedKeys migrated;
    int migration_frames = 0;
    bool migration_fails = false;
    Counter a{"a", story}, b{"b", story};
    ProfileExternalSignalsController signals;
    const std::vector<ISaveMigrationCommand*> migrations{this};
    engine::scene::World world;
    CustomSaveManager manager{world, migrations};
};

TEST_F(SaveManager, LoadsOnceAndSavesChangedFeaturesOnceAFrame) {
    // Keys that a migration has changed are saved at once. "nobody" is no feature, so a alone is
    // written.
    migrated = {"a", "nobody"};
    Initialize().Result();
    // A second call must do nothing: the story below has one round of stops, sets and runs. There
    // is no "set b", as the profile holds nothing for b.
    Initialize().Result();
    EXPECT_EQ(story, "stop a, stop b, set a, run a, run b, ");
    EXPECT_THAT(Frames(0), ElementsAre(R"({"a":{"n":1}})"));
    b.Change(2);
    // Two changes within a frame make one write with the last value, and the idle frames after it
    // write nothing.
    b.Change(3);
    EXPECT_THAT(Frames(3), ElementsAre(R"({"b":{"n":3}})"));
}

TEST_F(SaveManager, ChangesWaitForTheLock) {
    Initialize().Result();
    TransactionsStorage transactions;
    std::vector<bool> states;
    const auto bridge = transactions.StateChanged.Subscribe([&](bool is_active) {
        states.push_back(is_active);
        manager.SetSaveLockState(is_active);
    });
    const ITransactionHolder first, second;
    transactions.StopTransaction(&first);
    transactions.StartTransaction(nullptr);
    // The first holder starts twice but counts once: after its single stop the second alone still
    // holds the lock, and the stop of the second opens it. So the states are one true and one
    // false.
    for (const auto* const holder : {&first, &first, &second}) transactions.StartTransaction(holder);
    b.Change(2);
    transactions.StopTransaction(&first);
    a.Change(3);
    EXPECT_THAT(Frames(3), IsEmpty());
    transactions.StopTransaction(&second);
    EXPECT_THAT(Frames(3), ElementsAre(R"({"a":{"n":3},"b":{"n":2}})"));
    EXPECT_THAT(states, ElementsAre(true, false));
    EXPECT_EQ(log.Count(LogChannel::Error, "start NULL transaction"), 1);
}

TEST_F(SaveManager, SavesWhatChangesAsThePlayerLeaves) {
    Initialize().Result();
    // A paused world must still save on a step, and Quit must save without one.
    world.SetPaused(true);
    a.Change(2);
    EXPECT_THAT(Frames(), ElementsAre(R"({"a":{"n":2}})"));
    a.Change(3);
    world.Quit();
    EXPECT_THAT(saves, ElementsAre(R"({"a":{"n":3}})"));
}

TEST_F(SaveManager, SavesWhatHasChangedBeforeAnotherProfileMayReplaceIt) {
    Initialize().Result();
    b.Change(2);
    // No frame passes before the check, so the signal itself has to bring the write.
    signals.ProfilesCompared.Raise();
    EXPECT_THAT(Frames(0), ElementsAre(R"({"b":{"n":2}})"));
}

TEST_F(SaveManager, AnUnreadableValueIsTakenFromACopyOrLeftOut) {
    // With no copies to turn to, the value 13 is put aside and taken out, "other" stays, and a
    // keeps its 0.
    profile = R"({"a": {"n": 13, "other": 1}, "b": {"n": 2}})";
    Initialize().Result();
    EXPECT_THAT(story,
                testing::AllOf(testing::HasSubstr("put aside a"), testing::HasSubstr(R"(mend a to {"other":1})")));
    EXPECT_EQ(std::pair(a.number, b.number), std::pair(0, 2));

    // "many" can't be read, so the next copy gives 7, not 6, and one more makes 8. In the second
    // round null is treated the same way.
    copies = R"([{"n": "many"}, {"n": 7}, {"n": 6}])";
    for (const char* const unreadable : {R"({"a": {"n": 13}})", R"({"a": null})"}) {
        Replace(unreadable);
        a.Change(a.number + 1);
        EXPECT_THAT(Frames(), ElementsAre(R"({"a":{"n":8}})"));
    }
    EXPECT_EQ(log.Count(LogChannel::Error, "Can't read the saved a"), 3);
}

TEST_F(SaveManager, AMigrationThatThrowsStopsNeitherLoadingNorSaving) {
    Initialize().Result();
    migration_fails = true;
    Replace(R"({"a": {"n": 7}})");
    a.Change(a.number + 1);
    EXPECT_THAT(Frames(), ElementsAre(R"({"a":{"n":8}})"));
    EXPECT_EQ(log.Count(LogChannel::Error, "bad migration"), 1);
}

TEST_F(SaveManager, OneFeaturesFaultCostsTheOthersNothing) {
    Initialize().Result();
    // 14 fails when the memento is asked for, 15 when the write is refused. In both cases b must
    // get through without a, and five frames bring one error, so the fault isn't reported again
    // every frame.
    for (const int fault : {14, 15}) {
        log.Clear();
        a.Change(fault);
        b.Change(2);
        EXPECT_THAT(Frames(5), ElementsAre(R"({"b":{"n":2}})"));
        EXPECT_EQ(log.Count(LogChannel::Error, "Can't save a"), 1);
        // Nobody else could log in while anything waits.
        EXPECT_FALSE(manager.IsWaitingToBeSaved());
        // Set without raising the event, so its presence in the next write shows that a was still
        // remembered as unsaved.
        a.number = 4;
        b.Change(3);
        EXPECT_THAT(Frames(), ElementsAre(R"({"a":{"n":4},"b":{"n":3}})"));
    }
}

TEST_F(SaveManager, OldDataIsNeverWrittenOverAProfileThatReplacedIt) {
    migration_frames = 3;
    const auto start = Initialize();
    // One of three frames of the migration has passed, so the first load is still under way when n
    // becomes 2.
    Frames();
    Replace(R"({"a": {"n": 2}})");
    Frames(10);
    ASSERT_TRUE(start.IsDone());
    EXPECT_EQ(a.number, 2);

    // The 3 belongs to the old profile and must vanish with it. The profile of 50 arrives before
    // the migration of the one before it is over, so 40 is never written either.
    a.Change(3);
    Replace(R"({"a": {"n": 40}})");
    EXPECT_THAT(Frames(2), IsEmpty());
    Replace(R"({"a": {"n": 50}})");
    EXPECT_THAT(Frames(10), ElementsAre(R"({"a":{"n":50}})"));
}

TEST(ProfileCollision, TheOneWithMoreWonLevelsIsKept) {
    using enum profile::ProfileType;
    // Differs from 0: against a campaign with no won levels, a document without one loses. Equal
    // counts go to the server, as 95 against 95, but two without a campaign go to the device.
    constexpr int no_campaign = -1;
    const std::tuple<int, int, profile::ProfileType> cases[]{
        {120, 80, Local},         {80, 120, Server},       {95, 95, Server},
        {no_campaign, 0, Server}, {0, no_campaign, Local}, {no_campaign, no_campaign, Local}};
    for (const auto& [local, server, kept] : cases) {
        profile::ResolveProfileData candidates(profile::ValidationProblemType::OnOtherDevice);
        for (const auto& [type, count] : {std::pair(Local, local), {Server, server}})
            candidates.Add(type, {{count == no_campaign ? "Wallet" : "CampaignGameModeFacade",
                                   engine::Dictionary{{"completed_levels_count", count}}}});
        EXPECT_EQ(ResolveProfiles(candidates).type, kept) << local << " against " << server;
    }
}

TEST(ProfileCollision, OfEqualsTheDevicesIsKeptWhereOnlyThePlayerOfThisDeviceHasEarnedAnything) {
    using profile::ProfileType;
    using enum profile::ValidationProblemType;
    const std::string known = R"({"Wallet": {"gold": 5, "cash": 5}, "BoosterStorageFacade": {"Hint": 3},
        "CampaignGameModeFacade": {"completed_levels_count": 1, "completed_levels_dictionary":
            {"0": {"is_completed": true, "stars_count": 1, "attempts_count": 1}}}})";
    const auto document = [&](const std::string& change) {
        engine::Value changed = engine::ReadJson(known);
        if (change.empty()) return changed.Entries();
        // Splits at the first colon, since the JSON after it may have colons of its own. The name
        // is sought in each feature, and one that is found nowhere would change nothing.
        const std::size_t colon = change.find(':');
        const std::string name = change.substr(0, colon);
        for (auto& [feature, data] : changed.Entries())
            if (data.Entries().Has(name)) data.Entries()[name] = engine::ReadJson(change.substr(colon + 1));
        return changed.Entries();
    };
    const std::string tried_again = R"(completed_levels_dictionary:
        {"0": {"is_completed": true, "stars_count": 1, "attempts_count": 2}})";
    const std::string more_stars = R"(completed_levels_dictionary:
        {"0": {"is_completed": true, "stars_count": 3, "attempts_count": 2}})";
    const std::string three_stars_alone = R"(completed_levels_dictionary:
        {"0": {"is_completed": true, "stars_count": 3}})";
    // Each row has the device's change, the server's, the problem and the winner. Six coins
    // against the known five keep the device's profile, but not if the server's has 4, as
    // something happened there too. Unreadable or negative coins there do not count as such a
    // change. Another attempt without more stars earns nothing.
    const std::tuple<std::string, std::string, profile::ValidationProblemType, ProfileType> cases[]{
        {"", "", OnOtherDevice, ProfileType::Server},
        {"gold:6", "", OnOtherDevice, ProfileType::Local},
        {"gold:0", "", OnOtherDevice, ProfileType::Local},
        {"cash:6", "", OnOtherDevice, ProfileType::Local},
        {"Hint:4", "", OnAuthorization, ProfileType::Local},
        {more_stars, tried_again, OnOtherDevice, ProfileType::Local},
        {tried_again, "", OnOtherDevice, ProfileType::Server},
        {"gold:6", "", OnServerChange, ProfileType::Server},
        {"gold:6", "cash:505", OnOtherDevice, ProfileType::Local},
        {"gold:6", "gold:4", OnOtherDevice, ProfileType::Server},
        {"gold:6", "Hint:2", OnOtherDevice, ProfileType::Server},
        {"gold:6", more_stars, OnOtherDevice, ProfileType::Server},
        {"gold:6", "gold:\"many\"", OnOtherDevice, ProfileType::Local},
        {"", "gold:-1", OnOtherDevice, ProfileType::Local},
        {"", "completed_levels_dictionary:{}", OnOtherDevice, ProfileType::Local},
        {"", "completed_levels_dictionary:{}", OnServerChange, ProfileType::Server},
        {"", three_stars_alone, OnOtherDevice, ProfileType::Server},
    };
    for (const auto& [here, elsewhere, problem, kept] : cases) {
        profile::ResolveProfileData candidates(problem);
        candidates.Add(ProfileType::Local, document(here));
        candidates.Add(ProfileType::Server, document(elsewhere));
        candidates.SetKnownCopies({document("")});
        EXPECT_EQ(ResolveProfiles(candidates).type, kept) << here << " against " << elsewhere;
    }
}

// The answer to this device's last write was lost, and another device was merely opened.
TEST(ProfileCollision, WhatAnUnansweredWriteHasRemovedIsNotMissing) {
    const auto document = [](const char* json) { return engine::ReadJson(json).Entries(); };
    const auto before = document(R"({"CampaignGameModeFacade": {}, "Wallet": {"gold": 5}, "haptic": {"on": true}})");
    const auto written = document(R"({"CampaignGameModeFacade": {}, "Wallet": {"gold": 6}})");
    engine::Dictionary server = written;
    // The other device has added one feature and kept the rest of the last write. Against before
    // alone, "haptic" would look lost; written shows that this device removed it, so nothing is
    // missing and the server's profile is kept.
    server["Advertisement"] = document(R"({"ad": {"disabled": true}})");
    profile::ResolveProfileData candidates(profile::ValidationProblemType::OnOtherDevice);
    candidates.Add(profile::ProfileType::Local, written);
    candidates.Add(profile::ProfileType::Server, server);
    candidates.SetKnownCopies({before, written});
    EXPECT_EQ(ResolveProfiles(candidates).type, profile::ProfileType::Server);
}

TEST(ProfileCollision, NoFeatureOfTheLoserStaysWhereTheWinnerHasNone) {
    profile::ResolveProfileData candidates(profile::ValidationProblemType::OnAuthorization);
    candidates.Add(profile::ProfileType::Local, {{"CampaignGameModeFacade", engine::Dictionary()}});
    // The campaign beats 500 coins. Of the loser's features Wallet is named as dropped;
    // StoreFacade and the one of a later version are not.
    candidates.Add(profile::ProfileType::Server, {{"Wallet", engine::Dictionary{{"gold", 500}}},
                                                  {"StoreFacade", engine::Dictionary()},
                                                  {"FeatureOfALaterVersion", engine::Dictionary()}});
    const profile::ResolveResult result = ResolveProfiles(candidates);
    EXPECT_EQ(result.type, profile::ProfileType::Local);
    EXPECT_THAT(result.dropped_keys, ElementsAre("Wallet"));
}

TEST(ProfileCollision, AWinnerWithWrongValuesIsMendedAndKeptAsItWas) {
    const auto document = [](const char* json) { return engine::ReadJson(json).Entries(); };
    const std::filesystem::path aside = engine::files::DataFolder() / "Damaged/ServerProfile.json";
    // A file from an earlier run could make the last check pass by itself.
    std::filesystem::remove(aside);
    const engine::LogCapture log;
    profile::ResolveProfileData candidates(profile::ValidationProblemType::OnOtherDevice);
    candidates.Add(profile::ProfileType::Local, document(R"({"Wallet": {"gold": 5, "cash": 5},
        "CampaignGameModeFacade": {"completed_levels_count": 1}})"));
    // The null gold is filled from the device's 5, while the readable 9 stays. Of three levels two
    // are completed, so "many" becomes 2, which is more than the device's 1.
    candidates.Add(profile::ProfileType::Server, document(R"({"Wallet": {"gold": null, "cash": 9},
        "CampaignGameModeFacade": {"completed_levels_count": "many", "completed_levels_dictionary":
            {"0": {"is_completed": true}, "1": {"is_completed": true}, "2": {}}}})"));
    const profile::ResolveResult result = ResolveProfiles(candidates);
    EXPECT_EQ(result.type, profile::ProfileType::Merge);
    EXPECT_THAT(engine::WriteJson(result.merged.value()),
                testing::AllOf(testing::HasSubstr(R"({"gold":5,"cash":9})"), testing::HasSubstr(R"(_count":2)")));
    EXPECT_THAT(
        engine::files::ReadFile(aside).value_or(""),
        testing::AllOf(testing::HasSubstr(R"({"gold":null,"cash":9})"), testing::HasSubstr(R"(_count":"many")")));
}

} // namespace
} // namespace app::saving
