// The cross-promotion: five ways to lead the player to the maker's other games. None does anything until it is asked.
//
//     const auto promo = modules.GetModule<ICrossPromo>();
//     co_await promo->StaticCrossPromo.Load();
//     for (const ProjectDataProvider& game : promo->StaticCrossPromo.Data()) Show(co_await game.GetBanner());
#pragma once

#include "library/core/modules/module_controller.h"
#include "library/crosspromo/actions/donor.h"
#include "library/crosspromo/actions/partner.h"
#include "library/crosspromo/magic_bonus/magic_bonus.h"
#include "library/crosspromo/offers/promotions.h"
#include "library/crosspromo/offers/static_cross_promo.h"

namespace cross_promo {

// All features of the cross-promotion. They live as long as the application.
struct ICrossPromo {
    // The storage and the opener that all features use.
    std::shared_ptr<core::io::IDataStorage> storage;
    std::shared_ptr<IProjectOpener> opener;

    cross_promo::StaticCrossPromo StaticCrossPromo;
    actions::PartnerCrossPromo PartnerCrossPromo;
    actions::DonorCrossPromo DonorCrossPromo;
    CrossPromotions Promotions;
    // Null unless the builder was asked for a magic bonus.
    std::unique_ptr<magic_bonus::MagicBonus> MagicBonus;
};

class CrossPromoBuilder;

// Asks the builder for a magic bonus:
//
//     builder.InitializeMagicBonus().SetProjectName("grove").SetCollectedActionId("acorns").Apply();
class MagicBonusBuildContext {
public:
    explicit MagicBonusBuildContext(CrossPromoBuilder& builder) : builder_(builder) {}

    // These write into the builder's config.
    MagicBonusBuildContext& SetProjectName(std::string name);
    MagicBonusBuildContext& SetCollectedActionId(std::string id);
    MagicBonusBuildContext& SetGlobalUsedActionId(std::string id);
    CrossPromoBuilder& Apply();

    // Throws `NullError` when the config lacks one of these three settings.
    static void Validate(const Config& config);

private:
    CrossPromoBuilder& builder_;
};

class CrossPromoBuilder final : public core::modules::ModuleBuilder<CrossPromoBuilder, ICrossPromo, Config> {
public:
    CrossPromoBuilder& SetRlvManager(IRlvManager* client) { return Set(client_, client); }
    CrossPromoBuilder& SetProjectUid(std::string uid) { return Set(advertiser_.project_uid, std::move(uid)); }
    CrossPromoBuilder& SetAppsFlyerAppId(const std::optional<std::string>& id) {
        return Set(advertiser_.apps_flyer_app_id, PatchAppsFlyerAppId(id));
    }
    static std::string PatchAppsFlyerAppId(const std::optional<std::string>& id) { return id.value_or(""); }
    CrossPromoBuilder& SetDonorCampaignType(actions::CampaignTypeGetter type) {
        return Set(campaign_type_, std::move(type));
    }
    // When no opener is set, the builder makes one that asks the install checker. Without a checker, no game counts as
    // installed.
    CrossPromoBuilder& SetProjectOpener(std::shared_ptr<IProjectOpener> opener) {
        return Set(opener_, std::move(opener));
    }
    CrossPromoBuilder& SetAppInstallationChecker(InstallChecker checker) { return Set(checker_, std::move(checker)); }
    MagicBonusBuildContext InitializeMagicBonus() { return MagicBonusBuildContext(*this); }

private:
    friend class MagicBonusBuildContext;

    core::modules::ModuleInfo GetModuleInfo() const override { return {"CrossPromo", "4.4.3"}; }
    bool Validation() const override;
    std::shared_ptr<ICrossPromo> CreateModule(const core::modules::BuilderInfo& parts) override;
    void MakeOpener(const Logger& logger);

    IRlvManager* client_ = nullptr;
    Advertiser advertiser_;
    actions::CampaignTypeGetter campaign_type_;
    std::shared_ptr<IProjectOpener> opener_;
    InstallChecker checker_;
    bool wants_magic_bonus_ = false;
};

class CrossPromoController final : public core::modules::ModuleControllerExtension<ICrossPromo, CrossPromoBuilder> {
public:
    explicit CrossPromoController(core::modules::DynamicParametersObserver& observer)
        : ModuleControllerExtension(observer, "CrossPromo") {}
    std::vector<core::modules::ParameterInfo> GetDependenciesParameters() const override;

private:
    void OnInitModule(CrossPromoBuilder& builder) override;
};

} // namespace cross_promo
