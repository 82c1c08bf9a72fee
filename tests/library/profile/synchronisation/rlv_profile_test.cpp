/*
 * Plays a phone and a tablet against a backend that runs inside the test, and checks that the
 * local copy, the remote copy and the server's document end up as expected. Time moves when Play
 * is called, so the order of Save, Play, SignIn and changes to the line decides what is in flight
 * at each moment. Tests bend the server's answers through ChangeAnswers, edit its stored state, or
 * replace the resolver's rule. A test of the fixture also fails if the phone has logged anything,
 * unless expects_errors is set.
 */
#include <gtest/gtest.h>

#include "library/profile/shortcuts.h"
#include "library/profile/storage/save_keys.h"
#include "tests/library/profile/devices.h"

namespace profile::testing {
namespace {

using stand_ins::backend::Call;
using enum ProfileState;
using enum ValidationProblemType;
using Problems = std::vector<ValidationProblemType>;

constexpr const char *game_data = "in.profile_game_data", *user_info = "in.get_user_info";

class ProfileSync : public ::testing::Test, public Household {
protected:
    // Lines of all levels are logged, so that one whose text can't be made is noticed.
    ProfileSync() { phone.errors->most = Errors::Level::All; }
    // The flag is read when the test is over, so a test may set it as late as in its last line.
    void TearDown() override {
        if (!expects_errors) EXPECT_EQ(phone.errors->lines, std::vector<std::string>());
    }

    // Starts the device, saves `json`, and waits until the next change can be sent at once.
    void Begin(Device& device, std::string_view json = "{}") {
        // Two seconds are for the load, and seven for the write and the interval after it. Save
        // adds to the document instead of replacing it, so with the default {} the device only
        // starts and settles. sent is emptied so that a test counts only its own writes.
        device.Start();
        Play(2);
        device.Save(json);
        Play(7);
        device.sent.clear();
    }
    // The phone's player saves `unsent`, and the next one signs in before the server has it.
    void LetBenReplace(std::string_view unsent) {
        // Offline, the change reaches the disk within the second but not the server, and ben's
        // sign-in then has to put it aside.
        phone.is_online = false;
        phone.Save(unsent);
        Play(1);
        phone.is_online = true;
        phone.account = "ben";
        Begin(phone);
    }
    void PlayUntilAWrite() {
        // Goes frame by frame to return while the write is still in flight. sent has to be empty
        // beforehand, or it returns at once; after 40 frames it gives up without failing.
        for (int frames = 0; phone.sent.empty() && frames < 40; ++frames) Play(seconds_a_frame);
    }
    void ChangeAnswers(std::string name, std::function<void(Dictionary&)> change) {
        expects_errors = true;
        // Stays in force for every answer of that name until End is called or the next call takes
        // the slot.
        meddling = backend.Answering.Subscribe([=](const Call& call, Dictionary& answer) {
            if (call.name == name) change(answer);
        });
    }
    void AnswerOperationsWith(std::vector<int> codes) {
        ChangeAnswers(game_data, [=](Dictionary& answer) {
            // Codes go by the position of an operation and start anew with each answer, so codes
            // needs an entry for every result that an answer holds.
            for (std::size_t i = 0; Value & result : answer["operations_result"].Items())
                result.Entries()["rc"] = codes[i++];
        });
    }
    void Resolve(ResolveResult result) {
        phone.resolver->rule = [=](const ResolveProfileData&) { return Resolver::Answer(result); };
    }
    void ExpectEverywhere(std::string_view json) {
        for (const Dictionary& copy : {phone.Local(), phone.Remote(), OnServer()})
            EXPECT_TRUE(copy == Document(json)) << Json(copy) << " in place of " << json;
        EXPECT_EQ(phone.State(), WaitForNewSendData);
    }

