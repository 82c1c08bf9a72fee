// The phone's notification service. It keeps its plan in a file, and while the program runs it shows what falls due on
// the desktop. Nothing is installed on the machine, so a program that has ended reminds of nothing.
#pragma once

#include <set>

#include "engine/application/application.h"
#include "engine/outside/local_notifications.h"
#include "engine/waiting/task.h"
#include "stand_ins/common/own_files.h"
#include "stand_ins/phone/desktop.h"

namespace stand_ins::panel {
class Panel;
}

namespace stand_ins::phone {

class LocalNotifications final : public engine::outside::ILocalNotifications {
    using NotificationPermission = engine::outside::NotificationPermission;

public:
    static constexpr const char* name = "LocalNotifications";
    LocalNotifications(engine::application::Application& application, panel::Panel& panel)
        : application_(application), panel_(panel) {}

    struct Behaviour {
        // Whether the player is asked for the permission, as on a phone. If not, notifications are allowed.
        bool asks_for_permission = false;
        // What has opened the game: the id of one of its notifications, until the game has read it, or of a push
        // message.
        std::string opened_by, opened_by_push_message;

        static void Describe(auto& type) {
            type.Field("asks_for_permission", &Behaviour::asks_for_permission);
            type.Field("opened_by", &Behaviour::opened_by);
            type.Field("opened_by_push_message", &Behaviour::opened_by_push_message);
        }
    };
    Behaviour behaviour = ReadBehaviour<Behaviour>(name);
    // Shows a notification that is due. Called on another thread. In tests on invented time nothing is shown.
    std::function<void(const Message&)> show = [this](const Message& message) { desktop_.Show(message); };

    struct Planned {
        std::string id, title, text;
        // In local time: "2025-03-10 07:00:00".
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
    // Ignores the notification without the player's permission, and for a channel that was not registered.
    void SendNotification(const Notification& notification, const std::string& channel_id) override;
    void CancelAllNotifications() override;
    std::optional<std::string> LastNotificationIntentData() override;
    std::string IntentExtra(std::string_view extra) const override;
    void RequestPermission() override;
    NotificationPermission Permission() const override;

private:
    struct State {
        // The player's answer when he was asked for the permission.
        NotificationPermission answer = NotificationPermission::NotRequested;
        std::vector<Planned> plan;

        static void Describe(auto& type) {
            type.Field("answer", &State::answer);
            type.Field("plan", &State::plan);
        }
    };
    engine::Task<> Ask();
    void BringBackTheGame(const std::string& id);

    engine::application::Application& application_;
    panel::Panel& panel_;
    Kept<State> kept_{name};
    std::set<std::string> channels_;
    bool is_asking_ = false;
    Desktop desktop_{[this](const std::string& id) { BringBackTheGame(id); }};
    Alarms alarms_{[this](const Message& message) { show(message); }};
};

} // namespace stand_ins::phone
