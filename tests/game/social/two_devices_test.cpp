/*
 * Plays one person with two devices at random and checks that each request sent to him was paid
 * exactly once. A single game stands for both devices: ChangeDevice swaps the files on the disk,
 * while those of the backend and the social network stay in place. Act and PlayFor stir up logins,
 * kills, delays and gifts, and count what was sent. TakeAllThatIsLeft then collects the rest, and
 * the totals are compared with the counts.
 */
#include <random>

#include "game/economy/api/ungiven_rewards.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/social/api/facebook.h"
#include "stand_ins/backend/backend.h"
#include "tests/game/logged_in.h"
#include "tests/game/power_supply.h"

namespace social::facebook {
namespace {

// A player who has two devices and friends. He does things at random, on a bad line, and neither device ends properly.
class PlayerOfTwoDevices {
public:
    explicit PlayerOfTwoDevices(unsigned seed) : random_(seed) {
        LogIn(game);
        game.Run(20);
        // The network's files go along to the other device, so without this its session would go
        // too.
        Network().LogOut();
        ChangeDevice();
        LogIn(game);
        game.Run(20);
    }

    void Act() {
        switch (Below(12)) {
            case 0:
            case 1:
            case 2:
                // The counter gives the request its number and is also the total expected at the
                // end.
                return GetRequest("Gift", ++gifts);
            case 3:
                return GetRequest("InviteGift", ++thanks);
            case 4:
                return AcceptGift();
            case 5:
                return Facebook().Login().Detach();
            case 6:
                game.Kill();
                return game.Start();
            case 7:
            case 8:
                return ChangeDevice();
            case 9:
                return Backend().SetTrouble({.seconds = float(Below(6))});
            case 10:
                Network().behaviour.deletion_fails = Below(2) == 0;
                Network().behaviour.seconds_of_deletion = float(Below(4));
                return;
            case 11:
                return Backend().SetTrouble({.fault = stand_ins::backend::Fault::Silent});
        }
    }
    // Steps of an eighth of a second, always short of the limit: PlayFor(1) runs for 0 to 0.875
    // seconds, so that actions also fall into the middle of unfinished calls.
    void PlayFor(int most_seconds) { game.Run(float(Below(most_seconds * 8)) / 8); }

    void TakeAllThatIsLeft() {
        Backend().SetTrouble({});
        // LogIn is handed the requests that are still waiting, so that they stay.
        LogIn(game, Network().Requests());
        game.Run(20);
        while (Facebook().HasMessages(MessageType::Gift)) AcceptGift();
        game.Run(20);
    }
    void ChangeDevice() {
        game.Kill();
        // Emptied as it is taken, so the device left behind keeps no file that it has since
        // deleted.
        Disk files = std::exchange(other_device_, {});
        for (const auto& [path, bytes] : ReadDisk()) {
            const bool is_elsewhere = path.string().find("/StandIns/Backend/") != std::string::npos ||
                                      path.string().find("/StandIns/SocialNetwork/") != std::string::npos;
            (is_elsewhere ? files : other_device_)[path] = bytes;
        }
        RestoreDisk(game, files);
        game.Start();
    }

    int Coins() { return game.Get<game_foundation::user_data::IUserProfileDataProvider>().Coins().Value(); }
    // Thanks for invitations are not coins but rewards not yet given, so they are counted.
    int InvitationRewards() {
        return int(game.Get<economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade>().UngivenRewards().size());
    }

    int gifts = 0, thanks = 0;

private:
    int Below(int limit) { return int(random_() % unsigned(limit)); }
    IFacebookWrapperManager& Facebook() { return game.Get<IFacebookWrapperManager>(); }
    stand_ins::people::SocialNetwork& Network() { return game.Get<stand_ins::people::SocialNetwork>(); }
    stand_ins::backend::Backend& Backend() { return game.Get<stand_ins::backend::Backend>(); }

    void GetRequest(const std::string& data, int number) {
        auto requests = Network().Requests();
        // Text and number make an id that no other request has, such as Gift7.
        requests.push_back({data + engine::ToText(number), "mara", data});
        Network().SetRequests(std::move(requests));
        Facebook().Login().Detach();
        PlayFor(2);
        AcceptGift();
    }
    void AcceptGift() {
        const std::vector<AppRequest> waiting = Facebook().GetMessages()[MessageType::Gift];
        // Any waiting gift may be taken, not just the newest. With none waiting, Below(0) would
        // divide by zero.
        if (!waiting.empty()) Facebook().AcceptGift(waiting[Below(int(waiting.size()))].id);
    }

    PlayedGame game;
    std::mt19937 random_;
    Disk other_device_;
};

TEST(Requests, AreAllPaidOnceToAPlayerWithTwoDevices) {
    // With this seed, rewards were once lost.
    constexpr unsigned first = 25;
    // Stops at the first seed that fails, so the trace names it and the run can be repeated.
    for (unsigned seed = first; seed < first + (LONG_RUNS ? 20 : 3) && !testing::Test::HasFailure(); ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        PlayerOfTwoDevices player(seed);
        for (int turn = 0; turn < 40; ++turn) {
            player.Act();
            player.PlayFor(1);
        }
        // Three rounds visit one device, the other, and the first again, as the second may leave
        // something for it to finish.
        for (int device = 0; device < 3; ++device) {
            player.TakeAllThatIsLeft();
            player.ChangeDevice();
        }
        constexpr int coins_of_a_gift = 10;
        // With 12 gifts this is 120: a lost one would give 110, one paid twice 130.
        EXPECT_EQ(player.Coins(), player.gifts * coins_of_a_gift);
        EXPECT_EQ(player.InvitationRewards(), player.thanks);
    }
}

} // namespace
} // namespace social::facebook
