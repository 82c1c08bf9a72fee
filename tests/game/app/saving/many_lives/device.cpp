/*
 * Plays the game on one device by text orders. Device makes two named pipes, starts this same
 * program again and writes each order as a line of JSON. There ObeyOrders hands the line to
 * Player, which puts the server's tables into its own backend, carries out the order, and answers
 * with the tables, the profile and the gain. Each order gets one line of answer, and the next is
 * read only after that. PeoplesNetwork and Diary stand in for services of the game, so that people
 * can be told apart and gains traced.
 */
#include "tests/game/app/saving/many_lives/device.h"

#include <sys/stat.h>

#include <sstream>

#include "engine/data/json.h"
#include "engine/device/device.h"
#include "engine/files/files.h"
#include "game/app/api/library_modules.h"
#include "game/economy/api/boosters.h"
#include "game/economy/api/rewards.h"
#include "game/economy/api/ungiven_rewards.h"
#include "game/game_foundation/saving/save_utils.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/shop/api/store.h"
#include "game/shop/api/store_manager.h"
#include "game/social/api/facebook.h"
#include "game/sudoku/api/campaign.h"
#include "library/profile/data_profile.h"
#include "stand_ins/backend/backend.h"
#include "stand_ins/common/own_files.h"
#include "stand_ins/people/social_network.h"
#include "stand_ins/store/store.h"
#include "tests/game/full_disk.h"
#include "tests/game/power_supply.h"

namespace app::saving {
namespace {

using core::serialize::IDataRepository;
using engine::Dictionary;
using engine::List;
using engine::Value;
using engine::device::Reachability;
using engine::outside::IFacebookSdk;
using stand_ins::backend::Fault;
using stand_ins::backend::Fingerprint;
using stand_ins::backend::TextIn;
using stand_ins::people::SocialNetwork;
using stand_ins::store::StoreOutcome;

// --- what the game is given ---

// The network has one account; here everybody has his own.
class PeoplesNetwork final : public IFacebookSdk {
public:
    explicit PeoplesNetwork(SocialNetwork& network) : network_(network) {}

    void Meet(const std::string& person) {
        // The name goes to a file as well, because a later object of this class reads it back when
        // it is made.
        std::filesystem::create_directories(file_.parent_path());
        engine::files::WriteFile(file_, person_ = person);
    }
    const std::string& Person() const { return person_; }

    engine::Task<> Init() override { return network_.Init(); }
    bool IsInitialized() const override { return network_.IsInitialized(); }
    void ActivateApp() override {}
    bool IsLoggedIn() const override { return network_.IsLoggedIn(); }
    std::optional<AccessToken> CurrentAccessToken() const override { return Own(network_.CurrentAccessToken()); }
    Login LogInWithReadPermissions(std::vector<std::string> permissions) override {
        return Own(network_.LogInWithReadPermissions(std::move(permissions)));
    }
    Login LoginWithTrackingPreference(std::vector<std::string> permissions) override {
        return LogInWithReadPermissions(std::move(permissions));
    }
    Login RefreshCurrentAccessToken() override { return Own(network_.RefreshCurrentAccessToken()); }
    void LogOut() override { network_.LogOut(); }
    std::optional<Profile> CurrentProfile() const override {
        auto profile = network_.CurrentProfile();
        if (profile) profile->user_id = person_;
        return profile;
    }
    engine::Task<GraphResult> API(std::string path, Method method) override {
        return network_.API(std::move(path), method);
    }
    engine::Task<std::string> AppRequest(Request request) override { return network_.AppRequest(std::move(request)); }

private:
    std::optional<AccessToken> Own(std::optional<AccessToken> token) const {
        // The network's single account is renamed to the person. AccountOf looks for the backend's
        // account by the same name, so the two must agree.
        if (token) token->token_string = token->user_id = person_;
        return token;
    }
    Login Own(Login login) {
        auto result = co_await login;
        // A login without a result is passed on as it is.
        if (result) result->access_token = Own(result->access_token);
        co_return result;
    }

