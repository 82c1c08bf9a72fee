/*
 * Runs the window from which a campaign level is started. OnExecute takes a snapshot of the
 * level's state and opens the window with it. The play button leads straight to Play, while the
 * two reward buttons open an advertisement as a modal scenario, and its result comes back through
 * Resume, which gives the reward and then calls Play. Play ends the scenario, either directly or
 * by way of the window for a newly unlocked booster.
 */
#include "game/screens/start_level/start_level_window.h"

#include "game/economy/api/booster_configs.h"
#include "game/economy/api/reward_names.h"
#include "game/screens/api/advertisement.h"
#include "game/screens/api/booster_unlock.h"
#include "game/window_layer/api/action_type.h"

namespace screens::start_level {

using ads::AdNames;
using economy::boosters::BoosterType;
using game_foundation::features_activator::ActivatableFeatureNames;

void StartLevelWindowScenario::InitActionsStorage() {
    using enum UiElementActionType;
    constexpr auto window = WindowType::StartLevel;
    AddAction(window, StartLevelWindowPlayButtonClicked, [this] { Play(0); });
    AddAction(window, StartLevelWindowAddTimeButtonClicked, [this] { ShowAd(AdNames::LevelStartAdditionalTimeKey); });
    AddAction(window, StartLevelWindowGetBoosterButtonClicked,
              [this] { ShowAd(AdNames::LevelStartAdditionalBoosterKey); });
    CompleteOnClose(window);
}

engine::Routine StartLevelWindowScenario::OnExecute() {
    // Kept in a member because Play, BoosterToUnlock and ClosedResult need it after this routine
    // has moved on.
    level_index_ = Model<StartLevelWindowScenarioModel>().level_index;
    const auto* const played = campaign_.TryGetLevelUserData(level_index_);
    // The values are read once, so an advertisement that becomes ready later does not bring its
    // button into an open window. With a MaxLevelIndex of 4, level index 4 is open and 5 is
    // locked.
    const StartLevelWindowViewModel view_model{
        .level_index = level_index_,
        .stars_count = played ? played->stars_count : 0,
        // The campaign only counts what is won: a level played ahead of time would skip the present one.
        .is_locked = level_index_ > campaign_.MaxLevelIndex(),
        .button_time_enabled = CanShowAd(AdNames::LevelStartAdditionalTimeKey),
        .button_booster_enabled = features_.IsFeatureInFinalState(ActivatableFeatureNames::StartWindowBooster) &&
                                  CanShowAd(AdNames::LevelStartAdditionalBoosterKey)};
    co_await AddWindow(WindowType::StartLevel, view_model);
}

ScenarioResult StartLevelWindowScenario::ClosedResult() const {
    return StartLevelWindowScenarioResult{.level_index = level_index_};
}

void StartLevelWindowScenario::Resume(const ResumeScenarioModel& model) {
    BaseWindowScenario::Resume(model);
    const auto* const ad = model.Result<AdvertisementScenarioResult>();
    // Without a successful advertisement nothing is given and the scenario is not completed, so
    // the player can still choose.
    if (!ad || !ad->result) return;

    const auto& config = sudoku_.SudokuGameModuleDataProvider();
    if (ad->ad_id == AdNames::LevelStartAdditionalTimeKey) {
        Play(config.AdditionalTimeFromLevelStart());
    } else if (ad->ad_id == AdNames::LevelStartAdditionalBoosterKey) {
        // The booster goes into the storage before Play completes the scenario. It needs no place
        // in the result, unlike the extra time.
        boosters_.Add(config.AdditionalBoosterFromLevelStart(), 1,
                      {economy::rewards::RewardModificationReason::StartGame,
                       economy::rewards::RewardsMetaConst::StartLevelDescription});
        Play(0);
    }
}

bool StartLevelWindowScenario::CanShowAd(std::string_view ad_id) const {
    const auto* const unit = ads_.GetUnitController(ad_id);
    return unit && ads_.IsReady() && unit->IsAdReady() && unit->IsAvailable();
}

void StartLevelWindowScenario::ShowAd(std::string_view ad_id) {
    // The id comes back in the result, where Resume uses it to tell the two rewards apart.
    AddModalScenario(ScenarioType::Advertisement,
                     AdvertisementScenarioModel{std::string(ad_id), "level_start_from_main_menu", ScenarioToken()});
}

void StartLevelWindowScenario::Play(int additional_time) {
    const StartLevelWindowScenarioResult start{true, level_index_, additional_time};
    const auto booster = BoosterToUnlock();
    if (!booster) return CompleteScenario(start);
    // Unlocked before the next window opens, so BoosterToUnlock no longer finds this booster when
    // the level is started again. The start result travels in the model of that window.
    unlocking_.UnlockBooster(*booster);
    CompleteScenario(ScenarioType::BoosterUnlock, BoosterUnlockWindowScenarioModel{start, *booster});
}

std::optional<BoosterType> StartLevelWindowScenario::BoosterToUnlock() const {
    for (const BoosterType booster : economy::boosters::BoosterUtils::AllBoosterTypes) {
        const auto* const data = unlocking_.GetBoosterUnlockData(booster);
        // The progress must match exactly: at level index 9 a booster that requires 8 is passed
        // over, even if it is still locked. If two boosters match, the order of AllBoosterTypes
        // decides.
        if (data && data->required_progress == level_index_ && !unlocking_.IsBoosterUnlocked(booster)) return booster;
    }
    return std::nullopt;
}

void StartLevelWindowView::OnStartActive() {
    const bool is_locked = ViewModel().is_locked;
    locked_->SetActive(is_locked);
    locked_text_->SetValue("LEVEL_COUNT", engine::ToText(ViewModel().level_index));
    button_play_->SetActive(!is_locked);
    button_add_time_->SetActive(!is_locked && ViewModel().button_time_enabled);
    button_free_cell_check_->SetActive(!is_locked && ViewModel().button_booster_enabled);
    // With a count of 2, the stars at 0 and 1 are on and the rest are off.
    for (int star = 0; star < std::ssize(stars_); ++star) stars_[star]->SetActive(star < ViewModel().stars_count);
    params_title_->SetValue("LEVEL_COUNT", engine::ToText(ViewModel().level_index + 1));
}

} // namespace screens::start_level
