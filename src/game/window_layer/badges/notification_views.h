// Badges on the screen.
#pragma once

#include "game/window_layer/badges/notifications.h"
#include "game/window_layer/views/bound_view.h"

namespace window_layer::badges {

struct NotificationViewModel final : IViewModelMarkup {
    NotificationViewModel(INotificationsManager& manager, std::vector<std::string> ids)
        : notifications_manager(manager), notification_ids(std::move(ids)) {}
    NotificationViewModel(INotificationsManager& manager, std::string id)
        : NotificationViewModel(manager, std::vector{std::move(id)}) {}

    INotificationsManager& notifications_manager;
    const std::vector<std::string> notification_ids;
};

// Shows a mark while any of its model's badges is lit.
class NotificationView final : public BaseSpecificUiElementView<NotificationViewModel> {
public:
    Ref<SceneObject> notification;
    std::vector<Ref<SceneObject>> glows;

    bool IsActive() const { return GetObject().IsActiveSelf() && notification->IsActiveSelf(); }
    // Raised just before the mark appears or disappears.
    engine::Event<bool> ActiveStateChanged;
    void SetGlowEnable(bool is_enabled);

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("notification", &NotificationView::notification);
        type.Field("glows", &NotificationView::glows);
    }

private:
    void OnModelResolve() override { Show(); }
    void OnStartActive() override;
    bool IsLit() const;
    void Show();
};

NAMED_ENUM(NotificationViewType, std::int32_t, Info, Check, ThumbUp, Attention)

struct NotificationViewTypeModel {
    NotificationViewType view_type;
    std::string notification_id;
};

struct CompositeNotificationViewModel final : IViewModelMarkup {
    CompositeNotificationViewModel(INotificationsManager& manager, std::vector<NotificationViewTypeModel> models)
        : notifications_manager(manager), view_type_models(std::move(models)) {}

    INotificationsManager& notifications_manager;
    const std::vector<NotificationViewTypeModel> view_type_models;
};

struct NotificationViewSettings {
    NotificationViewType view_type = NotificationViewType::Info;
    int priority = 0;
    Ref<SceneObject> notificator;

    static void Describe(auto& type) {
        type.Field("view_type", &NotificationViewSettings::view_type);
        type.Field("priority", &NotificationViewSettings::priority);
        type.Field("notificator", &NotificationViewSettings::notificator);
    }
};

// Shows only one kind of mark at a time: of the lit kinds the one with the highest priority, and of equal ones the
// first in `settings`.
class CompositeNotificationView final : public BaseSpecificUiElementView<CompositeNotificationViewModel> {
public:
    std::vector<NotificationViewSettings> settings;

    void SetVisible(bool is_visible);

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("settings", &CompositeNotificationView::settings);
    }

private:
    void OnModelResolve() override { Show(); }
    void OnStartActive() override;
    bool IsLit(NotificationViewType type) const;
    void Show();
};

// Makes a badge move every three seconds: sets the trigger "Accent" of the animator on the same object. An animator
// that is disabled when the object wakes is left alone for good.
class NotificationAccentAnimatorComponent final : public engine::scene::Component {
public:
    void Awake() override;
    void OnDestroy() override { accents_ = {}; }

private:
    engine::Subscription accents_;
};

} // namespace window_layer::badges
