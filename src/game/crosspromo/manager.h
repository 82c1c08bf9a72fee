// Makes campaigns of the games that the backend advertises, and gives a badge to those that are new to the player.
#pragma once

#include "game/app/api/library_modules.h"
#include "game/crosspromo/api/static_cross_promo.h"
#include "game/crosspromo/models.h"
#include "game/window_layer/badges/notifications.h"
#include "library/crosspromo/offers/static_cross_promo.h"

namespace crosspromo {

class StaticCrossPromoManager final : public IStaticCrossPromoManager, public core::serialize::IMementoController {
public:
    // The id of the badge that shows while any campaign has one.
    static constexpr const char* badge_group = "static_cross_promo_notification";

    StaticCrossPromoManager(game_foundation::expressions::IExpressionsEvaluator& evaluator,
                            app::library_modules::IMasterModuleController& registry,
                            window_layer::badges::INotificationsManager& badges)
        : evaluator_(evaluator), registry_(registry), badges_(badges) {}

    // The first load begins when both `Initialize` and `Run` have been called. Before `Initialize`, `ValidateFeature`
    // and `UpdateCampaigns` do nothing.
    void Initialize(cross_promo::StaticCrossPromo& library, StaticCrossPromoConfigModel config);

    bool IsNotificationsAvailable() const { return user_data_.is_notifications_available; }
    void ValidateFeature() override;
    void UpdateCampaigns() override;
    Campaigns ActiveCampaigns() const override { return campaigns_; }
    // Raised when a load has brought at least one new campaign.
    engine::Event<> CampaignsChanged;

    std::string MementoName() const override;
    core::serialize::IDataRepository GetMemento() override;
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    void Run() override;
    void Stop() override;

private:
    void OnLoaded(cross_promo::StaticCrossPromo& library);
    void DropCampaigns();
    void AddCampaign(const cross_promo::ProjectDataProvider& project);
    // Keeps the ids of the present campaigns in the profile, and answers with those that are new.
    std::vector<std::string> RememberCampaigns();
    void UpdateBadges(const std::vector<std::string>& new_ids);

    game_foundation::expressions::IExpressionsEvaluator& evaluator_;
    app::library_modules::IMasterModuleController& registry_;
    window_layer::badges::INotificationsManager& badges_;

    cross_promo::StaticCrossPromo* library_ = nullptr;
    StaticCrossPromoConfigModel config_;
    StaticCrossPromoUserDataProvider user_data_;
    bool is_running_ = false;

    Campaigns campaigns_;
    std::optional<window_layer::badges::NotificationPackModel> badge_pack_;
    // Set when badges have just been allowed: the next load then gives one to every campaign, also to known ones.
    bool badges_all_at_next_load_ = false;
    engine::Subscription loads_;
    engine::Subscriptions views_;
};

} // namespace crosspromo
