// Tells the player that loading has failed, although there is a connection.
#pragma once

#include "game/ads/api/support_center.h"
#include "game/window_layer/api/action_type.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace screens::content_loading {

using namespace window_layer;

// Gives no result of its own. LoadBundlesScenario recognises it by its scenario type when it
// resumes, and then tries again or gives up.
class LoadBundlesErrorScenario final : public BaseWindowScenario {
public:
    explicit LoadBundlesErrorScenario(ads::support_center::ISupportCenterManager& support)
        : BaseWindowScenario(ScenarioType::LoadBundlesError), support_(support) {}

private:
    void InitActionsStorage() override {
        CompleteOnClose(WindowType::LoadBundlesError);
        // Does not complete the scenario, so the window is still there for the player to close
        // after the conversation.
        AddAction(WindowType::LoadBundlesError, UiElementActionType::BundlesDownloadErrorSupportButtonClicked,
                  [this] { support_.ShowConversation(); });
    }
    engine::Routine OnExecute() override { co_await AddWindow(WindowType::LoadBundlesError); }

    // Only borrowed, so it has to outlive the scenario.
    ads::support_center::ISupportCenterManager& support_;
};

} // namespace screens::content_loading
