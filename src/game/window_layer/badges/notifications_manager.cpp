/*
 * Works out which badges are lit from two sources: the single badges that are saved, and the
 * groups of the packs. A change to either ends in `Recalculate`, which builds the lit set anew and
 * raises `Changed`, but only while the manager runs. What comes before `Run` is kept and counted
 * by it. The accent beat is separate and depends on frame time alone.
 */
#include "game/window_layer/badges/notifications_manager.h"

namespace window_layer::badges {

using core::serialize::IDataRepository;

constexpr float accent_period = 3; // seconds

NotificationsManager::NotificationsManager(game_foundation::engine_events::IEngineEventRaiser& frames)
    : frames_(frames.EngineUpdate.Subscribe(this, &NotificationsManager::CountToAccent)) {}

engine::Event<>& NotificationsManager::NotificationAccent() {
    // One event shared by the whole program, so a listener needs no reference to the manager.
    static engine::Event<> accent;
    return accent;
}

void NotificationsManager::CountToAccent(float seconds) {
    // Time beyond the period is dropped: 2.9 s plus a frame of 0.2 s raises once and starts again
    // from 0, not 0.1.
    if ((since_accent_ += seconds) < accent_period) return;
    since_accent_ = 0;
    NotificationAccent().Raise();
}

void NotificationsManager::AddPack(NotificationPackModel pack) {
    AddParents(packs_.emplace_back(std::move(pack)));
    Recalculate();
}

void NotificationsManager::RemovePack(const NotificationPackModel& pack) {
    // Takes away one equal pack only, so a pack added twice must be removed twice.
    if (const auto found = std::ranges::find(packs_, pack); found != packs_.end()) packs_.erase(found);
    // Built anew, because a remaining pack may hold the same link from child to group.
    parents_.clear();
    for (const NotificationPackModel& left : packs_) AddParents(left);
    Recalculate();
}

void NotificationsManager::AddParents(const NotificationPackModel& pack) {
    for (const NotificationGroupModel& group : pack.groups)
        for (const std::string& child : group.children) parents_[child].insert(group.group_id);
}

void NotificationsManager::AddNotifications(const std::vector<std::string>& ids) {
    const std::size_t before = saved_.size();
    saved_.insert(ids.begin(), ids.end());
    // An id that is already saved doesn't change the size, so it causes neither a save nor an
    // event.
    if (saved_.size() != before) TellOfSavedChange();
}

void NotificationsManager::ClearNotifications(const std::vector<std::string>& ids) {
    const std::size_t before = saved_.size();
    for (const std::string& id : ids) saved_.erase(id);
    if (saved_.size() != before) TellOfSavedChange();
}

void NotificationsManager::TellOfSavedChange() {
    if (is_running_) MementoChanged.Raise(*this);
    Recalculate();
}

void NotificationsManager::Recalculate() {
    if (!is_running_) return;
    lit_.clear();
    for (const std::string& id : saved_) Light(id);
    Changed.Raise();
}

void NotificationsManager::Light(const std::string& id) {
    // Stopping at an id that is already lit also ends the recursion when groups contain each other
    // in a circle.
    if (!lit_.insert(id).second) return;
    if (const auto groups = parents_.find(id); groups != parents_.end())
        for (const std::string& group : groups->second) Light(group);
}

IDataRepository NotificationsManager::GetMemento() {
    IDataRepository memento;
    memento.Put("items", std::vector<std::string>(saved_.begin(), saved_.end()));
    return memento;
}

void NotificationsManager::SetMemento(const IDataRepository& memento) {
    const auto items = memento.Get("items", std::vector<std::string>());
    // Lights nothing by itself: the loaded badges count from the next `Recalculate`, such as the
    // one in `Run`.
    saved_ = {items.begin(), items.end()};
}

void NotificationsManager::Run() {
    if (!std::exchange(is_running_, true)) Recalculate();
}

} // namespace window_layer::badges
