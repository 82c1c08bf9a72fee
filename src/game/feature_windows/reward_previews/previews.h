// The preview that opens beside a tapped reward: what a chest may hold, or what anything else is good for.
#pragma once

#include "engine/ui/layout_groups.h"
#include "game/feature_windows/vocabulary.h"
#include "game/window_layer/reward_views/reward_bubble.h"
#include "game/window_layer/reward_views/reward_templates.h"

namespace feature_windows::reward_previews {

using economy::rewards::RewardsPreviewVisualProvider;
using reward_views::RewardBubbleViewModel;

bool IsChest(const RewardModel& reward);
// Empty for an unknown chest.
std::vector<RewardModel> PreviewRewardsOf(const RewardServices& services, std::string_view chest_id);
// For a `RewardBubbleView`.
std::shared_ptr<RewardBubbleViewModel> TappableReward(const RewardServices& services, const RewardModel& reward);

// --- one reward in a preview ---

struct RewardTemplateHolderViewModel final : IViewModelMarkup {
    RewardTemplateHolderViewModel(const RewardServices& services, const RewardModel& reward);

    std::string visual_id;
    std::shared_ptr<reward_views::RewardTemplateViewModel> reward_template;
};

class RewardTemplateHolderView final : public BaseSpecificUiElementView<RewardTemplateHolderViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("reward_template_provider", &RewardTemplateHolderView::reward_template_provider_);
        type.Field("reward_holder", &RewardTemplateHolderView::reward_holder_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    std::shared_ptr<reward_views::RewardTemplateProvider> reward_template_provider_;
    Ref<SceneObject> reward_holder_;
};

// --- the two parts of a preview, of which one is shown ---

struct RewardComponentPreviewViewModel final : IViewModelMarkup {
    // For a chest.
    std::vector<std::shared_ptr<RewardTemplateHolderViewModel>> reward_models;
    // For anything else.
    std::string description_key;
    ManualModelChangeToken hide_token;
};

class BaseRewardComponentPreviewView : public BaseSpecificUiElementView<RewardComponentPreviewViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("animator", &BaseRewardComponentPreviewView::animator_);
    }

protected:
    void OnStartActive() override;

private:
    // May be missing.
    Ref<Animator> animator_;
};

class ChestRewardPreviewView final : public BaseRewardComponentPreviewView {
public:
    static void Describe(auto& type) {
        type.template Base<BaseRewardComponentPreviewView>();
        type.Field("reward_holder_template", &ChestRewardPreviewView::reward_holder_template_);
        type.Field("grid", &ChestRewardPreviewView::grid_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnStartActive() override;

    Ref<RewardTemplateHolderView> reward_holder_template_;
    Ref<engine::ui::GridLayout> grid_;
};

class RewardDescriptionPreviewView final : public BaseRewardComponentPreviewView {
public:
    static void Describe(auto& type) {
        type.template Base<BaseRewardComponentPreviewView>();
        type.Field("text", &RewardDescriptionPreviewView::text_);
    }

private:
    void OnModelResolve() override { text_->SetTerm(ViewModel().description_key); }

    Ref<LocalizedText> text_;
};

// The whole preview. One that has nothing to say cancels itself at the end of its first frame.
class RewardsPreviewView final : public BaseSpecificUiElementView<reward_views::RewardsPreviewViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("chest_preview", &RewardsPreviewView::chest_preview_);
        type.Field("description_preview", &RewardsPreviewView::description_preview_);
        type.Field("close_preview_button", &RewardsPreviewView::close_preview_button_);
    }

private:
    void OnModelResolve() override;
    void Bind(BindingsProvider& bindings) override;
    void OnButtonsSubscribe(ButtonsPool& buttons) override;
    void OnStartActive() override;
    Routine Hide();
    Routine Cancel();

    Ref<ChestRewardPreviewView> chest_preview_;
    Ref<RewardDescriptionPreviewView> description_preview_;
    Ref<Button> close_preview_button_;

    std::shared_ptr<RewardComponentPreviewViewModel> content_;
    bool shows_chest_ = false, shows_text_ = false;
};

// --- what opens it ---

// Makes the preview of one orientation while that is switched on.
class RewardsPreviewLoaderView final : public BaseSpecificUiElementView<reward_views::RewardsPreviewLoaderViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("rewards_preview_visual_provider", &RewardsPreviewLoaderView::provider_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    std::shared_ptr<RewardsPreviewVisualProvider> provider_;
};

// A button over a reward. Unless its model says otherwise, previews lie on top of its window and open towards the
// middle of it.
class RewardBubbleView final : public BaseSpecificUiElementView<RewardBubbleViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("show_preview_button", &RewardBubbleView::show_preview_button_);
        type.Field("rewards_preview_loader_view", &RewardBubbleView::rewards_preview_loader_view_);
        type.Field("preview_bind_transform", &RewardBubbleView::preview_bind_transform_);
        type.Field("rect_restrictions", &RewardBubbleView::rect_restrictions_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnButtonsSubscribe(ButtonsPool& buttons) override;

    Ref<Button> show_preview_button_;
    Ref<RewardsPreviewLoaderView> rewards_preview_loader_view_;
    Ref<engine::ui::RectTransform> preview_bind_transform_, rect_restrictions_;
};

} // namespace feature_windows::reward_previews
