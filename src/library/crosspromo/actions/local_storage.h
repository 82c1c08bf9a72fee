// Keeps the progress of incoming actions on the device until the backend has heard of it.
#pragma once

#include "library/core/io/data_storage.h"
#include "library/crosspromo/actions/models.h"

namespace cross_promo::actions {

struct IncomingActionLocalData {
    static IncomingActionLocalData Of(const ExtendedActionInfo& info, int progress);
    RawActionModel ToRawAction() const;

    std::string action_id;
    int progress = 0;
    std::string complete_condition;
    int begin_timer = 0, complete_timer = 0;

    std::string ToString() const;
    static void Describe(auto& type) {
        type.Field("actionId", &IncomingActionLocalData::action_id);
        type.Field("progress", &IncomingActionLocalData::progress);
        type.Field("completeCondition", &IncomingActionLocalData::complete_condition);
        type.Field("begin_timer", &IncomingActionLocalData::begin_timer);
        type.Field("complete_timer", &IncomingActionLocalData::complete_timer);
    }
};

class LocalStorageController {
public:
    static constexpr const char* key = "CP::ExtendedModelKey";
    using Records = std::vector<IncomingActionLocalData>;

    // Loads the records at once. When they can't be read, there are none, and a warning is logged.
    LocalStorageController(core::io::IDataStorage& storage, Logger logger);

    const Records& Incoming() const { return cache_.incoming; }
    std::optional<int> TryFindProgress(const std::string& id) const;

    // Change the records in memory; `Save` writes them. `TrySetTargetProgress` answers false when the action has no
    // record.
    bool TrySetTargetProgress(const std::string& id, int progress);
    void Replace(Records records);
    void Save();

private:
    struct ExtendedCacheModel {
        Records incoming;
        static void Describe(auto& type) { type.Field("incoming", &ExtendedCacheModel::incoming); }
    };

    core::io::IDataStorage& storage_;
    Logger logger_;
    ExtendedCacheModel cache_;
};

} // namespace cross_promo::actions
