// The actions that other games have set the player in this one. The game raises their progress; that is kept on the
// device and reported, and each load of the list repeats what the backend has missed.
#pragma once

#include "library/crosspromo/actions/local_storage.h"
#include "library/crosspromo/actions/requests.h"
#include "library/crosspromo/common/requests.h"

namespace cross_promo::actions {

// Reports one progress of an action at a time. Of those that pile up meanwhile, only the last is sent.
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

    // Only ever raises it.
    void SetProgress(int target);
    engine::Event<IncomingActionProvider&> ProgressUpdated;

private:
    friend class PartnerCrossPromo;
    // To what the device remembers.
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

    // Ends, and raises `Updated`, after a good answer and after a bad one.
    engine::Task<PartnerCrossPromo*> Update();
    engine::Event<PartnerCrossPromo&> Updated;

    cross_promo::State State() const { return state_; }
    // Before the first answer, and after a bad one, those that the device remembers.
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

    // An action is new to this game: its times begin with the first report, so the list is loaded again after that.
    bool reloads_after_delivery_ = false;
    bool has_reloaded_ = false;
    Pauses pauses_;
    engine::Routine reload_;
};

} // namespace cross_promo::actions
