// Up to three people play on up to three devices, at random and on bad lines. Whatever they do:
//
//  - Nobody loses what he has earned. All that was earned is noted in the profile's diary, so each copy of a profile
//    tells what it holds. Two copies have grown "at the same time" when each has an entry that the other lacks. Of
//    these the one with fewer won levels may go, or either when both have as many. Any other copy may only go when
//    another one has all of its entries.
//  - Nobody gets what another has earned. A profile without an account is that of whoever logs in first.
//  - What was paid for is in its buyer's profile, once, and in nobody else's.
//
// A device that is restored from a backup, or killed while its disk is full, may lose what was nowhere else. After the
// latter, either of two copies with as many levels may go.
//
// A life is a list of orders, which are invented before it begins, so that it can be told and played again: SEED=7 and
// STORY="phone win 3; phone login mara" shorten one that fails, and leave the devices' logs in the folder for temporary
// files. In what is told, each copy of a profile is shown by the numbers of the orders whose gain it holds.
#include <fmt/format.h>

#include <random>
#include <set>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/data/json.h"
#include "engine/files/files.h"
#include "game/game_foundation/saving/save_utils.h"
#include "stand_ins/backend/call.h"
#include "tests/first_seed.h"
#include "tests/game/app/saving/many_lives/device.h"

namespace app::saving {
namespace {

using engine::Dictionary;
using engine::Value;

// The numbers of the orders by which something was earned.
using Diary = std::set<int>;

struct Order {
    std::string device, text;
};
using Story = std::vector<Order>;

// By one order.
struct Earned {
    int levels = 0, coins = 0, gems = 0;
    // The backend's id of the player.
    std::string user;
};

struct Payment {
    std::string user, device;
    bool is_paid = false, may_be_lost = false;
};

constexpr int levels_of_campaign = 300, gems_of_login = 25, gems_of_payment = 50;

Diary DiaryOf(const Value& profile) {
    Diary diary;
    const Value entries = profile.Member(game_foundation::saving::SaveUtils::StaticCrossPromoSaveKey).Member("entries");
    if (entries.IsList())
        for (const Value& entry : entries.As<engine::List>()) diary.insert(int(entry.ToInt64()));
    return diary;
}

std::set<std::string> PaymentsIn(const Value& profile) {
    std::set<std::string> ids;
    const Value granted = profile.Member("StoreFacade").Member("granted_transactions");
    if (granted.IsList())
        for (const Value& id : granted.As<engine::List>()) ids.insert(id.As<std::string>());
    return ids;
}

template <class Entry>
bool Includes(const std::set<Entry>& all, const std::set<Entry>& some) {
    return std::ranges::includes(all, some);
}

// At last all is calm, and everybody logs in everywhere.
Story EndOf(const Story& story) {
    std::set<std::string> devices, logins;
    for (const auto& [device, text] : story) {
        devices.insert(device);
        // Without the seconds after which the game was killed.
        for (const std::string_view beginning : {"login ", "try "})
            if (text.starts_with(beginning)) {
                const std::string person = text.substr(beginning.size());
                logins.insert("login " + person.substr(0, person.find(' ')));
            }
    }
    Story end;
    for (const std::string& device : devices)
        for (const char* const text : {"line good", "disk free", "kill", "wait 20"}) end.push_back({device, text});
    for (int round = 0; round < 2; ++round)
        for (const std::string& login : logins)
            for (const std::string& device : devices)
                for (const std::string& text :
                     {login, std::string("wait 20"), std::string("claim"), std::string("wait 12")})
                    end.push_back({device, text});
    return end;
}

class Life {
public:
    explicit Life(std::map<std::string, std::unique_ptr<Device>>& devices) : devices_(devices) {}

    // Answers what has gone wrong; empty when nothing has.
    std::string Play(const Story& story) {
        for (const Order& order : story) Tell(order);
        for (const Order& order : EndOf(story)) Tell(order);
        // What is only on a device by now will never leave it.
        const Copies all = copies_;
        std::erase_if(copies_,
                      [&](const auto& copy) { return !server_.Find("profiles")->As<Dictionary>().Has(copy.first); });
        for (const auto& [place, copy] : all) CheckThatItIsKept(place, copy);
        CheckPayments();
        return complaint_;
    }

