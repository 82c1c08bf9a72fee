/*
 * Turns each load of the library into campaigns, remembered ids and badges. Run subscribes to the
 * library and asks for a load; the outcome comes back through OnLoaded, which rebuilds the
 * campaigns, compares their ids with those in the profile and then renews the badges. The profile
 * data decides which campaigns count as new, and it outlives both a load and Stop. Viewing a
 * campaign only raises an event, which the manager answers by clearing the badge.
 */
#include "game/crosspromo/manager.h"

#include "engine/device/device.h"
#include "game/game_foundation/saving/save_utils.h"
#include "library/analytics_clients/apps_flyer/apps_flyer.h"

namespace crosspromo {
namespace {

class StaticCrossPromoController final : public IStaticCrossPromoController {
public:
    // The attribution service may be null. OpenApp then does nothing for a game that is not
    // installed.
    StaticCrossPromoController(cross_promo::ProjectDataProvider project,
                               std::shared_ptr<apps_flyer::IAppsFlyerDecorator> attribution)
        : project_(std::move(project)), attribution_(std::move(attribution)) {}

    std::string Id() const override { return project_.AppId(); }
    bool IsAppInstalled() const override { return project_.DeeplinkStuff().IsInstalled(); }
    int Priority() const override { return project_.Priority(); }
    cross_promo::TextureTask GetTexture() override { return project_.GetBanner(); }

    // Does not use the library's opener, because the store is opened through the attribution service.
    void OpenApp() override {
        const auto& visit = project_.AttributionParameters();
        if (IsAppInstalled())
            engine::device::OpenAddress(project_.DeeplinkStuff().Deeplink());
        else if (attribution_)
            attribution_->AttributeAndOpenStore(visit.AppId, visit.Campaign, visit.Parameters);
    }
    void MarkAsViewed() override { ViewedByUser.Raise(); }
    engine::Event<> ViewedByUser;

private:
    const cross_promo::ProjectDataProvider project_;
    const std::shared_ptr<apps_flyer::IAppsFlyerDecorator> attribution_;
};

} // namespace

void StaticCrossPromoManager::Initialize(cross_promo::StaticCrossPromo& library, StaticCrossPromoConfigModel config) {
    library_ = &library;
    config_ = std::move(config);
    // When Run came first, it had no library to subscribe to, so it is repeated now.
    if (is_running_) Run();
}

// Once allowed, badges are not evaluated again. No badge appears here yet: the flag makes the next
// load give one to every campaign, so with A and B known and C new, all three get it.
void StaticCrossPromoManager::ValidateFeature() {
    if (!library_ || IsNotificationsAvailable()) return;
    if (!evaluator_.Evaluate<bool>(config_.notifications_activation_condition)) return;
    user_data_.is_notifications_available = badges_all_at_next_load_ = true;
    MementoChanged.Raise(*this);
}

void StaticCrossPromoManager::UpdateCampaigns() {
    // Does not wait for the load, whose outcome arrives through the Loaded event.
    if (library_) library_->Load().Detach();
}

// --- after a load ---

// Also called after a load that has failed. That one brings no games, so all campaigns are forgotten.
void StaticCrossPromoManager::OnLoaded(cross_promo::StaticCrossPromo& library) {
    DropCampaigns();
    for (const cross_promo::ProjectDataProvider& project : library.Data()) AddCampaign(project);
    // Has to come before UpdateBadges, which reads the updated ids from the profile data.
    const std::vector<std::string> new_ids = RememberCampaigns();
    UpdateBadges(new_ids);
    MementoChanged.Raise(*this);
    if (!new_ids.empty()) CampaignsChanged.Raise();
}

void StaticCrossPromoManager::DropCampaigns() {
    // Others may still hold campaigns from ActiveCampaigns. Once the subscriptions have ended,
    // those can no longer clear a badge.
    views_.EndAll();
    campaigns_.clear();
}

void StaticCrossPromoManager::AddCampaign(const cross_promo::ProjectDataProvider& project) {
    const auto campaign = std::make_shared<StaticCrossPromoController>(
        project, app::library_modules::FindModule<apps_flyer::IAppsFlyerDecorator>(registry_));
    // Captures the id and not the campaign, which would otherwise be kept alive by its own event.
    views_ += campaign->ViewedByUser.Subscribe([this, id = campaign->Id()] { badges_.ClearNotification(id); });
    campaigns_.push_back(campaign);
}

std::vector<std::string> StaticCrossPromoManager::RememberCampaigns() {
    const std::vector<std::string> known = user_data_.CampaignIds();
    // Starts with all known ids and loses those that are offered again. With A and B known and B
    // and C offered, B is struck out, C is new because there was nothing to erase, and A is left
    // to be forgotten along with its badge.
    std::set<std::string> not_offered(known.begin(), known.end());
    std::vector<std::string> new_ids;
    for (const auto& campaign : campaigns_)
        if (!not_offered.erase(campaign->Id())) new_ids.push_back(campaign->Id());

    for (const std::string& id : new_ids) user_data_.AddCampaign(id);
    for (const std::string& id : not_offered) {
        user_data_.RemoveCampaign(id);
        badges_.ClearNotification(id);
    }
    return new_ids;
}

void StaticCrossPromoManager::UpdateBadges(const std::vector<std::string>& new_ids) {
    // The old pack goes even if no new one follows, because its list of children belongs to the
    // previous load.
    if (const auto old_pack = std::exchange(badge_pack_, std::nullopt)) badges_.RemovePack(*old_pack);
    if (!IsNotificationsAvailable()) return;
    const std::vector<std::string> all_ids = user_data_.CampaignIds();
    badge_pack_ = {.groups = {{.group_id = badge_group, .children = all_ids}}};
    badges_.AddPack(*badge_pack_);
    // Reading the flag also resets it, so known campaigns get their badges back only once.
    for (const std::string& id : std::exchange(badges_all_at_next_load_, false) ? all_ids : new_ids)
        badges_.AddNotification(id);
}

// --- saving ---

std::string StaticCrossPromoManager::MementoName() const {
    return std::string(game_foundation::saving::SaveUtils::StaticCrossPromoSaveKey);
}

core::serialize::IDataRepository StaticCrossPromoManager::GetMemento() {
    return core::serialize::DataRepository::Of(user_data_);
}

void StaticCrossPromoManager::SetMemento(const core::serialize::IDataRepository& memento) {
    user_data_.DeSerialize(memento);
    // A request made before this profile was read must not give badges to the campaigns in it.
    badges_all_at_next_load_ = false;
}

void StaticCrossPromoManager::Run() {
    is_running_ = true;
    if (!library_) return;
    // Subscribes before asking for the load, so that its outcome can't be missed.
    loads_ = library_->Loaded.Subscribe(this, &StaticCrossPromoManager::OnLoaded);
    UpdateCampaigns();
}

void StaticCrossPromoManager::Stop() {
    // Ended first, so that a load still under way can't bring the campaigns back.
    loads_.End();
    DropCampaigns();
}

} // namespace crosspromo