    engine::Subscription meddling;
    bool expects_errors = false;
};

// --- the first load ---

TEST_F(ProfileSync, ANewDeviceTakesTheServersDocumentAndKnowsItNextTime) {
    Begin(tablet, R"({"Campaign":{"levels":3}})");
    IDataProfile& profile = phone.Start();
    int loads = 0, replacements = 0;
    const auto loaded = profile.SyncInfo().OnLoaded.Subscribe([&] { ++loads; });
    // Adds 1 for a change of the whole document and 0 for any other.
    const auto replaced = profile.GetLocalProfile().ChangeEvent.Subscribe(
        [&](const ProfileEventArgs& change) { replacements += change.Volume() == TypeVolumeChangeProfile::Full; });
    // The local copy can be read right after Start, the remote one only once the server has
    // answered.
    EXPECT_TRUE(profile.GetLocalProfile().IsSuccess());
    Play(2);
    EXPECT_TRUE(profile.GetRemoteProfile().IsSuccess());
    EXPECT_EQ(std::pair(loads, replacements), std::pair(1, 1));

    phone.is_online = false;
    phone.Save(R"({"Wallet":{"coins":7}})");
    phone.Start();
    phone.is_online = true;
    Play(3);
    // No question, because the phone knew the server's document and had only added to it.
    EXPECT_EQ(phone.resolver->asked, Problems());
    ExpectEverywhere(R"({"Campaign":{"levels":3},"Wallet":{"coins":7}})");
}

TEST_F(ProfileSync, ADeviceNoticesThatTheOneThatWroteLastHasWrittenAgain) {
    Begin(tablet, R"({"Campaign":{"levels":3}})");
    phone.Start();
    Play(2);
    phone.is_online = false;
    phone.Save(R"({"Campaign":{"levels":4},"Wallet":{"coins":7}})");
    // The tablet is the last writer before and after, so its name alone tells the phone nothing
    // new.
    Begin(tablet, R"({"Campaign":{"levels":60}})");
    phone.is_online = true;
    phone.Start();
    Play(7);
    ExpectEverywhere(R"({"Campaign":{"levels":60}})");
}

TEST_F(ProfileSync, ADeviceThatLayOpenDoesNotOverwriteWhatAnotherHasWrittenMeanwhile) {
    Begin(phone, R"({"Campaign":{"levels":5}})");
    Begin(tablet);
    tablet.Save(R"({"Campaign":{"levels":60},"Wallet":{"gems":500}})");
    Play(7);
    // The whole document with more levels wins, so the phone's 15 gems go together with its 6
    // levels.
    phone.Save(R"({"Campaign":{"levels":6},"Wallet":{"gems":15}})");
    Play(7);
    ExpectEverywhere(R"({"Campaign":{"levels":60},"Wallet":{"gems":500}})");
}

TEST_F(ProfileSync, AWriteThatDidNotGetThroughIsNotRepeatedUnchecked) {
    Begin(phone, R"({"Campaign":{"levels":5}})");
    Begin(tablet);
    // The question before the write is not answered for a while.
    phone.is_answer_lost = [] { return true; };
    phone.Save(R"({"Campaign":{"levels":6}})");
    Play(60);
    EXPECT_TRUE(phone.sent.empty());
    EXPECT_EQ(Json(phone.Local()), R"({"Campaign":{"levels":6}})");
    phone.is_answer_lost = [] { return false; };
    // Nor does the write arrive.
    PlayUntilAWrite();
    phone.is_online = false;
    Play(10);
    // The phone may not simply repeat its 6 levels once it is back, because 60 have arrived in
    // between.
    tablet.Save(R"({"Campaign":{"levels":60}})");
    Play(7);
    phone.is_online = true;
    Play(12);
    ExpectEverywhere(R"({"Campaign":{"levels":60}})");
}

TEST_F(ProfileSync, ADeviceDoesNotOverwriteWhatItHasWrittenItselfAndForgotten) {
    Begin(phone, R"({"Campaign":{"levels":12}})");
    phone.Kill();
    const MemoryFiles::Disk backup = phone.disk;
    Begin(phone, R"({"Campaign":{"levels":17},"Shop":{"payments":[1]}})");
    // Without a pause the phone adds to the 12 levels of the backup, and its 13 lose to the
    // server's 17. After five seconds it has loaded the 17 and makes them 18. In both cases the
    // payment stays.
    for (const float seconds : {0.f, 5.f}) {
        phone.Kill();
        phone.disk = backup;
        phone.Start();
        Play(seconds);
        phone.Save(R"({"Campaign":{"levels":)" + std::to_string(LevelsIn(phone.Local()) + 1) + "}}");
        Play(12);
        ExpectEverywhere(seconds == 0 ? R"({"Campaign":{"levels":17},"Shop":{"payments":[1]}})"
                                      : R"({"Campaign":{"levels":18},"Shop":{"payments":[1]}})");
    }
}

TEST_F(ProfileSync, WhatWasPlayedBeforeTheFirstLoadMeetsTheServersDocument) {
    Begin(tablet, R"({"Campaign":{"levels":3}})");
    phone.Start();
    phone.Save(R"({"Campaign":{"levels":4}})");
    Play(3);
    EXPECT_EQ(phone.resolver->asked, Problems{OnFirstLoad});
    ExpectEverywhere(R"({"Campaign":{"levels":4}})");
}

TEST_F(ProfileSync, AFirstWriteWhoseAnswerWasLostDoesNotWinAgainstLaterProgress) {
    Begin(phone);
    phone.is_answer_lost = [] { return true; };
    phone.Save(R"({"Campaign":{"levels":1}})");
    Play(1);
    phone.Save(R"({"Wallet":{"coins":50}})");
    phone.is_answer_lost = [] { return false; };
    // The server may already have the level though the phone never heard so, and the coins must
    // still get through.
    phone.Start();
    Play(8);
    ExpectEverywhere(R"({"Campaign":{"levels":1},"Wallet":{"coins":50}})");
}

TEST_F(ProfileSync, ARefusedReadIsNotTakenForAnEmptyProfile) {
    Begin(tablet, R"({"Campaign":{"levels":3}})");
    ChangeAnswers(game_data, [](Dictionary& answer) { answer["operations_result"] = List{Dictionary{{"rc", 500}}}; });
    phone.Start();
    Play(5);
    // The load stays open and is asked again, so two seconds are enough once the answers are
    // right.
    EXPECT_EQ(phone.State(), WaitLoadData);
    meddling.End();
    Play(2);
    ExpectEverywhere(R"({"Campaign":{"levels":3}})");
}

TEST_F(ProfileSync, ADamagedLocalDocumentIsRestored) {
    Begin(phone, R"({"Campaign":{"levels":3}})");
    phone.is_online = false;
    phone.Save(R"({"Wallet":{"coins":5}})");
    Play(1);
    phone.disk[save_keys::local_user_profile] = R"({"Campai)";
    // The phone is offline, so the level and the coins have to come from its other files.
    phone.Start();
    EXPECT_EQ(Json(phone.Local()), R"({"Campaign":{"levels":3},"Wallet":{"coins":5}})");
    expects_errors = true;
}

TEST_F(ProfileSync, AnAnswerWithoutResultsIsNotTakenForAnEmptyProfile) {
    Begin(tablet, R"({"Campaign":{"levels":3}})");
    ChangeAnswers(game_data, [](Dictionary& answer) { answer.Remove("operations_result"); });
    phone.Start();
    // Taken for an empty profile, the answer would let this single level replace the tablet's
    // three.
    phone.Save(R"({"Campaign":{"levels":1}})");
    Play(10);
    meddling.End();
    Play(10);
    ExpectEverywhere(R"({"Campaign":{"levels":3}})");
}

TEST_F(ProfileSync, ASingleReadWithoutADocumentIsNotTakenForAnEmptyProfile) {
    for (int levels = 3; const char* const wrong :
                         {R"({"profile_game_data_hash": "tablet", "operations_result": [{"rc": 0}]})",
                          R"({"profile_game_data_hash": "tablet", "operations_result": [{"rc": 0, "value": 7}]})",
                          R"({"profile_game_data_hash": "tablet", "operations_result": [{"rc": 0, "value": {}}]})",
                          R"({"profile_game_data_hash": null, "operations_result": []})"}) {
        SCOPED_TRACE(wrong);
        const std::string played = R"({"Campaign":{"levels":)" + std::to_string(++levels) + "}}";
        Begin(tablet, played);
        bool is_first = true;
        ChangeAnswers(game_data, [&](Dictionary& answer) {
            // Spoils the first answer only. It refers to is_first of this round, so meddling has
            // to end before the round does.
            if (!std::exchange(is_first, false)) return;
            engine::Value members = engine::ReadJson(wrong);
            for (const auto& [name, member] : members.Entries()) answer[name] = member;
        });
        phone.Kill();
        phone.disk.clear();
        phone.is_online = false;
        phone.Start();
        phone.Save(R"({"Campaign":{"levels":1}})");
        Play(1);
        phone.Start();
        phone.is_online = true;
        Play(10);
        meddling.End();
        ExpectEverywhere(played);
    }
}

TEST_F(ProfileSync, AServerThatHasLostTheDocumentGetsThatOfTheDevice) {
    Begin(tablet, R"({"Campaign":{"levels":3}})");
    // Unlike a single bad answer, this one is found at every read, so in the end the phone has to
    // believe it.
    backend.GetState().Change("profiles")[user_uid].Entries()["document"] = 7;
    phone.Start();
    phone.Save(R"({"Campaign":{"levels":1}})");
    Play(15);
    ExpectEverywhere(R"({"Campaign":{"levels":1}})");
}

TEST_F(ProfileSync, ADamagedQueueServerCopyOrUserIdLosesNoUnsentProgress) {
    expects_errors = true;
    for (int coins = 0; const char* const file : {save_keys::sending_operations, save_keys::server_user_profile,
                                                  save_keys::user_id, save_keys::checksums})
        for (const char* const damaged : {"", "[]", "{}"}) {
            SCOPED_TRACE(std::string(file) + " = " + damaged);
            Begin(phone, R"({"Campaign":{"levels":3},"Wallet":{"coins":0}})");
            phone.is_online = false;
            const std::string played =
                R"({"Campaign":{"levels":3},"Wallet":{"coins":)" + std::to_string(++coins) + "}}";
            phone.Save(played);
            Play(1);
            // Killed first, so that nothing still running writes over the damage.
            phone.Kill();
            phone.disk[file] = damaged;
            // Every other time, the game ends once more between the repair and the answer of the server.
            if (coins % 2 > 0) phone.Start();
            phone.is_online = true;
            Begin(phone);
            ExpectEverywhere(played);
        }
}

TEST_F(ProfileSync, ALocalDocumentWithoutAnyOtherFileIsPutToTheResolver) {
    phone.disk[save_keys::local_user_profile] = R"({"Campaign":{"levels":40}})";
    Begin(phone);
    EXPECT_EQ(phone.resolver->asked, Problems{OnFirstLoad});
    ExpectEverywhere(R"({"Campaign":{"levels":40}})");
}

TEST_F(ProfileSync, AMigrationIsTriedEveryMinuteAndOnceForEachResetKey) {
    constexpr const char* migration = "in.start_migration";
    phone.parameters.config.wait_migration_on_start = true;
    phone.parameters.reset_migration_key = "A";
    ChangeAnswers(migration, [](Dictionary& answer) { answer["rc"] = 500; });
    phone.Start();
    Play(5);
    // Waiting is switched on, but without a migration uid there is nothing to start.
    EXPECT_EQ(backend.Count(migration), 0);
    phone.Profile().Migration().SetMigrationUid("old");
    // One try at once and one after a minute make two in 70 seconds.
    Play(70);
    EXPECT_EQ(std::pair(backend.Count(migration), phone.State()), std::pair(2, WaitMigration));
    meddling.End();
    Play(60);
    EXPECT_EQ(phone.State(), WaitForNewSendData);

    phone.parameters.migration_uid = "old";
    // Three tries have been made so far. A has been used, B brings one more, and neither repeating
    // B, going back to A nor an empty key brings another.
    for (const auto& [key, migrations] : {std::pair("A", 3), {"B", 4}, {"B", 4}, {"A", 4}, {"", 4}}) {
        phone.parameters.reset_migration_key = key;
        // A start that ends before the server is reached counts for nothing.
        phone.Start();
        Begin(phone);
        EXPECT_EQ(backend.Count(migration), migrations) << key;
    }
}

// --- sending ---

TEST_F(ProfileSync, SendsOnlyChangedValuesOneRequestAtATimeAndAnIntervalApart) {
    phone.parameters.config.time_between_request = 0.2f;
    Begin(phone, R"({"Wallet":{"coins":1,"gems":1}})");
    phone.Save(R"({"Wallet":{"coins":2,"gems":1}})");
    PlayUntilAWrite();
    phone.Save(R"({"Wallet":{"coins":3,"gems":1}})");
    // Replaces 3 before it could be sent, so the second request carries 4 alone; gems never change
    // and are not sent.
    phone.Save(R"({"Wallet":{"coins":4,"gems":1}})");
    Play(0.75f);
    EXPECT_EQ(phone.sent.size(), 1u);
    Play(1);
    EXPECT_EQ(phone.sent, (std::vector<std::string>{R"([{"key":"Wallet.coins","op":"$set","val":2}])",
                                                    R"([{"key":"Wallet.coins","op":"$set","val":4}])"}));
}

TEST_F(ProfileSync, SendsNothingBeforeItIsOnTheDisk) {
    Begin(phone);
    phone.Profile().AddOperations(Dictionary{{"Album", std::string(5000, 'x')}});
    // The change is still on its way to the disk, and no request may overtake it.
    EXPECT_TRUE(phone.sent.empty());
    Play(1);
    EXPECT_EQ(phone.sent.size(), 1u);

    // This disk stays full to the end, which may hold the sending back but not stop it.
    phone.files->is_full = true;
    phone.Save(R"({"Album":"short"})");
    Play(7);
    ExpectEverywhere(R"({"Album":"short"})");
}

TEST_F(ProfileSync, ADiffThatCannotBeWrittenIsRefusedWhole) {
    Begin(phone);
    const Dictionary bad{{"Wallet", Dictionary{{"coins", 1}}}, {"Odd", std::make_shared<std::mutex>()}};
    // Wallet by itself could be saved, but goes with the entry beside it that cannot be written.
    EXPECT_FALSE(phone.Profile().AddOperations(bad));
    EXPECT_TRUE(phone.Local().empty());
    EXPECT_TRUE(phone.Profile().AddOperations(Dictionary{{"Volume", 0.1f}}));
    // An equal value is accepted but is no change, so one write is all that follows.
    EXPECT_TRUE(phone.Profile().AddOperations(Dictionary{{"Volume", 0.1f}}));
    Play(7);
    EXPECT_EQ(phone.sent.size(), 1u);
    EXPECT_EQ(phone.errors->Count("have not correct data"), 1);
    expects_errors = true;
}

TEST_F(ProfileSync, AChangeMadeByAListenerWinsOverTheChangeThatItHeardOf) {
    Begin(phone, R"({"a":0})");
    // Runs inside the save of 1, so 2 has to come after it on the server as well as in the local
    // document.
    const auto listening = phone.Profile().GetLocalProfile().ChangeEvent.Subscribe(
        [&](const ProfileEventArgs&) { phone.Save(R"({"a":2})"); });
    phone.Save(R"({"a":1})");
    Play(7);
    ExpectEverywhere(R"({"a":2})");
}

TEST_F(ProfileSync, ARefreshBringsTheServersValueButKeepsNewerOnes) {
    Begin(phone, R"({"a":{"x":1,"y":1},"b":1})");
    // Changes the document and leaves its token, so that the phone sees no other writer.
    Dictionary& stored = backend.GetState().Change("profiles")[user_uid].Entries();
    stored["document"] = Document(R"({"a":{"x":2,"y":2},"b":2})");
    Refresh(phone.Profile(), {"a", "", "b"});
    PlayUntilAWrite();
    // The refresh is under way by now. Its answer brings x, but neither the old y nor the removed
    // b may come back with it.
    CreateOperationsBuilder(phone.Profile()).AddSet("a.y", 3).AddUnset("b").Build();
    Play(1);
    EXPECT_EQ(Json(phone.Local()), R"({"a":{"x":2,"y":3}})");
    Play(6);
    ExpectEverywhere(R"({"a":{"x":2,"y":3}})");
}

// --- answers ---

TEST_F(ProfileSync, EachKindOfAnswerLeadsToItsState) {
    // change is laid over every answer to game data, error is the line to be logged once, or null
    // for none, and validations counts the user info requests within the four seconds.
    const struct {
        const char *change, *error;
        ProfileState state;
        int validations;
    } cases[]{
        {R"({"rc":500})", "ProfileGameDataModel is not valid", WaitForNewSendData, 1},
        {R"({"rc":401})", nullptr, WaitForNewSendData, 2},
        {R"({"profile_game_data_hash":"other"})", "CheckDataToken", WaitForNewSendData, 2},
        {R"({"profile_game_data_hash":null})", "CheckDataToken", WaitForNewSendData, 2},
        {R"({"operations_result":[]})", "count(1) not equals receive operation count(0)", DataError, 1},
        {R"({"operations_result":null})", "operations_result", DataError, 1},
    };
    for (int coins = 0; const auto& [change, error, state, validations] : cases) {
        SCOPED_TRACE(change);
        Begin(phone, R"({"begun":true})");
        phone.errors->lines.clear();
        const int asked = backend.Count(user_info);
        const Dictionary before = phone.Remote();
        ChangeAnswers(game_data, [change](Dictionary& answer) {
            for (const auto& [key, value] : Document(change)) answer[key] = value;
        });
        phone.Profile().AddOperations(Dictionary{{"coins", ++coins}});
        Play(4);
        EXPECT_EQ(phone.State(), state);
        EXPECT_EQ(backend.Count(user_info) - asked, validations);
        EXPECT_EQ(phone.sent.size(), 1u) << "sent again before the interval had passed";
        EXPECT_EQ(phone.errors->Count(error ? error : ""), error ? 1 : 0);
        // None of these answers may count as a confirmation.
        EXPECT_EQ(phone.Remote(), before);

        meddling.End();
        Play(3);
        // With good answers again the phone recovers by itself, except from DataError, which it
        // does not leave in this time.
        EXPECT_EQ(phone.Remote() == phone.Local(), state != DataError);
    }
}

TEST_F(ProfileSync, RefusedKeysAreTriedAgainByTheNextVersion) {
    phone.parameters.application_version = "1.0";
    Begin(phone, R"({"a":0})");
    // a is accepted and b refused; below, c is refused with 404, while 222 counts as accepted for
    // d.
    AnswerOperationsWith({0, 500});
    phone.Save(R"({"a":1,"b":1})");
    Play(7);
    AnswerOperationsWith({404, 222});
    phone.Save(R"({"c":1,"d":1})");
    Play(7);
    meddling.End();
    EXPECT_EQ(Json(phone.Remote()), R"({"a":1,"d":1})");
    EXPECT_EQ(phone.errors->Count("List keys which has bad response code"), 2);

    // The same version keeps the refused keys over a restart, while 1.1 clears them and sends b
    // and c.
    Begin(phone);
    EXPECT_EQ(phone.disk[save_keys::skip_keys_profile], R"(["b","c"])");
    phone.parameters.application_version = "1.1";
    Begin(phone);
    EXPECT_EQ(phone.disk[save_keys::skip_keys_profile], "[]");
    ExpectEverywhere(R"({"a":1,"b":1,"c":1,"d":1})");
}

TEST_F(ProfileSync, DuplicatesAloneAreAcceptedWhoeverWroteLast) {
    Begin(phone);
    ChangeAnswers(game_data, [](Dictionary& answer) {
        // Another's hash otherwise leads to a validation, but here the only result is a duplicate,
        // so the write counts as done.
        answer["profile_game_data_hash"] = "other";
        answer["operations_result"] = List{Dictionary{{"rc", 222}}};
    });
    phone.Save(R"({"a":1})");
    Play(12);
    ExpectEverywhere(R"({"a":1})");
    EXPECT_EQ(phone.sent.size(), 1u);
    EXPECT_EQ(phone.disk[save_keys::local_profile_data_token], "default");
}

// --- validation ---

TEST_F(ProfileSync, TheResolverDecidesBetweenTwoDevices) {
    const std::pair<ResolveResult, const char*> cases[]{
        {{.type = ProfileType::Server}, R"({"a":{"by":"tablet"}})"},
        {{.type = ProfileType::Local}, R"({"a":{"by":"phone"}})"},
        {{.type = ProfileType::Merge, .merged = Document(R"({"a":{"by":"both"}})")}, R"({"a":{"by":"both"}})"},
        {{.type = ProfileType::Local, .dropped_keys = {"b"}}, R"({"a":{"by":"phone"}})"},
    };
    for (const auto& [result, kept] : cases) {
        Begin(phone, R"({"a":{"by":"phone"}})");
        // b exists on the server only when it is to be dropped, so that the last case proves its
        // removal.
        Begin(tablet, result.dropped_keys.empty() ? R"({"a":{"by":"tablet"}})" : R"({"a":{"by":"tablet"},"b":1})");
        phone.resolver->asked.clear();
        Resolve(result);
        phone.SignIn();
        // Two sign-ins in a row must still put one question to the resolver.
        phone.SignIn();
        Play(7);
        ExpectEverywhere(kept);
        EXPECT_EQ(phone.resolver->asked, Problems{OnOtherDevice});
    }
}

TEST_F(ProfileSync, WhatWasHeldBackUntilTheDocumentsAreComparedCountsToo) {
    Begin(phone, R"({"Campaign":{"levels":1}})");
    Begin(tablet, R"({"Campaign":{"levels":2}})");
    // The phone's 1 would lose to the tablet's 2; the 3 that is saved just before the comparison
    // has to be part of it.
    const auto held_back =
        phone.Profile().SyncInfo().Comparing.Subscribe([this] { phone.Save(R"({"Campaign":{"levels":3}})"); });
    phone.Profile().CheckServer();
    Play(7);
    ExpectEverywhere(R"({"Campaign":{"levels":3}})");
}

TEST_F(ProfileSync, TellsAnotherPlayerFromAChangeByTheServer) {
    Begin(phone, R"({"a":1})");
    backend.GetState().Change("profiles")[user_uid].Entries()["document"] = Document(R"({"a":2})");
    ChangeAnswers(user_info, [](Dictionary& answer) { answer["profile_server_changed"] = true; });
    Begin(phone);
    // The server may go on saying so, which must not cost the player what he does next.
    phone.Save(R"({"a":3})");
    Play(7);
    ExpectEverywhere(R"({"a":3})");
    tablet.account = phone.account = "ben";
    Begin(tablet, R"({"Campaign":{"levels":9}})");
    Begin(phone);
    // asked is not cleared in between, so this also shows that the server's repeated claim led to
    // one question only.
    EXPECT_EQ(phone.resolver->asked, (Problems{OnServerChange, OnAuthorization}));
    ExpectEverywhere(R"({"Campaign":{"levels":9}})");
}

// As after support has joined two accounts.
TEST_F(ProfileSync, APlayerWhomTheServerCallsByAnotherIdGoesOnWithHisProfile) {
    Begin(phone, R"({"Campaign":{"levels":1}})");
    for (int coins = 0; const char* const id : {"another", ""}) {
        ChangeAnswers(user_info, [id](Dictionary& answer) { answer["user_uid"] = id; });
        // Once while the id changes under a running game, and once after a restart.
        for (const bool is_restarted : {false, true}) {
            SCOPED_TRACE(++coins);
            if (is_restarted) Begin(phone);
            const std::string played = R"({"Campaign":{"levels":1},"Wallet":{"coins":)" + std::to_string(coins) + "}}";
            phone.Save(played);
            Play(7);
            ExpectEverywhere(played);
        }
    }
    meddling.End();

    // The document that is joined was last written by this phone in one round and by the tablet in
    // the other.
    for (int coins = 10; Device* const last_writer : {&phone, &tablet}) {
        Begin(*last_writer);
        last_writer->Save(R"({"Wallet":{"coins":)" + std::to_string(++coins) + "}}");
        Play(7);
        Begin(phone);
        phone.is_online = false;
        phone.Save(R"({"Wallet":{"coins":9}})");
        // The whole entry is copied and only the id is new, so the unsent 9 coins have to follow
        // the player to it.
        const std::string joined = "joined with " + user_uid;
        backend.GetState().Change("profiles")[joined] = backend.GetState().Find("profiles", user_uid);
        for (auto& [account, owner] : backend.GetState().Change("accounts")) owner = joined;
        phone.is_online = true;
        phone.SignIn();
        Play(7);
        ASSERT_EQ(user_uid, joined);
        ExpectEverywhere(R"({"Campaign":{"levels":1},"Wallet":{"coins":9}})");
    }
}

// This device has written last to both documents.
TEST_F(ProfileSync, ADocumentThatIsJoinedToThePlayersWhileHePlaysIsNotOverwritten) {
    phone.account = "ben";
    Begin(phone, R"({"Campaign":{"levels":50}})");
    const std::string joined = user_uid;
    phone.account = "anna";
    Begin(phone, R"({"Campaign":{"levels":1}})");
    for (auto& [sid, session] : backend.GetState().Change("sessions")) session.Entries()["user_uid"] = joined;
    phone.Save(R"({"Campaign":{"levels":2}})");
    Play(7);
    // No sign-in has followed, so the test itself has to point OnServer at the joined document.
    user_uid = joined;
    ExpectEverywhere(R"({"Campaign":{"levels":50}})");
}

TEST_F(ProfileSync, OfAnAccountThatIsNewToItADeviceKnowsNothing) {
    Begin(phone, R"({"Campaign":{"levels":1},"Wallet":{"coins":7}})");
    tablet.account = "ben";
    Begin(tablet, R"({"Campaign":{"levels":1}})");
    std::vector<Dictionary> known;
    phone.resolver->rule = [&](const ResolveProfileData& data) {
        known = data.GetKnownCopies();
        return Resolver::ByLevels(data);
    };
    phone.account = "ben";
    phone.SignIn();
    Play(7);
    // What the phone knew of anna's profile says nothing about ben's, though both have one level.
    EXPECT_EQ(known, std::vector{Dictionary()});
}

// As after a kill in the middle of a change of player.
TEST_F(ProfileSync, WhatAPlayerHasNotSentWaitsOnTheDeviceUntilHeComesBack) {
    tablet.account = "ben";
    Begin(tablet, R"({"Campaign":{"levels":9}})");
    struct Case {
        const char *elsewhere, *unsent, *kept;
    };
    // Two levels unsent beat the one on the server, while three lose to the four that another
    // device has sent meanwhile.
    for (const auto& [elsewhere, unsent, kept] :
         {Case{R"({"Campaign":{"levels":1}})", R"({"Campaign":{"levels":2}})", R"({"Campaign":{"levels":2}})"},
          Case{R"({"Campaign":{"levels":4}})", R"({"Campaign":{"levels":3}})", R"({"Campaign":{"levels":4}})"}}) {
        SCOPED_TRACE(kept);
        phone.account = "anna";
        Begin(phone, R"({"Campaign":{"levels":1}})");
        // user_uid follows the last sign-in, so anna's id is kept before ben comes.
        const std::string anna = user_uid;
        LetBenReplace(unsent);
        ExpectEverywhere(R"({"Campaign":{"levels":9}})");

        backend.GetState().Change("profiles")[anna] =
            Dictionary{{"document", Document(elsewhere)}, {"token", "of another device"}};
        // Starts once more as ben, so that what was put aside has to outlast a restart.
        Begin(phone);
        phone.account = "anna";
        phone.SignIn();
        Play(20);
        ExpectEverywhere(kept);
    }
}

// Nothing else has a copy of it.
TEST_F(ProfileSync, WhatAPlayerHasNotSentIsReadThoughItsFileIsDamaged) {
    tablet.account = "ben";
    Begin(tablet, R"({"Campaign":{"levels":9}})");
    Begin(phone, R"({"Campaign":{"levels":1},"name":"Anna"})");
    LetBenReplace(R"({"Campaign":{"levels":2}})");
    phone.Kill();
    std::string& file = phone.disk[save_keys::unsent_profiles];
    ASSERT_NE(file.find("Anna"), file.npos);
    // One letter is changed and the JSON stays readable, so Hnna below shows that the text came
    // from this file.
    file[file.find("Anna")] = 'H';
    phone.account = "anna";
    phone.Start();
    phone.SignIn();
    Play(20);
    ExpectEverywhere(R"({"Campaign":{"levels":2},"name":"Hnna"})");
    expects_errors = true;
}

TEST_F(ProfileSync, WhatAPlayerHasNotSentAlsoMeetsHisProfileWhereTheLastOneHadNothing) {
    tablet.account = "ben";
    Begin(tablet);
    phone.account = "anna";
    Begin(phone, R"({"Campaign":{"levels":1}})");
    LetBenReplace(R"({"Campaign":{"levels":2}})");
    // An empty document of ben's must not make the phone forget what it keeps for anna.
    ASSERT_EQ(Json(phone.Local()), "{}");
    phone.account = "anna";
    Begin(phone);
    ExpectEverywhere(R"({"Campaign":{"levels":2}})");
}

TEST_F(ProfileSync, TheProfileOfAPlayerWhoSignsInDuringAValidationIsNotOverwritten) {
    tablet.account = "ben";
    Begin(tablet, R"({"Campaign":{"levels":9}})");
    Begin(phone, R"({"Campaign":{"levels":1}})");
    // Each answer now takes two seconds, so ben signs in while the phone is still asking about
    // anna's profile.
    phone.delay = [] { return 2.f; };
    phone.SignIn();
    Play(3);
    phone.Save(R"({"Campaign":{"levels":2}})");
    phone.account = "ben";
    phone.SignIn();
    Play(20);
    ExpectEverywhere(R"({"Campaign":{"levels":9}})");
}

TEST_F(ProfileSync, WhatTheServerSaysOfTheLastPlayerDoesNotReachTheNext) {
    tablet.account = "ben";
    Begin(tablet, R"({"Campaign":{"levels":9}})");
    Begin(phone, R"({"Campaign":{"levels":40}})");
    tablet.account = "anna";
    // Moves the change of player second by second through anna's validation, so that answers meant
    // for her may arrive at different stages.
    for (int seconds = 1; seconds < 12; ++seconds) {
        SCOPED_TRACE(seconds);
        phone.account = "anna";
        Begin(phone);
        Begin(tablet);
        // A new number in each round, from 61 to 71, gives the phone something to learn about anna
        // each time.
        tablet.Save(R"({"Campaign":{"levels":)" + std::to_string(60 + seconds) + "}}");
        Play(7);

        phone.delay = [] { return 2.f; };
        phone.SignIn();
        Play(float(seconds));
        phone.account = "ben";
        phone.SignIn();
        Play(30);
        ExpectEverywhere(R"({"Campaign":{"levels":9}})");
        phone.delay = [] { return 0.f; };
    }
}

TEST_F(ProfileSync, AfterAFailedValidationChangesAreSavedButNotSent) {
    // A refused version, no choice, a merge without a merged document, and no answer at all.
    const std::optional<ResolveResult> results[]{
        ResolveResult{ResolveProfileResult::VersionProblem, ProfileType::Server},
        ResolveResult{.type = ProfileType::None}, ResolveResult{.type = ProfileType::Merge}, std::nullopt};
    for (int round = 0; const auto& result : results) {
        // The failing rule of the last round would already spoil Begin.
        phone.resolver->rule = Resolver::ByLevels;
        Begin(phone, R"({"a":1})");
        Begin(tablet, R"({"b":)" + std::to_string(++round) + "}");
        phone.resolver->rule = [&](const ResolveProfileData&) { return Resolver::Answer(result); };
        phone.SignIn();
        Play(3);
        phone.sent.clear();
        phone.Save(R"({"a":2})");
        Play(7);
        EXPECT_EQ(phone.State(), DataError);
        EXPECT_EQ(phone.Profile().SyncInfo().GetValidationState(), ValidationState::None);
        EXPECT_TRUE(phone.sent.empty());
        EXPECT_EQ(phone.disk[save_keys::local_user_profile], R"({"a":2})");
        // The token stays that of the phone, so the next start can still see that another device
        // has written.
        EXPECT_EQ(phone.disk[save_keys::local_profile_data_token], "token of phone");
    }
    expects_errors = true;
}

TEST_F(ProfileSync, AsksLessAndLessOftenWhileTheServerContradictsItself) {
    Begin(phone, R"({"a":1})");
    ChangeAnswers(user_info, [](Dictionary& answer) { answer["profile_game_data_hash"] = "other"; });
    phone.Start();
    Play(20);
    // Only four complaints in twenty seconds, because the pauses grow.
    EXPECT_EQ(phone.errors->Count("changed profileGameDataHash from(***) to(***)"), 4);
    // A wipe fails while the validation has not come to an end.
    EXPECT_TRUE(phone.Profile().ClearProfile()->IsFailed());
    meddling.End();
    Play(10);
    ExpectEverywhere(R"({"a":1})");
}

TEST_F(ProfileSync, AWipeDropsTheRequestInFlightAndGoesOn) {
    Begin(phone, R"({"a":1})");
    phone.Save(R"({"a":2})");
    PlayUntilAWrite();
    EXPECT_EQ(phone.State(), WaitResponse);
    EXPECT_TRUE(phone.Profile().ClearProfile()->IsSuccess());
    EXPECT_TRUE(phone.Local().empty() && phone.Remote().empty());
    phone.Save(R"({"b":1})");
    Play(2);
    EXPECT_EQ(Json(phone.Remote()), R"({"b":1})");
    // The dropped request never changes a to 2, and the wipe itself removes nothing from the
    // server, so only b is added.
    EXPECT_EQ(Json(OnServer()), R"({"a":1,"b":1})");
}

TEST(SafeAsyncTask, TellsItsLoggerOnceAndFailsToo) {
    engine::Completion<int> work;
    int told = 0;
    SafeAsyncTask<int> safe(work.Task(), [&](const std::exception_ptr&) { ++told; });
    // Both runs share one piece of work, so its failure is told once and still reaches the caller
    // who asks for the result.
    const engine::Task<int> first = safe.Run(), second = safe.Run();
    work.TryFail(std::make_exception_ptr(engine::StateError("failed")));
    EXPECT_THROW(second.Result(), engine::StateError);
    EXPECT_EQ(told, 1);
}

} // namespace
} // namespace profile::testing
