#include "game/ads/personal_data/consent_manager.h"

#include "library/core/tasks/waiting.h"

namespace ads::personal_data {

engine::Task<> PersonalDataConsentManager::Initialize() {
    module_ = app::library_modules::FindModule<consent::IPersonalDataConsent>(registry_);
    if (!module_) throw engine::StateError("The consent module is not there");

    subscriptions_.EndAll();
    auto& popup = module_->GetViewInfo();
    subscriptions_ += popup.ShowPopupEvent.Subscribe([this] { GdprPopupShown.RaiseToEach(); });
    subscriptions_ += module_->StatusUpdated.Subscribe([this] { StatusChanged.RaiseToEach(); });
    // The pipeline began with the module, so a quick backend has the popup up before anybody listens.
    if (popup.IsShowed()) GdprPopupShown.RaiseToEach();

    const auto request = module_->ConsentPipeline().StartRequest();
    co_await core::tasks::WaitTask(*request);
    StatusChanged.RaiseToEach();
}

// The module's flag is about its own popup, and is false wherever the platform's form applies, whatever was said there.
// So consent is also required while that form may apply and has not been agreed to.
bool PersonalDataConsentManager::IsConsentRequired() const {
    if (!module_ || module_->IsConsentRequired()) return true;
    const auto& form = module_->ConsentManagementPlatform();
    return form.IsSupport() && form.Status() != consent::UserConsentStatus::Approved;
}

bool PersonalDataConsentManager::IsConsentApplied() const {
    const auto has_approved = [this](consent::TypeRequest step) {
        return module_->ConsentPipeline().GetUserStatus(step) == consent::TypeUserStatus::Approved;
    };
    return module_ && (has_approved(consent::TypeRequest::Cmp) || has_approved(consent::TypeRequest::Gdpr));
}

void PersonalDataConsentManager::DeleteUserConsent() {
    if (module_) module_->Delete();
}

} // namespace ads::personal_data
