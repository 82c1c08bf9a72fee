// The start window. It opens while the game is still starting; Play and Continue wait until that has ended.
#pragma once

#include "game/ads/api/privacy_policy.h"
#include "game/app/api/deep_links.h"
#include "game/app/api/library_modules.h"
#include "game/app/api/migration.h"
#include "game/app/api/start_flow.h"
#include "game/app/api/versions.h"
#include "game/screens/api/loading.h"
#include "game/screens/api/start_game.h"
#include "game/screens/start/start_game_view.h"
#include "game/sudoku/api/campaign.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace screens::start {

// Several routines work on this object at the same time and meet in wish_: one refreshes the
// buttons, another carries out the choice. After each wait they must read the state again. The
// services are held by reference and must outlive the scenario.
class StartGameWindowScenario final : public BaseWindowScenario {
public:
    StartGameWindowScenario(
        app::versions::IVersionManager& versions, sudoku::campaign::ICampaignGameModeFacade& campaign,
        sudoku::campaign::IGameFlowModuleFacade& game_flow, ads::privacy_policy::IPrivacyPolicyManager& privacy_policy,
        social::facebook::IFacebookWrapperManager& facebook, app::start_flow::IStartFlowModuleFacade& start_flow,
        ILoadingScreenWindowController& cover, app::library_modules::IMasterModuleController& modules,
        app::migration::ICocosMigrationManager& migration, app::deep_links::IDeepLinksFacade& deep_links)
        : BaseWindowScenario(ScenarioType::StartGame),
          versions_(versions),
          campaign_(campaign),
          game_flow_(game_flow),
          privacy_policy_(privacy_policy),
          facebook_(facebook),
          start_flow_(start_flow),
          cover_(cover),
          modules_(modules),
          migration_(migration),
          deep_links_(deep_links) {}

    void Resume(const ResumeScenarioModel& model) override;
    engine::Task<> Finish() override;

private:
    // `SeeMap` is that of a link, which must not cost the player his saved level.
    enum class Wish { Play, Continue, SeeMap };

    void InitActionsStorage() override;
    engine::Routine OnExecute() override;
    void UpdateFacebookButton();
    // Has no end of its own: it loops for as long as the scenario lets its routines run.
    engine::Routine UpdateButtons();
    bool PlayKeepsSavedLevel() const;

    void FollowLink();
    void Choose(Wish wish);
    // Can run more than once for one wish, after a retry or after giving up the saved level. Each
    // run therefore makes all its checks from the beginning.
    engine::Routine TryToLoadGame();
    bool WaitsForPreviousEdition() const;
    bool HasGameStarted() const;
    // While the menu is locked this starts a campaign level, so callers can't count on the menu.
    void GoToMainMenu();
    // Falls back to GoToMainMenu if there is no saved level.
    void ContinueCampaignLevel();
    void StartCampaignLevel(int level_index);

    app::versions::IVersionManager& versions_;
    sudoku::campaign::ICampaignGameModeFacade& campaign_;
    sudoku::campaign::IGameFlowModuleFacade& game_flow_;
    ads::privacy_policy::IPrivacyPolicyManager& privacy_policy_;
    social::facebook::IFacebookWrapperManager& facebook_;
    app::start_flow::IStartFlowModuleFacade& start_flow_;
    // Shown while a choice waits. It is hidden before the question about the saved level and when
    // the window stays open, but not when the scenario completes.
    ILoadingScreenWindowController& cover_;
    app::library_modules::IMasterModuleController& modules_;
    app::migration::ICocosMigrationManager& migration_;
    app::deep_links::IDeepLinksFacade& deep_links_;

    // Null until OnExecute, which makes a new one for each run.
    std::shared_ptr<StartGameWindowButtonFacebookViewModel> facebook_button_;
    // Written only by UpdateButtons, and after the first values only when no finger is down.
    DynamicValueModel<bool> can_continue_, play_keeps_saved_level_;
    // The button that the player has tapped. Set until the window is left, or the player gives up waiting.
    std::optional<Wish> wish_;
};

} // namespace screens::start
