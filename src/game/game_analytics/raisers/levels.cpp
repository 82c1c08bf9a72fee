// The raisers for the start and the end of a level.
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "game/game_analytics/raisers/families.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/sudoku/api/statistics.h"

namespace game_analytics::raisers {
namespace {

using economy::boosters::BoosterType;
using engine::Dictionary;
using Statistics = sudoku::level::GameStatisticsDataModel;

std::string LoweredName(engine::NamedEnum auto value) { return engine::Lowered(engine::ToText(value)); }

// Walks the booster types in one fixed order, whatever the caller wants to know of each. The lists
// of names and of counts therefore match by position: "A, B, C" beside "2, 0, 1" means two of A,
// none of B and one of C.
std::string ForEveryBooster(const std::function<std::string(BoosterType)>& text_of) {
    std::vector<std::string> texts;
    for (const BoosterType type : economy::boosters::BoosterUtils::AllBoosterTypes) texts.push_back(text_of(type));
    return engine::Joined(texts, ", ");
}
std::string BoosterNames() {
    return ForEveryBooster([](BoosterType type) { return engine::ToText(type); });
}
std::string Listed(const Statistics::BoosterCounts& counts) {
    // A type without an entry is written as 0. Skipping it would shift the counts after it against
    // the names.
    return ForEveryBooster(
        [&](BoosterType type) { return engine::ToText(counts.contains(type) ? counts.at(type) : 0); });
}

void AddBalances(Dictionary& parameters, const Statistics::Amounts& amounts, const char* ending) {
    // The key is made from the currency: 50 of one with the text "Coins" becomes "coins_balance" =
    // 50. Currencies that are not in `amounts` get no key, so the set of keys can differ between
    // events.
    for (const auto& [currency, amount] : amounts) parameters[LoweredName(currency) + ending] = amount;
}

// The part that the start and the end have in common, so that the two events of one attempt can be
// matched by the same keys.
Dictionary WhichLevel(const Statistics& level) {
    return {{"level_type", LoweredName(level.game_mode_type)},
            {"level_id", level.level_id},
            {"level_number", level.level_number},
            {"attempt_number", level.attempt_number},
            {"level_time", level.total_time},
            {"status", LoweredName(level.game_start_type)},
            {"is_color", level.is_color ? "True" : "False"}};
}

Dictionary StartOf(const Statistics& level) {
    // Begins with the shared part and adds what was in stock when the level started.
    Dictionary parameters = WhichLevel(level);
    parameters["boost_types"] = BoosterNames();
    parameters["boost_balance"] = Listed(level.boosters_on_start);
    AddBalances(parameters, level.user_profile_items_on_start, "_balance");
    return parameters;
}

Dictionary EndOf(const Statistics& level) {
    Dictionary parameters = WhichLevel(level);
    parameters["duration"] = level.played_time;
    parameters["pause_used"] = level.pause_used;
    parameters["step_back"] = level.actions_undo_count;
    parameters["toggle_number"] = level.draft_numbers_set_count;
    parameters["stars"] = level.stars;
    parameters["score"] = level.score;
    parameters["result"] = LoweredName(level.game_result_type);
    parameters["boost_types"] = BoosterNames();
    // The stock at the start is sent again, so the end event shows before and after without its
    // start event.
    parameters["boost_balance"] = Listed(level.boosters_on_start);
    parameters["boost_balance_after"] = Listed(level.boosters_on_end);
    parameters["boost_used"] = Listed(level.boosters_used);
    AddBalances(parameters, level.user_profile_items_on_start, "_balance");
    // The ending has to differ from that of the line above, or these amounts would overwrite those
    // from the start.
    AddBalances(parameters, level.user_profile_items_on_end, "_balance_after");
    return parameters;
}

// Waits for `source` on the bus, takes the statistics out of its "Data" entry and raises the
// raiser's own event with the parameters made from them.
void Translate(EventRaiser& raiser, Trigger source, Dictionary (*parameters_of)(const Statistics&)) {
    raiser.OnBus(source, [&raiser, source, parameters_of](const Dictionary& told) {
        const engine::Value* const data = told.Find("Data");
        // A missing entry and one that does not yield statistics are treated alike: both fall
        // through to the error below, and nothing is raised.
        if (const auto level = data ? data->Object<Statistics>() : nullptr) return raiser.Raise(parameters_of(*level));
        game_foundation::logger::ProjectLogger::LogError(engine::ToText(source) + " is dropped: it has no \"Data\"");
    });
}

// The source is the internal event, while the raiser reports under the name it is registered with.
// It therefore does not answer its own event.
void LevelStartedEventRaiser(EventRaiser& raiser) { Translate(raiser, Trigger::LevelStartedInternal, StartOf); }
void LevelEndedEventRaiser(EventRaiser& raiser) { Translate(raiser, Trigger::LevelEndedInternal, EndOf); }

} // namespace

void AddLevelRaisers(engine::Container& services) {
    AddRaiser(services, Trigger::LevelStarted, LevelStartedEventRaiser);
    AddRaiser(services, Trigger::LevelEnded, LevelEndedEventRaiser);
}

} // namespace game_analytics::raisers
