/*
 * Makes the badges known to the engine: the views and the accent component as types, the manager
 * and the debug page as services.
 */
#include "game/window_layer/badges/room.h"

#include "engine/base/container.h"
#include "game/window_layer/badges/debug_page.h"
#include "game/window_layer/badges/notification_views.h"
#include "game/window_layer/badges/notifications_manager.h"

namespace window_layer::badges {

void RegisterTypes(engine::TypeList& types) {
    types.Add<NotificationView, CompositeNotificationView, NotificationAccentAnimatorComponent>();
}

void RegisterServices(engine::Container& services) {
    // Offered also as a memento controller, the interface through which its badges are saved and
    // loaded.
    services.Add<NotificationsManager>().As<INotificationsManager>().As<core::serialize::IMementoController>();
    services.Add<NotificationsDebugMenu>().As<debug_menu::IDebugMenu>();
}

} // namespace window_layer::badges
