// Where planned reminders go.
#pragma once

#include "engine/outside/local_notifications.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/game_foundation/engine_events/engine_events.h"

namespace events::mobile_notifications {

class IMobileNotificationsPlatformController {
public:
    virtual ~IMobileNotificationsPlatformController() = default;

    // Raised with the id under which the notification was scheduled, or with the id of a push message.
    engine::Event<const std::string&> AppLaunchedByNotification;
    virtual void Initialize() = 0;
    // Adds a notification to those that wait already.
    virtual void Schedule(const std::string& id, const std::string& title, const std::string& body,
                          engine::DateTime fire_time, const std::string& small_icon, const std::string& large_icon,
                          int badge_number) = 0;
    virtual void ClearAllNotifications() = 0;
};

// Hands them to the phone. It asks for the permission at the start, and tells the bus what the player has answered.
class MobileNotificationsAndroidController final : public IMobileNotificationsPlatformController {
public:
    static constexpr const char* ChannelId = "Default";
    static constexpr const char* ChannelName = "Default Channel";
    static constexpr const char* ChannelDescription = "Default Notifications";

    MobileNotificationsAndroidController(engine::outside::ILocalNotifications& phone,
                                         game_foundation::engine_events::IEngineEventRaiser& engine_events,
                                         game_foundation::custom_events::ICustomEventsManager& bus)
        : phone_(phone), engine_events_(engine_events), bus_(bus) {}

    void Initialize() override;
    void Schedule(const std::string& id, const std::string& title, const std::string& body, engine::DateTime fire_time,
                  const std::string& small_icon, const std::string& large_icon, int badge_number) override;
    void ClearAllNotifications() override;

private:
    void RequestPermission();
    void HandleLaunchIntent();

    engine::outside::ILocalNotifications& phone_;
    game_foundation::engine_events::IEngineEventRaiser& engine_events_;
    game_foundation::custom_events::ICustomEventsManager& bus_;
    // The launch that was reported already: the phone names it again whenever the game comes back.
    std::string cached_app_launch_id_;
    engine::Subscription permission_poll_, pauses_;
};

// For a build without a phone: only writes to the log.
class MobileNotificationsEditorController final : public IMobileNotificationsPlatformController {
public:
    void Initialize() override {}
    void Schedule(const std::string& id, const std::string& title, const std::string& body, engine::DateTime fire_time,
                  const std::string& small_icon, const std::string& large_icon, int badge_number) override;
    void ClearAllNotifications() override;
};

// For the log.
inline std::string FireTimeText(engine::DateTime time) { return engine::Format(time, "dd.MM.yyyy HH:mm:ss"); }

} // namespace events::mobile_notifications
