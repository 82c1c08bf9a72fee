/*
 * Keeps a list of reports with a flag for each upload they need, and mirrors it in a JSON file.
 * `AddStates` enters a report, `SetState` ticks off its uploads, and the entry goes when none is
 * pending. Changes are made in memory first and then written as a whole.
 */
#include "library/diagnostics/reports/upload/report_states.h"

#include "library/diagnostics/frame/file_store.h"

namespace diagnostics::reports {

// With A ended and B not, the result holds just B.
std::vector<std::string> StatesData::PendingTypes() const {
    std::vector<std::string> types;
    for (const auto& [type, is_finished] : states)
        if (!is_finished) types.push_back(type);
    return types;
}

void ReportStatesController::LoadStates() {
    // A file that gives no data still yields an empty list, so the controller counts as loaded
    // afterwards.
    saved_ = Converter::ReadFileAsJson<SaveData>(Paths::ReportStatesPath()).value_or(SaveData());
    // Entries with nothing pending are dropped in memory; the file follows at the next save.
    std::erase_if(saved_->states, [](const StatesData& entry) { return entry.PendingTypes().empty(); });
}

std::vector<StatesData> ReportStatesController::GetStates() const {
    return IsLoaded() ? saved_->states : std::vector<StatesData>();
}

std::optional<StatesData> ReportStatesController::GetState(const std::string& id) const {
    if (!IsLoaded()) return std::nullopt;
    const auto entry = std::ranges::find(saved_->states, id, &StatesData::id);
    return entry == saved_->states.end() ? std::nullopt : std::optional(*entry);
}

void ReportStatesController::AddStates(const std::string& id, const std::vector<std::string>& types) {
    // A report without uploads is not entered, as no later `SetState` would be due to remove it.
    if (!IsLoaded() || types.empty()) return;
    StatesData& entry = saved_->states.emplace_back(id);
    for (const std::string& type : types) entry.states.push_back({type});
    SaveStates();
}

void ReportStatesController::SetState(const std::string& id, const std::string& type) {
    if (!IsLoaded()) return;
    const auto entry = std::ranges::find(saved_->states, id, &StatesData::id);
    if (entry == saved_->states.end()) return;
    const auto upload = std::ranges::find(entry->states, type, &UploadDataState::type);
    if (upload != entry->states.end()) upload->state = true;
    // `RemoveState` saves by itself, so either branch writes the file. With A and B needed, ending
    // A saves the flag and ending B removes the entry.
    if (entry->PendingTypes().empty())
        RemoveState(id);
    else
        SaveStates();
}

void ReportStatesController::RemoveState(const std::string& id) {
    // An unknown id raises no event and writes nothing. Otherwise the entry is gone before
    // listeners run, and the file is written after them.
    if (!IsLoaded() || !std::erase_if(saved_->states, [&](const StatesData& entry) { return entry.id == id; })) return;
    RemoveStateEvent.Raise(id);
    SaveStates();
}

void ReportStatesController::SaveStates() const { Converter::WriteAsJson(*saved_, Paths::ReportStatesPath()); }

bool ReportStatesController::IsLoaded() const {
    if (!saved_) core::logging::IsError(logger_, this).Log("_saveStates is null. Need init.");
    return saved_.has_value();
}

} // namespace diagnostics::reports