    SocialNetwork& network_;
    // Has to stay before `person_`, whose first value is read from this path.
    const std::filesystem::path file_ = stand_ins::FolderOf("SocialNetwork") / "person";
    std::string person_ = engine::files::ReadFile(file_).value_or("");
};

// The profile's own record of all that was earned, so that every copy of it tells where it comes from. It takes the
// place of a feature that nobody uses here.
class Diary final : public core::serialize::IMementoController {
public:
    void Note(const Value& entry) {
        entries_.push_back(entry);
        MementoChanged.Raise(*this);
    }
    Value LastEntry() const { return entries_.empty() ? Value() : entries_.back(); }

    // The entries lie in the profile under this key, and the test reads them from there by the
    // same one.
    std::string MementoName() const override { return game_foundation::saving::SaveUtils::StaticCrossPromoSaveKey; }
    IDataRepository GetMemento() override {
        return IDataRepository(std::make_shared<Dictionary>(Dictionary{{"entries", entries_}}));
    }
    void SetMemento(const IDataRepository& memento) override {
        const Value entries = Value(*memento.GetRawDictionary()).Member("entries");
        // A profile without a list empties the diary, so that no entries of the profile before it
        // stay behind.
        entries_ = entries.IsList() ? entries.As<List>() : List();
    }
    void Run() override {}
    void Stop() override {}

private:
    List entries_;
};

// --- who plays ---

class Player {
public:
    // Carries out one order from beginning to end. The game, the backend and the backup live on
    // from order to order, while gain and fault start empty each time.
    Value Obey(const Value& message) {
        const Value server = message.Member("server");
        for (const auto& [name, table] : server.As<Dictionary>())
            backend_->GetState().Change(name) = table.As<Dictionary>();
        entry_ = message.Member("entry");
        now_ = engine::DateTime(message.Member("now").ToInt64(), engine::TimeZone::Utc);
        gain_ = {};
        fault_.clear();

        std::istringstream order(message.Member("order").As<std::string>());
        std::string what, how;
        order >> what >> how >> seconds_of_login_;
        // "login mara 5" gives 5 seconds. "login mara" has no third word, and reading it then
        // leaves the number of an earlier order in place, so it is set to 0 here.
        if (!order) seconds_of_login_ = 0;
        std::cout << "--- " << message.Member("order").As<std::string>() << std::endl;
        // An error becomes part of the answer. If it left this method, the test would get no
        // answer at all.
        try {
            Do(what, how);
        } catch (const std::exception& error) {
            fault_ = error.what();
        }
        PrintLog();

        Dictionary tables;
        for (const auto& [name, table] : server.As<Dictionary>()) tables[name] = backend_->GetState().Change(name);
        // The time is read from the clock again, since orders such as "wait" move it beyond the
        // time that came with the message.
        return Dictionary{{"server", std::move(tables)},
                          {"now", engine::Clock::UtcNow().Ticks()},
                          {"profile", is_running_ ? Value(Profile().GetLocalProfile().GetData()) : Value()},
                          {"gain", gain_},
                          {"user", UserOfDevice()},
                          {"payments", is_running_ ? Payments() : Value()},
                          {"fault", fault_}};
    }

private:
    template <class T>
    T& Get() {
        return game_->Get<T>();
    }
    auto& Wallet() { return Get<game_foundation::user_data::IUserProfileDataProvider>(); }
    auto& Campaign() { return Get<sudoku::campaign::ICampaignGameModeFacade>(); }
    auto& Network() { return Get<social::facebook::IFacebookWrapperManager>(); }
    auto& Store() { return Get<stand_ins::store::Store>(); }
    profile::IDataProfile& Profile() {
        return *library_modules::FindModule<profile::IDataProfile>(Get<library_modules::IMasterModuleController>());
    }

    // Needs `game_`, as does nearly every order, so "begin" has to be the first one.
    void PrintLog() {
        for (const auto& line : game_->log.Lines()) std::cout << line.sender << ": " << line.text << '\n';
        game_->log.Clear();
    }

