/*
 * Records each change of the board, with its time, in a short queue. Look adds to it every
 * presented frame, and the end of a level adds an empty moment. Owed picks the moments that a save
 * may hold after a kill, and ExpectSaved cuts the history down to the present one.
 */
#include "tests/game/screens/random_play/level_watch.h"

#include "game/screens/puzzle/game_scenario.h"
#include "game/sudoku/board/board.h"
#include "game/sudoku/commands/commands_executor.h"
#include "tests/game/played_level.h"

namespace screens {

// The autosave's delay: moves younger than this may be lost in a kill.
static constexpr float unsaved_seconds = 10.1f;
// Must exceed unsaved_seconds; the difference of 1.9 s is what Owed can cover as unflushed.
static constexpr float seconds_kept = 12;

LevelWatch::LevelWatch(PlayedGame& game)
    : game_(game),
      moments_{{0, std::nullopt, false}},
      frames_(game.World().On(engine::scene::Phase::Present).Subscribe([this](const auto&) { Look(); })) {
    using namespace game_foundation::custom_events;
    // A restart drops the saved level, also when the board looks as it did before.
    level_ends_ = game.Get<ICustomEventsManager>().CustomEvent.Subscribe([this](const auto& event, auto&) {
        if (event.event_type == CustomEventTriggerType::LevelEndedInternal)
            moments_.push_back({game_.World().Time(), std::nullopt, false});
    });
}

std::optional<LevelSight> LevelWatch::Sight() const {
    const auto& screen = game_.Get<puzzle::GameWindowScenario>();
    const auto& level = screen.SudokuGameLevelController();
    if (!level || !level->HasProgress()) return {};
    LevelSight sight{screen.GameFlowController()->LevelIndex()};
    // A prefilled 5 becomes "#5", a draft of 1 and 2 "~12", and an empty cell a single blank.
    for (const auto* const cell : level->SudokuGameLevelView().Cells()) {
        sight.cells += cell->IsPrefilled() ? '#' : cell->IsDraft() ? '~' : ' ';
        for (const int number : cell->Numbers()) sight.cells += char('0' + number);
    }
    return sight;
}

bool LevelWatch::IsLevelSaved() const {
    return game_.Get<puzzle::GameWindowScenario>().GameFlowController()->GameModeType() ==
           sudoku::campaign::GameModeType::Campaign;
}

void LevelWatch::Look() {
    const float now = game_.World().Time();
    if (auto sight = Sight(); sight != moments_.back().sight) {
        // A puzzle that the player has not touched is no loss.
        const bool is_owed = sight && IsLevelSaved() && LevelOnScreen(game_).LevelProgress() > 0;
        moments_.push_back({now, std::move(sight), is_owed});
    }
    // Comes after the push, so the newest moment gets the mark.
    if (moments_.back().sight && LevelOnScreen(game_).CommandsExecutor().IsBusy())
        moments_.back().was_booster_at_work = true;
    while (moments_.size() > 1 && moments_[1].since < now - seconds_kept) moments_.pop_front();
}

void LevelWatch::ExpectSaved() {
    const auto sight = Sight();
    // Here an untouched puzzle is owed as well.
    moments_ = {{game_.World().Time(), sight, sight && IsLevelSaved()}};
    Look();
}

OwedLevel LevelWatch::Owed(float unflushed_seconds) const {
    // At 30 s this is 19.9 s. Of moments from 15, 18 and 25 s, the one from 18 s is the oldest
    // that a save may hold.
    const float safe_until = game_.World().Time() - unsaved_seconds - unflushed_seconds;
    auto first = moments_.begin();
    while (std::next(first) != moments_.end() && std::next(first)->since < safe_until) ++first;
    // A single moment that is not owed frees the game from all. The check also ensures that each
    // sight read below exists.
    if (!std::all_of(first, moments_.end(), std::mem_fn(&Moment::is_owed))) return {};
    OwedLevel owed{.time_left = LevelOnScreen(game_).TimerController().TimeToPlay()};
    for (const Moment& moment : std::ranges::subrange(first, moments_.end())) {
        owed.sights.push_back(*moment.sight);
        owed.was_booster_at_work |= moment.was_booster_at_work;
    }
    return owed;
}

} // namespace screens
