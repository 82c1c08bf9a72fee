// Remembers in a file which uploads of each report are still to be done, so that the next run can go on with them.
#pragma once

#include "engine/base/event.h"
#include "library/core/logging/logging.h"

namespace diagnostics::reports {

struct UploadDataState {
    std::string type;
    // Whether the upload has ended.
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

// Call `LoadStates` first. Until then all other functions only log an error.
class ReportStatesController {
public:
    explicit ReportStatesController(core::logging::ILogging* logger) : logger_(logger) {}

    // Reads the file. A damaged one counts as empty.
    void LoadStates();
    std::vector<StatesData> GetStates() const;
    std::optional<StatesData> GetState(const std::string& id) const;

    // Adds a report, which must not be known yet, with the uploads that it needs.
    void AddStates(const std::string& id, const std::vector<std::string>& types);
    // Marks an upload as ended. After the last one the report is removed.
    void SetState(const std::string& id, const std::string& type);
    void RemoveState(const std::string& id);

    // A report was removed. The argument is its id.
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
