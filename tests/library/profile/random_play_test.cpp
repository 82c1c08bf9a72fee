// Devices that play at random on a bad line, against the few rules that must hold whatever happens.
#include <gtest/gtest.h>

#include "library/profile/storage/save_keys.h"
#include "tests/library/profile/devices.h"

namespace profile::testing {
namespace {

using stand_ins::backend::Fault;

// The seeds count up from zero, so a long run repeats the 500 of a short one and then goes on to
// new ones.
int Runs() { return LONG_RUNS ? 2000 : 500; }

// Plays at random on one device, and knows which documents the device may hold after a kill.
class Player {
public:
    // The hooks capture this, so a Player has to stay where it is for as long as its device plays.
    // They are set before Start, so that the first load already meets the bad line.
    Player(Household& household, Device& device, std::mt19937& random)
        : household_(household), device_(device), random_(random) {
        device_.delay = [this] { return is_calm_ || !OneIn(3) ? 0 : float(Below(28)) * Household::seconds_a_frame; };
        device_.is_answer_lost = [this] { return !is_calm_ && OneIn(6); };
        device_.is_online = !OneIn(4);
        device_.Start();
    }

    void Act() {
        const int action = Below(20);
        if (action < 12) Change();
        if (action == 12) device_.is_online = !OneIn(3);
        if (action == 13) device_.Kill();
        if (action == 14) device_.files->writes_until_kill = 1 + Below(8);
        if (action == 15 && device_.is_online) device_.SignIn();
        if (action == 16) household_.backend.ExpireSessions();
        if (action == 17)
            household_.backend.SetTrouble({.fault = OneIn(2) ? Fault::InternalError : Fault::BrokenJson,
                                           .only = OneIn(4) ? "in.get_user_info" : "in.profile_game_data",
                                           .times = 1 + Below(2)});
    }
    bool StartIfKilled() {
        if (!device_.files->IsKilled()) return false;
        device_.Start();
        return true;
    }
    bool HoldsWhatItMay() { return std::ranges::count(may_hold_, device_.Local()) > 0; }

    void CalmDown() {
        is_calm_ = device_.is_online = true;
        household_.backend.SetTrouble({});
        if (!device_.files->IsKilled()) device_.files->writes_until_kill = std::numeric_limits<int>::max();
    }
    // The game counts its sessions, so it writes after every start.
    void PlayASession() {
        device_.Start();
        household_.Play(3);
        // The levels are written back as they are, so that sessions pass progress on without
        // raising it above the best that PlayTogether has noted.
        Save({{"Session", Dictionary{{"number", Fresh()}}},
              {"Campaign", Dictionary{{"levels", LevelsIn(device_.Local())}}}});
        household_.Play(7);
    }

