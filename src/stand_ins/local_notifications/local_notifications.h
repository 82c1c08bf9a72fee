// The phone's notification service. It keeps its plan in a file, and while the program runs it shows what falls due on
// the desktop. Nothing is installed on the machine, so a program that has ended reminds of nothing.
#pragma once

#include <set>

#include "engine/outside/local_notifications.h"
#include "engine/waiting/task.h"
#include "stand_ins/local_notifications/desktop.h"
#include "stand_ins/own_files.h"

namespace stand_ins::panel {
class Panel;
}

namespace stand_ins::local_notifications {

class LocalNotifications final : public engine::outside::ILocalNotifications {
    using NotificationPermission = engine::outside::NotificationPermission;

public:
    static constexpr const char* name = "LocalNotifications";
    explicit LocalNotifications(panel::Panel& panel) : panel_(panel) {}

    struct Behaviour {
        // As a phone does. A desktop allows notifications without asking.
        bool asks_for_permission = false;
        // What has opened the game: the id of one of its notifications, or of a push message.
        std::string opened_by, opened_by_push_message;

        static void Describe(auto& type) {
            type.Field("asks_for_permission", &Behaviour::asks_for_permission);
            type.Field("opened_by", &Behaviour::opened_by);
            type.Field("opened_by_push_message", &Behaviour::opened_by_push_message);
        }
    };
    Behaviour behaviour = ReadBehaviour<Behaviour>(name);
    // Is called on another thread. On invented time nothing is shown.
    std::function<void(const Message&)> show = ShowOnDesktop;

    struct Planned {
        std::string id, title, text;
        // By the wall clock: "2025-03-10 07:00:00".
        std::string time;
        int number = 0;

        static void Describe(auto& type) {
            type.Field("id", &Planned::id);
            type.Field("title", &Planned::title);
            type.Field("text", &Planned::text);
            type.Field("time", &Planned::time);
            type.Field("number", &Planned::number);
        }
    };
    const std::vector<Planned>& Plan() const { return kept_->plan; }

    void RegisterNotificationChannel(const Channel& channel) override { channels_.insert(channel.id); }
    // Dropped without the permission, and on a channel that nobody has registered.
    void SendNotification(const Notification& notification, const std::string& channel_id) override;
    void CancelAllNotifications() override;
    std::optional<std::string> LastNotificationIntentData() const override;
    std::string IntentExtra(std::string_view extra) const override;
    void RequestPermission() override;
    NotificationPermission Permission() const override;

private:
    struct State {
        // What the player has said when asked.
        NotificationPermission answer = NotificationPermission::NotRequested;
        std::vector<Planned> plan;

        static void Describe(auto& type) {
            type.Field("answer", &State::answer);
            type.Field("plan", &State::plan);
        }
    };
    engine::Task<> Ask();

    panel::Panel& panel_;
    Kept<State> kept_{name};
    std::set<std::string> channels_;
    bool is_asking_ = false;
    Alarms alarms_{[this](const Message& message) { show(message); }};
};

} // namespace stand_ins::local_notifications
