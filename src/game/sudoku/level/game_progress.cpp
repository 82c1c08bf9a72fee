#include "game/sudoku/level/game_progress.h"

#include "engine/base/numbers.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/sudoku/commands/commands_executor.h"
#include "game/sudoku/memento/memento_text.h"

namespace sudoku::level {

// The saved record is {SAVE_START,level,commands,{index},statistics,SAVE_END}. The statistics may be missing.
static constexpr std::string_view progress_key = "CampaignGameProgress";
static constexpr std::string_view start_mark = "SAVE_START", end_mark = "SAVE_END";

static std::optional<int> ReadLevelIndex(std::string_view record) {
    const auto parts = memento::GetInnerStringParts(record);
    if (parts.size() < 5 || parts.front() != start_mark || parts.back() != end_mark) return {};
    const auto index = memento::GetInnerStringParts(parts[3]);
    return index.empty() ? std::nullopt : engine::ParseNumber<int>(index[0]);
}

CampaignGameProgressController::CampaignGameProgressController(
    engine::files::Preferences& preferences, game_foundation::engine_events::IEngineEventRaiser& event_raiser)
    : preferences_(preferences), event_raiser_(event_raiser), offered_(preferences.Text(progress_key)) {
    const auto index = ReadLevelIndex(offered_);
    if (index && *index >= 0)
        saved_level_index_ = *index;
    else
        ClearProgress();
}

bool CampaignGameProgressController::StartGameWithSavedProgress(ISudokuGameLevelController& level) {
    if (!HasProgress()) {
        game_foundation::logger::ProjectLogger::LogError(
            "[GameProgressController] ProgressDataRepository is null. Cannot start level without progress data.");
        return false;
    }
    // The record stays on the device until the next save, so that nothing is lost if the program is killed before.
    const std::string record = std::exchange(offered_, {});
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
    if (HasProgress()) ClearProgress(); // the record is of another level
    level_ = std::move(level);
    saved_time_additions_ = level_->TimeAdditionsCount();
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
    events_.EndAll();
    delayed_save_ = {};
    ClearProgress();
    level_ = nullptr;
}

void CampaignGameProgressController::HandleProgressChanged() {
    const int time_additions = level_->TimeAdditionsCount();
    // The player paid for the added time. The record may have been deleted when the time was up, so it is written at
    // once.
    std::exchange(saved_time_additions_, time_additions) < time_additions ? Save() : SaveLater();
}

void CampaignGameProgressController::SaveLater() {
    if (!delayed_save_.IsDone()) return;
    delayed_save_ = SaveAfterDelay();
    delayed_save_.Start();
}

engine::Routine CampaignGameProgressController::SaveAfterDelay() {
    co_await engine::Seconds(10);
    Save();
}

void CampaignGameProgressController::Save() {
    if (!level_->HasProgress()) return ClearProgress();
    // The undo history is by far the longest part of the record.
    std::string record = level_->CommandsExecutor().Serialize();
    record.insert(0, "{" + std::string(start_mark) + "," + level_->Serialize() + ",");
    record += ",{" + engine::ToText(saved_level_index_) + "},";
    if (const auto statistics = statistics_.lock()) record += statistics->Serialize() + ",";
    record += end_mark;
    record += '}';
    preferences_.Set(progress_key, std::string_view(record));
    preferences_.Save();
    offered_ = std::move(record);
}

void CampaignGameProgressController::ClearProgress() {
    offered_ = {};
    preferences_.Delete(progress_key);
    preferences_.Save();
}

} // namespace sudoku::level
