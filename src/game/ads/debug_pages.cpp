#include "game/ads/debug_pages.h"

#include "game/debug_menu/api/gui_layout_helper.h"

namespace ads {

static void DrawFlag(const std::string& label, bool flag) { gui::DrawLabelField(label + (flag ? "True" : "False")); }

static void DrawUnit(IAdUnitController& unit) {
    gui::DrawLabelField(std::string(38, '='));
    gui::DrawLabelField(unit.Id() + ": " + engine::ToText(unit.AdType()));
    DrawFlag("Is Ad Available: ", unit.IsAvailable());
    DrawFlag("Is Ad Ready: ", unit.IsAdReady());
    if (gui::DrawButton("Show ad from unit <" + unit.Id() + ">"))
        unit.ShowAd(AdMetaInfoModel::DebugMenuMetaInfoModel(), {});
    if (gui::DrawButton("Hide ad from unit <" + unit.Id() + ">")) unit.HideAd();
}

void AdvertisementDebugMenu::Draw() {
    const bool is_available = ads_.IsAvailable();
    if (gui::DrawButton(is_available ? "Ad Enabled. Disable" : "Ad Disabled. Enable"))
        ads_.SetIsAvailable(!is_available);
    DrawFlag("Module IsReady State: ", ads_.IsReady());
    if (gui::DrawButton("Validate integration")) ads_.ValidateIntegration();
    for (const std::string& id : ads_.AvailableUnits())
        if (IAdUnitController* const unit = ads_.GetUnitController(id)) DrawUnit(*unit);
}

void PersonalDataConsentDebugMenu::Draw() {
    DrawFlag("Has consent: ", consent_.IsConsentApplied());
    if (gui::DrawButton("DeleteUserConsent", gui::ScreenWidth() / 2)) consent_.DeleteUserConsent();
}

} // namespace ads
