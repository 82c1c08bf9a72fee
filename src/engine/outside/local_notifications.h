#pragma once

#include <optional>
#include <string>

#include "engine/base/enumeration.h"
#include "engine/base/time.h"

namespace engine::outside {

NAMED_ENUM(NotificationPermission, int, NotRequested, Allowed, Denied, DeniedDontAskAgain, RequestPending,
           NotificationsBlockedForApp)

// The phone's service that shows an application's notifications at a later time.
class ILocalNotifications {
public:
    virtual ~ILocalNotifications() = default;

    // A group of notifications that the player can switch off together in the phone's settings.
    struct Channel {
        enum class Importance { None = 0, Low = 2, Default = 3, High = 4 };
        enum class LockScreenVisibility { Secret = -1, Private = 0, Public = 1 };

        std::string id, name, description;
        Importance importance = Importance::Default;
        bool can_show_badge = false, enable_vibration = false, enable_lights = false, can_bypass_do_not_disturb = false;
        LockScreenVisibility lock_screen_visibility = LockScreenVisibility::Private;
    };
    virtual void RegisterNotificationChannel(const Channel& channel) = 0;

    struct Notification {
        std::string title, text, small_icon, large_icon;
        // When to show the notification, in local time.
        DateTime fire_time;
        // The number on the application's icon.
        int number = 0;
        // A text for `LastNotificationIntentData`, if the player opens the application by this notification.
        std::string intent_data;
    };
    // Plans one more notification.
    virtual void SendNotification(const Notification& notification, const std::string& channel_id) = 0;
    virtual void CancelAllNotifications() = 0;

    // The `intent_data` of the notification by which the application was last opened; none when it was opened in
    // another way. It may be told only once.
    virtual std::optional<std::string> LastNotificationIntentData() = 0;
    // A text that came with whatever opened the application; empty when there is none of that name.
    virtual std::string IntentExtra(std::string_view name) const = 0;

    // Asks the player, unless he has already decided. `Permission` is `RequestPending` until he answers.
    virtual void RequestPermission() = 0;
    virtual NotificationPermission Permission() const = 0;
};

} // namespace engine::outside
