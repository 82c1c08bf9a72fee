/*
 * Builds the cross-promotion module from the parameters that the application shares. The
 * controller copies them into the builder, the builder checks them, and `CreateModule` wires the
 * features to one client, storage and opener. The settings of the magic bonus go through a context
 * of their own that writes into the builder's config. The check has to come before the creation,
 * which takes the config out of the builder and fills in a missing opener and checker.
 */
#include "library/crosspromo/module.h"

namespace cross_promo {

using namespace core::logging;
using namespace core::modules;

// --- the magic bonus ---

MagicBonusBuildContext& MagicBonusBuildContext::SetProjectName(std::string name) {
    builder_.config_.MagicBonusProjectName = std::move(name);
    return *this;
}

MagicBonusBuildContext& MagicBonusBuildContext::SetCollectedActionId(std::string id) {
    builder_.config_.MagicBonusCollectedActionId = std::move(id);
    return *this;
}

MagicBonusBuildContext& MagicBonusBuildContext::SetGlobalUsedActionId(std::string id) {
    builder_.config_.MagicBonusGlobalUsedActionId = std::move(id);
    return *this;
}

CrossPromoBuilder& MagicBonusBuildContext::Apply() {
    // Without this call the three settings have no effect: they are neither checked nor used to
    // make a bonus.
    builder_.wants_magic_bonus_ = true;
    return builder_;
}

void MagicBonusBuildContext::Validate(const Config& config) {
    // The name serves both the setting and its setter. A missing `ProjectName` reads "MagicBonus
    // requires MagicBonusProjectName, use SetProjectName".
    const auto require = [](const std::string& value, const std::string& name) {
        if (value.empty()) throw engine::NullError("MagicBonus requires MagicBonus" + name + ", use Set" + name);
    };
    require(config.MagicBonusProjectName, "ProjectName");
    require(config.MagicBonusCollectedActionId, "CollectedActionId");
    require(config.MagicBonusGlobalUsedActionId, "GlobalUsedActionId");
}

// --- the builder ---

bool CrossPromoBuilder::Validation() const {
    // The client is needed with or without a bonus, because `CreateModule` dereferences it for the
    // other features.
    if (!client_) throw engine::NullError("IRlvManager can't be null, use SetRlvManager");
    if (!wants_magic_bonus_) return true;
    MagicBonusBuildContext::Validate(config_);
    // One of the two is enough, since an opener can be made from a checker. Without a bonus both
    // may be missing, and `MakeOpener` falls back to a checker that answers false.
    if (!opener_ && !checker_)
        throw engine::NullError(
            "MagicBonus requires App Install Checker, use SetAppInstallationChecker or SetProjectOpener");
    return true;
}

void CrossPromoBuilder::MakeOpener(const Logger& logger) {
    if (!checker_) {
        IsWarn(logger.get(), this).Log("Install checker not set, use <false> by default");
        checker_ = [](const std::string&) { return false; };
    }
    opener_ = std::make_shared<ProjectOpener>(checker_, logger);
}

std::shared_ptr<ICrossPromo> CrossPromoBuilder::CreateModule(const BuilderInfo& parts) {
    const auto& [logger, storage] = parts;
    // Has to happen before the features are built, because they are given `*opener_`.
    if (!opener_) MakeOpener(logger);
    // Leaves an empty config in the builder, so from here on the settings must be read from the
    // local copy.
    const Config config = std::exchange(config_, {});
    IsInfo(logger.get(), this)
        .LogFormat("projectOpener=({0}), magicBonus=({1})", opener_, config.MagicBonusProjectName);

    // The features get plain references to the storage and the opener, and the module shares
    // ownership of both. Those two are the first members of `ICrossPromo`, so they are destroyed
    // after the features that refer to them.
    std::shared_ptr<ICrossPromo> module(new ICrossPromo{
        .storage = storage,
        .opener = opener_,
        .StaticCrossPromo{*client_, *opener_, advertiser_, logger},
        .PartnerCrossPromo{*storage, *client_, logger},
        .DonorCrossPromo{*client_, campaign_type_, advertiser_, logger},
        .Promotions{*client_, advertiser_.apps_flyer_app_id, logger},
    });
    // The only feature that takes the config. It refers to the same storage and opener, and the
    // module's pointer to it is declared last, so it is destroyed first.
    if (wants_magic_bonus_)
        module->MagicBonus = std::make_unique<magic_bonus::MagicBonus>(config, *storage, *client_, *opener_, logger);
    return module;
}

// --- the controller ---

std::vector<ParameterInfo> CrossPromoController::GetDependenciesParameters() const {
    // The donor campaign alone is marked as optional; `OnInitModule` accepts its absence.
    return {typeid(IRlvManager),
            keys::application_install_checker,
            keys::project_uid,
            keys::appsflyer_app_id,
            {keys::cross_promo_donor_campaign, TypeParameter::Optional}};
}

void CrossPromoController::OnInitModule(CrossPromoBuilder& builder) {
    const DynamicParametersObserver& shared = Observer();
    const actions::CampaignTypeGetter campaign_type = shared.GetParameter(keys::cross_promo_donor_campaign);
    // An empty getter can mean that the parameter is absent or that it has another type. The raw
    // object tells these apart: null means absent and passes, while anything else, such as a plain
    // text, throws.
    if (!campaign_type && !shared.GetParameterObject(keys::cross_promo_donor_campaign).IsNull())
        throw engine::CastError("cross_promo_donor_campaign_func is no function that returns a text");
    // The builder and the features don't own the client, so something else must keep it alive as
    // long as the module is used.
    builder.SetRlvManager(shared.GetParameter<IRlvManager>().get())
        .SetAppInstallationChecker(shared.GetParameter(keys::application_install_checker))
        .SetDonorCampaignType(campaign_type)
        .SetProjectUid(shared.GetParameter(keys::project_uid))
        .SetAppsFlyerAppId(shared.GetParameter(keys::appsflyer_app_id));
}

} // namespace cross_promo
