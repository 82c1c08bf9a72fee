// The view models of the preview that opens beside a tapped reward.
#pragma once

#include "engine/ui/rect_transform.h"
#include "game/app/api/localization.h"
#include "game/economy/api/chests.h"
#include "game/economy/api/reward_previews.h"
#include "game/economy/api/reward_visuals.h"
#include "game/window_layer/held.h"
#include "library/ui_framework/bindings/bindable_view.h"

namespace window_layer::reward_views {

using economy::rewards::RewardPreviewOrientation;

// The services from which a preview learns about its reward.
struct RewardPreviewServices {
    app::localization::ILocalizationModuleFacade& localization;
    economy::rewards::IRewardDependenciesManager& reward_dependencies;
    economy::chests::IChestsManager& chests;
};

struct RewardPreviewActionModel {
    economy::rewards::RewardModel reward_model;
    // The place of the tapped reward, to which the preview points.
    engine::Ref<engine::ui::RectTransform> bind_transform;
    // The localization key of the text for a reward without a description.
    std::string empty_reward_preview_description_key;
};

struct RewardsPreviewViewModel final : ui_framework::bindings::IViewModelMarkup {
    RewardsPreviewViewModel(RewardPreviewServices services, RewardPreviewOrientation orientation,
                            RewardPreviewActionModel action_model, engine::Ref<engine::ui::RectTransform> holder)
        : services(services),
          orientation(orientation),
          action_model(std::move(action_model)),
          rewards_preview_holder(holder) {}

    const RewardPreviewServices services;
    const RewardPreviewOrientation orientation;
    const RewardPreviewActionModel action_model;
    const engine::Ref<engine::ui::RectTransform> rewards_preview_holder;
    engine::Event<> HidePreviewReward, CancelPreviewReward;
};

// Loads the preview when `state` becomes true, and hides it when that becomes false.
struct RewardsPreviewLoaderViewModel final : ui_framework::bindings::IViewModelMarkup {
    RewardsPreviewLoaderViewModel(std::shared_ptr<RewardsPreviewViewModel> preview, HeldValue<bool> state)
        : rewards_preview_model(std::move(preview)), state(std::move(state)) {}

    const std::shared_ptr<RewardsPreviewViewModel> rewards_preview_model;
    const HeldValue<bool> state;
};

} // namespace window_layer::reward_views
