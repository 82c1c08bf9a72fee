/*
 * Holds the config and the saved state behind the choice between two progresses. Init supplies the
 * config and SetMemento the state; the small queries only read them. Campaign, boosters and
 * rewards are held by reference and must outlive the facade.
 */
#pragma once

#include "game/app/api/choose_progress.h"
#include "game/economy/api/boosters.h"
#include "game/game_foundation/saving/save_utils.h"
#include "game/sudoku/api/campaign.h"
#include "library/core/serialize/saved_record.h"

namespace app::choose_progress {

// The config "choose_progress_config".
struct ChooseProgressConfigModel : core::serialize::SavedRecord<ChooseProgressConfigModel> {
    // The player is asked when the two editions lie further apart.
    int levels_difference = 49;
    economy::rewards::RewardModel reward;

    static void Keys(auto& key, auto& model) {
        key("levels_difference", model.levels_difference, 0);
        key("reward", model.reward);
    }
};

class ChooseProgressModuleFacade final : public IChooseProgressModuleFacade,
                                         public core::serialize::IMementoController {
public:
    ChooseProgressModuleFacade(sudoku::campaign::ICampaignGameModeFacade& campaign,
                               economy::boosters::IBoostersUnlockModuleFacade& boosters,
                               economy::rewards::IRewardsManager& rewards)
        : campaign_(campaign), boosters_(boosters), rewards_(rewards) {}

    // Until this is called, the limit is 49 levels and the reward is a default-made one.
    void Init(ChooseProgressConfigModel config) { config_ = std::move(config); }

    bool IsChoosingProgressAvailable() const override;
    void ChooseProgress(ChooseProgressTypes type, Chosen how) override;
    bool IsProgressChosen() const override { return choice_.is_progress_chosen; }
    bool IsAuto() const override { return choice_.is_auto; }
    ChooseProgressTypes ChosenProgressType() const override { return choice_.chosen_type; }
    // Refers to the stored config, so a later Init changes what a holder of this reference sees.
    const economy::rewards::RewardModel& Reward() const override { return config_.reward; }
    // Checks the claim as well, because a loaded save can carry both marks.
    bool IsRewardAvailable() const override { return choice_.is_reward_available && !choice_.is_reward_claimed; }
    bool IsRewardClaimed() const override { return choice_.is_reward_claimed; }
    // Pays once for each choice. ChooseProgress and Reset clear the claimed mark, and SetMemento
    // restores it as it was saved.
    void ClaimReward() override;
    void Reset() override;

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::ChooseProgressSaveKey; }
    core::serialize::IDataRepository GetMemento() override;
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    // There is nothing to start or stop, since the state changes only through direct calls and
    // loaded saves.
    void Run() override {}
    void Stop() override {}

private:
    // These fields are kept together so that ChooseProgress, Reset and SetMemento can replace them
    // in one assignment. A field left out there returns to its default, as is_reward_claimed does
    // in ChooseProgress. A new field also needs a line in GetMemento and SetMemento to survive a
    // restart.
    struct Choice {
        bool is_progress_chosen = false;
        ChooseProgressTypes chosen_type = ChooseProgressTypes::Unknown;
        bool is_auto = false, is_reward_available = false, is_reward_claimed = false;
    };

    sudoku::campaign::ICampaignGameModeFacade& campaign_;
    economy::boosters::IBoostersUnlockModuleFacade& boosters_;
    economy::rewards::IRewardsManager& rewards_;
    ChooseProgressConfigModel config_;
    Choice choice_;
};

} // namespace app::choose_progress
