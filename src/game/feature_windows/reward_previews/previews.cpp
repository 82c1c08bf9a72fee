/*
 * Builds the preview of a tapped reward, from the button down to the single reward inside it. The
 * button tells its model, whose loader models each stand for one orientation; a loader creates the
 * preview while its state is on. The preview decides in OnModelResolve whether it shows a chest's
 * rewards, a description or nothing, and its binding and start rely on that choice. It closes by
 * raising an event on its model, after the hiding animation or, with nothing to show, at the end
 * of the frame.
 */
#include "game/feature_windows/reward_previews/previews.h"

#include "game/economy/api/reward_names.h"
#include "game/window_layer/reward_views/reward_utils.h"
#include "library/ui_framework/windows/window_model.h"

namespace feature_windows::reward_previews {

using engine::ui::RectTransform;
using reward_views::RewardUtils;

// How long Hide waits after the parts were told to hide, to leave their animation time before the
// model is told.
static constexpr float hide_seconds = 0.12f;

bool IsChest(const RewardModel& reward) {
    return reward.reward_tag == economy::rewards::RewardsNamesHelper::ChestRewardTag;
}

std::vector<RewardModel> PreviewRewardsOf(const RewardServices& services, std::string_view chest_id) {
    const auto* const chest = services.chests.GetChestData(chest_id);
    return chest ? chest->meta.preview_rewards : std::vector<RewardModel>();
}

std::shared_ptr<RewardBubbleViewModel> TappableReward(const RewardServices& services, const RewardModel& reward) {
    return std::make_shared<RewardBubbleViewModel>(services, reward, nullptr, nullptr, "");
}

// --- one reward in a preview ---

RewardTemplateHolderViewModel::RewardTemplateHolderViewModel(const RewardServices& services,
                                                             const RewardModel& reward) {
    // One lookup serves both: the id chooses the blueprint when the view is bound, and the same
    // data gives the text of the amount.
    const auto visual = services.reward_dependencies.GetRewardVisualDataModel(reward);
    visual_id = visual.visual_id;
    reward_template = std::make_shared<reward_views::RewardTemplateViewModel>(
        RewardUtils::GetRewardAmountText(visual, services.localization));
}

void RewardTemplateHolderView::Bind(BindingsProvider& bindings) {
    const auto& look = reward_template_provider_->GetRewardTemplate(ViewModel().visual_id);
    bindings.BindBlueprint<reward_views::RewardTemplateView>(look)
        .ToModel(ViewModel().reward_template)
        .ToHierarchy(reward_holder_);
}

// --- the parts ---

void BaseRewardComponentPreviewView::OnStartActive() {
    if (animator_) animator_->Play("Reward_Bubble_Show");
    // Raised by RewardsPreviewView::Hide. Without an animator the part vanishes at once, though
    // the preview still waits its full time.
    subscriptions += ViewModel().hide_token.ModelChanged.Subscribe(
        [this] { animator_ ? animator_->Play("Reward_Bubble_UnShow") : GetObject().SetActive(false); });
}

void ChestRewardPreviewView::Bind(BindingsProvider& bindings) {
    bindings.BindTemplate(reward_holder_template_)
        .ToListModel(ViewModel().reward_models)
        .ToHierarchy(Ref(grid_->GetObject()));
}

void ChestRewardPreviewView::OnStartActive() {
    BaseRewardComponentPreviewView::OnStartActive();
    // One or two rewards stand in one row; from three on they are spread over two rows, rounded
    // up: 3 or 4 rewards make 2 columns, 5 make 3.
    const int count = int(ViewModel().reward_models.size()), columns = count < 3 ? count : (count + 1) / 2;
    RectTransform& parent = *grid_->GetObject().Get<RectTransform>();
    // Each column counts with its spacing, less 1 in all. With cells of 100 and a spacing of 10, 5
    // rewards give 110 * 3 - 1 = 329, where three cells and the two gaps between them take 320.
    // The height is left as it is.
    parent.SetSize({(grid_->cell_size.x + grid_->spacing.x) * columns - 1, parent.Size().y});
}

// --- the preview ---

void RewardsPreviewView::OnModelResolve() {
    const RewardServices& services = ViewModel().services;
    const auto& action = ViewModel().action_model;
    content_ = std::make_shared<RewardComponentPreviewViewModel>();
    // The kind of reward alone decides: a chest without known rewards still shows the chest part,
    // with an empty list.
    shows_chest_ = IsChest(action.reward_model);
    if (shows_chest_) {
        for (const RewardModel& reward : PreviewRewardsOf(services, action.reward_model.reward))
            content_->reward_models.push_back(std::make_shared<RewardTemplateHolderViewModel>(services, reward));
    } else {
        // A reward without a description of its own takes the key that came with the action. That
        // may be empty too, and then there is nothing to show.
        content_->description_key =
            RewardUtils::GetRewardDescriptionKeyOrNull(services.reward_dependencies, action.reward_model)
                .value_or(action.empty_reward_preview_description_key);
    }
    // For a chest the key was never filled, so the two flags are never both true.
    shows_text_ = !content_->description_key.empty();
}

void RewardsPreviewView::Bind(BindingsProvider& bindings) {
    // Both parts share one content model, so a single hide token reaches whichever is shown.
    bindings.BindInstance(description_preview_).ToModel(content_).ToState(shows_text_);
    bindings.BindInstance(chest_preview_).ToModel(content_).ToState(shows_chest_);
    bindings.BindInstance(close_preview_button_).ToState(shows_chest_ || shows_text_);
}

void RewardsPreviewView::OnButtonsSubscribe(ButtonsPool& buttons) {
    buttons.Subscribe(close_preview_button_, [this] { StartRoutine(Hide()); });
}

void RewardsPreviewView::OnStartActive() {
    // Without a target the preview stays where it was created.
    if (const auto& target = ViewModel().action_model.bind_transform)
        GetObject().SetPosition(target->GetObject().Position());
    if (!shows_chest_ && !shows_text_) StartRoutine(Cancel());
}

Routine RewardsPreviewView::Hide() {
    // Held across the wait, since the view may be gone by its end; after it only this pointer is
    // used, no member.
    const auto model = SharedViewModel();
    content_->hide_token.Raise();
    co_await engine::Seconds(hide_seconds);
    model->HidePreviewReward.Raise();
}

Routine RewardsPreviewView::Cancel() {
    const auto model = SharedViewModel();
    // Cancelling at once would raise the event while the view is still starting; by the end of the
    // frame that is over.
    co_await engine::EndOfFrame();
    model->CancelPreviewReward.Raise();
}

// --- what opens it ---

void RewardsPreviewLoaderView::Bind(BindingsProvider& bindings) {
    // Without a provider there is nothing to create a preview from, and the loader stays empty.
    if (!provider_) return;
    const auto& preview = ViewModel().rewards_preview_model;
    // The preview goes under the holder if there is one, so that it can lie over the rest of the
    // window, or else under the loader itself.
    const auto& holder = preview->rewards_preview_holder;
    bindings.BindReference<RewardsPreviewView>(provider_->GetPreviewModel(preview->orientation).preview_object)
        .ToModel(preview)
        .ToHierarchy(Ref(holder ? holder->GetObject() : GetObject()))
        .ToState(*ViewModel().state);
}

void RewardBubbleView::Bind(BindingsProvider& bindings) {
    // Outside a window nothing is found, and these defaults are left out.
    if (const auto* const window = GetObject().FindInParents<ui_framework::windows::WindowModelHolder>()) {
        const Ref<RectTransform> whole = window->GetObject().Get<RectTransform>();
        ViewModel().SetRewardsPreviewHolder(whole);
        // Limits that the model already has are kept; the window's whole area is only the default.
        if (!ViewModel().HasRectRestrictions()) ViewModel().SetRectRestrictions(whole);
    }
    ViewModel().SetRectRestrictions(rect_restrictions_);
    ViewModel().SetPreviewBindTransform(preview_bind_transform_);
    // A button without a loader view can be pressed, but creates no preview here.
    if (rewards_preview_loader_view_)
        bindings.BindTemplate(rewards_preview_loader_view_).ToListModel(ViewModel().RewardsPreviewLoaderModels());
}

void RewardBubbleView::OnButtonsSubscribe(ButtonsPool& buttons) {
    // The view creates nothing on a press: the preview appears when the state of a loader model
    // turns on.
    buttons.Subscribe(show_preview_button_, [this] { ViewModel().OnShowPreview(); });
}

} // namespace feature_windows::reward_previews
