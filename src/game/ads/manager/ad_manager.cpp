/*
 * Builds the ad units from the config, starts the mediation and passes on what happens to each
 * unit. InitializeMediation creates the units and their formats. With the mediation, the manager
 * becomes ready only when the SDK reports success, after the consent is passed and the formats are
 * activated; without it, at once. From then on the events of the units become AdStarted,
 * AdFinished and MementoChanged. Whether the player has switched advertisements off is kept in the
 * user data, which is also what gets saved.
 */
#include "game/ads/manager/ad_manager.h"

#include "game/game_foundation/logger/project_logger.h"
#include "game/game_foundation/saving/save_utils.h"

namespace ads::manager {

using formats::LogAds;
using game_foundation::logger::ProjectLogger;

void BaseAdManager::SetIsAvailable(bool is_available) {
    // The two flags are opposites, so being different means that nothing changes: disabled = false
    // and is_available = true ends here, without an event.
    if (services_.user_data.GetIsDisabled() != is_available) return;
    services_.user_data.SetIsDisabled(!is_available);
    AvailabilityStateChanged.RaiseToEach(is_available);
}

// The condition of the config is evaluated anew on each call, but not while advertisements are
// switched off.
bool BaseAdManager::IsAvailable() const {
    return !services_.user_data.GetIsDisabled() &&
           services_.evaluator.Evaluate<bool>(AdConfig().mediation_start_condition);
}

std::vector<std::string> BaseAdManager::AvailableUnits() const {
    std::vector<std::string> ids;
    for (const auto& unit : units_) ids.push_back(unit->Id());
    return ids;
}

// When two units of the config have the same id, the later one counts.
IAdUnitController* BaseAdManager::GetUnitController(std::string_view id) {
    const auto found = std::ranges::find(units_.rbegin(), units_.rend(), id, &AdUnitController::Id);
    return found == units_.rend() ? nullptr : found->get();
}

// Gives nothing before the manager is ready. The comparison with GetUnitController drops a unit
// whose id a later one has taken over.
std::vector<IAdUnitController*> BaseAdManager::GetUnitControllersByType(AdTypes type) {
    std::vector<IAdUnitController*> found;
    for (const auto& unit : units_)
        if (IsReady() && unit->AdType() == type && GetUnitController(unit->Id()) == unit.get())
            found.push_back(unit.get());
    return found;
}

std::string BaseAdManager::MementoName() const {
    return std::string(game_foundation::saving::SaveUtils::AdvertisementSaveKey);
}

core::serialize::IDataRepository BaseAdManager::GetMemento() {
    core::serialize::DataRepository memento;
    services_.user_data.Serialize(memento);
    return memento;
}

// Raises no event, so whoever restores a save must not expect AvailabilityStateChanged from it.
void BaseAdManager::SetMemento(const core::serialize::IDataRepository& memento) {
    services_.user_data.DeSerialize(memento);
}

// Units of the same type share one implementation, which the storage owns and the unit only refers
// to. A unit that is left out does not stop the others.
void BaseAdManager::CreateUnits(IAdImplementationsStorage& storage) {
    for (const AdUnitModel& description : AdConfig().units) {
        IAdImplementation* const format = storage.GetAdImplementation(description.type);
        if (!format) {
            ProjectLogger::LogError("[AdManager] The config has no ad unit key for " + description.id);
            continue;
        }
        // The handlers below capture this reference. It stays good while `units_` grows, because
        // each unit lives behind its own pointer.
        AdUnitController& unit = *units_.emplace_back(std::make_unique<AdUnitController>(
            *format, description, config_.GetGroupLimitationData(description.group), services_));
        unit_events_ += unit.LimitsChanged.Subscribe([this] { MementoChanged.Raise(*this); });
        unit_events_ += unit.Started.Subscribe([this, &unit](const AdEventArgs&) { OnStarted(unit); });
        unit_events_ += unit.Dismissed.Subscribe([this, &unit] { OnFinished(unit); });
        unit_events_ += unit.Success.Subscribe([this, &unit](const AdEventArgs&) { OnFinished(unit); });
        // Comes after the subscriptions, so that a limit which changes as soon as the watch begins
        // still raises MementoChanged.
        unit.WatchLimits();
    }
}

void BaseAdManager::BecomeReady() {
    // Set before the event, so that listeners of Ready already get true from IsReady and can fetch
    // units by type.
    state_ = AdManagerStates::Ready;
    Ready.RaiseToEach();
}

void BaseAdManager::OnStarted(const IAdUnitController& unit) {
    // A player who has just chosen to watch one is spared the next interstitials.
    if (unit.AdType() == AdTypes::Rewarded)
        for (const auto& other : units_)
            if (other->AdType() == AdTypes::Interstitial) other->ForceActivateRuntimeCooldown();
    AdStarted.Raise(unit.Id());
}

void BaseAdManager::OnFinished(const IAdUnitController& unit) {
    // Raised before the time is updated, so a listener that asks for LastAdFinishedTime still gets
    // the end of the one before.
    AdFinished.Raise(unit.Id());
    last_ad_finished_time_ = engine::Clock::LocalNow();
}

// --- with the mediation ---

void AdManager::InitializeMediation(bool is_debug) {
    // Only the first call gets past this. After a failed start a second call is refused as well,
    // since the state is then InitializationFailed.
    if (state_ != AdManagerStates::WaitingCredentials)
        return ProjectLogger::LogError("[AdManager] Ad Manager was initialized!");
    LogAds("Init Ads Called");
    state_ = AdManagerStates::Initializing;
    // The storage is made here and not in the constructor, because `is_debug` decides which keys
    // it gives out.
    CreateUnits(storage_.emplace(config_, sdk_, services_.async_processor, is_debug));

    std::vector<std::string> keys;
    for (const AdUnitModel& unit : AdConfig().units)
        if (const auto key = storage_->AdKeyOf(unit.type)) keys.push_back(*key);
    sdk_.SetVerboseLogging(is_debug);
    sdk_.SetUserId(attribution_.GetId());
    // Subscribed before InitializeSdk, so an answer that comes during that call is not missed.
    sdk_initialized_ = sdk_.SdkInitialized.Subscribe(this, &AdManager::OnSdkInitialized);
    sdk_.InitializeSdk(std::move(keys));
}

// A repeated report is ignored once the manager is ready. After a failure a later success is still
// accepted.
void AdManager::OnSdkInitialized(bool has_succeeded) {
    if (IsReady()) return;
    if (!has_succeeded) {
        LogAds("Init Ads Failed");
        state_ = AdManagerStates::InitializationFailed;
        return;
    }
    sdk_.SetMuted(true);
    LogAds("Success Init Ad");
    // The SDK must know the consent before any format is activated. The subscription below passes
    // on later changes.
    PassConsent();
    consent_changes_ = consent_.StatusChanged.Subscribe(this, &AdManager::PassConsent);
    for (IAdImplementation* const format : storage_->AllImplementations()) format->Activate();
    BecomeReady();
}

// Consent counts as given where none is required. Only "required and not applied" gives false, and
// then do-not-sell is true.
void AdManager::PassConsent() {
    const bool has_consent = !consent_.IsConsentRequired() || consent_.IsConsentApplied();
    LogAds(has_consent ? "Set Consent True" : "Set Consent False");
    LogAds(has_consent ? "Set Do Not Sell False" : "Set Do Not Sell True");
    sdk_.SetHasUserConsent(has_consent);
    sdk_.SetDoNotSell(!has_consent);
}

void AdManager::ValidateIntegration() {
    IsReady() ? sdk_.ShowMediationDebugger() : ProjectLogger::LogError("[AdManager] Ad manager is not ready!");
}

void AdManager::SetIsAvailable(bool is_available) {
    BaseAdManager::SetIsAvailable(is_available);
    // Asks for a save even when the value was the same as before.
    MementoChanged.Raise(*this);
}

// --- without it ---

void EditorAdManager::InitializeMediation(bool) {
    // These formats need no activation, so the manager is ready before this call returns.
    CreateUnits(storage_);
    BecomeReady();
}

} // namespace ads::manager
