// The players' saved games. The table "profiles" has, for each player who has ever written, the "document" and the
// "token" of the device that wrote last.
#include "engine/base/text.h"
#include "stand_ins/backend/requests/requests.h"

namespace stand_ins::backend {
namespace {

// Results of single operations, given as the "rc" of each; a refusal of the whole call goes
// through Refusal instead.
constexpr int done = 0, bad_operation = 400, no_such_value = 404;

// Null when there is none. An empty key is the dictionary itself.
Value At(Value value, std::string_view key) {
    if (key.empty()) return value;
    // For "a.b" it looks up "a" and then "b" inside it. Once a step is missing or is no
    // dictionary, the value is null and stays null for the remaining steps.
    for (const std::string_view name : engine::Split(key, '.')) {
        const Value* const member = value.IsDictionary() ? value.As<Dictionary>().Find(name) : nullptr;
        // The new value is made before the old one is let go, which matters because `member`
        // points into the old one.
        value = member ? Value(*member) : Value();
    }
    return value;
}

std::string TokenOf(const State& state, const std::string& user_uid) {
    const std::string token = TextIn(state.Find("profiles", user_uid), "token");
    return token.empty() ? "default" : token;
}

Value DocumentOf(const State& state, const std::string& user_uid) {
    const Value document = At(state.Find("profiles", user_uid), "document");
    // A player without a saved game gets an empty dictionary, so readers need not deal with null.
    return document.IsDictionary() ? document : Dictionary();
}

int Write(Dictionary& document, std::string_view op, std::string_view key, const Value& value) {
    if (key.empty()) return bad_operation;
    const std::size_t dot = key.rfind('.');
    // Without a dot, npos + 1 wraps around to 0 and the name is the whole key. For "a.b.c" the
    // name is "c" and the loop below walks "a" and "b".
    const std::string_view name = key.substr(dot + 1);
    const bool removes = op == "$unset" || op == "$reset";
    // Unknown operations are turned away before the walk, which would otherwise create
    // dictionaries on the way for nothing.
    if (!removes && op != "$set" && op != "$push" && op != "$remove") return bad_operation;

    Dictionary* parent = &document;
    if (dot != key.npos) {
        for (const std::string_view step : engine::Split(key.substr(0, dot), '.')) {
            const Value* const member = parent->Find(step);
            // What lies under a missing step is absent already, so the removal counts as done.
            // Going on would create the missing dictionaries.
            if (removes && !(member && member->IsDictionary())) return done;
            parent = &DictionaryIn(*parent, step);
        }
    }
    if (removes) {
        parent->Remove(name);
    } else if (op == "$set") {
        (*parent)[name] = value;
    } else {
        Value& list = (*parent)[name];
        // Anything that is not a list, a missing value included, becomes an empty one. So
        // "$remove" on an unknown key leaves an empty list there.
        if (!list.IsList()) list = List();
        if (op == "$push") list.Items().push_back(value);
        // Takes out every equal item, not just the first; "$push" above does not look for
        // duplicates.
        if (op == "$remove") std::erase(list.Items(), value);
    }
    return done;
}

Dictionary CarryOut(const Value& operation, const Call& call, State& state) {
    const std::string op = TextIn(operation, "op"), key = TextIn(operation, "key");
    if (op == "$get") {
        // Reading returns before the lines below, so it neither creates a profile nor changes the
        // token.
        const Value value = At(DocumentOf(state, call.user_uid), key);
        return {{"key", key}, {"value", value}, {"rc", value.IsNull() ? no_such_value : done}};
    }
    Dictionary& profile = DictionaryIn(state.Change("profiles"), call.user_uid);
    profile["token"] = call.Text("profile_game_data_hash");
    return {{"key", key}, {"rc", Write(DictionaryIn(profile, "document"), op, key, At(operation, "val"))}};
}

Dictionary ProfileGameData(const Call& call, State& state) {
    const Value operations = call.Get("operations");
    if (!operations.IsList()) return Refusal(400, "there are no operations");
    List results;
    // Runs in the order given, so a "$get" sees the writes before it. A failed operation shows in
    // its own "rc" and neither stops the rest nor undoes the earlier ones.
    for (const Value& operation : operations.As<List>()) results.push_back(CarryOut(operation, call, state));
    // The token is read after the loop, so a device that has just written gets its own back.
    return {{"profile_game_data_hash", TokenOf(state, call.user_uid)}, {"operations_result", results}};
}

Dictionary UserInfo(const Call& call, State& state) {
    return {{"user_uid", call.user_uid},
            {"device_uid", call.device_uid},
            {"profile_server_changed", false},
            {"profile_game_data_hash", TokenOf(state, call.user_uid)}};
}

// The handler keeps `parameter` as a bare pointer, so it must outlive the backend's use of it; the
// string literals in AddProfiles do.
Backend::Handler ProfileOfAccount(std::string network, const char* parameter) {
    return [=](const Call& call, State& state) {
        // Must build the name exactly as OwnerOf in `sign_in.cpp` does, since that function fills
        // the table "accounts".
        const Value owner = state.Find("accounts", network + ":" + Fingerprint(call.Text(parameter)));
        if (!owner.IsText()) return Refusal(404, "there is no such account");
        return Dictionary{{"profile", DocumentOf(state, owner.As<std::string>())}};
    };
}

} // namespace

void AddProfiles(Backend& backend) {
    backend.Add("in.profile_game_data", Session::Needed, ProfileGameData);
    backend.Add("in.get_user_info", Session::Needed, UserInfo);
    backend.Add("in.get_facebook_profile", Session::NotNeeded, ProfileOfAccount("facebook", "token"));
    backend.Add("in.get_apple_profile", Session::NotNeeded, ProfileOfAccount("apple", "apple_uid"));
}

} // namespace stand_ins::backend
