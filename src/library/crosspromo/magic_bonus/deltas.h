// Increments of the score wait on the device until the backend has confirmed them. So each arrives at least once: one
// whose answer is lost is sent again.
#pragma once

#include "library/core/io/data_storage.h"
#include "library/crosspromo/common/requests.h"
#include "library/crosspromo/common/state.h"

namespace cross_promo::magic_bonus {

struct MagicBonusDeltaModel {
    int Delta = 0;
    // When it was added, and when it was last sent: 0 for never.
    std::uint32_t Timestamp = 0, SendTimestamp = 0;

    static void Describe(auto& type) {
        type.Field("Delta", &MagicBonusDeltaModel::Delta);
        type.Field("Timestamp", &MagicBonusDeltaModel::Timestamp);
        type.Field("SendTimestamp", &MagicBonusDeltaModel::SendTimestamp);
    }
};

struct LocalSavingModel {
    std::string ServerUrl;
    std::vector<MagicBonusDeltaModel> Deltas;

    static void Describe(auto& type) {
        type.Field("ServerUrl", &LocalSavingModel::ServerUrl);
        type.Field("Deltas", &LocalSavingModel::Deltas);
    }
};

class MagicBonusDataStorage {
public:
    static constexpr const char* key = "CP::localSaveMagicBonus";

    MagicBonusDataStorage(core::io::IDataStorage& storage, std::string server_url, Logger logger)
        : storage_(storage), server_url_(std::move(server_url)), logger_(std::move(logger)) {}

    // A record that is damaged, or was made for another backend, gives way to an empty one, with a warning.
    void Load();
    void Save();
    LocalSavingModel& GetOrLoadSavingModel();
    std::vector<MagicBonusDeltaModel>& GetSavedDeltas() { return GetOrLoadSavingModel().Deltas; }
    bool HasDeltas() { return !GetSavedDeltas().empty(); }

    // These save.
    void AddDelta(const MagicBonusDeltaModel& delta);
    void ClearDeltas();
    // Those that were sent, at this time or before.
    void ClearSendedDeltas(std::uint32_t timestamp);

private:
    core::io::IDataStorage& storage_;
    const std::string server_url_;
    const Logger logger_;
    std::optional<LocalSavingModel> model_;
};

// Sends the sum of the waiting increments as one shift, and again until none is left.
class SyncDeltasController {
public:
    // Of the running action that takes the shifts; empty when there is none.
    using ActionIdSupplier = std::function<engine::Task<std::string>()>;

    SyncDeltasController(MagicBonusDataStorage& storage, IRlvManager& client, ActionIdSupplier action_id, Logger logger)
        : storage_(storage), client_(client), action_id_(std::move(action_id)), logger_(std::move(logger)) {}

    // Does nothing while it waits: for the action, for an answer, or in the pause after a failure.
    void ScheduleSendDeltas();
    bool IsWaiting() const { return !sync_.IsDone(); }
    // With the new progress.
    engine::Event<int> DeltaSuccessDelivered;
    // Before the pause.
    engine::Event<> DeltaNotDelivered;

private:
    engine::Routine SyncDeltas();
    // Marks all as sent, and gives their sum.
    int StampDeltas(std::uint32_t timestamp);

    MagicBonusDataStorage& storage_;
    IRlvManager& client_;
    const ActionIdSupplier action_id_;
    const Logger logger_;
    engine::Routine sync_;
};

} // namespace cross_promo::magic_bonus