    void Do(const std::string& what, const std::string& how) {
        // Words give 0 here: "buy now" has the amount 0 and is raised to one purchase below, while
        // "buy 320" makes 320.
        const int amount = std::atoi(how.c_str());
        if (what == "begin") return Begin();
        if (what == "kill") return Kill();
        if (what == "restore") return Restore();
        // Resting must not start a game that was killed.
        if (what == "rest" && !is_running_) return;
        BeThere();
        if (what == "win") {
            int won = 0;
            // Stops at the end of the campaign, and `won` counts what was really won: "win 9" with
            // four levels left earns 4.
            for (; won < amount && !Campaign().IsCompleted(); ++won) Campaign().CompleteCurrentLevel(500, 2, 60);
            Earn("levels", won);
        } else if (what == "improve") {
            // Whoever has won nothing yet wins his first level.
            if (Campaign().MaxLevelIndex() == 0) return Do("win", "1");
            // The number of the entry makes each result higher than the last, and higher than the
            // 500 of a win: entry 12 gives 512.
            Campaign().CompleteLevel(0, 500 + int(entry_.ToInt64()), 3, 50);
            Earn("results", 1);
        } else if (what == "earn") {
            Wallet().Coins().ChangeValue(amount, {});
            Earn("coins", amount);
        } else if (what == "find") {
            Wallet().Gems().ChangeValue(amount, {});
            Earn("gems", amount);
        } else if (what == "spend") {
            const int all = Wallet().Gems().Value();
            if (all == 0) return;
            Wallet().Gems().ChangeValue(-all, {});
            Wallet().Coins().ChangeValue(all * 10, {});
            // 7 gems become 70 coins, told as -7 gems and 70 coins. The gems are set by hand
            // because a second Earn would note the entry twice.
            gain_["gems"] = -all;
            Earn("coins", all * 10);
        } else if (what == "buy") {
            for (int times = std::max(amount, 1); times > 0; --times) Buy(how);
        } else if (what == "claim") {
            Claim();
        } else if (what == "login") {
            LogIn(how);
        } else if (what == "try") {
            BeginLogin(how);
            // The login gets this long, and is then given up if it has not come through.
            Wait(seconds_of_login_);
            Network().StopWaiting();
            // What was ordered shortly before is paid by then: the store can't tell two orders for one product apart.
            Wait(20);
            SignProfile();
        } else if (what == "logout") {
            Network().Logout();
        } else if (what == "line") {
            SetLine(how);
        } else if (what == "backup") {
            // The server would seem to have what was sent after the backup from another device, and win a tie.
            if (!IsOfAccount() || !Profile().IsOnServer("")) return;
            // The files are kept together with their user, for Restore refuses them when the
            // device has another one by then.
            backup_ = ReadDisk();
            user_of_backup_ = UserOfDevice();
            gain_["is_backed_up"] = true;
        } else if (what == "disk") {
            const bool was_full = full_disk_.has_value();
            full_disk_.reset();
            // For a profile without an account the order leaves the disk free.
            if (how == "full" && IsOfAccount()) full_disk_.emplace();
            // The game tries every second whether there is room again.
            if (was_full && !full_disk_) Wait(2);
        } else if (what == "wait") {
            Wait(float(amount));
        } else if (what == "rest") {
            Rest();
        } else if (what == "leave") {
            game_->Program().SetPaused(true);
            // The next order that needs the game gives it the focus again, in BeThere.
            is_left_ = true;
            return;
        } else {
            // A misspelt order has to show up as a fault, or a story would pass without having
            // been played.
            fault_ = "nobody knows how to " + what;
        }
        // A login may have ended with a kill, and then there is nothing to step.
        if (is_running_) game_->Step();
    }