    std::string told;

private:
    struct Copy {
        Diary diary;
        std::set<std::string> payments;
    };
    using Copies = std::map<std::string, Copy>;

    void Tell(const Order& order) {
        if (!complaint_.empty()) return;
        ++number_;
        if (!last_device_.empty() && last_device_ != order.device) Carry({last_device_, "rest"});
        last_device_ = order.device;
        Carry(order);
        told += fmt::format("{:3}  {:7} {:16}{}\n", number_, order.device, order.text, Describe());
    }
    void Complain(std::string complaint) {
        if (complaint_.empty()) complaint_ = std::move(complaint);
    }

    // --- whose things are ---
    std::string Person(const std::string& user) const {
        for (const auto& [account, owner] : server_.Find("accounts")->As<Dictionary>())
            if (owner == Value(user))
                for (const char* const person : {"mara", "teo", "june"})
                    if (account == "facebook:" + stand_ins::backend::Fingerprint(person)) return person;
        return "";
    }
    std::string Resolved(const std::string& user) const {
        const auto met = guests_.find(user);
        return met == guests_.end() ? user : met->second;
    }
    std::string OwnerOf(const Diary& diary) const {
        return diary.empty() ? "" : Resolved(earned_.at(*diary.rbegin()).user);
    }
    std::string NameOf(const std::string& user) const {
        const std::string person = Person(user);
        return !person.empty() ? person : user.empty() ? "nobody" : "guest";
    }
    int LevelsOf(const Diary& diary) const {
        int levels = 0;
        for (const int entry : diary) levels += earned_.at(entry).levels;
        return std::min(levels, levels_of_campaign);
    }

    // --- an order ---
    void Carry(const Order& order) {
        std::unique_ptr<Device>& device = devices_[order.device];
        if (!device) device = std::make_unique<Device>();
        if (!seen_.contains(order.device)) {
            seen_.insert(order.device);
            Carry({order.device, "begin"});
        }
        const Value answer =
            device->Obey({{"order", order.text}, {"entry", number_}, {"now", now_}, {"server", server_}});
        if (answer.IsNull()) {
            const std::string log = device->Log();
            device = nullptr;
            return Complain("the game has crashed: " +
                            log.substr(log.size() - std::min<std::size_t>(log.size(), 2000)));
        }
        server_ = answer.Member("server").As<Dictionary>();
        now_ = std::max(now_, answer.Member("now").ToInt64());
        if (const Value fault = answer.Member("fault"); fault != Value("")) return Complain(fault.As<std::string>());
        Note(order, answer);
    }

