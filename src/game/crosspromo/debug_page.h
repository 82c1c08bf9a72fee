// The debug menu's page about the maker's other games.
#pragma once

#include "game/crosspromo/manager.h"
#include "game/debug_menu/api/debug_menu.h"
#include "game/debug_menu/api/gui_layout_helper.h"

namespace crosspromo {

// Shows the state of the cross-promotion and lets a tester act on it. Each Draw reads the manager
// afresh, so a press shows its effect at a later drawing. The button for validating is there only
// while badges are not allowed, since the manager ignores the call afterwards. Every campaign gets
// a row with its id and its own two buttons.
class StaticCrossPromoDebugMenu final : public debug_menu::BaseDebugMenu {
public:
    StaticCrossPromoDebugMenu(debug_menu::IDebugMenuHolder& holder, StaticCrossPromoManager& promo)
        : BaseDebugMenu(holder, "StaticCrossPromo"), promo_(promo) {}

    void Draw() override {
        const bool has_badges = promo_.IsNotificationsAvailable();
        gui::DrawLabelField(fmt::format("Is Notifications Available: {}", has_badges ? "True" : "False"));
        if (!has_badges && gui::DrawButton("Validate Feature")) promo_.ValidateFeature();
        for (const auto& campaign : promo_.ActiveCampaigns()) {
            const gui::Row row;
            gui::DrawLabelField(campaign->Id() + (campaign->IsAppInstalled() ? " (installed)" : " (not installed)"));
            if (gui::DrawFlexibleButton("Open App")) campaign->OpenApp();
            if (gui::DrawFlexibleButton("Mark As Viewed")) campaign->MarkAsViewed();
        }
    }

private:
    StaticCrossPromoManager& promo_;
};

} // namespace crosspromo
