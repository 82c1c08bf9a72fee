// The settings in the main menu. They have a second tab while there are other games to advertise.
#pragma once

#include "game/crosspromo/api/static_cross_promo.h"
#include "game/events/api/daily_spin.h"
#include "game/events/api/daily_sudoku.h"
#include "game/screens/api/settings.h"
#include "game/screens/settings/main_menu_settings_views.h"

namespace screens::settings {

// The models it hands to the window refer to its current_tab_, so it must live as long as the
// views bound to them. The services are held by reference and must outlive it in turn.
class SettingsMainMenuWindowScenario final : public BaseSettingsScenario {
public:
    SettingsMainMenuWindowScenario(sound::ISoundManager& sound, ads::support_center::ISupportCenterManager& support,
                                   shop::IInAppManager& in_apps, social::facebook::IFacebookWrapperManager& facebook,
                                   events::daily_spin::IDailySpinFacade& daily_spin,
                                   events::daily_sudoku::IDailySudokuFacade& daily_sudoku,
                                   crosspromo::IStaticCrossPromoManager& cross_promo,
                                   badges::INotificationsManager& badges)
        : BaseSettingsScenario(ScenarioType::SettingsMainMenu, WindowType::SettingsMainMenu, sound, support, in_apps),
          facebook_(facebook),
          daily_spin_(daily_spin),
          daily_sudoku_(daily_sudoku),
          cross_promo_(cross_promo),
          badges_(badges) {}

    // Does its own clearing first and then returns the task of the base, which the caller has to
    // await.
    engine::Task<> Finish() override;

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;
    // Closing gives a result in which is_home is not set; the home button is the one action here
    // that sets it.
    ScenarioResult ClosedResult() const override { return SettingsMainMenuWindowScenarioResult{}; }

    std::shared_ptr<SettingsTabContentViewModel> NewSettingsTab() const;
    // The cards of the other games. Those that are not installed come first.
    std::shared_ptr<StaticCrossPromoTabContentViewModel> NewCrossPromoTab();
    void SwitchTab(SettingWindowTabType tab);
    void OpenApp(const std::string& campaign_id);

    social::facebook::IFacebookWrapperManager& facebook_;
    events::daily_spin::IDailySpinFacade& daily_spin_;
    events::daily_sudoku::IDailySudokuFacade& daily_sudoku_;
    crosspromo::IStaticCrossPromoManager& cross_promo_;
    badges::INotificationsManager& badges_;

    // Written by OnExecute and SwitchTab, and watched by the window and both of its tab buttons.
    DynamicValueModel<SettingWindowTabType> current_tab_;
    // The same object that the window's model holds, kept so that Finish can reach the cards. Null
    // before the first run and after Finish.
    std::shared_ptr<StaticCrossPromoTabContentViewModel> cross_promo_tab_;
    // Raised by SwitchTab, read by Finish and lowered by the next OnExecute.
    bool was_cross_promo_viewed_ = false;
};

} // namespace screens::settings