    void Note(const Order& order, const Value& answer) {
        const std::string user = answer.Member("user").As<std::string>();
        const Value profile = answer.Member("profile"), gain = answer.Member("gain");
        Copies before = copies_;

        std::set<std::string> owners;
        for (const auto& [account, owner] : server_.Find("accounts")->As<Dictionary>())
            if (!owners.insert(owner.As<std::string>()).second) Complain("two people have the same profile");

        // --- what he has earned ---
        const auto amount = [&](const char* what) { return int(gain.Member(what).ToInt64()); };
        const Diary diary = DiaryOf(profile);
        if (!gain.Member("coins").IsNull() || !gain.Member("levels").IsNull() || !gain.Member("gems").IsNull() ||
            !gain.Member("results").IsNull()) {
            Diary earlier = diary;
            earlier.erase(number_);
            earned_[number_] = {
                amount("levels"), amount("coins"), amount("gems"),
                earlier.empty() ? gain.Member("user").As<std::string>() : earned_.at(*earlier.rbegin()).user};
        }

        if (const Value payments = answer.Member("payments"); payments.IsDictionary())
            for (const auto& [id, is_paid] : payments.As<Dictionary>()) {
                if (!payments_.contains(id)) payments_[id] = {earned_.at(amount("buyer")).user, order.device};
                payments_[id].is_paid = is_paid.As<bool>();
            }

        // --- disasters ---
        if (!gain.Member("is_backed_up").IsNull())
            backups_[order.device] =
                on_full_disk_.contains(order.device) ? on_full_disk_[order.device] : Copy{diary, PaymentsIn(profile)};
        if (order.text == "disk full" && !Person(user).empty())
            on_full_disk_.try_emplace(order.device, Copy{diary, PaymentsIn(profile)});
        if (order.text == "disk free") on_full_disk_.erase(order.device);
        if (profile.IsNull() && on_full_disk_.contains(order.device)) {
            FallBack(before, order.device, on_full_disk_[order.device]);
            has_disk_forgotten_ = true;
        }
        if (!gain.Member("is_restored").IsNull()) {
            FallBack(before, order.device, backups_[order.device]);
            on_full_disk_.erase(order.device);
        }

        // --- what there is now ---
        Copies now = before;
        if (!profile.IsNull()) now[order.device] = {diary, PaymentsIn(profile)};
        Meet(order.device, user, before[order.device].diary, diary, !profile.IsNull());
        // What its player has not sent waits on the device until he comes back.
        const std::string last = OwnerOf(before[order.device].diary), next = OwnerOf(diary);
        if (!profile.IsNull() && !last.empty() && last != next) {
            now["left on " + order.device + " by " + last] = before[order.device];
            now.erase("left on " + order.device + " by " + next);
        }
        std::erase_if(now, [](const auto& copy) { return copy.first.starts_with("user"); });
        for (const auto& [owner, saved] : server_.Find("profiles")->As<Dictionary>())
            if (!guests_.contains(owner))
                now[owner] = {DiaryOf(saved.Member("document")), PaymentsIn(saved.Member("document"))};
        copies_ = now;

        for (const auto& [place, copy] : before) CheckThatItIsKept(place, copy);
        if (!profile.IsNull()) CheckProfile(order.device, profile, "");
        for (const auto& [owner, saved] : server_.Find("profiles")->As<Dictionary>())
            if (!guests_.contains(owner)) CheckProfile("the server", saved.Member("document"), owner);
    }

    // The device has the files of an earlier time again.
    void FallBack(Copies& copies, const std::string& device, const Copy& back) {
        copies[device] = back;
        std::erase_if(copies, [&](const auto& copy) { return copy.first.starts_with("left on " + device); });
        for (auto& [id, payment] : payments_) {
            const auto has_it = [&](const auto& copy) { return copy.second.payments.contains(id); };
            // Also of what was ordered before that time, the store may have delivered some after it.
            if (payment.device == device && !back.payments.contains(id) && std::ranges::none_of(copies, has_it))
                payment.may_be_lost = true;
        }
    }

    // The profile of a guest belongs to the first account that has taken it over, or has taken its place.
    void Meet(const std::string& device, const std::string& user, const Diary& before, const Diary& now,
              bool is_running) {
        const std::string earlier_user = std::exchange(users_[device], user);
        for (const auto& [account, saved] : server_.Find("profiles")->As<Dictionary>())
            if (!Person(account).empty()) Adopt(DiaryOf(saved.Member("document")), account);
        const std::string& next = Person(earlier_user).empty() ? user : earlier_user;
        if (Person(next).empty()) return;
        Adopt(now, next);
        if (is_running) Adopt(before, next);
    }
    void Adopt(const Diary& diary, const std::string& account) {
        for (const int entry : diary)
            if (const std::string& user = earned_.at(entry).user; Person(user).empty()) guests_.emplace(user, account);
    }

    // --- the rules ---
    // Whether all that the second lacks is gems. They don't count beside those that it has bought meanwhile.
    bool HasOnlyFoundGems(const Diary& diary, const Diary& other) const {
        return std::ranges::all_of(diary, [&](int entry) {
            const Earned& one = earned_.at(entry);
            return other.contains(entry) || (one.gems > 0 && one.levels == 0 && one.coins == 0);
        });
    }
    void CheckThatItIsKept(const std::string& place, const Copy& kept) {
        const Diary& diary = kept.diary;
        const std::string owner = OwnerOf(diary);
        if (owner.empty()) return;
        // A device can be lost at any time, so it is no place for what the server had.
        const bool is_on_server = place == owner;
        bool is_kept = false, is_lesser = false;
        for (const auto& [other_place, copy] : copies_) {
            if (OwnerOf(copy.diary) != owner || (is_on_server && other_place != place)) continue;
            is_kept |= Includes(copy.diary, diary);
            const bool has_grown = has_disk_forgotten_ || !Includes(diary, copy.diary) ||
                                   (!Includes(kept.payments, copy.payments) && HasOnlyFoundGems(diary, copy.diary));
            is_lesser |= has_grown && LevelsOf(copy.diary) >= LevelsOf(diary);
        }
        if (!is_kept && !is_lesser)
            Complain(fmt::format("{} has lost what was on {}: {}", NameOf(owner),
                                 is_on_server ? "the server" : "a device", Describe(diary)));
    }

