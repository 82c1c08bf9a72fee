/*
 * Holds the present values and their snapshots, and drives the controllers that feed them.
 * Controllers call back into `SetValue` and `IncValue`, which both end in `Write`, where the value
 * is stored and then announced. Saving gathers the values, the snapshots and the controllers' own
 * keys into one repository, and loading replaces them from it.
 */
#include "game/social/statistics/facade.h"

namespace social::statistics {

void StatisticCollectionFacade::Initialize() {
    // The controllers need the facade before they run, since a `Run` may write a value at once, as
    // the one for days played does.
    for (IStatisticController* const controller : controllers_) controller->Initialize(*this);
    if (is_running_) RunControllers();
    is_initialized_ = true;
}

void StatisticCollectionFacade::Run() {
    // Before `Initialize` this only notes the wish to run, and `Initialize` then starts the
    // controllers. A second `Run` needs a `Stop` in between, or the controllers would subscribe
    // twice and count changes double.
    if (is_initialized_) RunControllers();
    is_running_ = true;
}

void StatisticCollectionFacade::RunControllers() {
    for (IStatisticController* const controller : controllers_) controller->Run();
}

void StatisticCollectionFacade::Stop() {
    is_running_ = false;
    for (IStatisticController* const controller : controllers_) controller->Stop();
}

// --- the present values ---

void StatisticCollectionFacade::IncValue(StatisticValueType type, LargeNumber delta) {
    Write(type, current_.GetOrCreate(type).CurrentValue() + delta);
}

void StatisticCollectionFacade::Write(StatisticValueType type, LargeNumber value) {
    // Stored before the events, so that listeners to either one read the new value.
    current_.GetOrCreate(type).SetCurrentValue(value);
    MementoChanged.Raise(*this);
    ValueChanged.Raise(type);
}

void StatisticCollectionFacade::Clear() {
    current_ = {};
    // Also raises `MementoChanged`, which covers the values emptied above. `ValueChanged` is not
    // raised.
    RemoveSnapshots();
}

// --- snapshots ---

void StatisticCollectionFacade::CreateSnapshot(StatisticSnapshotType snapshot) {
    // Copies all values, so later writes leave the snapshot alone. An earlier snapshot of the same
    // kind is replaced.
    snapshots_[snapshot] = {.snapshot_type = snapshot, .common_statistic_data = current_};
    MementoChanged.Raise(*this);
}

void StatisticCollectionFacade::RemoveSnapshot(StatisticSnapshotType snapshot) {
    snapshots_.erase(snapshot);
    MementoChanged.Raise(*this);
}

void StatisticCollectionFacade::RemoveSnapshots() {
    snapshots_.clear();
    MementoChanged.Raise(*this);
}

const StatisticDataModel* StatisticCollectionFacade::GetSnapshotStatisticData(StatisticSnapshotType snapshot,
                                                                              StatisticValueType type) const {
    // The check comes first because `at` throws for a missing key.
    return HasSnapshot(snapshot) ? snapshots_.at(snapshot).common_statistic_data.Find(type) : nullptr;
}

// --- the profile ---

IDataRepository StatisticCollectionFacade::GetMemento() {
    std::vector<StatisticSnapshotDataModel> snapshots;
    for (const auto& [type, snapshot] : snapshots_) snapshots.push_back(snapshot);
    IDataRepository memento;
    memento.Put("common_statistic_data", current_);
    memento.Put("snapshots", snapshots);
    // The controllers write into the same repository, so their keys must differ from one another
    // and from the two above.
    for (const IStatisticController* const controller : controllers_) controller->Serialize(memento);
    return memento;
}

void StatisticCollectionFacade::SetMemento(const IDataRepository& memento) {
    const auto snapshots = memento.GetArray<StatisticSnapshotDataModel>("snapshots");
    current_ = memento.Get<CommonStatisticDataModel>("common_statistic_data");
    snapshots_.clear();
    // The map key is rebuilt from the record itself. If a kind appears twice, the last one wins.
    for (const StatisticSnapshotDataModel& snapshot : snapshots) snapshots_[snapshot.snapshot_type] = snapshot;
    for (IStatisticController* const controller : controllers_) controller->DeSerialize(memento);
}

} // namespace social::statistics
