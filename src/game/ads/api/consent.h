#pragma once

#include "engine/base/event.h"
#include "engine/waiting/task.h"

namespace ads::personal_data {

// What the player has said to the use of his personal data.
class IPersonalDataConsentManager {
public:
    virtual ~IPersonalDataConsentManager() = default;

    // Ends when the question is settled, which may take the player's answer.
    virtual engine::Task<> Initialize() = 0;
    // Until it is known otherwise, consent is required and not given.
    virtual bool IsConsentRequired() const = 0;
    virtual bool IsConsentApplied() const = 0;
    // `IsConsentRequired` or `IsConsentApplied` may have changed.
    engine::Event<> StatusChanged;
    engine::Event<> GdprPopupShown;

    // For testers: the question comes again at the next start.
    virtual void DeleteUserConsent() = 0;
};

} // namespace ads::personal_data
