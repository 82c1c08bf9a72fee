/*
 * Wires the daily features, the calendar with its event, and the reminders into the service
 * container. Each group registers its services under the interfaces by which others find them,
 * then adds startup entries that hand over the configs once the startup reaches them. Services
 * that keep progress are also registered as `IMementoController`, which gives them a place in the
 * profile. The reminders read the state of the puzzle and the wheel, so they depend on the first
 * group.
 */
#include "game/events/room.h"

#include "engine/assets/registration.h"
#include "game/app/api/project_config.h"
#include "game/app/api/server_configs.h"
#include "game/app/api/startup.h"
#include "game/events/calendar/manager.h"
#include "game/events/daily_spin/facade.h"
#include "game/events/daily_sudoku/facade.h"
#include "game/events/debug_pages.h"
#include "game/events/ingame_events/debug_page.h"
#include "game/events/mobile_notifications/facade.h"
#include "game/game_analytics/api/raisers.h"
#include "game/sudoku/api/levels.h"

namespace events {
namespace {

using app::server_configs::IServerConfigsManager;
using app::startup::Entry;
using core::serialize::IMementoController;
using debug_menu::IDebugMenu;

// --- the daily puzzle and the wheel ---

void DailySudokuInit(IServerConfigsManager& configs, daily_sudoku::IDailySudokuFacade& puzzle) {
    // The config is fetched when the entry runs, not at registration. The string is the name under
    // which the server configs know it, and has to match there.
    puzzle.Initialize(configs.GetConfig<daily_sudoku::DailySudokuConfigModel>("daily_sudoku_config"));
}

void DailySpinInit(IServerConfigsManager& configs, daily_spin::IDailySpinFacade& wheel) {
    wheel.Initialize(configs.GetConfig<daily_spin::DailySpinConfigModel>("daily_spin_config"));
}

// Each facade is registered once under two interfaces, so the game and the saving work with the
// same object and the same progress.
void AddDailyFeatures(engine::Container& services) {
    services.Add<daily_sudoku::DailySudokuFacade>().As<daily_sudoku::IDailySudokuFacade>().As<IMementoController>();
    services.Add<DailySudokuDebugMenu>().As<IDebugMenu>();
    AddEntry(services, Entry::DailySudokuInit, DailySudokuInit);

    // Registered without an interface, so it is found by its own type.
    services.Add<daily_spin::SpinPurchaseControllersFactory>();
    services.Add<daily_spin::DailySpinFacade>().As<daily_spin::IDailySpinFacade>().As<IMementoController>();
    services.Add<DailySpinDebugMenu>().As<IDebugMenu>();
    AddEntry(services, Entry::DailySpinInit, DailySpinInit);
}

// --- the calendar, the login days and their event ---

void DailyLoginModuleInit(IServerConfigsManager& configs, daily_login::DailyLoginModuleFacade& login) {
    login.InitializeData(configs.GetConfig<daily_login::DailyLoginModuleDataProvider>("daily_login_config"));
}

void DailyBonusIngameEventInit(IServerConfigsManager& configs,
                               ingame_events::DailyBonusIngameEventModuleFacade& bonus) {
    bonus.InitializeData(
        configs.GetConfig<ingame_events::DailyBonusIngameEventModuleDataProvider>("daily_bonus_ingame_event_config"));
}

void AddCalendarAndItsEvent(engine::Container& services) {
    // These two have no place in the profile, so nothing runs them.
    services.Add<calendar::CalendarManager>().As<calendar::ICalendarManager>();
    // Known by its concrete type, which is also what its startup entry asks for.
    services.Add<daily_login::DailyLoginModuleFacade>();
    AddEntry(services, Entry::DailyLoginModuleInit, DailyLoginModuleInit);

    using namespace ingame_events;
    services.Add<IngameEventQuestStepControllerFactory>();
    services.Add<IngameEventQuestsControllerFactory>();
    // Registered as an activation controller for calendar items, which ties this event to the
    // calendar through an interface alone.
    services.Add<DailyBonusIngameEvent7dActivationController>().As<calendar::ICalendarItemActivationController>();
    services.Add<DailyBonusIngameEventModuleFacade>().As<IMementoController>();
    services.Add<DailyBonusIngameEventDebugMenu>().As<IDebugMenu>();
    AddEntry(services, Entry::DailyBonusIngameEventInit, DailyBonusIngameEventInit);
}

// --- reminders ---

void MobileNotificationsInit(mobile_notifications::IMobileNotificationsFacade& reminders,
                             app::project_config::IProjectConfig& config) {
    // With the feature off in the config, the facade is still registered and can be asked, but
    // `Initialize` is never called from here.
    if (reminders.IsFeatureEnabled()) reminders.Initialize(config.IsNotificationsDebugEnabled());
}

void AppLaunchedByNotificationEventRaiser(game_analytics::raisers::EventRaiser& raiser,
                                          mobile_notifications::IMobileNotificationsFacade& reminders) {
    // The handler keeps references to the raiser and the facade, so both have to live as long as
    // the subscription.
    raiser.On(reminders.AppLaunchedByNotification, [&](const std::string& id) {
        // The launch event carries only the id; the text is looked up in the facade when the event
        // arrives.
        raiser.Raise({{"notification_id", id}, {"notification_body", reminders.GetNotificationBody(id)}});
    });
}

void AddReminders(engine::Container& services) {
    using namespace mobile_notifications;
    // Of two reminders of equal time and priority, that of the earlier scheduler stays.
    services.Add<LeavingPlayersNotificationsScheduler>().As<ISpecificNotificationsScheduler>();
    // The schedulers share one interface and reach the facade as a list. A new kind of reminder
    // needs a scheduler registered here, and its place among the others matters for ties.
    services.Add<DailySudokuNotificationsScheduler>().As<ISpecificNotificationsScheduler>();
    services.Add<DailySpinNotificationsScheduler>().As<ISpecificNotificationsScheduler>();
    services.Add<MobileNotificationsAndroidController>().As<IMobileNotificationsPlatformController>();
    // Registered by its own type, because the facade takes this class and no interface.
    services.Add<MobileNotificationSchedulersController>();
    // The assets service is fetched during registration, so it has to be in the container before
    // `RegisterServices` runs.
    engine::assets::RegisterDataAssetResource<MobileNotificationsDataProvider>(
        services, services.Get<engine::assets::Assets>(),
        "Configs/MobileNotifications/MobileNotificationsDataProvider");
    // The interface serves the game, and the memento controller lets the saving store and restore
    // the facade's state.
    services.Add<MobileNotificationsFacade>().As<IMobileNotificationsFacade>().As<IMementoController>();
    AddEntry(services, Entry::MobileNotificationsInit, MobileNotificationsInit);

    using namespace game_analytics::raisers;
    AddRaiser(services, Trigger::AppLaunchedByNotification, AppLaunchedByNotificationEventRaiser);
}

} // namespace

// Names the type of the data asset that `AddReminders` registers as a resource.
void RegisterTypes(engine::TypeList& types) { types.Add<mobile_notifications::MobileNotificationsDataProvider>(); }

// Expects the services of other rooms that are fetched during registration, such as the assets, to
// be there already.
void RegisterServices(engine::Container& services) {
    AddDailyFeatures(services);
    AddCalendarAndItsEvent(services);
    AddReminders(services);
}

} // namespace events
