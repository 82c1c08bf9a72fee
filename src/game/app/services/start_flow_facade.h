/*
 * Decides whether the main menu is open to the player, by comparing campaign progress with a
 * threshold from the config. Initialize has to come first, as the menu stays locked until it does.
 */
#pragma once

#include "game/app/api/start_flow.h"
#include "game/sudoku/api/campaign.h"

namespace app::start_flow {

class StartFlowModuleFacade final : public IStartFlowModuleFacade {
public:
    explicit StartFlowModuleFacade(sudoku::campaign::ICampaignGameModeFacade& campaign) : campaign_(campaign) {}

    // With "start_flow_config".
    void Initialize(const core::serialize::IDataRepository& config) {
        // A missing value counts as 0, which is a threshold and not the same as none.
        required_progress_ =
            config.GetNestedRepository("start_flow_data").Get("required_progress_for_unlock_main_menu", 0);
    }
    bool IsMainMenuUnlocked() const override {
        // The first test asks whether a threshold is set, not whether it differs from 0. With a
        // threshold of 5, a highest level index of 4 keeps the menu locked and 5 opens it.
        return required_progress_ && campaign_.MaxLevelIndex() >= *required_progress_;
    }

private:
    sudoku::campaign::ICampaignGameModeFacade& campaign_;
    std::optional<int> required_progress_;
};

} // namespace app::start_flow