    // Every value that was ever saved, with its key.
    std::set<std::string> written;

private:
    int Below(int limit) { return int(random_() % unsigned(limit)); }
    bool OneIn(int chances) { return Below(chances) == 0; }
    // With a billion values to draw from, two saves hardly ever agree by chance, so a value found
    // later points to the save that wrote it.
    int Fresh() { return Below(1'000'000'000); }

    void Change() {
        const int kind = Below(8);
        if (kind < 2) {
            Save({{"Campaign", Dictionary{{"levels", LevelsIn(device_.Local()) + 1}, {"stars", List{Fresh()}}}}});
        } else if (kind < 6) {
            Save({{"Wallet", Dictionary{{OneIn(3) ? "gems" : "coins", Fresh()}}}});
        } else if (kind == 6) {
            // Long enough to be journalled in pieces.
            Save({{"Album",
                   Dictionary{{"page", std::string(400, 'a') + char('a' + Below(26)) + std::string(400, 'z')}}}});
        } else {
            const auto operation = ProfileOperation::CreateSetOperation("Wallet", Dictionary{{"coins", Fresh()}});
            device_.Profile().AddOperations(Operations{operation});
            Remember({{"Wallet", operation.val}});
        }
    }
    void Save(const Dictionary& diff) {
        // The profile has to change first, because Remember copies Local as the newest permitted
        // document.
        device_.Profile().AddOperations(diff);
        Remember(diff);
    }
    // While the disk lives, one document is permitted. After a kill the list grows: if the kill
    // strikes during the fourth save, the third and the fourth may both be found, and a fifth save
    // adds its own.
    void Remember(const Dictionary& diff) {
        for (const ProfileOperation& value : utils::ToProfileOperations(diff)) written.insert(value.Serialize());
        // What is saved while the disk has power is safe at once.
        if (!device_.files->IsKilled()) may_hold_.clear();
        may_hold_.push_back(device_.Local());
    }

    Household& household_;
    Device& device_;
    std::mt19937& random_;
    std::vector<Dictionary> may_hold_{Dictionary()};
    bool is_calm_ = false;
};

void PlayAlone(unsigned seed) {
    std::mt19937 random(seed);
    Household household;
    Device& phone = household.phone;
    Player player(household, phone, random);
    for (int turn = int(random() % 60); turn >= 0; --turn) {
        player.Act();
        // In one turn of three no time passes, so that the next action falls into the same frame.
        // A killed device is left alone, as the comparison is meant for one that runs.
        if (!phone.files->IsKilled() && random() % 3 > 0) {
            const Dictionary before = phone.Local();
            household.Play(float(1 + random() % 16) * Household::seconds_a_frame);
            ASSERT_EQ(Json(phone.Local()), Json(before)) << "the profile has changed by itself";
        }
        // Checked before any time passes, so that the document comes from the disk and not from
        // the server.
        if (player.StartIfKilled()) ASSERT_TRUE(player.HoldsWhatItMay()) << Json(phone.Local());
    }
    // Copied before the line gets better, so that anything the last minute changes counts as a
    // loss.
    const Dictionary played = phone.Local();
    player.CalmDown();
    household.Play(60);
    ASSERT_EQ(phone.State(), ProfileState::WaitForNewSendData);
    for (const Dictionary& copy : {phone.Local(), phone.Remote(), household.OnServer()})
        ASSERT_TRUE(copy == played) << Json(copy) << "\nin place of\n" << Json(played);
}

// A device learns of the other's writes when it starts and before it writes itself. On a slow line the two still write
// at the same time, so that their values mix on the server; once they take turns, all three agree, on a document with
// the best progress.
void PlayTogether(unsigned seed) {
    std::mt19937 random(seed);
    Household household;
    Device* const devices[]{&household.phone, &household.tablet};
    Player players[]{{household, household.phone, random}, {household, household.tablet, random}};
    // The floor for each device, read from the document's file at the end of a turn. Local may be
    // ahead of that file, so it would promise more than the disk holds.
    int safe_levels[]{0, 0};
    for (int turn = int(random() % 60); turn >= 0; --turn) {
        players[random() % 2].Act();
        if (random() % 3 > 0) household.Play(float(1 + random() % 16) * Household::seconds_a_frame);
        for (const int i : {0, 1}) {
            // Both are looked at, whoever has acted, because a kill that was armed earlier may
            // strike the other one while time passes.
            players[i].StartIfKilled();
            ASSERT_GE(LevelsIn(devices[i]->Local()), safe_levels[i]) << "a device has lost progress";
            safe_levels[i] = LevelsIn(Document(devices[i]->disk[save_keys::local_user_profile]));
        }
    }
    for (Player& player : players) player.CalmDown();
    household.Play(60);
    const int best = std::max(LevelsIn(household.phone.Local()), LevelsIn(household.tablet.Local()));

    // The phone goes last, and the tablet then starts once more, since otherwise it would still
    // hold the number of its own last session.
    for (const int i : {0, 1, 0, 1, 0}) players[i].PlayASession();
    household.tablet.Start();
    household.Play(3);
    const Dictionary on_server = household.OnServer();
    ASSERT_EQ(LevelsIn(on_server), best);
    for (Device* const device : devices) {
        ASSERT_EQ(device->State(), ProfileState::WaitForNewSendData);
        ASSERT_TRUE(device->Local() == on_server) << Json(device->Local()) << "\nbeside\n" << Json(on_server);
    }
    for (const ProfileOperation& value : utils::ToProfileOperations(on_server))
        ASSERT_TRUE(players[0].written.contains(value.Serialize()) || players[1].written.contains(value.Serialize()))
            << "nobody has saved " << value.Serialize();
}

// Two people with accounts of their own share two devices. They lose the network, restore backups, and swap devices
// also when the server lacks what they have won.
void PlayInTurns(unsigned seed) {
    std::mt19937 random(seed);
    Household household;
    Device* const devices[]{&household.phone, &household.tablet};
    std::map<std::string, int> won;
    std::map<Device*, std::pair<MemoryFiles::Disk, std::string>> backups;
    // Guards both the backup and its return. If the disk held something unsent when it is
    // replaced, those levels would exist nowhere else, and the final count could not be met.
    const auto is_everything_sent = [](Device& device) {
        return device.Profile().SyncInfo().IsSync() && device.Local() == device.Remote() &&
               device.Local() == Document(device.disk[save_keys::local_user_profile]) &&
               device.disk[save_keys::unsent_profiles].empty();
    };
    const auto win = [&](Device& device) {
        // The document's owner comes before the account, because after a sign-in the device may
        // still show the last person's profile: with ben signed in over anna's four levels, the
        // fifth is hers.
        const Value owner = Value(device.Local()).Member("Campaign").Member("owner");
        const std::string person = owner.IsText() ? owner.As<std::string>() : device.account;
        const int levels = LevelsIn(device.Local()) + 1;
        device.Profile().AddOperations(Dictionary{{"Campaign", Dictionary{{"levels", levels}, {"owner", person}}}});
        // A device that is behind can win a level that is no record: with 7 noted and 4 on the
        // device, 5 leaves the 7.
        won[person] = std::max(won[person], levels);
    };
    // As after each has had two accounts joined.
    const auto renaming =
        household.backend.Answering.Subscribe([&](const stand_ins::backend::Call& call, Dictionary& answer) {
            // Odd seeds run with the other ids and even ones without, so that both cases are
            // played.
            if (seed % 2 > 0 && call.name == "in.get_user_info") answer["user_uid"] = "joined with " + call.user_uid;
        });
    household.tablet.account = "ben";
    for (Device* const device : devices) {
        device->Start();
        household.Play(3);
        win(*device);
        household.Play(3);
    }
    for (int turn = 0; turn < 60; ++turn) {
        Device& device = *devices[random() % 2];
        const unsigned action = random() % 12;
        if (action < 5) win(device);
        if (action == 5) device.is_online = !device.is_online;
        if (action == 6) device.Start();
        if (action == 7) {
            // The eight seconds are a chance to send, not a promise: offline, the next person
            // signs in over unsent progress, which then has to wait on the device.
            device.Profile().CheckServer();
            household.Play(8);
            device.account = device.account == "anna" ? "ben" : "anna";
            device.SignIn();
        }
        if (action == 8) household.backend.ExpireSessions();
        if (action == 9 && is_everything_sent(device)) backups[&device] = {device.disk, device.account};
        if (action == 10 && backups.contains(&device) && is_everything_sent(device)) {
            // Killed first, so that nothing still running writes over the restored disk.
            device.Kill();
            std::tie(device.disk, device.account) = backups[&device];
            device.Start();
        }
        household.Play(float(random() % 32) * Household::seconds_a_frame);
    }
    // The first device checks before the second has sent, so it needs the second round to hear of
    // it.
    for (int round = 0; round < 2; ++round)
        for (Device* const device : devices) {
            device->is_online = true;
            device->Profile().CheckServer();
            household.Play(20);
        }
    // Unsent levels may wait on either device until their owner signs in there, so both are
    // visited before the server is asked.
    for (const auto& [person, levels] : won) {
        for (Device* const device : devices) {
            device->account = person;
            device->SignIn();
            household.Play(20);
        }
        const Dictionary document = household.OnServer();
        ASSERT_EQ(LevelsIn(document), levels) << person << Json(document);
        ASSERT_EQ(Value(document).Member("Campaign").Member("owner"), person);
    }
}

// An ASSERT only leaves the play function, so the loop itself has to stop at the first failure;
// the trace then names the seed to repeat.
void ForManySeeds(void (*play)(unsigned seed)) {
    for (int seed = 0; seed < Runs() && !::testing::Test::HasFailure(); ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        play(unsigned(seed));
    }
}

TEST(ProfileRandomPlay, ADeviceThatPlaysAloneLosesNothing) { ForManySeeds(PlayAlone); }
TEST(ProfileRandomPlay, TwoPeopleWhoShareTwoDevicesKeepWhatEachHasWon) { ForManySeeds(PlayInTurns); }
TEST(ProfileRandomPlay, TwoDevicesEndWithOneDocumentAndTheBestProgress) { ForManySeeds(PlayTogether); }

} // namespace
} // namespace profile::testing
