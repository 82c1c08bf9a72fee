// The whole module: its builder, real files, and the real client on its way to the stand-in backend.
#include "library/profile/profile_module.h"

#include "engine/files/files.h"
#include "library/core/io/hash_utils.h"
#include "library/profile/requests/client_requests.h"
#include "tests/library/profile/devices.h"
#include "tests/library/server/client/test_client.h"

namespace profile::testing {
namespace {

using server::Fault;

constexpr const char* game_data = "in.profile_game_data";

// One device at a time, each with a folder of its own.
class Devices : public server::TestClient {
public:
    void StartOn(const std::string& name) {
        // The old program has to end before the data folder changes, or it could write into the
        // next device's folder.
        Kill();
        engine::files::SetDataFolder(folder_ / name);
        set_up = [name](server::RlvClientBuilder& client) {
            client.SetLoggerFilter(core::logging::FilterState::Critical).Parameters().SetDeviceId(name);
        };
        Start();
        Client().UserInfo().SetUserDataToken("token of " + name);
        // The services keep the client, and let the profile go first.
        const std::shared_ptr<server::IRlvManager> client(&Client(), [](auto*) {});
        // builder and logger are members so that a test can set them up before StartOn; they come
        // together here, just before Build.
        builder.SetRlvManager(client).SetProfileCollisionResolver(resolver).SetLogger(logger);
        Program().services.AddShared(builder.Build());
    }
    void LinkAccount() {
        SignIn();
        Client().Parameters().SetFacebookToken("anna");
        Await(Client().AuthorizeService().FacebookAuthorize());
    }
    bool Settle() {
        // IsSync may still be true from before the latest change, so the module first gets a
        // second to notice it.
        Run(1);
        return RunUntil([&] { return Profile().SyncInfo().IsSync() && Local() == OnServer(); }, 600);
    }

    IDataProfile& Profile() { return Get<IDataProfile>(); }
    Dictionary Local() { return Profile().GetLocalProfile().GetData(); }
    Dictionary OnServer() { return DocumentOn(backend, Client().UserInfo().GetGlobalUserId()); }

