// Who is who. A device has a player of its own until it signs in with an account that is another player's already. An
// account that is nobody's yet goes to the player of the device, unless he has another of that network: then somebody
// new has logged in after him. Ids come from those of devices and accounts, so they are the same in every run.
//
// Tables: "devices" (the player of each), "accounts" (the same), "users" (their accounts by network), "sessions".
#include "engine/data/json.h"
#include "stand_ins/backend/requests/requests.h"

namespace stand_ins::backend {
namespace {

constexpr const char* networks[]{"facebook", "apple", "google", "email"};

struct Account {
    std::string network, id;
};

std::string DeviceIdOf(const Call& call) {
    const Value device = call.Get("device");
    return TextIn(device.IsText() ? engine::TryReadJson(device.As<std::string>()).value_or(Value()) : device, "uid");
}

bool IsLinked(const Value& user, std::string_view network) {
    return user.IsDictionary() && user.As<Dictionary>().Has(network);
}

std::string OwnerOf(const Account& account, const std::string& user_of_device, State& state) {
    const std::string name = account.network + ":" + Fingerprint(account.id);
    // The player keeps the account's id, too: with a damaged table of accounts he must not become somebody new.
    const std::string id = account.network == "email" ? account.id : Fingerprint(account.id);
    const Value id_of_player = state.Find("users", user_of_device).Member(account.network);
    // What Google gives is new at every sign-in, and tells nobody apart.
    const bool is_device_taken = account.network != "google" && !id_of_player.IsNull() && id_of_player != Value(id);
    Value& owner = state.Change("accounts")[name];
    if (!owner.IsText()) owner = is_device_taken ? "user-" + Fingerprint(name) : user_of_device;
    const std::string user_uid = owner.As<std::string>();
    DictionaryIn(state.Change("users"), user_uid)[account.network] = id;
    return user_uid;
}

// It takes the place of the device's last one.
std::string OpenSession(const std::string& device_uid, const std::string& user_uid, State& state) {
    Dictionary& device = DictionaryIn(state.Change("devices"), device_uid);
    const std::string last_sid = TextIn(device, "sid");
    const std::string sid = Fingerprint("session of " + device_uid + " after " + last_sid);
    device = {{"user_uid", user_uid}, {"sid", sid}};
    Dictionary& sessions = state.Change("sessions");
    sessions.Remove(last_sid);
    sessions[sid] = Dictionary{{"user_uid", user_uid}, {"device_uid", device_uid}};
    return sid;
}

Dictionary SignIn(const Call& call, State& state, const std::optional<Account>& account) {
    const std::string device_id = DeviceIdOf(call);
    if (device_id.empty()) return Refusal(400, "the device has no id");
    if (account && account->id.empty()) return Refusal(400, "the account has no id");

    const std::string device_uid = "device-" + Fingerprint(device_id);
    std::string user_uid = TextIn(state.Find("devices", device_uid), "user_uid");
    if (user_uid.empty()) user_uid = "user-" + Fingerprint(device_uid);
    if (account) user_uid = OwnerOf(*account, user_uid, state);

    const Value user = state.Find("users", user_uid);
    Dictionary linked;
    for (const char* const network : networks) linked[network] = IsLinked(user, network);
    return {{"sid", OpenSession(device_uid, user_uid, state)},
            {"device_uid", device_uid},
            {"user_uid", user_uid},
            {"email", TextIn(user, "email")},
            {"user", ""},
            {"profile_uid", "profile-" + Fingerprint(user_uid)},
            {"profile_game_data_hash", ""},
            {"recommended_version", ""},
            {"networks", linked}};
}

Dictionary SignInByEmail(const Call& call, State& state) {
    const Value login = state.Find("logins", call.Text("email"));
    if (login.IsNull()) return Refusal(404, "there is no such account");
    if (TextIn(login, "password") != Fingerprint(call.Text("password"))) return Refusal(13, "wrong password");
    return SignIn(call, state, Account{"email", call.Text("email")});
}

Dictionary LinkingInfo(const Call& call, State& state) {
    const Value user = state.Find("users", call.user_uid);
    for (const char* const network : networks)
        if (IsLinked(user, network)) return {{"linked", true}, {"link_type", network}};
    return {{"linked", false}, {"link_type", ""}};
}

} // namespace

void AddSignIn(Backend& backend) {
    backend.Add("in.anonymous_authorization", Session::NotNeeded,
                [](const Call& call, State& state) { return SignIn(call, state, std::nullopt); });
    const auto add_network = [&](const char* name, const char* network, const char* parameter) {
        backend.Add(name, Session::NotNeeded, [=](const Call& call, State& state) {
            return SignIn(call, state, Account{network, call.Text(parameter)});
        });
    };
    add_network("in.facebook_authorization", "facebook", "token");
    add_network("in.apple_authorization", "apple", "apple_uid");
    add_network("in.google_authorization", "google", "id_token");
    add_network("in.google_play_games_services_authorization", "google", "auth_code");
    backend.Add("in.email_authorization", Session::NotNeeded, SignInByEmail);
    backend.Add("in.get_linking_info", Session::Needed, LinkingInfo);
}

} // namespace stand_ins::backend
