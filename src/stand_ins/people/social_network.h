// A social network with one account and six friends. They answer at once, and the game finds their answers at its next
// login: a friend gives once a day when asked, and accepts one invitation.
//
//     network.behaviour.dialogs = Dialogs::Confirm;
//     network.SetRequests({{.id = "1", .from = "mara", .data = "Gift"}});
#pragma once

#include "engine/base/enumeration.h"
#include "engine/outside/facebook.h"
#include "stand_ins/common/own_files.h"
#include "stand_ins/panel/panel.h"

namespace stand_ins::people {

// How the network's dialogs are answered. `Ask` shows them to the player; the others answer without a dialog. `Confirm`
// picks every friend.
NAMED_ENUM(Dialogs, int, Ask, Confirm, Cancel, Fail)

class SocialNetwork final : public engine::outside::IFacebookSdk {
public:
    struct Behaviour {
        Dialogs dialogs = Dialogs::Ask;
        // How long answers take: the library's start, a deletion, and all others.
        float seconds_of_init = 0, seconds_of_deletion = 0, seconds = 0;
        bool init_fails = false, refresh_fails = false, deletion_fails = false;
        // Without a cached profile the login asks the Graph API who the player is.
        bool has_profile = true;
        // When it is not empty, it replaces every JSON answer of the Graph API.
        std::string graph_answer;

        static void Describe(auto& type) {
            type.Field("dialogs", &Behaviour::dialogs);
            type.Field("seconds_of_init", &Behaviour::seconds_of_init);
            type.Field("seconds_of_deletion", &Behaviour::seconds_of_deletion);
            type.Field("seconds", &Behaviour::seconds);
            type.Field("init_fails", &Behaviour::init_fails);
            type.Field("refresh_fails", &Behaviour::refresh_fails);
            type.Field("deletion_fails", &Behaviour::deletion_fails);
            type.Field("has_profile", &Behaviour::has_profile);
            type.Field("graph_answer", &Behaviour::graph_answer);
        }
    };
    Behaviour behaviour = ReadBehaviour<Behaviour>("SocialNetwork");

    SocialNetwork(panel::Panel& panel, engine::assets::Assets& assets) : panel_(panel), assets_(assets) {}

    // --- for tests ---
    // A friend's request that waits for the player. The sender may be empty or unknown, and has no picture then.
    struct Waiting {
        std::string id, from, data;

        static void Describe(auto& type) {
            type.Field("id", &Waiting::id);
            type.Field("from", &Waiting::from);
            type.Field("data", &Waiting::data);
        }
    };
    const std::vector<Waiting>& Requests() const { return kept_->requests; }
    void SetRequests(std::vector<Waiting> requests);
    // The requests that the player has sent in this run, with the friends whom he has picked.
    std::vector<Request> sent;
    // The login's token. It is the same on every device, because the backend recognises the account by it.
    static std::string Token();

    // --- the port ---
    engine::Task<> Init() override;
    bool IsInitialized() const override { return is_initialized_; }
    void ActivateApp() override {}

    bool IsLoggedIn() const override { return kept_->is_logged_in; }
    std::optional<AccessToken> CurrentAccessToken() const override;
    Login LogInWithReadPermissions(std::vector<std::string> permissions) override;
    Login LoginWithTrackingPreference(std::vector<std::string> permissions) override {
        return LogInWithReadPermissions(std::move(permissions));
    }
    bool IsLoginDialogInGame() const override { return login_dialogs_ > 0; }
    Login RefreshCurrentAccessToken() override;
    void LogOut() override { SetLoggedIn(false); }
    std::optional<Profile> CurrentProfile() const override;

    engine::Task<GraphResult> API(std::string path, Method method) override;
    engine::Task<std::string> AppRequest(Request request) override;

private:
    struct Account {
        bool is_logged_in = false;
        std::vector<Waiting> requests{
            {"welcome-ask", "teo", "Ask"}, {"welcome-gift", "mara", "Gift"}, {"welcome-thanks", "june", "InviteGift"}};
        // For each friend and kind of request, the id of the last answer.
        std::vector<std::string> answered;

        static void Describe(auto& type) {
            type.Field("is_logged_in", &Account::is_logged_in);
            type.Field("requests", &Account::requests);
            type.Field("answered", &Account::answered);
        }
    };

    void SetLoggedIn(bool is_logged_in);
    // The error of every call while the device has no network; else empty.
    std::string Trouble() const;
    // Shows a dialog, or answers it as `behaviour.dialogs` says.
    engine::Task<panel::Answer> Ask(panel::Page page);
    GraphResult Get(std::string_view path) const;
    GraphResult Delete(const std::string& id);
    void LetFriendAnswer(const std::string& friend_id, std::string_view data);

    panel::Panel& panel_;
    engine::assets::Assets& assets_;
    Kept<Account> kept_{"SocialNetwork"};
    bool is_initialized_ = false;
    int login_dialogs_ = 0;
};

} // namespace stand_ins::people
