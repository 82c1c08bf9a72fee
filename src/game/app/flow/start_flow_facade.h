/*
 * Decides whether the main menu is open by comparing the player's highest campaign level with a
 * threshold from the config. The provider reads the threshold from a nested record, Initialize
 * copies it into the facade, and each query compares it with the campaign's level at that moment.
 * Until Initialize has run, the menu counts as locked.
 */
#pragma once

#include "game/app/api/start_flow.h"
#include "game/sudoku/api/campaign.h"

namespace app::start_flow {

// The config "start_flow_config".
struct StartFlowDataProvider {
    int required_progress = 0;

    void Serialize(core::serialize::IDataRepository& repository) const {
        core::serialize::IDataRepository data;
        data.Put(progress_key, required_progress);
        repository.Put(data_key, data);
    }
    bool DeSerialize(const core::serialize::IDataRepository& repository) {
        required_progress = repository.GetNestedRepository(data_key).Get(progress_key, 0);
        return true;
    }

private:
    static constexpr std::string_view data_key = "start_flow_data";
    static constexpr std::string_view progress_key = "required_progress_for_unlock_main_menu";
};

class StartFlowModuleFacade final : public IStartFlowModuleFacade {
public:
    explicit StartFlowModuleFacade(sudoku::campaign::ICampaignGameModeFacade& campaign) : campaign_(campaign) {}

    void Initialize(const StartFlowDataProvider& config) { required_progress_ = config.required_progress; }
    bool IsMainMenuUnlocked() const override {
        // A threshold of 5 refuses index 4 and accepts index 5. A threshold of 0 is still a set
        // optional, so it passes the first test.
        return required_progress_ && campaign_.MaxLevelIndex() >= *required_progress_;
    }

private:
    sudoku::campaign::ICampaignGameModeFacade& campaign_;
    std::optional<int> required_progress_;
};

} // namespace app::start_flow
