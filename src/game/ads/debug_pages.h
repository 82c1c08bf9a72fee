// The debug menu's pages for advertisements and consent.
#pragma once

#include "game/ads/api/ad_manager.h"
#include "game/ads/api/consent.h"
#include "game/debug_menu/api/debug_menu.h"

namespace ads {

// Stores no state of the advertisements, so a unit that the manager gets later shows up at the
// next `Draw`.
class AdvertisementDebugMenu final : public debug_menu::BaseDebugMenu {
public:
    AdvertisementDebugMenu(debug_menu::IDebugMenuHolder& holder, IAdManager& ads)
        : BaseDebugMenu(holder, "Advertisement"), ads_(ads) {}
    void Draw() override;

private:
    // Not owned: the manager must outlive the page, which uses it at each draw.
    IAdManager& ads_;
};

class PersonalDataConsentDebugMenu final : public debug_menu::BaseDebugMenu {
public:
    PersonalDataConsentDebugMenu(debug_menu::IDebugMenuHolder& holder,
                                 personal_data::IPersonalDataConsentManager& consent)
        : BaseDebugMenu(holder, "Personal Data Consent"), consent_(consent) {}
    void Draw() override;

private:
    // Not owned either, so the consent manager must outlive this page.
    personal_data::IPersonalDataConsentManager& consent_;
};

} // namespace ads
