#pragma once

#include <string>

namespace ads::privacy_policy {

class IPrivacyPolicyManager {
public:
    virtual ~IPrivacyPolicyManager() = default;

    virtual std::string Url() const = 0;
    // In the device's browser.
    virtual void Show() = 0;
};

} // namespace ads::privacy_policy
