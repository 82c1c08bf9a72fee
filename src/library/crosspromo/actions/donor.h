// The actions that this game advertises. The game reports when the player views, starts or completes one. After each
// accepted report the list is loaded again, with the new state of the action.
#pragma once

#include <set>

#include "library/crosspromo/actions/requests.h"
#include "library/crosspromo/common/links.h"
#include "library/crosspromo/common/textures.h"

namespace cross_promo::actions {

struct OutgoingActionInfo : ExtendedActionInfo {
    // When the congratulation can't be read, the action has no rewards, no picture and no labels.
    OutgoingActionInfo(const RawActionModel& raw, const std::string& language, const Advertiser& advertiser,
                       const Logger& logger);
    std::string ToString() const;

    std::string AppPath, CrossAppName, StartCondition, IconUrl, PartnerBundleId;
    int Priority;
    AppsFlyerAttributionParameters AttributionParameters;
    std::vector<Reward> Rewards;
    std::string PictureUrl;
    std::optional<PopupTextData> PopupLabels;
};

class DonorCrossPromo;

// An action as it was when its list was loaded.
class OutgoingActionProvider {
public:
    OutgoingActionProvider(const RawActionModel& raw, OutgoingActionInfo info, DonorCrossPromo& donor)
        : info_(std::move(info)), data_(raw), donor_(donor) {}

    const OutgoingActionInfo& Info() const { return info_; }
    const OutgoingActionData& Data() const { return data_; }
    TextureTask GetIcon() const;
    TextureTask GetPicture() const;

    bool IsViewed() const { return data_.IsViewed(); }
    bool IsStarted() const { return data_.IsStarted(); }
    bool IsExpired() const { return data_.IsExpired(); }

    // Report to the backend what the player does. Each does nothing while the same report is still being sent.
    void SetViewed() const;
    void SetStarted() const;
    void Complete() const;

    std::string ToString() const;

private:
    OutgoingActionInfo info_;
    OutgoingActionData data_;
    DonorCrossPromo& donor_;
};

class DonorCrossPromo {
public:
    using Action = std::shared_ptr<const OutgoingActionProvider>;

    DonorCrossPromo(server::IRlvManager& client, CampaignTypeGetter campaign_type, Advertiser advertiser,
                    Logger logger);

    // Load the list and the settings. The tasks end, and the events are raised, also when a load fails.
    engine::Task<DonorCrossPromo*> Update();
    engine::Task<DonorCrossPromo*> UpdateSettings();
    engine::Event<DonorCrossPromo&> Updated, SettingsLoaded;
    // Raised when the backend has accepted that an action is complete. It is for the game to give the player the
    // rewards.
    engine::Event<const Action&> Completed;

    // The state of the list of actions; the settings have no state.
    cross_promo::State State() const { return state_; }
    const std::vector<Action>& OutgoingActions() const { return actions_; }
    // Null when there is no action with this id.
    Action GetOutgoingAction(const std::string& id) const;
    const std::optional<DonorSettingsProvider>& Settings() const { return settings_; }

private:
    friend class OutgoingActionProvider;
    enum class Report { View, Start, Complete };

    void TakeList(const std::optional<ActionLists>& answer);
    void Send(Report report, const std::string& id);
    void TakeReportAnswer(Report report, const std::string& id, int response_code);
    void TellCompleted(const std::string& id);

    const ActionsRequestFactory requests_;
    const CampaignTypeGetter campaign_type_;
    const Advertiser advertiser_;
    const Logger logger_;
    TexturesProvider icons_, pictures_;

    cross_promo::State state_ = State::None;
    std::vector<Action> actions_;
    std::optional<DonorSettingsProvider> settings_;
    Pending<DonorCrossPromo*> update_, settings_update_;
    std::set<std::pair<Report, std::string>> under_way_;
};

} // namespace cross_promo::actions
