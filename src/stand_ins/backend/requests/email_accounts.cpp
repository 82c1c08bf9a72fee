// Accounts with an address and a password. No mail leaves: an account counts as confirmed at once, and the code for a
// new password stands in the table "logins", where a tester can read it.
#include "stand_ins/backend/requests/requests.h"

namespace stand_ins::backend {
namespace {

Dictionary Done() { return {{"message", "ok"}}; }
Dictionary NoSuchAccount() { return Refusal(404, "there is no such account"); }

// Assigns a fresh entry instead of editing the old one, so a "code" left by ResetPassword vanishes
// together with the password it was to replace.
Dictionary SetPassword(State& state, const std::string& email, const std::string& password) {
    state.Change("logins")[email] = Dictionary{{"password", Fingerprint(password)}};
    return Done();
}

Dictionary Register(const Call& call, State& state) {
    const std::string email = call.Text("email");
    if (email.find('@') == email.npos) return Refusal(8, "that is no address");
    // SetPassword overwrites whatever stands under the address, so an existing account has to be
    // turned away here.
    if (!state.Find("logins", email).IsNull()) return Refusal(9, "the address has an account");
    return SetPassword(state, email, call.Text("password"));
}

Dictionary ResendLink(const Call& call, State& state) {
    return state.Find("logins", call.Text("email")).IsNull() ? NoSuchAccount() : Done();
}

Dictionary ResetPassword(const Call& call, State& state) {
    const std::string email = call.Text("email");
    const Value login = state.Find("logins", email);
    if (login.IsNull()) return NoSuchAccount();
    // The code is the first six characters of the fingerprint of the stored fingerprint, so asking
    // twice gives the same code until the password changes. It is put beside the password, which
    // stays valid until ConfirmReset succeeds.
    DictionaryIn(state.Change("logins"), email)["code"] = Fingerprint(TextIn(login, "password")).substr(0, 6);
    return Done();
}

Dictionary ConfirmReset(const Call& call, State& state) {
    const std::string code = TextIn(state.Find("logins", call.Text("email")), "code");
    // An account with no reset under way has an empty code. Without the first test, a call that
    // gives no code would match it.
    if (code.empty() || code != call.Text("code")) return Refusal(14, "wrong code");
    return SetPassword(state, call.Text("email"), call.Text("password"));
}

Dictionary ChangePassword(const Call& call, State& state) {
    // The address comes from the player of the session, not from the call, which is why this
    // request alone is added with Session::Needed.
    const std::string email = TextIn(state.Find("users", call.user_uid), "email");
    if (TextIn(state.Find("logins", email), "password") != Fingerprint(call.Text("old_password")))
        return Refusal(13, "wrong password");
    return SetPassword(state, email, call.Text("new_password"));
}

} // namespace

void AddEmailAccounts(Backend& backend) {
    backend.Add("in.email_registration", Session::NotNeeded, Register);
    backend.Add("in.resend_confirmation_link", Session::NotNeeded, ResendLink);
    // The answer never varies, so a plain dictionary stands in place of a handler.
    backend.Add("in.get_password_restrictions", Session::NotNeeded,
                Dictionary{{"message", "ok"}, {"restrictions", List()}});
    backend.Add("in.reset_password", Session::NotNeeded, ResetPassword);
    backend.Add("in.confirm_password_reset", Session::NotNeeded, ConfirmReset);
    backend.Add("in.change_password", Session::Needed, ChangePassword);
}

} // namespace stand_ins::backend
