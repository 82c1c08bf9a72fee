// Logging in: a window that waits for the social network, then one that tells how it went. Others open
// `ScenarioType::FacebookConnection`, and ask `IFacebookWrapperManager` afterwards whether the player is logged in.
#pragma once

#include "engine/ui/text.h"
#include "game/economy/api/deferred_rewards.h"
#include "game/economy/api/rewards.h"
#include "game/social/api/facebook.h"
#include "game/window_layer/held.h"
#include "game/window_layer/scenarios/window_scenario.h"
#include "game/window_layer/views/bound_view.h"

namespace feature_windows::friends {

using namespace window_layer;

// Has no window: it runs the two below, one after the other.
class FacebookConnectionScenario final : public ui_framework::navigation::BaseScenario {
public:
    explicit FacebookConnectionScenario(economy::rewards::IRewardsManager& rewards)
        : BaseScenario(engine::ToText(ScenarioType::FacebookConnection)), rewards_(rewards) {}
    void Resume(const ResumeScenarioModel& model) override;

private:
    engine::Routine OnExecute() override;

    economy::rewards::IRewardsManager& rewards_;
    int gems_received_ = 0;
};

// --- waiting ---

struct FacebookConnectionProgressWindowScenarioResult {
    bool is_logged_in = false;
    // The login has failed because the server lacks progress of whoever has played here before.
    bool is_last_player_unfinished = false;
};

// Closing it counts as a failure. A login that waits for the last player's progress ends with it, as he may play on
// then; any other goes on and may still succeed.
class FacebookConnectionProgressWindowScenario final : public BaseWindowScenario {
public:
    explicit FacebookConnectionProgressWindowScenario(social::facebook::IFacebookWrapperManager& facebook)
        : BaseWindowScenario(ScenarioType::FacebookConnectionProgress), facebook_(facebook) {}

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;
    ScenarioResult ClosedResult() const override { return FacebookConnectionProgressWindowScenarioResult{}; }

    social::facebook::IFacebookWrapperManager& facebook_;
};

// --- the outcome ---

struct FacebookConnectionResultScenarioModel {
    bool is_logged_in = false;
    bool is_last_player_unfinished = false;
    // For the first login.
    int gems_received = 0;
};

struct FacebookConnectionResultWindowViewModel {
    HeldValue<bool> is_logged_in_token;
    HeldValue<bool> is_last_player_unfinished;
    int gems_received = 0;
};

class FacebookConnectionResultWindowScenario final : public BaseWindowScenario {
public:
    explicit FacebookConnectionResultWindowScenario(economy::rewards::IRewardDeferredStorage& deferred_rewards)
        : BaseWindowScenario(ScenarioType::FacebookConnectionResult), deferred_rewards_(deferred_rewards) {}
    engine::Task<> Finish() override;

private:
    void InitActionsStorage() override { CompleteOnClose(WindowType::FacebookConnectionResult); }
    engine::Routine OnExecute() override;

    economy::rewards::IRewardDeferredStorage& deferred_rewards_;
};

class FacebookConnectionResultWindowView final
    : public BaseSpecificUiElementView<FacebookConnectionResultWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("is_logged_in_scene_object", &FacebookConnectionResultWindowView::logged_in_);
        type.Field("is_login_failed_scene_object", &FacebookConnectionResultWindowView::login_failed_);
        type.Field("last_player_unfinished", &FacebookConnectionResultWindowView::last_player_unfinished_);
        type.Field("reward", &FacebookConnectionResultWindowView::reward_);
        type.Field("gems_received", &FacebookConnectionResultWindowView::gems_received_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnStartActive() override;

    Ref<SceneObject> logged_in_, login_failed_, last_player_unfinished_, reward_;
    Ref<engine::ui::Text> gems_received_;
};

} // namespace feature_windows::friends
