// The game's way to the consent module.
#pragma once

#include "game/ads/api/consent.h"
#include "game/app/api/library_modules.h"
#include "library/consent/personal_data_consent.h"

namespace ads::personal_data {

// Until `Initialize` has found the module, consent counts as required and not applied, and
// `DeleteUserConsent` does nothing.
class PersonalDataConsentManager final : public IPersonalDataConsentManager {
public:
    explicit PersonalDataConsentManager(app::library_modules::IMasterModuleController& registry)
        : registry_(registry) {}

    // Throws `StateError` when the registry has no consent module. A repeated call ends the
    // earlier subscriptions first, so no event is relayed twice.
    engine::Task<> Initialize() override;
    bool IsConsentRequired() const override;
    bool IsConsentApplied() const override;
    void DeleteUserConsent() override;

private:
    app::library_modules::IMasterModuleController& registry_;
    // Null before `Initialize`.
    std::shared_ptr<consent::IPersonalDataConsent> module_;
    engine::Subscriptions subscriptions_;
};

} // namespace ads::personal_data
