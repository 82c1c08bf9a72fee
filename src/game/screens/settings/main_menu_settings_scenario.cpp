/*
 * Runs the settings window of the main menu. OnExecute resets what the last visit left, builds the
 * models of both tabs and opens the window; the actions then change settings, switch the tab or
 * leave. The tab buttons and the window share one observable, current_tab_, so switching a tab
 * means only setting it. The cards of other games are made before the window opens, while each
 * picture is loaded by a routine of its own. Finish marks the campaigns as viewed if their tab was
 * opened, and releases the pictures.
 */
#include "game/screens/settings/main_menu_settings_scenario.h"

#include "game/window_layer/api/action_type.h"

namespace screens::settings {

using enum UiElementActionType;
using badges::NotificationViewModel;
using engine::graphics::Sprite;

namespace {

// Both parameters are taken by value, because the coroutine can outlast the loop that starts it.
// The shared pointer keeps the card alive until the picture is there. A null texture leaves the
// icon unchanged.
engine::Routine LoadCrossPromoIcon(std::shared_ptr<StaticCrossPromoCardViewModel> card,
                                   engine::Task<std::shared_ptr<engine::graphics::Texture>> banner) {
    try {
        if (const auto texture = co_await banner) card->icon.SetValue(std::make_shared<Sprite>(texture));
    } catch (...) {
        // The card is shown without a picture. A failure would end the scenario if its window had not opened yet.
        engine::LogCurrentException("settings.SettingsMainMenuWindowScenario");
    }
}

} // namespace

void SettingsMainMenuWindowScenario::InitActionsStorage() {
    BaseSettingsScenario::InitActionsStorage();
    // The getter and the setter are stored under the action id that NewSettingsTab passes to
    // NewToggle, so the two places must use the same id.
    AddSetting(
        MainMenuSettingsDailySudokuNotificationToggleClicked, [this] { return daily_sudoku_.IsNotificationsEnabled(); },
        [this](bool is_on) { daily_sudoku_.SetIsNotificationsEnabled(is_on); });
    AddSetting(
        MainMenuSettingsFreeSpinNotificationToggleClicked, [this] { return daily_spin_.IsNotificationsEnabled(); },
        [this](bool is_on) { daily_spin_.SetIsNotificationsEnabled(is_on); });

    constexpr auto window = WindowType::SettingsMainMenu;
    AddAction(window, MainMenuSettingsHomeButtonClicked,
              [this] { CompleteScenario(SettingsMainMenuWindowScenarioResult{.is_home = true}); });
    AddAction(window, MainMenuSettingsFacebookLogoutButtonClicked, [this] { facebook_.Logout(); });
    AddAction(window, MainMenuSettingTabClicked,
              [this](const ICustomObject& tab) { SwitchTab(tab.GetValue<SettingWindowTabType>()); });
    AddAction(window, StaticCrossPromoCardButtonClicked,
              [this](const ICustomObject& id) { OpenApp(id.GetValue<std::string>()); });
}

engine::Routine SettingsMainMenuWindowScenario::OnExecute() {
    using TabButton = SettingsWindowTabButtonViewModel;
    // Set before the window opens, so that it starts on the settings whichever tab was open last,
    // and an earlier visit to the other tab doesn't count for this run.
    current_tab_.SetValue(SettingWindowTabType::Settings);
    was_cross_promo_viewed_ = false;
    cross_promo_tab_ = NewCrossPromoTab();
    const auto news = std::make_shared<NotificationViewModel>(badges_, "static_cross_promo_notification");
    const SettingsMainMenuWindowViewModel view_model{
        .settings_tab_content = NewSettingsTab(),
        .static_cross_promo_tab_content = cross_promo_tab_,
        .settings_tab_button = std::make_shared<TabButton>(SettingWindowTabType::Settings, current_tab_),
        .cross_promo_tab_button =
            std::make_shared<TabButton>(SettingWindowTabType::StaticCrossPromo, current_tab_, news),
        .current_tab_type_token = current_tab_,
        .is_tabs_available = cross_promo_.IsAnyActiveCampaign()};
    co_await AddWindow(WindowType::SettingsMainMenu, view_model);
}

engine::Task<> SettingsMainMenuWindowScenario::Finish() {
    // Opening the window is not enough to count as a view; SwitchTab must have opened the other
    // tab during this run.
    if (was_cross_promo_viewed_)
        for (const auto& campaign : cross_promo_.ActiveCampaigns()) campaign->MarkAsViewed();
    // The window waits in its pool, and should keep no banners there.
    if (const auto tab = std::exchange(cross_promo_tab_, nullptr))
        for (const auto& card : tab->cards) card->icon.SetValue(nullptr);
    return BaseSettingsScenario::Finish();
}

std::shared_ptr<SettingsTabContentViewModel> SettingsMainMenuWindowScenario::NewSettingsTab() const {
    const auto tab = std::make_shared<SettingsTabContentViewModel>(facebook_.LoginState());
    tab->sounds_view_model = NewToggle(MainMenuSettingsSoundsToggleClicked);
    tab->music_view_model = NewToggle(MainMenuSettingsMusicToggleClicked);
    tab->daily_sudoku_notification = NewToggle(MainMenuSettingsDailySudokuNotificationToggleClicked);
    tab->free_spin_notification = NewToggle(MainMenuSettingsFreeSpinNotificationToggleClicked);
    return tab;
}

std::shared_ptr<StaticCrossPromoTabContentViewModel> SettingsMainMenuWindowScenario::NewCrossPromoTab() {
    // By falling priority, those that are not installed first. Equal campaigns keep their order.
    std::multimap<std::pair<bool, int>, std::shared_ptr<crosspromo::IStaticCrossPromoController>, std::greater<>>
        ranked;
    // The pair compares the flag first and the priority second. A game that is not installed with
    // priority 1 gives (true, 1) and comes before an installed one with priority 9, which gives
    // (false, 9).
    for (const auto& campaign : cross_promo_.ActiveCampaigns())
        ranked.emplace(std::pair(!campaign->IsAppInstalled(), campaign->Priority()), campaign);

    const auto tab = std::make_shared<StaticCrossPromoTabContentViewModel>();
    for (const auto& [rank, campaign] : ranked) {
        const auto card = std::make_shared<StaticCrossPromoCardViewModel>();
        card->id = campaign->Id();
        card->is_installed = campaign->IsAppInstalled();
        card->notification_view_model = std::make_shared<NotificationViewModel>(badges_, card->id);
        tab->cards.push_back(card);
        // Not awaited, so a slow picture holds up neither the other cards nor the window.
        StartRoutine(LoadCrossPromoIcon(card, campaign->GetTexture()));
    }
    return tab;
}

void SettingsMainMenuWindowScenario::SwitchTab(SettingWindowTabType tab) {
    // The flag is only ever raised here, so going back to the settings doesn't forget the visit.
    was_cross_promo_viewed_ |= tab == SettingWindowTabType::StaticCrossPromo;
    current_tab_.SetValue(tab);
}

// Searches the campaigns that are active at the time of the tap. If the card's campaign is no
// longer among them, nothing happens.
void SettingsMainMenuWindowScenario::OpenApp(const std::string& campaign_id) {
    for (const auto& campaign : cross_promo_.ActiveCampaigns())
        if (campaign->Id() == campaign_id) return campaign->OpenApp();
}

} // namespace screens::settings
