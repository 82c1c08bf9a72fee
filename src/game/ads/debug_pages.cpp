/*
 * Draws the testers' pages for advertisements and consent from the managers' present answers, with
 * buttons that act on the manager or unit in the same call that draws them.
 */
#include "game/ads/debug_pages.h"

#include "game/debug_menu/api/blocks.h"

namespace ads {

using debug_menu::DrawFact;

static void DrawUnit(IAdUnitController& unit) {
    gui::DrawLabelField(std::string(38, '='));
    gui::DrawLabelField(unit.Id() + ": " + engine::ToText(unit.AdType()));
    DrawFact("Is Ad Available", unit.IsAvailable());
    DrawFact("Is Ad Ready", unit.IsAdReady());
    // The press does not look at the availability drawn above, so a unit whose condition is false
    // can still be tried.
    if (gui::DrawButton("Show ad from unit <" + unit.Id() + ">"))
        unit.ShowAd(AdMetaInfoModel::DebugMenuMetaInfoModel(), {});
    if (gui::DrawButton("Hide ad from unit <" + unit.Id() + ">")) unit.HideAd();
}

void AdvertisementDebugMenu::Draw() {
    // Read once, so that the label and the value set by a press agree: the button that says
    // "Enable" sets true.
    const bool is_available = ads_.IsAvailable();
    if (gui::DrawButton(is_available ? "Ad Enabled. Disable" : "Ad Disabled. Enable"))
        ads_.SetIsAvailable(!is_available);
    DrawFact("Module IsReady State", ads_.IsReady());
    if (gui::DrawButton("Validate integration")) ads_.ValidateIntegration();
    for (const std::string& id : ads_.AvailableUnits())
        if (IAdUnitController* const unit = ads_.GetUnitController(id)) DrawUnit(*unit);
}

void PersonalDataConsentDebugMenu::Draw() {
    DrawFact("Has consent", consent_.IsConsentApplied());
    if (gui::DrawButton("DeleteUserConsent", gui::ScreenWidth() / 2)) consent_.DeleteUserConsent();
}

} // namespace ads