    ProfileBuilder builder;
    const std::shared_ptr<Resolver> resolver = std::make_shared<Resolver>();
    const std::shared_ptr<Errors> errors = std::make_shared<Errors>();
    std::shared_ptr<core::logging::ILogging> logger = errors;

private:
    // Taken before the first StartOn changes the data folder, so the devices' folders lie side by
    // side and not inside one another.
    const std::filesystem::path folder_ = engine::files::DataFolder();
};

TEST(ProfileModule, NeedsTheClientAndAResolver) {
    server::TestClient device;
    engine::LogCapture log;
    // Each builder lacks one of the two; Build throws, and the log names the setter that was left
    // out.
    EXPECT_THROW(ProfileBuilder().SetProfileCollisionResolver(std::make_shared<Resolver>()).Build(), engine::NullError);
    EXPECT_THROW(ProfileBuilder().SetRlvManager({&device.Client(), [](auto*) {}}).Build(), engine::NullError);
    EXPECT_EQ(log.Count(engine::LogChannel::Exception, "use SetRlvManager"), 1);
    EXPECT_EQ(log.Count(engine::LogChannel::Exception, "use SetProfileCollisionResolver"), 1);
}

TEST(ProfileModule, SpeaksTheServersProtocolWhenItMigratesReadsAndWrites) {
    Devices devices;
    devices.builder.SetMigrationUid("old");
    devices.StartOn("phone");
    EXPECT_EQ(devices.Profile().SyncInfo().GetState(), ProfileState::WaitMigration);
    ASSERT_TRUE(devices.Settle());
    EXPECT_EQ(devices.backend.Count("in.start_migration"), 1);
    // This read asks for the whole document with an empty key. The comparison is by text, so the
    // order of members counts too.
    EXPECT_EQ(devices.Sent(game_data), R"({"operations":[{"key":"","op":"$get"}],)"
                                       R"("profile_game_data_hash":"token of phone","signature":null,)"
                                       R"("type":"in.profile_game_data"})");

    // Numbers of every kind come back as they left.
    devices.Profile().AddOperations(Dictionary{
        {"Odd", Dictionary{{"small", 1e-7}, {"large", 1e20}, {"ticks", std::int64_t(1) << 60}, {"name", "Zoë"}}}});
    devices.LinkAccount();
    devices.Run(10);
    const Dictionary played = devices.Local();
    // Rebuilds the path where the module keeps the profile: its tag, then a GUID made from the
    // server's address. A change to either would leave the files of earlier runs unfound.
    const auto folder = core::io::ApplicationRoot::CreatePath(module_tag) /
                        core::io::HashUtils::GenerateGuid(server::Backend::address) / "LocalProfile";
    EXPECT_EQ(Document(core::io::DataStorage(true, folder).Load("LocalUserProfile")), played);

    devices.StartOn("tablet");
    ConcreteProfileRequest request(devices.Client());
    devices.Client().Parameters().SetFacebookToken("anna");
    // Both requests start before this device links, with just one token set. That token belongs to
    // the account the phone has linked, so a profile is found; the other request ends without a
    // result.
    const auto linked = request.GetFacebookProfile(), unknown = request.GetAppleProfile();
    devices.LinkAccount();
    devices.Run(10);
    EXPECT_EQ(Json(devices.Local()), Json(played));
    EXPECT_TRUE(linked.Result() && linked.Result()->Has("profile"));
    EXPECT_FALSE(unknown.Result());
    EXPECT_EQ(devices.errors->lines, std::vector<std::string>());
}

TEST(ProfileModule, KeepsTheTokensOfDevicesOutOfItsLog) {
    Devices devices;
    devices.logger = devices.log;
    devices.builder.SetLoggerFilter(core::logging::FilterState::Full);
    devices.StartOn("phone");
    ASSERT_TRUE(devices.Settle());
    devices.Profile().CheckServer();
    devices.Run(10);
    // Shows that the token's field does get logged; without this, the zero at the end would prove
    // nothing.
    EXPECT_GT(devices.Logged("userDataToken"), 0);

    // An answer without a result drives the module into DataError, so the token is also looked for
    // in what is logged on failure.
    devices.ChangeAnswers(game_data, {{"operations_result", Value()}});
    devices.Profile().AddOperations(Dictionary{{"coins", 1}});
    devices.Run(10);
    EXPECT_EQ(devices.Profile().SyncInfo().GetState(), ProfileState::DataError);
    EXPECT_GT(devices.Logged("the answer has no operations_result"), 0);
    EXPECT_EQ(devices.Logged("token of phone"), 0);
}

TEST(ProfileModule, AsksWhoWroteLastBeforeEveryWriteAlsoAfterALostAnswerAndUnderANewSession) {
    Devices devices;
    devices.StartOn("phone");
    ASSERT_TRUE(devices.Settle());
    const std::function<void()> troubles[]{
        [&] { devices.backend.SetTrouble({.fault = Fault::Cut, .only = game_data, .times = 1}); },
        [&] { devices.backend.ExpireSessions(); }};
    for (int coins = 0; const auto& trouble : troubles) {
        bool is_asked = false;
        int writes = 0;
        // The handler holds is_asked and writes by reference; the subscription is declared after
        // them and so ends before them in each round.
        const auto calls = devices.backend.Answering.Subscribe([&](const server::Call& call, Dictionary&) {
            if (call.name == game_data) {
                // exchange takes the permission back, so a second write needs a question of its
                // own. Any other call in between also clears it, through the else branch.
                EXPECT_TRUE(std::exchange(is_asked, false));
                ++writes;
            } else {
                is_asked = call.name == "in.get_user_info";
                // The trouble is set off while the question before the first write is being
                // answered, so it hits that write. The repeat makes the second of the two writes
                // expected below.
                if (is_asked && writes == 0) trouble();
            }
        });
        devices.Profile().AddOperations(Dictionary{{"coins", ++coins}});
        devices.Run(60);
        EXPECT_EQ(writes, 2);
        EXPECT_EQ(devices.Local(), devices.OnServer());
    }
    EXPECT_EQ(devices.errors->lines, std::vector<std::string>());
}

TEST(ProfileModule, RepeatsAWriteThatBreaksOffLessAndLessOftenUntilThereIsHope) {
    Devices devices;
    devices.StartOn("phone");
    ASSERT_TRUE(devices.Settle());
    devices.backend.SetTrouble({.fault = Fault::Cut, .only = game_data});
    const auto writes_in = [&](float seconds) {
        const int before = devices.backend.Count(game_data);
        devices.Run(seconds);
        return devices.backend.Count(game_data) - before;
    };
    devices.Profile().AddOperations(Dictionary{{"coins", 1}});
    // While writes are cut off, the pauses between tries grow: 13 tries fill ten minutes, whereas
    // three fall into the 12 seconds at the end of the test.
    EXPECT_EQ(writes_in(600), 13);
    const std::function<void()> hopes[]{[&] { devices.Profile().CheckServer(); }, [&] { devices.Profile().SendSoon(); },
                                        [&] {
                                            engine::device::SetReachability(engine::device::Reachability::None);
                                            // Gives the module time to see that the network is
                                            // gone; otherwise it might have no return to react to.
                                            devices.Run(3);
                                            engine::device::SetReachability({});
                                        }};
    for (const auto& hope : hopes) {
        devices.Run(10);
        hope();
        // A hope brings one try within ten seconds, but does not shorten the pauses: the following
        // minute stays quiet.
        EXPECT_EQ(writes_in(10), 1);
        EXPECT_EQ(writes_in(60), 0);
    }

    // A write that gets through does reset the pauses: with the fault back, three tries fall into
    // 12 seconds.
    devices.backend.SetTrouble({});
    devices.Profile().SendSoon();
    devices.Run(10);
    devices.backend.SetTrouble({.fault = Fault::Cut, .only = game_data});
    devices.Profile().AddOperations(Dictionary{{"coins", 2}});
    EXPECT_EQ(writes_in(12), 3);
}

TEST(ProfileModule, CanBeUsedWithoutAServerAndIsUploadedLater) {
    Devices devices;
    devices.backend.SetTrouble({.fault = Fault::Absent});
    for (int levels = 1; levels <= 3; ++levels) {
        devices.StartOn("phone");
        // Each start finds what the run before stored without a server: 0, then 1, then 2 levels.
        EXPECT_EQ(LevelsIn(devices.Local()), levels - 1);
        devices.Profile().AddOperations(Dictionary{{"Campaign", Dictionary{{"levels", levels}}}});
        devices.Run(20);
    }
    devices.backend.SetTrouble({});
    ASSERT_TRUE(devices.Settle());
    EXPECT_EQ(LevelsIn(devices.OnServer()), 3);
    EXPECT_EQ(devices.errors->lines, std::vector<std::string>());
}

TEST(ProfileModule, DevicesThatTakeTurnsOnABadLineKeepTheBestProgress) {
    for (unsigned seed = 0; seed < (LONG_RUNS ? 200 : 6) && !HasFailure(); ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        // A seed replays the same choices: the standard fixes this engine's sequence, and taking
        // remainders avoids the library's distributions, whose results may differ.
        std::mt19937 random(seed);
        const std::vector<std::string> names =
            seed % 2 ? std::vector<std::string>{"phone", "tablet"} : std::vector<std::string>{"phone"};
        Devices devices;
        for (const std::string& name : names) {
            devices.StartOn(name);
            devices.LinkAccount();
            ASSERT_TRUE(devices.Settle());
        }
        int best = 0, coins = 0;
        // best is the highest count reached on any device. coins rises with each call, so even
        // play(0) changes the wallet and has something to send.
        const auto play = [&](int won) {
            const int levels = LevelsIn(devices.Local()) + won;
            best = std::max(best, levels);
            devices.Profile().AddOperations(
                Dictionary{{"Campaign", Dictionary{{"levels", levels}}}, {"Wallet", Dictionary{{"coins", ++coins}}}});
        };
        for (int turn = 0; turn < 25; ++turn) {
            constexpr Fault faults[]{Fault::None, Fault::None,          Fault::Absent,    Fault::Silent,
                                     Fault::Cut,  Fault::InternalError, Fault::LoginPage, Fault::BrokenJson};
            // None stands twice among eight, so about a quarter of the turns set no fault. Members
            // in braces are evaluated from left to right, which keeps the order of the random
            // numbers fixed.
            devices.backend.SetTrouble({.fault = faults[random() % std::size(faults)],
                                        .seconds = float(random() % 4),
                                        .only = random() % 2 ? game_data : "",
                                        .times = 1 + int(random() % 3)});
            if (random() % 8 == 0) devices.backend.ExpireSessions();
            if (random() % 3 == 0) devices.StartOn(names[random() % names.size()]);
            play(int(random() % 2));
            devices.Run(float(random() % 64) / 8);
        }
        devices.backend.SetTrouble({});
        if (names.size() == 1) {
            // A single device has no rival, so all that was played there must survive, not just
            // the levels.
            const Dictionary played = devices.Local();
            ASSERT_TRUE(devices.Settle());
            EXPECT_EQ(Json(devices.Local()), Json(played));
            continue;
        }
        // Phone and tablet take two sessions each, in turn, so progress that one holds alone can
        // reach the server and meet the other there. play(0) wins no level, so best stays as it
        // was.
        for (int session = 0; session < 4; ++session) {
            devices.StartOn(names[session % 2]);
            ASSERT_TRUE(devices.RunUntil([&] { return devices.Profile().SyncInfo().IsSync(); }));
            play(0);
            devices.Run(12);
        }
        devices.StartOn("phone");
        ASSERT_TRUE(devices.Settle());
        EXPECT_EQ(LevelsIn(devices.Local()), best);
    }
}

} // namespace
} // namespace profile::testing
