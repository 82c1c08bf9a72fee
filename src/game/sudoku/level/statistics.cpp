/*
 * Gathers the statistics of one play of a level and turns them into a text record and back. Start,
 * Continue and Restart prepare the record in data_, and event handlers then count undone actions,
 * draft numbers and used boosters in it. Values that can be read from the level, such as the
 * played time, are refreshed when GetGameStatistics is called. Begin, Listen and Complete need the
 * level, so they must not run after Clear, which lets go of it. Serialize and DeSerialize agree on
 * the parts by position alone.
 */
#include "game/sudoku/level/statistics.h"

#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/sudoku/board/board.h"
#include "game/sudoku/memento/memento_text.h"

namespace sudoku::level {

using economy::boosters::BoosterUtils;
using game_foundation::user_data::UserProfileUtils;

// Brings the live values up to date in the shared record itself, so whoever holds an earlier
// result sees them change too. After Clear there is no level to ask, and the record is returned as
// it is.
std::shared_ptr<GameStatisticsDataModel> GameStatisticsController::GetGameStatistics() {
    if (!level_) return data_;
    data_->is_color = level_->ColoredCells().Value();
    // The timer tells the time that is left, so the played time is the difference: with a max_time
    // of 300 and 120 seconds left, it is 180.
    data_->played_time = level_->SudokuGameLevelView().GameLevelData().max_time -
                         engine::Saturated<int>(level_->TimerController().TimeToPlay().TotalSeconds());
    data_->boosters_on_end = CountBoosters();
    data_->user_profile_items_on_end = CountCurrencies();
    return data_;
}

void GameStatisticsController::Start() {
    Begin(GameStartType::New);
    Listen();
}

void GameStatisticsController::Continue() {
    // A record restored by DeSerialize has a level id and keeps its counters and starting amounts.
    // Without an id, Begin makes a new record, in which the present amounts count as the starting
    // ones.
    if (data_->level_id.empty()) Begin(GameStartType::Continue); // the saved level had no statistics
    data_->game_start_type = GameStartType::Continue;
    // The restored record may carry the result with which the earlier session ended, while the
    // level is being played again.
    data_->game_result_type = GameResultType::None;
    Listen();
}

void GameStatisticsController::Complete() {
    data_->game_result_type = GameResultType::Completed;
    // The play counts as completed even when the level offers no result; stars and score then keep
    // their former values.
    if (!level_->Result()) return;
    data_->stars = level_->Result()->stars_count;
    data_->score = level_->Result()->score;
}

void GameStatisticsController::Clear() {
    // The handlers are ended first, since they write to data_, which is replaced next. A record
    // handed out earlier stays intact with its holder.
    events_.EndAll();
    data_ = std::make_shared<GameStatisticsDataModel>();
    level_ = nullptr;
    flow_ = nullptr;
}

// Makes a new record instead of resetting the old one, so a holder of the previous play's
// statistics keeps them unchanged. It doesn't subscribe to anything: after Restart, the handlers
// from Start or Continue go on and reach the new record through data_.
void GameStatisticsController::Begin(GameStartType start_type) {
    data_ = std::make_shared<GameStatisticsDataModel>();
    data_->level_id = flow_->LevelId();
    // Indexes start at zero, numbers at one: the level at index 0 is number 1.
    data_->level_number = flow_->LevelIndex() + 1;
    data_->game_mode_type = flow_->GameModeType();
    data_->attempt_number = flow_->AttemptNumber();
    data_->game_start_type = start_type;
    data_->total_time = level_->SudokuGameLevelView().GameLevelData().max_time;
    // The amounts at the end start out equal to those at the start, so the record is consistent
    // before the first refresh.
    data_->boosters_on_start = data_->boosters_on_end = CountBoosters();
    for (const auto type : BoosterUtils::AllBoosterTypes) data_->boosters_used[type] = 0;
    data_->user_profile_items_on_start = data_->user_profile_items_on_end = CountCurrencies();
}

void GameStatisticsController::Listen() {
    // Ends earlier subscriptions, or a second call would make each event count twice.
    events_.EndAll();
    events_ += level_->GridChanged.Subscribe([this](const GridChangedEventArgs& change) {
        if (change.event_type == GridChangedEventType::PreviousActionUndo) ++data_->actions_undo_count;
        // The type is tested first, so cell_view is read only for events that set a cell.
        if (change.event_type == GridChangedEventType::CellSet && change.cell_view->IsDraft())
            ++data_->draft_numbers_set_count;
    });
    events_ += boosters_.BoosterCountChanged.Subscribe([this](const economy::boosters::BoosterCountChangedArgs& count) {
        // A drop counts as one use whatever its size: from 5 to 3 adds one. A rise, such as a
        // purchase, adds nothing.
        if (count.new_value < count.old_value) ++data_->boosters_used[count.booster_type];
    });
}

GameStatisticsDataModel::BoosterCounts GameStatisticsController::CountBoosters() const {
    GameStatisticsDataModel::BoosterCounts counts;
    for (const auto type : BoosterUtils::AllBoosterTypes) counts[type] = boosters_.GetAmount(type);
    return counts;
}

GameStatisticsDataModel::Amounts GameStatisticsController::CountCurrencies() const {
    GameStatisticsDataModel::Amounts amounts;
    // Amounts are kept by type, so of two items with the same type the later one would win.
    for (const auto* const item : currencies_.GetAllItems()) amounts[item->ProfileItemType()] = item->Value();
    return amounts;
}

// --- its record ---

template <class Counts, class Types>
static std::string Write(const Counts& counts, const Types& types) {
    // Writes one number for each type, in the order of the list and without the type's name. A
    // type that has no entry is written as 0: with three types and a count of 2 for the second,
    // the numbers are 0, 2, 0.
    std::vector<int> numbers;
    for (const auto type : types) {
        const auto found = counts.find(type);
        numbers.push_back(found == counts.end() ? 0 : found->second);
    }
    return "[" + memento::FastJoin(numbers) + "]";
}

// The counterpart of Write: the position in the list decides which type a number belongs to.
// Reordering the types would therefore give saved numbers to the wrong ones.
template <class Counts, class Types>
static void Read(std::string_view list, const Types& types, Counts& counts) {
    const auto numbers = memento::GetInnerStringParts(list);
    // Checked before anything is stored. A list saved with another number of types is refused, and
    // with it the whole record.
    if (numbers.size() != types.size()) throw engine::FormatError("\"" + std::string(list) + "\" lacks counts");
    for (std::size_t i = 0; i < types.size(); ++i) counts[types[i]] = memento::ReadInteger(numbers[i]);
}

// Enumerations are saved by name, so their values may be reordered, but a renamed one makes older
// records unreadable.
template <engine::NamedEnum T>
static T ReadName(std::string_view name) {
    if (const auto value = engine::ParseEnum<T>(name)) return *value;
    throw engine::FormatError("\"" + std::string(name) + "\" is no " + engine::EnumerationOf<T>().Name());
}

// Writes data_ as it stands. The played time and the amounts at the end are as fresh as the last
// call of GetGameStatistics. The order of the 19 parts must match the indexes in DeSerialize.
std::string GameStatisticsController::Serialize() const {
    using engine::ToText;
    const GameStatisticsDataModel& data = *data_;
    const auto flag = [](bool is_set) { return std::string(is_set ? "1" : "0"); };
    return "{" +
           engine::Joined(
               {data.level_id, ToText(data.level_number), ToText(data.game_mode_type), ToText(data.attempt_number),
                ToText(data.game_start_type), ToText(data.game_result_type), ToText(data.total_time),
                ToText(data.played_time), flag(data.is_color), flag(data.pause_used), ToText(data.actions_undo_count),
                ToText(data.draft_numbers_set_count), ToText(data.stars), ToText(data.score),
                Write(data.boosters_on_start, BoosterUtils::AllBoosterTypes),
                Write(data.boosters_on_end, BoosterUtils::AllBoosterTypes),
                Write(data.boosters_used, BoosterUtils::AllBoosterTypes),
                Write(data.user_profile_items_on_start, UserProfileUtils::AllItemTypes),
                Write(data.user_profile_items_on_end, UserProfileUtils::AllItemTypes)},
               ",") +
           "}";
}

// Fills a separate record and puts it in place only when every part has been read. On a format
// error the current statistics stay untouched, the reason is logged and the result is false.
bool GameStatisticsController::DeSerialize(std::string_view record) {
    const auto parts = memento::GetInnerStringParts(record);
    const auto number = [&](int place) { return memento::ReadInteger(parts[place]); };
    const auto data = std::make_shared<GameStatisticsDataModel>();
    try {
        // Must come before the first access, as the indexes below go up to 18. Further parts are
        // ignored.
        if (parts.size() < 19) throw engine::FormatError("it has too few parts");
        data->level_id = parts[0];
        data->level_number = number(1);
        data->game_mode_type = ReadName<campaign::GameModeType>(parts[2]);
        data->attempt_number = number(3);
        data->game_start_type = ReadName<GameStartType>(parts[4]);
        data->game_result_type = ReadName<GameResultType>(parts[5]);
        data->total_time = number(6);
        data->played_time = number(7);
        // Only "1" means set; any other text reads as false.
        data->is_color = parts[8] == "1";
        data->pause_used = parts[9] == "1";
        data->actions_undo_count = number(10);
        data->draft_numbers_set_count = number(11);
        data->stars = number(12);
        data->score = number(13);
        Read(parts[14], BoosterUtils::AllBoosterTypes, data->boosters_on_start);
        Read(parts[15], BoosterUtils::AllBoosterTypes, data->boosters_on_end);
        Read(parts[16], BoosterUtils::AllBoosterTypes, data->boosters_used);
        Read(parts[17], UserProfileUtils::AllItemTypes, data->user_profile_items_on_start);
        Read(parts[18], UserProfileUtils::AllItemTypes, data->user_profile_items_on_end);
    } catch (const engine::FormatError& error) {
        game_foundation::logger::ProjectLogger::LogError("The saved statistics of the level can't be read: " +
                                                         std::string(error.what()));
        return false;
    }
    data_ = data;
    return true;
}

} // namespace sudoku::level
