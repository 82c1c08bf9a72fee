// The reminders that the game leaves on the device while it is away. All are taken back when it returns.
#pragma once

#include "library/core/serialize/memento.h"

namespace events::mobile_notifications {

class IMobileNotificationsFacade : public core::serialize::IMementoController {
public:
    // Raised with the id of the notification by which the player has opened the game.
    engine::Event<const std::string&> AppLaunchedByNotification;

    // The player's switch for all of them.
    virtual bool IsBlockNotifications() const = 0;
    virtual void SetIsBlockNotifications(bool is_blocked) = 0;

    // Whether the config switches reminders on. `Initialize` is not called otherwise.
    virtual bool IsFeatureEnabled() const = 0;
    // With debugging, the log tells how each reminder is planned.
    virtual void Initialize(bool is_debug_enabled) = 0;

    virtual bool HasNotification(std::string_view id) const = 0;
    // The localisation term of the notification's title, which the statistics call its body; empty for an unknown id.
    virtual std::string GetNotificationBody(std::string_view id) const = 0;
};

} // namespace events::mobile_notifications
