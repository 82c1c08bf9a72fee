// The raisers for windows and scenarios, for the settings, and for the choice between two saved games.
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "game/app/api/self_acting_scenarios.h"
#include "game/crosspromo/api/static_cross_promo.h"
#include "game/events/api/daily_spin.h"
#include "game/events/api/daily_sudoku.h"
#include "game/game_analytics/raisers/families.h"
#include "game/screens/api/settings.h"
#include "game/sound/api/haptics.h"
#include "game/sound/api/sound_manager.h"
#include "game/sudoku/api/module.h"
#include "game/window_layer/api/action_type.h"
#include "game/window_layer/api/window_type.h"
#include "game/window_layer/scenarios/window_scenario.h"
#include "library/ui_framework/navigation/navigation_manager.h"
#include "library/ui_framework/windows/registered_elements.h"
#include "library/ui_framework/windows/windows_manager.h"

namespace game_analytics::raisers {
namespace {

using namespace ui_framework::windows;
using engine::Dictionary;
using window_layer::UiElementActionType;
using window_layer::WindowType;
using enum UiElementActionType;
using Campaign = sudoku::campaign::ICampaignGameModeFacade;

// --- where the player is ---

void ScenarioActivatedEventRaiser(EventRaiser& raiser) {
    // Subscribes to the navigation manager that is current when the raiser runs. The scenario is
    // sent under two pairs of keys, once as a scenario and once as a popup.
    raiser.On(ui_framework::navigation::NavigationManager::Current().ScenarioActivated, [&](const auto& activation) {
        raiser.Raise({{"scenario_type", activation.scenario},
                      {"last_scenario_type", activation.last_scenario},
                      {"popup_name", activation.scenario},
                      {"last_popup_name", activation.last_scenario}});
    });
}

void UiElementRegisteredEventRaiser(EventRaiser& raiser, RegisteredUiElementsStorage& elements) {
    raiser.On(elements.ElementRegistered, [&](const UiElementRegisteredEventArgs& element) {
        // The window's token is sent as the type of the window, beside the id of the element.
        raiser.Raise({{"window_type", element.window_token}, {"element_id", element.element_id}});
    });
}

void SelfActingScenariosCompletedEventRaiser(EventRaiser& raiser,
                                             app::self_acting_scenarios::ISelfActingScenariosManager& popups) {
    raiser.On(popups.AllScenariosCompleted, [&] { raiser.Raise(); });
}

// --- listening to windows ---

// Calls the listener when the window is shown, and whenever it is on top again.
void OnActivated(EventRaiser& raiser, WindowType window, std::function<void()> listener) {
    // Hears the activations of all windows and picks out one by comparing "scene_name" with the
    // text of the window's type. That text is made once and kept in the listener. An activation
    // without a name is ignored.
    raiser.OnBus(Trigger::WindowActivated,
                 [token = engine::Value(engine::ToText(window)), listener](const Dictionary& told) {
                     const engine::Value* const name = told.Find("scene_name");
                     if (name && *name == token) listener();
                 });
}

using ActionListener = std::function<void(UiElementActionType action, const ICustomObject& data)>;

// While a window opens or closes, its scenario ignores taps, so these must not be reported.
bool IsWindowComingOrGoing() {
    const auto* const top = ui_framework::navigation::NavigationManager::Current().CurrentScenario();
    // The cast gives null when there is no scenario or one of another kind. The answer is then
    // false, and the action is reported.
    const auto* const scenario = dynamic_cast<const window_layer::BaseWindowScenario*>(top);
    return scenario && scenario->IsChangingWindows();
}

// The listener hears an action before the window's scenario, which subscribes only once the window has come. Each time
// that the window is on top again it is subscribed once more, and then also hears the action after the scenario.
void OnAction(EventRaiser& raiser, WindowType window, const ActionListener& listener) {
    // The window seen last and the subscriptions to its actions, which have to be replaced
    // together.
    struct Watched {
        // Weak, so that watching a window does not keep it alive after it has closed.
        std::weak_ptr<WindowController> window;
        engine::Subscriptions actions;
    };
    // The record is shared, so copies of this listener work on the same state, and it lasts from
    // one activation to the next.
    OnActivated(raiser, window, [watched = std::make_shared<Watched>(), listener] {
        const WindowPointer shown = WindowsManager::Current().GetCurrentWindowController();
        if (!shown) return;
        // Another window starts a new record with no subscriptions. If the old window is gone, the
        // lock gives null, which cannot equal the shown one, so this also counts as a change.
        if (shown != watched->window.lock()) *watched = {shown};
        // Adds to the subscriptions already held for this window. After its second activation
        // there are two, and one action calls the listener twice.
        watched->actions += shown->WindowActionDone.Subscribe([listener](auto&, const CustomObjectTokenArgs& done) {
            // The window sends its action as a token. One that names no known action gives no
            // value and is skipped.
            const auto action = engine::ParseEnum<UiElementActionType>(done.action_type_token);
            if (action && !IsWindowComingOrGoing()) listener(*action, done.data);
        });
    });
}

// --- the settings ---

void SettingsChangedEventRaiser(EventRaiser& raiser, sound::IHapticModuleFacade& haptics, sound::ISoundManager& sound,
                                events::daily_spin::IDailySpinFacade& spin,
                                events::daily_sudoku::IDailySudokuFacade& daily, sudoku::ISudokuModuleFacade& sudoku) {
    // Called before the scenario switches the setting.
    const auto tell = [&raiser](const char* type, bool was_on) {
        // Receives the state before the switch and sends the opposite, which is the state after
        // it: sound that was on is reported as "off".
        raiser.Raise({{"setting_type", type}, {"setting", was_on ? "off" : "on"}});
    };
    // Copies `tell`, which is a local and would be gone when an action arrives. The facades are
    // captured by reference and asked only at that moment, so the state is the current one.
    const ActionListener hear = [&, tell](UiElementActionType action, const ICustomObject&) {
        switch (action) {
            case MainMenuSettingsSoundsToggleClicked:
                return tell("sound", sound.IsSoundsEnabled());
            case MainMenuSettingsMusicToggleClicked:
                return tell("music", sound.IsMusicEnabled());
            case MainMenuSettingsVibroToggleClicked:
                return tell("vibration", haptics.IsEnabled());
            // The same setting can be switched from the main menu's settings and from elsewhere.
            // Both actions are reported under one type, and the same goes for the free spin below.
            case MainMenuSettingsDailySudokuNotificationToggleClicked:
            case DailySudokuNotificationToggleClicked:
                return tell("daily_sudoku_notification", daily.IsNotificationsEnabled());
            case MainMenuSettingsFreeSpinNotificationToggleClicked:
            case DailySpinNotificationsToggleClicked:
                return tell("spin_notification", spin.IsNotificationsEnabled());
            case LevelSettingsAutoRemoveNotesToggleClicked:
                return tell("auto_remove_notes", sudoku.AutoRemoveNotes().Value());
            case LevelSettingsEnterNumberFirstToggleClicked:
                return tell("enter_number_first", sudoku.EnterNumbersFirst().Value());
            // The listener gets every action of the watched windows, and most are not switches of
            // a setting.
            default:
                return;
        }
    };
    // All five windows share one listener, which goes by the action alone. A toggle placed in
    // another window is not heard until that window is added here.
    for (const WindowType window : {WindowType::SettingsMainMenu, WindowType::SettingsGame, WindowType::DailySpin,
                                    WindowType::DailySudokuWaiting, WindowType::DailySudokuWinLevel})
        OnAction(raiser, window, hear);
}

void StaticCrossPromoShownEventRaiser(EventRaiser& raiser, crosspromo::IStaticCrossPromoManager& promo) {
    // The promo is a tab of the settings window, so a click on that tab counts as showing it.
    OnAction(raiser, WindowType::SettingsMainMenu, [&](UiElementActionType action, const ICustomObject& tab) {
        using Tab = screens::SettingWindowTabType;
        // The action is tested first, because the type of its data depends on it: a tab here, but
        // a text for a click on a card.
        if (action != MainMenuSettingTabClicked || tab.GetValue<Tab>() != Tab::StaticCrossPromo) return;
        // All campaigns active at the time of the click go into one event, as in "a, b". The event
        // is raised even when there are none.
        std::vector<std::string> ids;
        for (const auto& campaign : promo.ActiveCampaigns()) ids.push_back(campaign->Id());
        raiser.Raise({{"target_app_id", engine::Joined(ids, ", ")}});
    });
}

void StaticCrossPromoClickedEventRaiser(EventRaiser& raiser, crosspromo::IStaticCrossPromoManager& promo) {
    OnAction(raiser, WindowType::SettingsMainMenu, [&](UiElementActionType action, const ICustomObject& id) {
        if (action != StaticCrossPromoCardButtonClicked) return;
        // The click carries only an id, so the campaign is searched among the active ones. If it
        // is no longer there, nothing is raised.
        for (const auto& campaign : promo.ActiveCampaigns())
            if (campaign->Id() == id.GetValue<std::string>())
                return raiser.Raise({{"target_app_id", campaign->Id()},
                                     {"installed_game", campaign->IsAppInstalled() ? "true" : "false"}});
    });
}

// --- the choice between this progress and that of the previous edition ---

void SyncAlertEventRaiser(EventRaiser& raiser, Campaign& campaign) {
    // Reported at each activation, so the event is repeated when the window comes back on top.
    OnActivated(raiser, WindowType::ChooseProgress, [&] {
        // Adding 1 turns an index that counts from 0 into a level number: index 4 is level 5. The
        // saturated sum keeps the other number at its maximum instead of overflowing.
        raiser.Raise({{"local_level_number", campaign.MaxLevelIndex() + 1},
                      {"server_level_number", engine::SaturatedSum(campaign.CocosMaxMsNo(), 1)}});
    });
}

void SyncAlertButtonClickedEventRaiser(EventRaiser& raiser, Campaign& campaign) {
    // Static, so it is built once and the listener can use it without a capture. It also decides
    // which actions are reported.
    static const std::map<UiElementActionType, std::string> choices{
        {ChooseProgressSupportButtonClicked, "help"},
        {ChooseProgressSelectMaxMsNoButtonClicked, "server_progress"},
        {ChooseProgressSelectCurrentButtonClicked, "local_progress"}};
    OnAction(raiser, WindowType::ChooseProgress, [&](UiElementActionType action, const ICustomObject&) {
        // Skips the other actions of the window, for which `at` below would throw.
        if (!choices.contains(action)) return;
        raiser.Raise({{"name", "sync_alert"},
                      {"local_level_number", campaign.MaxLevelIndex() + 1},
                      {"server_level_number", engine::SaturatedSum(campaign.CocosMaxMsNo(), 1)},
                      {"choice", choices.at(action)}});
    });
}

} // namespace

void AddWindowRaisers(engine::Container& services) {
    // The trigger given here is the name of the event that is sent, whatever the function is
    // called: the two sync alert raisers report the events of the window for choosing progress.
    AddRaiser(services, Trigger::ScenarioActivated, ScenarioActivatedEventRaiser);
    AddRaiser(services, Trigger::UiElementRegistered, UiElementRegisteredEventRaiser);
    AddRaiser(services, Trigger::SelfActingScenariosCompleted, SelfActingScenariosCompletedEventRaiser);
    AddRaiser(services, Trigger::SettingChanged, SettingsChangedEventRaiser);
    AddRaiser(services, Trigger::StaticCrossPromoShown, StaticCrossPromoShownEventRaiser);
    AddRaiser(services, Trigger::StaticCrossPromoClicked, StaticCrossPromoClickedEventRaiser);
    AddRaiser(services, Trigger::ChooseProgressWindowShown, SyncAlertEventRaiser);
    AddRaiser(services, Trigger::ChooseProgressWindowButtonClicked, SyncAlertButtonClickedEventRaiser);
}

} // namespace game_analytics::raisers
