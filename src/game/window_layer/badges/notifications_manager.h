#pragma once

#include "game/game_foundation/engine_events/engine_events.h"
#include "game/game_foundation/saving/save_utils.h"
#include "game/window_layer/badges/notifications.h"

namespace window_layer::badges {

class NotificationsManager final : public INotificationsManager {
public:
    // `NotificationAccent` is raised from now on, also before `Run`.
    explicit NotificationsManager(game_foundation::engine_events::IEngineEventRaiser& frames);

    // Raised every three seconds: the beat to which all badges on the screen move.
    static engine::Event<>& NotificationAccent();

    void AddPack(NotificationPackModel pack) override;
    void RemovePack(const NotificationPackModel& pack) override;
    void AddNotifications(const std::vector<std::string>& ids) override;
    void ClearNotifications(const std::vector<std::string>& ids) override;
    const std::set<std::string>& Notifications() const override { return lit_; }

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::NotificationsSaveKey; }
    core::serialize::IDataRepository GetMemento() override;
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    void Run() override;
    void Stop() override { is_running_ = false; }

private:
    void CountToAccent(float seconds);
    void AddParents(const NotificationPackModel& pack);
    void TellOfSavedChange();
    void Recalculate();
    void Light(const std::string& id);

    engine::Subscription frames_;
    float since_accent_ = 0;
    std::vector<NotificationPackModel> packs_;
    // From the id of a badge to the groups that are lit with it.
    std::map<std::string, std::set<std::string>> parents_;
    std::set<std::string> saved_, lit_;
    bool is_running_ = false;
};

} // namespace window_layer::badges
