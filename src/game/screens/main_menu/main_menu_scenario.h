// The main menu. It completes only into a level or into the start window; everything else opens as a modal scenario.
#pragma once

#include "game/game_foundation/custom_events/custom_events.h"
#include "game/screens/api/game_window.h"
#include "game/screens/api/loading.h"
#include "game/screens/main_menu/start_up_pass.h"
#include "game/screens/main_menu/view_model_factory.h"
#include "game/social/api/social_features.h"
#include "game/sudoku/api/saga_map.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace screens::main_menu {

class MainMenuWindowScenario final : public BaseWindowScenario {
public:
    MainMenuWindowScenario(MainMenuViewModelFactory& view_models, StartUpPass& start_up_pass,
                           app::self_acting_scenarios::ISelfActingScenariosManager& popups,
                           sudoku::level_map::ISagaMapModuleFacade& maps,
                           sudoku::campaign::IGameFlowModuleFacade& game_flow,
                           sudoku::campaign::ICampaignGameModeFacade& campaign,
                           social::social_features::ISocialFeaturesManager& social_features,
                           events::daily_sudoku::IDailySudokuFacade& daily_sudoku,
                           app::deep_links::IDeepLinksFacade& deep_links, ILoadingScreenWindowController& cover,
                           game_foundation::custom_events::ICustomEventsManager& bus)
        : BaseWindowScenario(ScenarioType::MainMenu),
          view_models_(view_models),
          start_up_pass_(start_up_pass),
          popups_(popups),
          maps_(maps),
          game_flow_(game_flow),
          campaign_(campaign),
          social_features_(social_features),
          daily_sudoku_(daily_sudoku),
          deep_links_(deep_links),
          cover_(cover),
          bus_(bus) {}

    void Pause() override;
    void Resume(const ResumeScenarioModel& model) override;
    engine::Task<> Finish() override;

private:
    using MakeLevel = std::function<engine::Task<GameWindowScenarioModel>()>;

    void InitActionsStorage() override;
    engine::Routine OnExecute() override;
    engine::Routine ShowMap();
    engine::Routine WatchForPayments();
    void HandleCustomEvent(const game_foundation::custom_events::CustomEventData& event);

    // Opens the window "StartLevel". Does nothing while the menu is covered or is being left.
    void StartCampaignLevel(int level_index);
    void PlayCampaignLevel(int level_index, int additional_time);
    void PlayDailySudokuLevel();
    engine::Routine Play(MakeLevel make_level);
    void SetLeaving(bool is_leaving);

    MainMenuViewModelFactory& view_models_;
    StartUpPass& start_up_pass_;
    app::self_acting_scenarios::ISelfActingScenariosManager& popups_;
    sudoku::level_map::ISagaMapModuleFacade& maps_;
    sudoku::campaign::IGameFlowModuleFacade& game_flow_;
    sudoku::campaign::ICampaignGameModeFacade& campaign_;
    social::social_features::ISocialFeaturesManager& social_features_;
    events::daily_sudoku::IDailySudokuFacade& daily_sudoku_;
    app::deep_links::IDeepLinksFacade& deep_links_;
    ILoadingScreenWindowController& cover_;
    game_foundation::custom_events::ICustomEventsManager& bus_;

    MainMenuWindowScenarioModel visit_;
    // Null when the level map could not be created. The Play button works without it.
    std::shared_ptr<sudoku::level_map::ISagaMapController> map_;
    // True from the decision to play a level until the menu has gone. No popup may open meanwhile.
    bool is_leaving_ = false;
};

} // namespace screens::main_menu
