// The actions that other games advertise and that the player does in this one. Their progress is kept on the device and
// reported to the backend. Each load of the list reports again what the backend has missed.
#pragma once

#include "library/crosspromo/actions/local_storage.h"
#include "library/crosspromo/actions/requests.h"
#include "library/crosspromo/common/requests.h"

namespace cross_promo::actions {

// Sends one report for each action at a time. When the progress grows several times meanwhile, only the last value is
// sent.
class PartnerActionsProgressController {
public:
    PartnerActionsProgressController(LocalStorageController& local, IRlvManager& client, Logger logger)
        : local_(local), requests_(client), logger_(std::move(logger)) {}

    void ChangeLocalProgressAndSave(const std::string& id, int progress);
    void SendChangeProgress(const std::string& id, int progress);
    engine::Event<> ScoreDelivered;

private:
    struct UnderWay {
        int sent, target;
    };
    void OnSendScoreResponseHandled(const std::string& id, int response_code);

    LocalStorageController& local_;
    const ActionsRequestFactory requests_;
    const Logger logger_;
    std::map<std::string, UnderWay> under_way_;
};

class IncomingActionProvider {
public:
    IncomingActionProvider(const RawActionModel& raw, PartnerActionsProgressController& progress, Logger logger)
        : info_(raw), data_(raw), progress_(progress), logger_(std::move(logger)) {}

    const ExtendedActionInfo& Info() const { return info_; }
    const OutgoingActionData& Data() const { return data_; }

    // Does nothing unless the progress grows.
    void SetProgress(int target);
    engine::Event<IncomingActionProvider&> ProgressUpdated;

private:
    friend class PartnerCrossPromo;
    // Sets the progress that the device remembers, and reports it to the backend.
    void SyncProgress(int target);

    ExtendedActionInfo info_;
    OutgoingActionData data_;
    PartnerActionsProgressController& progress_;
    Logger logger_;
};

class PartnerCrossPromo {
public:
    using Action = std::shared_ptr<IncomingActionProvider>;

    PartnerCrossPromo(core::io::IDataStorage& storage, IRlvManager& client, Logger logger);

    // Loads the list. The task ends, and `Updated` is raised, also when the load fails.
    engine::Task<PartnerCrossPromo*> Update();
    engine::Event<PartnerCrossPromo&> Updated;

    cross_promo::State State() const { return state_; }
    // Before the first load, and after one that failed, these are the actions that the device remembers.
    const std::vector<Action>& IncomingActions() const { return actions_; }

private:
    void TakeList(const std::optional<ActionLists>& answer);
    void ListLocalActions();
    void SyncWithLocalActionsProgress();
    void OnScoreDelivered();
    engine::Routine Reload();

    const Logger logger_;
    const ActionsRequestFactory requests_;
    LocalStorageController local_;
    PartnerActionsProgressController progress_;
    engine::Subscription deliveries_;

    cross_promo::State state_ = State::None;
    std::vector<Action> actions_;
    Pending<PartnerCrossPromo*> update_;

    // Set when the list holds an action that this game has never reported on. The time for it begins with the first
    // report, so the list is loaded again after that.
    bool reloads_after_delivery_ = false;
    bool has_reloaded_ = false;
    Pauses pauses_;
    engine::Routine reload_;
};

} // namespace cross_promo::actions