    void CheckProfile(const std::string& place, const Value& profile, const std::string& user) {
        const Diary diary = DiaryOf(profile);
        const std::string owner = diary.empty() ? user : OwnerOf(diary);
        if (owner.empty()) return;
        if (!user.empty() && owner != user)
            return Complain(fmt::format("{} has got the progress of {}", NameOf(user), NameOf(owner)));
        Earned sum;
        for (const int entry : diary) {
            const Earned& one = earned_.at(entry);
            if (Resolved(one.user) != owner) Complain(fmt::format("{} has something of another person", NameOf(owner)));
            sum.levels += one.levels;
            sum.coins += one.coins;
            sum.gems += one.gems;
        }
        const auto payments = PaymentsIn(profile);
        // All payments are for the same product. So who gets which of two that come at the same time does not matter.
        const auto held =
            std::ranges::count_if(payments, [&](const auto& id) { return !payments_.at(id).may_be_lost; });
        const auto bought =
            std::ranges::count_if(payments_, [&](const auto& each) { return Resolved(each.second.user) == owner; });
        if (held > bought) Complain(NameOf(owner) + " has got what another person has paid for");
        int waiting = 0;
        const Value ungiven = profile.Member("UngivenRewards").Member("rewards");
        if (ungiven.IsList()) waiting = int(ungiven.As<engine::List>().size());
        if (profile.Member("FacebookWrapper").Member("is_first_login_reward_claimed") == Value(true))
            sum.gems += gems_of_login;
        sum.gems += gems_of_payment * (int(payments.size()) - waiting);

        const auto number = [&](const char* feature, const char* key) {
            return int(profile.Member(feature).Member(key).ToInt64());
        };
        const std::string expected =
            fmt::format("{} levels, {} coins, {} gems", std::min(sum.levels, levels_of_campaign), sum.coins, sum.gems);
        const std::string found =
            fmt::format("{} levels, {} coins, {} gems", number("CampaignGameModeFacade", "completed_levels_count"),
                        number("Wallet", "gold"), number("Wallet", "cash"));
        if (expected != found)
            Complain(fmt::format("{}'s profile on {} has {} in place of {}", NameOf(owner), place, found, expected));
    }

    void CheckPayments() {
        std::map<std::string, std::size_t> due;
        for (const auto& [id, payment] : payments_)
            if (payment.is_paid && !payment.may_be_lost) ++due[Resolved(payment.user)];
        for (const auto& [user, count] : due)
            if (!Person(user).empty() && copies_[user].payments.size() < count)
                Complain(NameOf(user) + " has not got what he has paid for");
    }

    // --- for the reader ---
    std::string Describe(const Diary& diary) const {
        std::string text;
        for (const int entry : diary) text += fmt::format("{}{}", text.empty() ? "" : "+", entry);
        return fmt::format("{} {} ({} levels)", NameOf(OwnerOf(diary)), text, LevelsOf(diary));
    }
    std::string Describe() const {
        std::string text;
        for (const auto& [place, copy] : copies_)
            if (!copy.diary.empty())
                text += fmt::format(" | {}: {}", place.starts_with("user") ? "server" : place, Describe(copy.diary));
        return text;
    }

