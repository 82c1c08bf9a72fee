#pragma once

#include <string>

namespace ads::privacy_policy {

class IPrivacyPolicyManager {
public:
    virtual ~IPrivacyPolicyManager() = default;

    virtual std::string Url() const = 0;
    // Opens the policy in the device's browser.
    virtual void Show() = 0;
};

} // namespace ads::privacy_policy
