#include "game/sudoku/level/game_progress.h"

#include "engine/base/numbers.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/sudoku/board/board.h"
#include "game/sudoku/commands/commands_executor.h"
#include "game/sudoku/memento/memento_text.h"
#include "library/core/io/checksums.h"

namespace sudoku::level {

// The saved record is {SAVE_START,level,commands,{index,profile},statistics,SAVE_END}. Profile and statistics may be
// missing.
static constexpr std::string_view progress_key = "CampaignGameProgress", number_key = "CampaignGameProgressNumber";
static constexpr std::string_view start_mark = "SAVE_START", end_mark = "SAVE_END";

struct Origin {
    int level_index = 0;
    std::int64_t profile = 0;
};

static std::optional<Origin> ReadOrigin(std::string_view record) {
    const auto parts = memento::GetInnerStringParts(record);
    if (parts.size() < 5 || parts.front() != start_mark || parts.back() != end_mark) return {};
    const auto origin = memento::GetInnerStringParts(parts[3]);
    const auto index = origin.empty() ? std::nullopt : engine::ParseNumber<int>(origin[0]);
    if (!index || *index < 0) return {};
    return Origin{*index, origin.size() > 1 ? engine::ParseNumber<std::int64_t>(origin[1]).value_or(0) : 0};
}

CampaignGameProgressController::CampaignGameProgressController(
    engine::files::Preferences& preferences, game_foundation::engine_events::IEngineEventRaiser& event_raiser,
    const app::versions::IVersionManager& versions)
    : preferences_(preferences),
      copy_(engine::files::DataFolder() / "LevelInProgress"),
      event_raiser_(event_raiser),
      versions_(versions),
      record_(SavedRecord()) {
    if (const auto origin = ReadOrigin(record_)) {
        saved_level_index_ = origin->level_index;
        profile_ = origin->profile;
    } else {
        ClearProgress();
    }
}

// By its registration date, in the whole seconds in which that is saved. Unlike the account, it stays the same when a
// guest logs in and keeps his profile. 0 before the profile is loaded, and when its date is damaged.
std::int64_t CampaignGameProgressController::PresentProfile() const {
    return versions_.RegistrationDate().Ticks() / engine::TimeSpan::ticks_per_second;
}

bool CampaignGameProgressController::HasProgress() const {
    const std::int64_t present = PresentProfile();
    return !record_.empty() && (profile_ == present || profile_ == 0 || present == 0);
}

std::string CampaignGameProgressController::SavedRecord() {
    number_ = preferences_.Int(number_key);
    const std::string copy = engine::files::ReadFile(copy_).value_or("");
    const std::string_view numbered = core::io::WithoutChecksum(copy);
    const std::size_t blank = numbered.find(' ');
    const auto number = engine::ParseNumber<int>(numbered.substr(0, blank));
    if (!number || *number < number_) return preferences_.Text(progress_key);
    number_ = *number;
    return std::string(numbered.substr(blank + 1));
}

bool CampaignGameProgressController::StartGameWithSavedProgress(ISudokuGameLevelController& level) {
    if (!HasProgress()) {
        game_foundation::logger::ProjectLogger::LogError(
            "[GameProgressController] ProgressDataRepository is null. Cannot start level without progress data.");
        return false;
    }
    // The record stays on the device until the next save, so that nothing is lost if the program is killed before.
    const std::string record = std::exchange(record_, {});
    const auto parts = memento::GetInnerStringParts(record);
    if (!level.StartGameFromSave(parts[1])) {
        ClearProgress();
        return false;
    }
    if (const auto statistics = statistics_.lock(); statistics && parts.size() > 5) statistics->DeSerialize(parts[4]);
    level.CommandsExecutor().LoadCommandsData(parts[2]);
    return true;
}

void CampaignGameProgressController::StartTrackingProgress(std::shared_ptr<ISudokuGameLevelController> level) {
    if (!record_.empty()) ClearProgress(); // the record is of another level
    level_ = std::move(level);
    profile_ = PresentProfile();
    saved_time_additions_ = level_->TimeAdditionsCount();
    had_one_cell_left_ = HasOneCellLeft();
    events_.EndAll();
    events_ += level_->ProgressChanged.Subscribe(this, &CampaignGameProgressController::HandleProgressChanged);
    events_ += event_raiser_.EngineApplicationPause.Subscribe([this](bool is_paused) {
        if (is_paused) Save();
    });
    // No frame runs without focus, so a delayed save would wait until the player comes back.
    events_ += event_raiser_.EngineApplicationFocus.Subscribe([this](bool has_focus) {
        if (!has_focus) Save();
    });
    events_ += event_raiser_.EngineApplicationQuit.Subscribe([this] { Save(); });
}

void CampaignGameProgressController::Stop() {
    if (!level_) return;
    EndTracking();
    ClearProgress();
}

void CampaignGameProgressController::StopWhen(engine::Task<> win_is_on_disk) {
    EndTracking();
    record_ = {};
    deletion_ = DeleteWhen(std::move(win_is_on_disk));
    deletion_.Start();
}

void CampaignGameProgressController::EndTracking() {
    events_.EndAll();
    delayed_save_ = {};
    level_ = nullptr;
}

bool CampaignGameProgressController::HasOneCellLeft() const {
    return std::ranges::count_if(level_->SudokuGameLevelView().Cells(),
                                 [](const auto* cell) { return !cell->HoldsNumber(); }) == 1;
}

void CampaignGameProgressController::HandleProgressChanged() {
    // Another profile may have come in the middle of the level. It gets whatever else is won or paid for there.
    profile_ = PresentProfile();
    const int time_additions = level_->TimeAdditionsCount();
    const bool has_one_cell_left = HasOneCellLeft();
    // The player paid for the added time. The record may have been deleted when the time was up, so it is written at
    // once.
    const bool has_bought_time = std::exchange(saved_time_additions_, time_additions) < time_additions;
    // The next move may win the level, and the program end before the win is on the disk.
    const bool is_about_to_win = !std::exchange(had_one_cell_left_, has_one_cell_left) && has_one_cell_left;
    constexpr float seconds_in_which_moves_gather = 10;
    has_bought_time || is_about_to_win ? Save() : SaveWithin(seconds_in_which_moves_gather);
}

void CampaignGameProgressController::SaveWithin(float seconds) {
    if (!delayed_save_.IsDone()) return;
    delayed_save_ = SaveAfter(seconds);
    delayed_save_.Start();
}

engine::Routine CampaignGameProgressController::SaveAfter(float seconds) {
    co_await engine::Seconds(seconds);
    Save();
}

void CampaignGameProgressController::Save() {
    if (!level_) return;
    if (!level_->HasProgress()) return ClearProgress();
    // The undo history is by far the longest part of the record.
    std::string record = level_->CommandsExecutor().Serialize();
    record.insert(0, "{" + std::string(start_mark) + "," + level_->Serialize() + ",");
    record += ",{" + engine::ToText(saved_level_index_) + "," + engine::ToText(profile_) + "},";
    if (const auto statistics = statistics_.lock()) record += statistics->Serialize() + ",";
    record += end_mark;
    record += '}';
    deletion_ = {};
    ++number_;
    engine::files::WriteFile(copy_, core::io::WithChecksum(engine::ToText(number_) + " " + record));
    preferences_.Set(number_key, number_);
    preferences_.Set(progress_key, std::string_view(record));
    const bool is_refused = preferences_.Save() != engine::files::Result::Done;
    record_ = std::move(record);
    if (!is_refused) return;
    // A full disk may have room again soon.
    constexpr float seconds_before_another_try = 1;
    delayed_save_ = {};
    SaveWithin(seconds_before_another_try);
}

void CampaignGameProgressController::ClearProgress() {
    record_ = {};
    if (deletion_.IsDone()) Delete();
}

engine::Routine CampaignGameProgressController::DeleteWhen(engine::Task<> win_is_on_disk) {
    co_await win_is_on_disk;
    Delete();
}

void CampaignGameProgressController::Delete() {
    std::error_code ignored;
    std::filesystem::remove(copy_, ignored);
    if (preferences_.Has(progress_key)) preferences_.Set(number_key, ++number_);
    preferences_.Delete(progress_key);
    preferences_.Save();
}

} // namespace sudoku::level