    std::map<std::string, std::unique_ptr<Device>>& devices_;
    std::set<std::string> seen_;
    std::string last_device_;
    Dictionary server_{{"profiles", Dictionary()},
                       {"accounts", Dictionary()},
                       {"users", Dictionary()},
                       {"devices", Dictionary()},
                       {"sessions", Dictionary()}};
    std::int64_t now_ = engine::DateTime::From(2026, 6, 1, 10).value().Ticks();
    int number_ = 0;
    std::map<int, Earned> earned_;
    std::map<std::string, Payment> payments_;
    std::map<std::string, std::string> guests_;
    // Who was the last to sign in on each device.
    std::map<std::string, std::string> users_;
    // By the name of the device, or the user on the server.
    Copies copies_, backups_, on_full_disk_;
    // A device that was killed with a full disk does not know what it has sent before. It can't tell which of two
    // profiles with as many levels is the newer one.
    bool has_disk_forgotten_ = false;
    std::string complaint_;
};

// --- stories ---

constexpr const char* people[]{"mara", "teo", "june"};
constexpr const char* devices[]{"phone", "tablet", "laptop"};

Story Invent(unsigned seed) {
    std::mt19937 random(seed);
    const auto below = [&](int limit) { return int(random() % unsigned(limit)); };
    const auto one_of = [&](std::initializer_list<const char*> texts) {
        return std::string(texts.begin()[below(int(texts.size()))]);
    };
    const int people_here = 1 + below(3), devices_here = 1 + below(3);
    Story story;
    std::string device = devices[0];
    const auto add = [&](std::string text) { story.push_back({device, std::move(text)}); };
    for (int turn = 0; turn < 30; ++turn) {
        if (below(4) == 0) {
            if (below(3) == 0) add("leave");
            device = devices[below(devices_here)];
        }
        const int choice = below(100);
        if (choice < 20)
            add(fmt::format("win {}", 1 + below(4) * below(4)));
        else if (choice < 26)
            add("earn 10");
        else if (choice < 30)
            add("improve");
        else if (choice < 33)
            add("find 5");
        else if (choice < 36)
            add("spend");
        else if (choice < 46)
            add("buy " + one_of({"now", "now", "slowly", "later", "deferred"}));
        else if (choice < 49)
            add("claim");
        else if (choice < 51)
            add(fmt::format("try {} {}", people[below(people_here)], 1 + below(8)));
        else if (choice < 62)
            add(std::string("login ") + people[below(people_here)] +
                (below(5) ? "" : fmt::format(" {}", 1 + below(12))));
        else if (choice < 64)
            add("logout");
        else if (choice < 72)
            add("line " + one_of({"good", "good", "down", "slow", "silent", "lossy"}));
        else if (choice < 75)
            add("kill");
        else if (choice < 77)
            add("backup");
        else if (choice < 79)
            add("restore");
        else if (choice < 81)
            add("disk " + one_of({"full", "free"}));
        else
            add(fmt::format("wait {}", 1 + below(20)));
    }
    return story;
}

// Not a test: a device of the next one.
TEST(PlayedDevice, DISABLED_ObeysOrders) {
    if (!std::getenv("DEVICE")) GTEST_SKIP() << "it takes orders from another process";
    ObeyOrders();
}

// What kind of fault it is, whoever has it.
std::string KindOf(std::string complaint) {
    for (const char* const person : people)
        for (std::size_t place; (place = complaint.find(person)) != complaint.npos;)
            complaint.replace(place, std::strlen(person), "guest");
    std::erase_if(complaint, [](char letter) { return letter >= '0' && letter <= '9'; });
    return complaint.substr(0, complaint.find(':'));
}

std::string TextOf(const Story& story) {
    std::string text;
    for (const Order& order : story) text += (text.empty() ? "" : "; ") + order.device + " " + order.text;
    return text;
}

Story ReadStory(const std::string& text) {
    Story story;
    for (std::string_view order : engine::Split(text, ';')) {
        order.remove_prefix(order.find_first_not_of(' '));
        const std::size_t blank = order.find(' ');
        story.push_back({std::string(order.substr(0, blank)), std::string(order.substr(blank + 1))});
    }
    return story;
}

struct ManyLives : testing::Test {
    std::string Play(const Story& story) {
        Life life(devices);
        std::string complaint;
        try {
            complaint = life.Play(story);
        } catch (const std::exception& error) {
            // So that the seed is told.
            complaint = error.what();
        }
        told = life.told;
        return complaint;
    }
    // Without all that does not matter for the fault.
    Story Shortened(Story story, const std::string& kind) {
        for (std::size_t length = story.size() / 2; length > 0; length /= 2)
            for (std::size_t first = 0; first < story.size();) {
                Story shorter(story.begin(), story.begin() + std::ptrdiff_t(first));
                if (first + length < story.size())
                    shorter.insert(shorter.end(), story.begin() + std::ptrdiff_t(first + length), story.end());
                if (KindOf(Play(shorter)) == kind)
                    story = shorter;
                else
                    first += length;
            }
        return story;
    }
    void Tell(const Story& story, const std::string& name) {
        const std::string complaint = Play(story);
        if (!complaint.empty()) ADD_FAILURE() << name << ": " << complaint << "\n" << told;
    }
    void TellShortened(const Story& story, const std::string& name) {
        const std::string kind = KindOf(Play(story));
        if (kind.empty()) {
            std::cout << told;
            return;
        }
        const Story shorter = Shortened(story, kind);
        devices.clear();
        Tell(shorter, name);
        for (const auto& [place, device] : devices)
            if (device) engine::files::WriteFile(testing::TempDir() + "/" + place + ".log", device->Log());
        std::cout << "STORY=\"" << TextOf(shorter) << "\"" << std::endl;
    }

