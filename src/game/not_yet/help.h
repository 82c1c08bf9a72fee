// Stand in for the privacy policy and the help desk until they are built.
#pragma once

#include "game/ads/api/privacy_policy.h"
#include "game/ads/api/support_center.h"
#include "game/not_yet/missing_scenarios.h"

namespace not_yet {

class PrivacyPolicy final : public ads::privacy_policy::IPrivacyPolicyManager {
public:
    void Show() override { SayNotAvailable(); }
};

class SupportCenter final : public ads::support_center::ISupportCenterManager {
public:
    void ShowConversation() override { SayNotAvailable(); }
};

} // namespace not_yet
