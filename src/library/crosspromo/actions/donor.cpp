/*
 * Loads the advertised actions and the donor settings, and reports to the backend what the player
 * does. A provider hands its report to `Send`, which remembers it until the answer comes; an
 * accepted report leads to a new load of the list. The viewed and started flags thus change by
 * replacing the providers, not by editing them. Providers and pending requests refer back to the
 * `DonorCrossPromo`, which must outlive them.
 */
#include "library/crosspromo/actions/donor.h"

#include <fmt/format.h>

#include "engine/base/text.h"
#include "engine/data/json.h"
#include "library/crosspromo/common/requests.h"

namespace cross_promo::actions {

using namespace core::logging;

// --- one action ---

OutgoingActionInfo::OutgoingActionInfo(const RawActionModel& raw, const std::string& language,
                                       const Advertiser& advertiser, const Logger& logger)
    : ExtendedActionInfo(raw),
      AppPath(raw.app_path),
      CrossAppName(raw.partner_app),
      StartCondition(raw.start_condition),
      IconUrl(raw.app_icon),
      PartnerBundleId(raw.partner_bundle_id),
      Priority(raw.priority),
      AttributionParameters(AppsFlyerAttributionParameters::For(
          PartnerBundleId, advertiser.project_uid + "_crosspromo_ext_" + CrossAppName, advertiser.apps_flyer_app_id)) {
    // The initializer of `AttributionParameters` reads `PartnerBundleId` and `CrossAppName`, so
    // both must stay declared before it. A project "p1" and a partner "game2" give it the name
    // "p1_crosspromo_ext_game2".
    AttributionParameters.Parameters.emplace_back("af_c_id", ActionId);
    // Unreadable congratulation data costs the action only its rewards, picture and labels: the
    // error is logged and the action stays in the list. Exceptions of other types leave the
    // constructor.
    try {
        const auto congratulation = engine::FromValue<CongratulationModel>(engine::ReadJson(raw.congratulation));
        Rewards = congratulation.rewards;
        PictureUrl = congratulation.picture;
        PopupLabels = congratulation.LabelsFor(language);
    } catch (const engine::Error& error) {
        IsWarn(logger.get(), this)
            .LogFormat("Id={0}: Error on parse congratulation data: [{1}] {2}", ActionId, raw.congratulation, error);
    }
}

std::string OutgoingActionInfo::ToString() const {
    std::vector<std::string> rewards;
    for (const Reward& reward : Rewards) rewards.push_back(reward.ToString());
    return fmt::format(
        "[Info: id={}, Rewards=({}), priority={}, CrossApp={}, appUrl={}, start conditions = ({}), "
        "end conditions = ({}) popup={}]",
        ActionId, engine::Joined(rewards, ","), Priority, CrossAppName, AppPath, StartCondition, CompleteCondition,
        PopupLabels ? PopupLabels->ToString() : "");
}

TextureTask OutgoingActionProvider::GetIcon() const {
    // An empty URL is only logged; the texture is requested all the same, so the caller gets a
    // task either way.
    if (info_.IconUrl.empty())
        IsWarn(donor_.logger_.get(), this).LogFormat("Action {0} app_icon url is empty!", info_.ActionId);
    return donor_.icons_.GetOrLoadTexture(info_.IconUrl);
}

TextureTask OutgoingActionProvider::GetPicture() const { return donor_.pictures_.GetOrLoadTexture(info_.PictureUrl); }

void OutgoingActionProvider::SetViewed() const {
    // The flag is that of the loaded list. A provider that the game keeps from an older list goes
    // on answering as it did then.
    if (IsViewed())
        IsWarn(donor_.logger_.get(), this).LogFormat("Call SetViewed: Action {0} already viewed!", info_.ActionId);
    else
        donor_.Send(DonorCrossPromo::Report::View, info_.ActionId);
}

void OutgoingActionProvider::SetStarted() const {
    if (IsStarted())
        IsWarn(donor_.logger_.get(), this).LogFormat("Call SetStarted: Action {0} already started!", info_.ActionId);
    else
        donor_.Send(DonorCrossPromo::Report::Start, info_.ActionId);
}

// No flag is checked here. Only `Send` holds back a repeat, and only until the first report is
// answered.
void OutgoingActionProvider::Complete() const { donor_.Send(DonorCrossPromo::Report::Complete, info_.ActionId); }

std::string OutgoingActionProvider::ToString() const {
    return fmt::format("Outgoing Action: {}, {}, IsStarted={}, IsViewed={}", info_.ToString(), data_.ToString(),
                       LogText(IsStarted()), LogText(IsViewed()));
}

// --- the list and the settings ---

DonorCrossPromo::DonorCrossPromo(IRlvManager& client, CampaignTypeGetter campaign_type, Advertiser advertiser,
                                 Logger logger)
    : requests_(client),
      campaign_type_(std::move(campaign_type)),
      advertiser_(std::move(advertiser)),
      logger_(std::move(logger)),
      icons_("CrossPromoIcons", logger_),
      pictures_("CrossPromoPictures", logger_) {}

// The result shares ownership, so it stays usable after a new list has replaced this one.
DonorCrossPromo::Action DonorCrossPromo::GetOutgoingAction(const std::string& id) const {
    for (const Action& action : actions_)
        if (action->Info().ActionId == id) return action;
    return nullptr;
}

engine::Task<DonorCrossPromo*> DonorCrossPromo::Update() {
    return update_.JoinOr([this] {
        // The old actions stay in place until the answer comes, so they can still be read while
        // the state is `Loading`.
        state_ = State::Loading;
        requests_.LoadDonorActions(std::bind_front(&DonorCrossPromo::TakeList, this), campaign_type_);
    });
}

// Takes the answer to a list request. Without an answer the state becomes `Error` and the list is
// left empty; the old actions are not kept. The task and the event come last, so whoever they wake
// sees the new state and list.
void DonorCrossPromo::TakeList(const std::optional<ActionLists>& answer) {
    state_ = answer ? State::Loaded : State::Error;
    actions_.clear();
    if (answer) {
        const std::string language = SystemLanguageCode();
        std::vector<std::string> icons, pictures;
        for (const RawActionModel& raw : answer->extended_actions) {
            OutgoingActionInfo info(raw, language, advertiser_, logger_);
            icons.push_back(info.IconUrl);
            pictures.push_back(info.PictureUrl);
            actions_.push_back(std::make_shared<OutgoingActionProvider>(raw, std::move(info), *this));
        }
        // Reached only with a list that has arrived, so a failed load prunes no textures.
        icons_.PruneOnce(icons);
        pictures_.PruneOnce(pictures);
    }
    update_.Complete(this);
    Updated.Raise(*this);
}

engine::Task<DonorCrossPromo*> DonorCrossPromo::UpdateSettings() {
    return settings_update_.JoinOr([this] {
        // Unlike the list, the old settings are gone as soon as loading begins, and they stay
        // empty if it fails.
        settings_.reset();
        requests_.LoadDonorSettings([this](std::optional<DonorSettingsProvider> settings) {
            settings_ = std::move(settings);
            settings_update_.Complete(this);
            SettingsLoaded.Raise(*this);
        });
    });
}

// --- reports ---

void DonorCrossPromo::Send(Report report, const std::string& id) {
    // The key is the kind of report together with the id: a second `View` of "a" is dropped while
    // the first is unanswered, but a `Start` of "a" is sent. It is entered before sending, so that
    // an answer given within the call finds it to erase.
    if (!under_way_.emplace(report, id).second) return;
    // Binding copies the id, which is needed because the provider that owns the string may be gone
    // when the answer comes.
    const auto answered = std::bind_front(&DonorCrossPromo::TakeReportAnswer, this, report, id);
    switch (report) {
        case Report::View:
            return requests_.SendActionView(id, answered);
        case Report::Start:
            return requests_.SendActionStart(id, answered);
        case Report::Complete:
            return requests_.SendActionComplete(id, answered);
    }
}

void DonorCrossPromo::TakeReportAnswer(Report report, const std::string& id, int response_code) {
    // Erased whatever the code, so that a refused report can be sent again.
    under_way_.erase({report, id});
    const bool is_completion = report == Report::Complete;
    if (is_completion) IsInfo(logger_.get(), this).LogFormat("Action {0} complete rc={1}", id, response_code);
    if (response_code != 0) return;
    // Must come before the new load, since the action is looked up in the present list and the
    // next one may not have it.
    if (is_completion) TellCompleted(id);
    Update().Detach();
}

void DonorCrossPromo::TellCompleted(const std::string& id) {
    // The local pointer keeps the action alive even if a listener causes the list to be replaced.
    // The action can be missing when a load that ended during the report dropped it or failed.
    if (const Action action = GetOutgoingAction(id))
        Completed.Raise(action);
    else
        IsWarn(logger_.get(), this).LogFormat("Completed action ({0}) not found!", id);
}

} // namespace cross_promo::actions
