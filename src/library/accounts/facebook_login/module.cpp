/*
 * Decides at run time which login class serves the platform, and connects the finished login to
 * the login manager.
 */
#include "library/accounts/facebook_login/module.h"

#include "library/accounts/facebook_login/logins.h"
#include "library/accounts/platform_helper.h"

namespace accounts::facebook_login {

bool FacebookBuilder::Validation() const {
    if (config_.avatar_quality <= 0) throw engine::ArgumentError("Avatar quality must be greater than 0.");
    return true;
}

std::shared_ptr<ILogin> FacebookBuilder::CreateModule(const core::modules::BuilderInfo& parts) {
    if (sdk_ && PlatformHelper::IsAndroid) return std::make_shared<FacebookLoginAndroid>(*sdk_, parts, config_);
    // The iOS login also needs the tracking service, so a null one leads to the stub even when
    // there is an SDK.
    if (sdk_ && tracking_ && PlatformHelper::IsIos)
        return std::make_shared<FacebookLoginIos>(*sdk_, parts, config_, tracking_);
    return std::make_shared<FacebookLoginStub>(parts, config_);
}

std::vector<core::modules::ParameterInfo> FacebookController::GetDependenciesParameters() const {
    return {typeid(ILoginManager), typeid(consent::tracking::IAppTrackingTransparency)};
}

void FacebookController::OnInitModule(FacebookBuilder& builder) {
    builder.SetAppTrackingTransparency(Observer().GetParameter<consent::tracking::IAppTrackingTransparency>());
}

// When the manager has already reached `Start`, `TryAdd` calls `AutoLogin` at once, so an attempt
// can begin within this call.
void FacebookController::OnPostInitModule(ILogin&) { Observer().GetParameter<ILoginManager>()->TryAdd(GetModule()); }

} // namespace accounts::facebook_login
