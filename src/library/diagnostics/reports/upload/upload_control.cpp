/*
 * Shares out reports among the upload managers and records which of them have finished. After
 * `Run` has loaded the states, `AddReport` passes each raised report to the managers concerned,
 * and their `UploadReportComplete` is written back into the states.
 */
#include "library/diagnostics/reports/upload/upload_control.h"

namespace diagnostics::reports {

UploadReportsControl::UploadReportsControl(ModuleParameters& services, ArchiveManager& archives,
                                           engine::Event<const Report&>& reports,
                                           std::vector<IReportUploadManager*> managers)
    : archives_(archives), reports_(reports), managers_(std::move(managers)), states_(&services.logger) {
    services.runner.Register(this, [this] { Run(); });
}

void UploadReportsControl::Run() {
    // Must come before the subscriptions, as `AddReport` decides by these states who still gets a
    // report.
    states_.LoadStates();
    subscriptions_ += reports_.Subscribe(this, &UploadReportsControl::AddReport);
    for (IReportUploadManager* const manager : managers_)
        subscriptions_ += manager->UploadReportComplete.Subscribe(
            [this, manager](const Report& report) { states_.SetState(report.Id(), manager->Type()); });
    // An archive and its state are removed together, whichever of the two is removed first.
    subscriptions_ += archives_.OnRemove.Subscribe(&states_, &ReportStatesController::RemoveState);
    subscriptions_ +=
        states_.RemoveStateEvent.Subscribe([this](const std::string& id) { archives_.RemoveArchive(id); });
    tidying_.Start();
}

void UploadReportsControl::AddReport(const Report& report) {
    std::vector<std::string> types;
    if (const auto known = states_.GetState(report.Id())) {
        types = known->PendingTypes();
    } else {
        for (const IReportUploadManager* const manager : managers_)
            if (manager->CanUpload(report)) types.push_back(manager->Type());
        // Stored before any upload starts, because a manager may raise `UploadReportComplete`
        // within `UploadReport`, and `SetState` then refers to this entry. With two willing
        // managers, `types` holds "RlvServer" and "UlVoClient".
        states_.AddStates(report.Id(), types);
    }
    for (const std::string& type : types) {
        const auto manager = std::ranges::find(managers_, type, &IReportUploadManager::Type);
        if (manager != managers_.end()) (*manager)->UploadReport(report);
    }
}

// Covers archives that have disappeared without `OnRemove` being raised.
void UploadReportsControl::ForgetLostArchives() {
    for (const StatesData& entry : states_.GetStates())
        if (!archives_.IsExistArchive(entry.id)) states_.RemoveState(entry.id);
}

} // namespace diagnostics::reports
