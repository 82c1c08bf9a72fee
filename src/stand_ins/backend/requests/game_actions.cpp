// Counters that the maker's games share, and the magic bonus: finishing a full counter credits one, and finishing
// "magic_bonus_used" spends one. Any id names a counter.
#include "engine/base/numbers.h"
#include "engine/base/time.h"
#include "stand_ins/backend/requests/requests.h"

namespace stand_ins::backend {
namespace {

constexpr std::string_view counters_table = "game_actions", bonus_table = "magic_bonus";
constexpr int full_counter = 100;

std::int64_t StampOfNow() { return std::int64_t(engine::Clock::UtcNow().UnixSeconds()); }
// Gives a reference into the state: what callers write through it lands in the table itself.
Dictionary& CountersOf(const Call& call, State& state) {
    return DictionaryIn(state.Change(counters_table), call.user_uid);
}
// Equal stamps mean finished: with both at 500 the counter is at rest, with a start of 501 and a
// finish of 500 it runs.
bool IsRunning(Dictionary& counter) { return counter["last_finished"].ToInt64() < counter["last_started"].ToInt64(); }

// Null unless it runs.
Dictionary* RunningCounter(const Call& call, State& state) {
    // An id that was never started and an entry that is no dictionary both end as null, like a
    // finished counter. Otherwise the pointer leads into the state, so ShiftCounter and
    // FinishCounter change the stored counter through it.
    Value* const counter = CountersOf(call, state).Find(call.Text("game_action_uid"));
    return counter && counter->IsDictionary() && IsRunning(counter->Entries()) ? &counter->Entries() : nullptr;
}

Dictionary ListCounters(const Call& call, State& state) {
    List counters;
    if (const Value known = state.Find(counters_table, call.user_uid); known.IsDictionary())
        for (const auto& [id, counter] : known.As<Dictionary>()) counters.push_back(counter);
    return {{"user_game_actions", counters}};
}

Dictionary StartCounter(const Call& call, State& state) {
    const std::string id = call.Text("game_action_uid");
    if (id.empty()) return Refusal(404, "unknown action");
    // A second start must not reach the assignment below, which would set the progress of a
    // running counter back to 0.
    if (RunningCounter(call, state)) return {};
    Dictionary& counter = DictionaryIn(CountersOf(call, state), id);
    // Read before the whole counter is replaced, because the new start depends on it: if the last
    // finish is 500 and the clock still says 500, the start becomes 501.
    const std::int64_t finished = counter["last_finished"].ToInt64();
    // Later than the finish even within the same second, or it would not count as running.
    counter = {{"game_action_uid", id},
               {"progress", 0},
               {"last_finished", finished},
               {"last_started", std::max(StampOfNow(), finished + 1)},
               {"timer", 0},
               {"activations_left", 1}};
    return {};
}

Dictionary ShiftCounter(const Call& call, State& state) {
    Dictionary* const counter = RunningCounter(call, state);
    if (!counter) return Refusal(409, "the action does not run");
    Value& progress = (*counter)["progress"];
    // The shift is squeezed into an int first, and the sum then stops at the ends of that range,
    // so a huge "shift_progress" cannot wrap around. Nothing stops the progress at full_counter:
    // 90 shifted by 30 is kept as 120.
    progress =
        engine::SaturatedSum(int(progress.ToInt64()), engine::Saturated<int>(call.Get("shift_progress").ToInt64()));
    return {{"progress", progress}};
}

Dictionary ChangeBonus(const Call& call, State& state, int by) {
    Dictionary& bonus = DictionaryIn(state.Change(bonus_table), call.user_uid);
    const std::int64_t balance = bonus["balance"].ToInt64() + by;
    // Tested before anything is written to the balance: at 0, a change of -1 gives -1 and is
    // refused, and the stored balance stays as it was.
    if (balance < 0) return Refusal(400, "there is no bonus to spend");
    bonus["balance"] = balance;
    // The log holds just the latest gain and the latest spending, each replacing the one before.
    // The value is 1 for both; the key tells the direction.
    DictionaryIn(bonus, "log")[by > 0 ? "last_incr" : "last_decr"] =
        Dictionary{{"value", 1}, {"project_uid", "number_grove"}, {"timestamp", StampOfNow()}};
    return {};
}

Dictionary FinishCounter(const Call& call, State& state) {
    // This has to come before the search for a running counter, since spending needs no start: the
    // id alone is enough.
    if (call.Text("game_action_uid") == "magic_bonus_used") return ChangeBonus(call, state, -1);
    Dictionary* const counter = RunningCounter(call, state);
    // The answer to an earlier finish may have been lost.
    if (!counter) return {};
    (*counter)["last_finished"] = std::max(StampOfNow(), (*counter)["last_started"].ToInt64());
    // By now the counter is marked as finished, with a stamp no earlier than its start, so a
    // repeated call finds nothing running and credits nothing more. A progress of 99 earns no
    // bonus, while 100 and 250 earn one each.
    return (*counter)["progress"].ToInt64() >= full_counter ? ChangeBonus(call, state, +1) : Dictionary();
}

Dictionary BalanceOfBonus(const Call& call, State& state) {
    const Value known = state.Find(bonus_table, call.user_uid);
    // Works on a dictionary of its own, so the entries that the lookups below may add do not get
    // into the state.
    Dictionary bonus = known.IsDictionary() ? known.As<Dictionary>() : Dictionary();
    const std::int64_t balance = bonus["balance"].ToInt64();
    return {{"balance", Dictionary{{"magic_bonus", balance}}},
            {"balance_log", Dictionary{{"magic_bonus", DictionaryIn(bonus, "log")}}}};
}

} // namespace

void AddGameActions(Backend& backend) {
    backend.Add("in.get_user_game_actions_info", Session::Needed, ListCounters);
    backend.Add("in.start_game_action", Session::Needed, StartCounter);
    backend.Add("in.set_game_action_progress", Session::Needed, ShiftCounter);
    backend.Add("in.finish_game_action", Session::Needed, FinishCounter);
    backend.Add("in.get_user_reward_balance", Session::Needed, BalanceOfBonus);
}

} // namespace stand_ins::backend
