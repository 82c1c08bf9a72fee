// Badges: the small marks that tell the player that something waits behind a button. Each has a text as its id.
#pragma once

#include <set>

#include "library/core/serialize/memento.h"

namespace window_layer::badges {

// A group is lit while any of its children is. It may itself be the child of other groups.
struct NotificationGroupModel {
    std::string group_id;
    std::vector<std::string> children;
    bool operator==(const NotificationGroupModel&) const = default;
};

// The groups that one feature adds and removes together.
struct NotificationPackModel {
    std::vector<NotificationGroupModel> groups;
    bool operator==(const NotificationPackModel&) const = default;
};

class INotificationsManager : public core::serialize::IMementoController {
public:
    // The set of lit badges may have changed. Not raised before `Run` or after `Stop`.
    engine::Event<> Changed;

    // --- groups; each feature adds its own at every start ---
    virtual void AddPack(NotificationPackModel pack) = 0;
    virtual void RemovePack(const NotificationPackModel& pack) = 0;

    // --- single badges; they are saved, and stay lit until they are cleared ---
    virtual void AddNotifications(const std::vector<std::string>& ids) = 0;
    virtual void ClearNotifications(const std::vector<std::string>& ids) = 0;
    void AddNotification(const std::string& id) { AddNotifications({id}); }
    void ClearNotification(const std::string& id) { ClearNotifications({id}); }

    // --- what is lit, groups included ---
    virtual const std::set<std::string>& Notifications() const = 0;
    bool HasNotification(const std::string& id) const { return Notifications().contains(id); }
};

} // namespace window_layer::badges
