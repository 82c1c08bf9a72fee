// In place of the questions about personal data. There is no form to show, so the matter is settled when the start
// comes to it, as it is when a form fails.
#pragma once

#include "game/ads/api/consent.h"
#include "game/app/api/library_modules.h"
#include "game/app/api/startup.h"

namespace not_yet {

class Consent final : public ads::personal_data::IPersonalDataConsentManager {
public:
    engine::Task<> Initialize() override { return {}; }
    bool IsConsentRequired() const override { return true; }
    bool IsConsentApplied() const override { return false; }
    void DeleteUserConsent() override {}
};

inline void AddConsent(engine::Container& services) {
    services.Add<Consent>().As<ads::personal_data::IPersonalDataConsentManager>();
    using app::library_modules::ModuleSetUp;
    const auto is_settled = std::make_shared<bool>(false);
    // Before any module begins: one that finds no such key does not wait.
    services.AddShared(std::make_shared<ModuleSetUp>(ModuleSetUp{[is_settled](core::modules::MasterModule& modules) {
        modules.GetObserver().SetParameter(core::modules::keys::personal_consent_wait,
                                           [is_settled] { return *is_settled; });
    }}));
    app::startup::AddEntry(services, app::startup::Entry::PersonalDataConsentInit,
                           [is_settled] { *is_settled = true; });
}

} // namespace not_yet