    std::map<std::string, std::unique_ptr<Device>> devices;
    std::string told;
};

// Each of these has once lost something, or is at a limit.
TEST_F(ManyLives, LoseNothingWhere) {
    const std::pair<const char*, const char*> stories[]{
        {"two people have accounts, and the first has played offline",
         "tablet login teo; tablet win 5; tablet wait 10; phone login mara; phone win 10; phone wait 10; "
         "phone line down; phone win 10; phone line good; phone login teo; phone wait 20"},
        {"a tablet lies open while the phone is played on",
         "tablet login mara; tablet win 5; tablet wait 10; phone login mara; phone win 55; phone buy now; "
         "phone wait 10; tablet win 1; tablet wait 10"},
        {"a backup is restored",
         "phone login mara; phone win 13; phone wait 10; phone backup; phone win 4; phone buy now; phone wait 10; "
         "phone restore; phone win 1; phone wait 20"},
        {"the disk is full",
         "phone login mara; phone win 13; phone wait 10; phone disk full; phone win 4; phone wait 10; phone kill; "
         "phone disk free; phone win 1; phone wait 20"},
        {"the other device was merely opened",
         "phone login mara; phone win 5; phone wait 10; tablet login mara; phone line down; phone earn 10; "
         "tablet kill; tablet wait 20; phone line good; phone wait 20"},
        {"three people pay on one device",
         "phone login mara; phone buy now; phone login teo; phone buy now; phone login june; phone buy now; "
         "phone kill; phone claim; phone login mara; phone claim; phone login teo; phone claim"},
        {"a profile without an account has won further than the account",
         "phone win 4; tablet earn 10; tablet login mara; phone login mara"},
        {"one has bought more often than the next one's profile notes",
         "phone login mara; phone buy 320; phone wait 10; phone login teo; phone claim; phone kill; phone claim"},
        {"the store answers when another one plays, who remembers the purchase of a third",
         "phone login june; tablet buy deferred; tablet login june; phone login teo; tablet login mara; "
         "tablet buy deferred; tablet login teo"},
        {"the store refuses a second order when another one plays already",
         "phone login mara; phone buy deferred; phone buy slowly; phone login teo"},
        {"a login fails because the server lacks the last player's progress",
         "phone login mara; phone line silent; phone win 3; phone login teo; phone win 2; phone line good; "
         "phone wait 90; phone login teo; phone win 1"}};
    for (const auto& [name, story] : stories) Tell(ReadStory(story), name);
}

TEST_F(ManyLives, LoseNothing) {
    if (const char* const story = std::getenv("STORY")) return TellShortened(ReadStory(story), "STORY");
    if (const char* const seed = std::getenv("SEED")) return TellShortened(Invent(unsigned(std::stoul(seed))), seed);
    // The usual run is short, and always the same.
    unsigned seed = LONG_RUNS ? FirstSeed() : 1;
    for (int life = LONG_RUNS ? 100 : 3; life > 0; --life, ++seed) Tell(Invent(seed), "SEED=" + std::to_string(seed));
}

} // namespace
} // namespace app::saving
