// Tasks between the maker's games. Every player has two: one to do in another game, and one that another game has set
// in this one.
#include "engine/base/time.h"
#include "engine/data/json.h"
#include "stand_ins/backend/requests/requests.h"
#include "stand_ins/store/other_games.h"

namespace stand_ins::backend {
namespace {

using store::other_games;

constexpr std::string_view promo_table = "promo_actions", outgoing_id = "fly_five_kites",
                           incoming_id = "win_ten_levels";
constexpr int seconds_to_start = 86400, seconds_to_finish = 7 * 86400;

// What was reported of the action; null for what was not.
Value Reported(const Call& call, const State& state, std::string_view id, std::string_view what) {
    // The key joins player and action with a slash, the same way as in Remember; the two must
    // change together.
    const Value record = state.Find(promo_table, call.user_uid + "/" + std::string(id));
    const Value* const value = record.IsDictionary() ? record.As<Dictionary>().Find(what) : nullptr;
    return value ? *value : Value();
}

// 0 would say that the time has not begun, so the last second stays.
int SecondsLeft(const Value& since, int seconds) {
    // Nothing has started this clock yet, which is the one case that yields 0.
    if (since.IsNull()) return 0;
    // With a start at 1000, a limit of 86400 and the clock at 1600, 85800 seconds are left. Past
    // the limit the difference is negative and becomes 1; if the clock was set back, the result
    // stays at the full limit.
    const double left = since.ToDouble() + seconds - engine::Clock::UtcNow().UnixSeconds();
    return int(std::clamp<double>(std::round(left), 1, seconds));
}

// The part that both kinds of action share. The limits go out as text here, whereas
// OutgoingActions adds the remaining times as numbers.
Dictionary ActionWith(const Call& call, const OtherGame& game, std::string_view id) {
    return {{"action_id", id},
            {"partner_app", game.id},
            {"partner_bundle_id", game.BundleId()},
            {"app_path", StoreAddress(call, game)},
            {"app_icon", BannerAddress(call, game)},
            {"priority", 1},
            {"begin_timer", std::to_string(seconds_to_start)},
            {"complete_timer", std::to_string(seconds_to_finish)}};
}

List OutgoingActions(const Call& call, const State& state) {
    // One report of completion ends the action for good: nothing in these requests removes the
    // stamp, so the list stays empty from then on.
    if (!Reported(call, state, outgoing_id, "completed").IsNull()) return {};
    const OtherGame& game = other_games.front();
    const Dictionary labels{{"hello", "The wind is up!"},
                            {"hello_button", "Tell me more"},
                            {"task", "Fly five kites."},
                            {"task_button", "Play"},
                            {"complete_button", "Collect"}};
    Dictionary action = ActionWith(call, game, outgoing_id);
    action["complete_condition"] = "kites >= 5";
    // The congratulation is JSON packed into a string, so a client has to parse it a second time
    // after reading the answer.
    action["congratulation"] =
        engine::WriteJson(Dictionary{{"picture", BannerAddress(call, game)},
                                     {"text", Dictionary{{"EN", labels}}},
                                     {"rewards", List{Dictionary{{"name", "coins"}, {"value", 100}}}}});
    const Value begun = Reported(call, state, outgoing_id, "begun");
    action["progress"] = Reported(call, state, outgoing_id, "progress").ToInt64();
    // Before a view both times are 0. After it, "time_to_start" counts down from a day. Once the
    // action has begun, that returns to 0 and "time_to_finish" counts down from seven days.
    action["time_to_start"] =
        begun.IsNull() ? SecondsLeft(Reported(call, state, outgoing_id, "viewed"), seconds_to_start) : 0;
    action["time_to_finish"] = SecondsLeft(begun, seconds_to_finish);
    return {action};
}

List IncomingActions(const Call& call, const State& state) {
    const Value progress = Reported(call, state, incoming_id, "progress");
    Dictionary action = ActionWith(call, other_games.back(), incoming_id);
    action["complete_condition"] = "levels >= 10";
    // Keeps "never reported" apart from a reported progress of 0: the first goes out as -1.
    action["progress"] = progress.IsNull() ? -1 : progress.ToInt64();
    return {action};
}

Dictionary Remember(const Call& call, State& state, std::string_view what, Value value) {
    const std::string id = call.Text("action_id");
    // Checked before the state is touched, so the table gets records for these two ids only.
    if (id != outgoing_id && id != incoming_id) return Refusal(404, "unknown action");
    // A later report replaces the earlier one under the same name, so a second view starts the day
    // anew.
    DictionaryIn(state.Change(promo_table), call.user_uid + "/" + id)[what] = std::move(value);
    return {};
}

// Captures a view, not a copy, so the text must live as long as the handler, as the literals below
// do. The time is read when a call comes in, not when the handler is made.
Backend::Handler RememberingTheTimeAs(std::string_view what) {
    return [what](const Call& call, State& state) {
        return Remember(call, state, what, engine::Clock::UtcNow().UnixSeconds());
    };
}

} // namespace

void AddPromoActions(Backend& backend) {
    backend.Add("in.get_actions", Session::Needed, [](const Call& call, State& state) {
        return Dictionary{{"extended_actions", OutgoingActions(call, state)},
                          {"partner_actions", IncomingActions(call, state)}};
    });
    // The same settings for every player, so no handler is needed.
    backend.Add("in.get_crosspromo_settings", Session::Needed,
                Dictionary{{"version", "1"}, {"action_counts", 1}, {"condition_start", Dictionary{{"level", 20}}}});
    backend.Add("in.action_view", Session::Needed, RememberingTheTimeAs("viewed"));
    backend.Add("in.action_begin", Session::Needed, RememberingTheTimeAs("begun"));
    backend.Add("in.action_complete", Session::Needed, RememberingTheTimeAs("completed"));
    backend.Add("in.action_progress", Session::Needed, [](const Call& call, State& state) {
        // The caller sends the total so far: it is stored as it comes and not added to the last
        // one.
        return Remember(call, state, "progress", call.Get("progress").ToInt64());
    });
}

} // namespace stand_ins::backend
