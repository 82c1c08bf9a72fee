/*
 * Opens a speech bubble at a given point and chooses its shape by where on the screen that point
 * lies. The scenario fills the bubble's model, works out the orientation in pixels and adds the
 * window with both. The window's view then creates the bubble made for that orientation, which
 * places itself and switches on its text and rewards as the model has them.
 */
#include "game/feature_windows/reward_previews/bubble_window.h"

namespace feature_windows::reward_previews {

// The width is split in thirds, the height in halves. On a screen of 1080 by 1920, the point (900,
// 1500) with nothing preset lies above 960 and right of 720, and gives TopRight; (500, 300) gives
// BottomCenter.
RewardPreviewOrientation GetRewardPreviewOrientation(const BubbleWindowScenarioModel& bubble, engine::Vector2 point,
                                                     engine::Vector2 screen_size) {
    using enum RewardPreviewOrientation;
    using Half = BubbleWindowVerticalOrientationType;
    const Half half = bubble.bubble_vertical_orientation;
    const bool is_in_upper_half = half == Half::Undefined ? point.y >= int(screen_size.y) / 2 : half == Half::Top;
    // The preset can only turn an upper bubble into a lower one. In the lower half the result is a
    // bottom orientation, even when is_top is true.
    const bool is_top = is_in_upper_half && bubble.is_top.value_or(true);
    if (point.x > screen_size.x * 0.6666667f) return is_top ? TopRight : BottomRight;
    if (point.x > screen_size.x * 0.33333334f) return is_top ? TopCenter : BottomCenter;
    return is_top ? TopLeft : BottomLeft;
}

void BubbleViewModel::SetChest(const RewardServices& services, std::string_view chest_id) {
    SetRewards(services, PreviewRewardsOf(services, chest_id));
    // Has to follow SetRewards, which sets the flag by the list: an unknown chest yields an empty
    // list and false there, but true here.
    has_rewards = !chest_id.empty();
}

void BubbleViewModel::SetRewards(const RewardServices& services, const std::vector<RewardModel>& shown) {
    has_rewards = !shown.empty();
    // Cleared first, so that a second call replaces the rewards instead of adding to them.
    rewards.clear();
    for (const RewardModel& reward : shown) rewards.push_back(std::make_shared<ShopRewardViewModel>(services, reward));
}

Routine BubbleWindowScenario::OnExecute() {
    const auto& model = Model<BubbleWindowScenarioModel>();
    const auto bubble = std::make_shared<BubbleViewModel>();
    bubble->position = model.bubble_position;
    bubble->description = model.description;
    // Without a chest has_rewards stays false, and the bubble has only its text.
    if (!model.chest_id.empty()) bubble->SetChest(services_, model.chest_id);

    const render::Camera& camera = cameras_.UiCamera();
    // The position is in world units, the orientation needs pixels. The viewport corner (1, 1) is
    // the upper right of the screen, so in pixels it gives the screen's size.
    const auto orientation =
        GetRewardPreviewOrientation(model, camera.WorldToScreen(engine::Vector3(model.bubble_position)).XY(),
                                    camera.ViewportToScreen({1, 1, 0}).XY());
    co_await AddWindow(WindowType::Bubble, BubbleWindowViewModel{orientation, bubble});
}

void BubbleRewardTemplateView::Bind(BindingsProvider& bindings) {
    const std::string& visual_id = ViewModel().reward_visual_data_model.visual_id;
    bindings.BindReference<ShopRewardView>(bubble_references_provider_->GetReferenceOrDefault(visual_id))
        .ToModel(SharedViewModel());
}

void BubbleView::Bind(BindingsProvider& bindings) {
    // An empty text or a missing reward list switches its whole part off, so no blank area is left
    // in the bubble.
    bindings.BindInstance(description_).ToState(!ViewModel().description.empty());
    bindings.BindInstance(rewards_).ToState(ViewModel().has_rewards);
    bindings.BindTemplate(reward_template_).ToListModel(ViewModel().rewards);
}

void BubbleView::OnStartActive() {
    description_->SetText(ViewModel().description);
    // Only x and y come from the model; z is kept, so the bubble stays at the depth it was created
    // with.
    GetObject().SetPosition({ViewModel().position.x, ViewModel().position.y, GetObject().Position().z});
}

void BubbleWindowView::Bind(BindingsProvider& bindings) {
    bindings
        .BindReference<BubbleView>(provider_->GetPreviewModel(ViewModel().reward_preview_orientation).preview_object)
        .ToModel(ViewModel().bubble)
        .ToHierarchy(bubble_view_holder_)
        .WithName("Bubble");
}

} // namespace feature_windows::reward_previews
