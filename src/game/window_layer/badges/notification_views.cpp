/*
 * Switches badge marks on and off by the notification ids that the manager holds. Both views
 * subscribe to its `Changed` event in `OnStartActive` and work out their marks afresh on each
 * raise, so they never count additions and removals. The animator component listens to a separate
 * accent event instead.
 */
#include "game/window_layer/badges/notification_views.h"

#include "engine/animation/animator.h"
#include "game/window_layer/badges/notifications_manager.h"

namespace window_layer::badges {

// --- NotificationView ---

void NotificationView::SetGlowEnable(bool is_enabled) {
    for (const auto& glow : glows) glow->SetActive(is_enabled);
}

void NotificationView::OnStartActive() {
    subscriptions += ViewModel().notifications_manager.Changed.Subscribe(this, &NotificationView::Show);
}

// One id that is set is enough; with no ids the mark stays dark.
bool NotificationView::IsLit() const {
    return std::ranges::any_of(ViewModel().notification_ids, [this](const auto& id) {
        return ViewModel().notifications_manager.HasNotification(id);
    });
}

void NotificationView::Show() {
    // Listeners hear of the change before the mark itself is switched.
    if (IsLit() != IsActive()) ActiveStateChanged.Raise(IsLit());
    if (notification) notification->SetActive(IsLit());
}

// --- CompositeNotificationView ---

void CompositeNotificationView::SetVisible(bool is_visible) {
    GetObject().SetActive(is_visible);
    // Without a view model there is nothing for `IsLit` to read.
    if (is_visible && SharedViewModel()) Show();
}

void CompositeNotificationView::OnStartActive() {
    subscriptions += ViewModel().notifications_manager.Changed.Subscribe(this, &CompositeNotificationView::Show);
}

bool CompositeNotificationView::IsLit(NotificationViewType type) const {
    return std::ranges::any_of(ViewModel().view_type_models, [&](const NotificationViewTypeModel& one) {
        return one.view_type == type && ViewModel().notifications_manager.HasNotification(one.notification_id);
    });
}

void CompositeNotificationView::Show() {
    const NotificationViewSettings* chosen = nullptr;
    // The first of equal priorities wins: of lit marks with 1, 3 and 3, the second is chosen.
    for (const NotificationViewSettings& mark : settings)
        if (IsLit(mark.view_type) && (!chosen || mark.priority > chosen->priority)) chosen = &mark;
    // With nothing lit, this turns the marks off.
    for (const NotificationViewSettings& mark : settings)
        mark.notificator->SetActive(chosen && mark.view_type == chosen->view_type);
}

// --- NotificationAccentAnimatorComponent ---

void NotificationAccentAnimatorComponent::Awake() {
    const engine::Ref animator(GetObject().Get<engine::animation::Animator>());
    // Checked just once, so an animator that is enabled later gets no accents.
    if (!animator || !animator->IsEnabled()) return;
    accents_ = NotificationsManager::NotificationAccent().Subscribe([animator] {
        // Tested again, as the animator may be gone by the time an accent comes.
        if (animator) animator->SetTrigger("Accent");
    });
}

} // namespace window_layer::badges