    // --- the program ---
    void Begin() {
        // One process serves several lives in turn, so the disk, the line and the backup of the
        // last one have to go first.
        full_disk_.reset();
        engine::device::SetReachability({});
        backend_->SetTrouble({});
        backup_.clear();
        game_.reset();
        game_.emplace(
            [this](engine::application::Application& application) {
                engine::Container& services = application.services;
                // The backend belongs to Player and is merely shared with the game, so its tables
                // and troubles outlast a kill.
                services.AddShared(backend_);
                services.Add<PeoplesNetwork>().As<IFacebookSdk>();
                services.Add<Diary>().As<core::serialize::IMementoController>();
                // Nobody sits here to answer the windows of the store and the network.
                services.Get<stand_ins::store::Store>().behaviour.asks_player = false;
                services.Get<SocialNetwork>().behaviour.dialogs = stand_ins::people::Dialogs::Confirm;
            },
            PlayedGame::StartUp::Watch);
        // With no files at all, the device is as good as new.
        RestoreDisk(*game_, {});
        is_running_ = is_left_ = false;
    }
    void Kill() {
        game_->Kill();
        // A program that was killed is started anew, so it does not count as left either.
        is_running_ = is_left_ = false;
        game_->SetTime(now_);
    }
    // The store's record is no file of the game's. Only while nobody else has signed in: the backend would take the
    // device for his, and what is played until the network's login is restored would be lost.
    void Restore() {
        if (backup_.empty() || user_of_backup_ != UserOfDevice()) return;
        // Tells the test to set back its own picture of this device too.
        gain_["is_restored"] = true;
        Kill();
        // There must be room again before the files are written.
        full_disk_.reset();
        Disk files = backup_;
        const auto is_of_store = [](const auto& file) {
            return file.first.string().find("StandIns/Store") != std::string::npos;
        };
        // The store's files come from the disk as it is now, in place of those in the backup, so
        // payments made since then stay known.
        std::erase_if(files, is_of_store);
        for (auto& file : ReadDisk())
            if (is_of_store(file)) files.insert(file);
        RestoreDisk(*game_, files);
    }
    // Starts the game, or lets the time pass for which it lay there.
    void BeThere() {
        if (!is_running_) {
            game_->SetTime(now_);
            game_->Start(PlayedGame::StartUp::Watch);
            is_running_ = true;
            // The start may halt at GDPRPopup, which wants an answer. FinishStartUp then takes it
            // to the end.
            game_->RunUntil([&] { return game_->HasStarted() || game_->Sees("GDPRPopup"); });
            if (!game_->HasStarted()) game_->FinishStartUp();
            if (!game_->HasStarted()) throw engine::StateError("the game does not start");
            return;
        }
        // Others may have played meanwhile: if the clock here stands 40 seconds behind the order's
        // time, the world makes one step of 40 seconds. This has to be worked out before SetTime,
        // which moves the clock it is measured by.
        const float seconds = float((now_ - engine::Clock::UtcNow()).TotalSeconds());
        game_->SetTime(now_);
        if (seconds > 0) game_->World().Step(seconds);
        if (std::exchange(is_left_, false)) game_->Program().SetFocus(true);
    }
    // Moves clock and world together in small steps, eight to the second. An eighth is exact in
    // binary, so the sum does not drift, and Wait(0) does nothing.
    void Wait(float seconds) {
        constexpr float step = 1 / 8.f;
        for (float passed = 0; passed < seconds; passed += step) {
            game_->SetTime(engine::Clock::UtcNow() + engine::TimeSpan::Seconds(step));
            game_->World().Step(step);
        }
    }
    // Until it has nothing to ask the server.
    void Rest() {
        using enum profile::ProfileState;
        const auto is_busy = [&] {
            const auto state = Profile().SyncInfo().GetState();
            return state == WaitValidation || state == WaitResponse;
        };
        // Gives up after 30 seconds, since on a bad line the answer may not come.
        for (int seconds = 0; seconds < 30 && is_busy(); ++seconds) Wait(1);
    }

