// A speech bubble at a point of the screen, with a text, with what a chest may hold, or with both.
#pragma once

#include "game/feature_windows/api/bubble.h"
#include "game/feature_windows/reward_previews/shop_reward.h"
#include "game/render/api/render_manager.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace feature_windows::reward_previews {

using economy::rewards::RewardPreviewOrientation;

// The point is in pixels from the lower left of the screen.
RewardPreviewOrientation GetRewardPreviewOrientation(const BubbleWindowScenarioModel& bubble, engine::Vector2 point,
                                                     engine::Vector2 screen_size);

// Filled by the scenario before the window is added; the views only read it.
struct BubbleViewModel final : IViewModelMarkup {
    void SetChest(const RewardServices& services, std::string_view chest_id);
    // Replaces what was shown before; an empty list also clears has_rewards.
    void SetRewards(const RewardServices& services, const std::vector<RewardModel>& shown);

    // In world units of the UI camera, not in pixels: the view sets it on its object as it is, and
    // the scenario converts it for the orientation.
    engine::Vector2 position;
    std::string description;
    // Also for a chest of which nothing is known.
    bool has_rewards = false;
    // One model for each reward, in the order given; each is bound to its own copy of the reward
    // template.
    std::vector<std::shared_ptr<ShopRewardViewModel>> rewards;
};

// Pairs the content with the orientation, which is worked out once as the window opens and does
// not follow later changes of the position.
struct BubbleWindowViewModel {
    RewardPreviewOrientation reward_preview_orientation{};
    std::shared_ptr<BubbleViewModel> bubble;
};

// Builds the models and opens the window. It takes part in nothing after that, and ends when the
// window is closed.
class BubbleWindowScenario final : public BaseWindowScenario {
public:
    BubbleWindowScenario(render::IGameRenderManager& cameras, RewardServices& services)
        : BaseWindowScenario(ScenarioType::Bubble), cameras_(cameras), services_(services) {}

private:
    void InitActionsStorage() override { CompleteOnClose(WindowType::Bubble); }
    Routine OnExecute() override;

    // Needed for the UI camera, which turns the bubble's position into pixels.
    render::IGameRenderManager& cameras_;
    RewardServices& services_;
};

// The place of one reward, which gets the template of its visual id.
class BubbleRewardTemplateView final : public BaseSpecificUiElementView<ShopRewardViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("bubble_references_provider", &BubbleRewardTemplateView::bubble_references_provider_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    // Maps a visual id to the object to create. Bind uses it without a check, so it must be set by
    // then.
    std::shared_ptr<pictures::SceneObjectReferencesDictionary> bubble_references_provider_;
};

// The bubble itself. Bind decides which parts are on; the text and the position are set when it
// becomes active.
class BubbleView final : public BaseSpecificUiElementView<BubbleViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("description", &BubbleView::description_);
        type.Field("rewards", &BubbleView::rewards_);
        type.Field("reward_template", &BubbleView::reward_template_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnStartActive() override;

    Ref<Text> description_;
    // The area around the rewards. It is switched by has_rewards and not by the length of the
    // list, so it can be on while empty.
    Ref<SceneObject> rewards_;
    // The pattern that is repeated for each entry of the reward list.
    Ref<BubbleRewardTemplateView> reward_template_;
};

// The frame of the window. It holds no bubble of its own, but creates the one that fits the
// orientation.
class BubbleWindowView final : public BaseSpecificUiElementView<BubbleWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("bubble_view_holder", &BubbleWindowView::bubble_view_holder_);
        type.Field("rewards_preview_visual_provider", &BubbleWindowView::provider_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    // The parent under which the bubble is created.
    Ref<SceneObject> bubble_view_holder_;
    // Gives the bubble object for each orientation; it must be set before Bind.
    std::shared_ptr<RewardsPreviewVisualProvider> provider_;
};

} // namespace feature_windows::reward_previews
