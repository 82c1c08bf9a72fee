#pragma once

namespace ads::privacy_policy {

class IPrivacyPolicyManager {
public:
    virtual ~IPrivacyPolicyManager() = default;

    // In the device's browser.
    virtual void Show() = 0;
};

} // namespace ads::privacy_policy
