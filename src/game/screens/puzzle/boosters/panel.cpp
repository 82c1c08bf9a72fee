/*
 * Keeps the boosters' buttons in step with the player's stock, the unlocked features and the
 * controllers of the current level. The panel hands its own view model to the buttons, so they
 * share one LevelBoosters with the scenario. A tap goes out as an action; the answer comes back
 * through the models in LevelBoosters, which the buttons watch. When a restart replaces the
 * controllers, the buttons drop their old subscriptions and subscribe to the new ones.
 */
#include "game/screens/puzzle/boosters/panel.h"

#include "game/game_foundation/features_activator/features.h"
#include "game/window_layer/api/action_type.h"
#include "library/bundles/references/loading.h"

namespace screens::puzzle {

using sudoku::boosters::ISudokuGameBoosterController;

void GameWindowBoostersPanelView::Bind(BindingsProvider& bindings) {
    for (const auto& booster : booster_views_) bindings.BindInstance(booster).ToModel(SharedViewModel());
}

// --- a button ---

void GameWindowBoosterView::Bind(BindingsProvider& bindings) {
    // May be null: the view model of the locked bubble then falls back to default data.
    const auto* const unlock_data = ViewModel().unlocking.GetBoosterUnlockData(booster_type_);
    bindings.BindInstance(bubble_stuck_).ToModel(EmptyUiElementViewModel::Empty());
    bindings.BindInstance(bubble_locked_).ToModel(std::make_shared<BoosterLockedBubbleViewModel>(unlock_data));
}

void GameWindowBoosterView::OnButtonsSubscribe(ButtonsPool&) {
    SendOnClick(button_, UiElementActionType::GameWindowBoosterButtonClicked, ICustomObject(booster_type_));
}

void GameWindowBoosterView::OnStartActive() {
    StartRoutine(ShowPrice());
    ShowCount();
    ListenToNotifications();

    LevelBoosters& boosters = *ViewModel().boosters;
    subscriptions += ViewModel().storage.BoosterCountChanged.Subscribe([this](const auto&) { ShowCount(); });
    // A booster is unlocked when its features are open, whoever has opened them.
    subscriptions += Infrastructure().features_activator.FeatureChanged.Subscribe([this](const auto&) { ShowCount(); });
    subscriptions += boosters.notifications.ModelChanged.Subscribe(this, &Self::ListenToNotifications);
    subscriptions += boosters.locked_booster_view_token.Changed.Subscribe([this](BoosterType type) {
        // One token serves the whole row. If it goes from booster A to booster B, the button of A
        // hides its bubble and the button of B shows one; None hides them.
        if (type == booster_type_)
            StartRoutine(ShowLockedBubble());
        else
            bubble_locked_->HideBubble();
    });
}

void GameWindowBoosterView::OnStopActive() {
    // These two are kept apart from `subscriptions` because they are also replaced while the
    // button is active, whenever the level gets new controllers.
    notifications_ = {};
    flag_ = {};
    StopAllRoutines();
}

engine::Routine GameWindowBoosterView::ShowPrice() {
    const auto* const price = ViewModel().storage.GetBoosterPriceData(booster_type_);
    if (!price) co_return;
    text_booster_cost_->SetText(engine::ToText(price->amount));
    if (const auto* const picture = price_sprites_->GetSpriteReference(engine::ToText(price->price_type)))
        if (const auto sprite = co_await LoadRequired(*picture)) image_price_->SetSprite(sprite);
}

void GameWindowBoosterView::ShowCount() {
    const int count = ViewModel().storage.GetAmount(booster_type_);
    const bool is_unlocked = ViewModel().unlocking.IsBoosterUnlocked(booster_type_);
    text_booster_count_->SetText(engine::ToText(count));
    // Exactly one of the three contents is visible: unlocked with 3 in stock shows the counter,
    // unlocked with 0 the price, and locked the lock, whatever the count.
    content_counter_->SetActive(is_unlocked && count > 0);
    content_currency_->SetActive(is_unlocked && count < 1);
    content_locked_->SetActive(!is_unlocked);
}

void GameWindowBoosterView::ListenToNotifications() {
    // Dropped before the null check, so that the old controller is let go also when the model has
    // just been emptied.
    notifications_ = {};
    const auto& notifications = ViewModel().boosters->notifications.Value();
    if (!notifications) return;
    notifications_ = notifications->ActiveBoosterNotification().Changed.Subscribe([this](BoosterType type) {
        if (type == booster_type_ && !ViewModel().level->IsPauseToken().Value())
            StartRoutine(bubble_stuck_->ShowBubble());
    });
}

engine::Routine GameWindowBoosterView::ShowLockedBubble() {
    co_await bubble_locked_->ShowBubble();
    // Sent however the bubble ended, by time or by HideBubble. The scenario then clears the token
    // if it still names this booster.
    OnActionDone(UiElementActionType::GameWindowBoosterLockedViewHidden, ICustomObject(booster_type_));
}

// --- those with a sign ---

void GameWindowBoosterView::ShowWhile(const Ref<SceneObject>& sign, FindFlag find) {
    auto& controller = ViewModel().boosters->controller;
    const auto follow = [this, sign, find, &controller] {
        auto* const booster = controller.Value() ? controller.Value()->TryGetBoosterController(booster_type_) : nullptr;
        auto* const flag = booster ? find(*booster) : nullptr;
        sign->SetActive(flag && flag->Value());
        // There is a single `flag_`, so a button can follow one sign: a second call of ShowWhile
        // would replace the subscription of the first.
        flag_ = flag ? flag->Changed.Subscribe([sign](bool is_on) { sign->SetActive(is_on); }) : engine::Subscription();
    };
    follow();
    subscriptions += controller.ModelChanged.Subscribe(follow);
}

void CellCheckBoosterView::OnStartActive() {
    GameWindowBoosterView::OnStartActive();
    ShowWhile(cell_check_bubble_view_, [](ISudokuGameBoosterController& booster) {
        auto* const check = dynamic_cast<sudoku::boosters::ICellCheckBoosterController*>(&booster);
        return check ? &check->NoWrongCellsNotificationShowToken() : nullptr;
    });
    // Undoes what ShowWhile has just shown: a flag that is already true belongs to an earlier
    // check. The message appears at the next change to true.
    cell_check_bubble_view_->SetActive(false);
}

void MagicEyeBoosterView::OnStartActive() {
    GameWindowBoosterView::OnStartActive();
    ShowWhile(magic_eye_is_active_content_, [](ISudokuGameBoosterController& booster) { return &booster.IsActive(); });
}

} // namespace screens::puzzle