    // --- what he does with it ---
    void Earn(const char* what, int amount) {
        // The gain in the answer and the entry in the diary belong together: the test adds up the
        // gains of the entries it finds in a profile and compares the sum with what the profile
        // holds.
        gain_[what] = amount;
        gain_["user"] = UserOfDevice();
        Get<Diary>().Note(entry_);
    }
    void Buy(const std::string& how) {
        auto& store = Get<shop::IStoreFacade>();
        // A store that is not ready within 20 seconds makes the order do nothing, which is no
        // fault.
        if (!game_->RunUntil([&] { return store.IsInAppsReady(); }, 20)) return;
        auto& price = *store.StoreManager()->Get("gems_small")->PurchaseMethods().back();
        // An earlier purchase that is still under way, such as a deferred one, keeps a new one
        // from starting.
        if (price.State() != shop::PurchaseStates::WaitStart) return;
        using enum StoreOutcome;
        auto& behaviour = Store().behaviour;
        behaviour.outcome = how == "later" ? AtNextStart : how == "deferred" ? Deferred : Success;
        // The waits below take two seconds in all, so an answer after five can arrive during a
        // later order, perhaps when somebody else plays.
        behaviour.seconds_to_answer = how == "slowly" ? 5 : 0;
        price.InitiatePurchase({economy::rewards::RewardModificationReason::Shop, "gems_small", "Store"});
        // The store is asked only then, and another player's profile may have come meanwhile.
        Wait(1);
        // A profile without any entry would belong to nobody.
        if (Get<Diary>().LastEntry().IsNull()) Do("earn", "1");
        // Names the buyer by the last entry of the profile that is there now. The test finds the
        // payment's owner through it.
        gain_["buyer"] = Get<Diary>().LastEntry();
        Wait(1);
    }
    void Claim() {
        // First turns to the purchases that are ready, then grants what is waiting, one
        // transaction at a time. The loop relies on each grant taking its rewards off the list,
        // and works with its own copy of the id.
        auto& ungiven = Get<economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade>();
        for (const auto& purchase : ungiven.UncompletedPurchases())
            if (purchase.method->State() == shop::PurchaseStates::Ready) ungiven.ProcessUncompletedPurchase(purchase);
        while (!ungiven.UngivenRewards().empty())
            GrantUngivenRewards(ungiven, Get<economy::rewards::IRewardsManager>(),
                                std::string(ungiven.UngivenRewards().front().transaction_id));
    }
    // The backend's id of whoever was the last to sign in here, or will be when nobody has.
    std::string UserOfDevice() {
        const std::string device = "device-" + Fingerprint(engine::device::UniqueId());
        const std::string user = TextIn(backend_->GetState().Find("devices", device), "user_uid");
        // For a device that the backend has not seen, the id is worked out in advance. It has to
        // match the one the backend will give, or the first gains would belong to an unknown user.
        return user.empty() ? "user-" + Fingerprint(device) : user;
    }
    // Of whoever is logged in, and known to the backend.
    std::string Account() {
        const std::string account = AccountOf(Get<PeoplesNetwork>().Person());
        // Between the network's login and the backend's answer the two still differ, and nobody
        // counts as logged in.
        return Network().IsLoggedIn() && account == UserOfDevice() ? account : "";
    }
    std::string AccountOf(const std::string& person) {
        return TextIn(backend_->GetState().Change("accounts"), "facebook:" + Fingerprint(person));
    }
    // A profile without an account belongs to whoever logs in first, so there must never be two of it.
    bool IsOfAccount() { return !backend_->GetState().Find("users", UserOfDevice()).Member("facebook").IsNull(); }
    void BeginLogin(const std::string& person) {
        // The old login has to end before Meet, because its token would carry the new person's
        // name at once.
        if (Network().LoginState().Value() == social::facebook::LoginStatus::Logged) Network().Logout();
        Get<PeoplesNetwork>().Meet(person);
        Get<SocialNetwork>().SetRequests({});
        // The login goes on by itself while the world is stepped, so the callers have to wait for
        // it.
        Network().Login().Detach();
    }
    void LogIn(const std::string& person) {
        // A profile without an account is never killed in the middle: "login mara 5" then runs to
        // its end like "login mara".
        const bool is_killed = seconds_of_login_ > 0 && IsOfAccount();
        BeginLogin(person);
        using enum social::facebook::LoginStatus;
        if (is_killed) {
            Wait(seconds_of_login_);
            return Kill();
        }
        // A window waits meanwhile.
        for (int seconds = 0; seconds < 90 && Network().LoginState().Value() == Process; ++seconds) Wait(1);
        // Nobody hands the device on at once.
        Wait(20);
        SignProfile();
    }
    // A profile without any entry would be nobody's.
    void SignProfile() {
        if (!Account().empty() && Get<Diary>().LastEntry().IsNull()) Do("earn", "1");
    }
    void SetLine(const std::string& how) {
        using enum Fault;
        // Every word but "down" leaves the device connected: "slow", "silent" and "lossy" are
        // troubles of the server, and "good" takes away both kinds.
        engine::device::SetReachability(how == "down" ? Reachability::None : Reachability::LocalNetwork);
        backend_->SetTrouble(how == "slow"     ? stand_ins::backend::Trouble{.seconds = 4}
                             : how == "silent" ? stand_ins::backend::Trouble{.fault = Silent}
                             : how == "lossy"  ? stand_ins::backend::Trouble{.fault = Cut, .times = 2}
                                               : stand_ins::backend::Trouble{});
    }
    Value Payments() {
        Dictionary payments;
        for (const auto& payment : Store().Payments())
            payments[payment.id] = payment.state != stand_ins::store::PaymentState::Deferred;
        return payments;
    }

