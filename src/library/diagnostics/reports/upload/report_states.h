// Which uploads each report still waits for. It is kept in a file, so that the next run goes on where this one stops.
#pragma once

#include "engine/base/event.h"
#include "library/core/logging/logging.h"

namespace diagnostics::reports {

struct UploadDataState {
    std::string type;
    // It is finished.
    bool state = false;

    static void Describe(auto& type) {
        type.Field("type", &UploadDataState::type);
        type.Field("state", &UploadDataState::state);
    }
};

struct StatesData {
    std::vector<std::string> PendingTypes() const;

    std::string id;
    std::vector<UploadDataState> states;

    static void Describe(auto& type) {
        type.Field("id", &StatesData::id);
        type.Field("states", &StatesData::states);
    }
};

// Before `LoadStates` all else logs an error and does nothing.
class ReportStatesController {
public:
    explicit ReportStatesController(core::logging::ILogging* logger) : logger_(logger) {}

    // A file that can't be read counts as empty.
    void LoadStates();
    std::vector<StatesData> GetStates() const;
    std::optional<StatesData> GetState(const std::string& id) const;

    // For a report that has none yet.
    void AddStates(const std::string& id, const std::vector<std::string>& types);
    // That upload is finished. With the last one the report is removed.
    void SetState(const std::string& id, const std::string& type);
    void RemoveState(const std::string& id);

    // With the id, which is forgotten by then.
    engine::Event<const std::string&> RemoveStateEvent;

private:
    struct SaveData {
        std::vector<StatesData> states;
        static void Describe(auto& type) { type.Field("states", &SaveData::states); }
    };

    bool IsLoaded() const;
    void SaveStates() const;

    core::logging::ILogging* const logger_;
    std::optional<SaveData> saved_;
};

} // namespace diagnostics::reports
