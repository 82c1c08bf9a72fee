// Increments of the score wait on the device until the backend has confirmed them. So each arrives at least once: one
// whose answer is lost is sent again.
#pragma once

#include "library/core/io/data_storage.h"
#include "library/crosspromo/common/requests.h"
#include "library/crosspromo/common/state.h"

namespace cross_promo::magic_bonus {

struct MagicBonusDeltaModel {
    int Delta = 0;
    // When the increment was added, and when it was last sent, in seconds since 1970. The second is 0 when it was never
    // sent.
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

    // When the record is damaged or belongs to another backend, it counts as empty, and a warning is logged.
    void Load();
    void Save();
    LocalSavingModel& GetOrLoadSavingModel();
    std::vector<MagicBonusDeltaModel>& GetSavedDeltas() { return GetOrLoadSavingModel().Deltas; }
    bool HasDeltas() { return !GetSavedDeltas().empty(); }

    // Change the increments and save them.
    void AddDelta(const MagicBonusDeltaModel& delta);
    void ClearDeltas();
    // Removes the increments that were last sent at this time or earlier.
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
    // Answers with the id of the game action whose progress is the score, or with an empty text when that can't be
    // started.
    using ActionIdSupplier = std::function<engine::Task<std::string>()>;

    SyncDeltasController(MagicBonusDataStorage& storage, IRlvManager& client, ActionIdSupplier action_id, Logger logger)
        : storage_(storage), client_(client), action_id_(std::move(action_id)), logger_(std::move(logger)) {}

    // Begins to send. Does nothing while `IsWaiting`: for the game action, for an answer, or for the end of a pause.
    void ScheduleSendDeltas();
    bool IsWaiting() const { return !sync_.IsDone(); }
    // Raised when the backend has accepted increments, with the new score.
    engine::Event<int> DeltaSuccessDelivered;
    // Raised when the backend has not accepted increments. They are sent again after a pause.
    engine::Event<> DeltaNotDelivered;

private:
    engine::Routine SyncDeltas();
    // Marks all increments as sent at this time, and answers with their sum.
    int StampDeltas(std::uint32_t timestamp);

    MagicBonusDataStorage& storage_;
    IRlvManager& client_;
    const ActionIdSupplier action_id_;
    const Logger logger_;
    engine::Routine sync_;
};

} // namespace cross_promo::magic_bonus