    const std::shared_ptr<stand_ins::backend::Backend> backend_ = std::make_shared<stand_ins::backend::Backend>();
    std::optional<FullDisk> full_disk_;
    std::optional<PlayedGame> game_;
    bool is_running_ = false, is_left_ = false;
    Disk backup_;
    std::string user_of_backup_;

    // From here on all belongs to the order at hand and is set anew by Obey.
    engine::DateTime now_;
    Value entry_;
    Dictionary gain_;
    float seconds_of_login_ = 0;
    std::string fault_;
};

} // namespace

// --- the two ends ---

Device::Device() {
    // The pipes must exist before the process starts, since it opens them by their paths.
    for (const char* const pipe : {"orders", "answers"}) EXPECT_EQ(mkfifo((home_.path / pipe).c_str(), 0600), 0);
    // Runs this very program again, with a filter that leaves the one test that calls ObeyOrders.
    // DEVICE tells it where the pipes are.
    process_ = std::make_unique<composition::Process>(
        std::vector<std::string>{"/proc/self/exe", "--gtest_also_run_disabled_tests",
                                 "--gtest_filter=PlayedDevice.DISABLED_ObeysOrders"},
        home_.path, std::vector<std::string>{"DEVICE=" + home_.path.string(), "NUMBER_GROVE_LOG="});
    // Opening a pipe blocks until the other side opens it too. Both sides take "orders" first and
    // "answers" second; in a different order each would wait for the other forever.
    orders_.open(home_.path / "orders");
    answers_.open(home_.path / "answers");
}

Value Device::Obey(const Dictionary& message) {
    // A message must be a single line, as the other side reads by lines, and it must be flushed,
    // or both would wait.
    orders_ << engine::WriteJson(message) << std::endl;
    std::string answer;
    // When the process ends, its end of the pipe closes and reading fails, which gives the null.
    return std::getline(answers_, answer) ? engine::ReadJson(answer) : Value();
}

std::string Device::Log() const { return engine::files::ReadFile(home_.path / "log").value_or(""); }

void ObeyOrders() {
    const std::filesystem::path home = std::getenv("DEVICE");
    // Both streams go to the log, so that the last words of a crash are found there beside the
    // game's own lines.
    EXPECT_TRUE(std::freopen((home / "log").c_str(), "w", stdout) && dup2(fileno(stdout), fileno(stderr)) >= 0);
    std::ifstream orders(home / "orders");
    std::ofstream answers(home / "answers");
    Player player;
    // Ends when the test closes its side of the pipe, and the process with it.
    for (std::string order; std::getline(orders, order);)
        answers << engine::WriteJson(player.Obey(engine::ReadJson(order))) << std::endl;
}

} // namespace app::saving
