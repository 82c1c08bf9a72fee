/*
 * Carries the state of the login days and the calendar from one run of the game to the next.
 * WakeUp restores and starts them, and Keep fetches their state back. They work in turns: a
 * repeated WakeUp or Keep does nothing.
 */
#include "tests/game/screens/random_play/idle_features.h"

#include "game/app/startup/spare_entries.h"
#include "game/events/ingame_events/daily_bonus.h"

namespace screens {

using events::calendar::ICalendarManager;
using events::daily_login::DailyLoginModuleFacade;

void IdleFeatures::WakeUp(PlayedGame& game) {
    if (std::exchange(is_awake_, true)) return;
    auto& login = game.Get<DailyLoginModuleFacade>();
    // The state is set before Run, so that the feature starts from it.
    login.SetMemento(login_days_);
    login.Run();
    auto& calendar = game.Get<ICalendarManager>();
    calendar.SetMemento(calendar_);
    calendar.Run();
    app::startup::InitializeCalendar(
        game.Get<app::server_configs::IServerConfigsManager>(), calendar,
        game.Program().services.GetAll<events::calendar::ICalendarItemActivationController>());
}

void IdleFeatures::Keep(PlayedGame& game) {
    if (!std::exchange(is_awake_, false)) return;
    login_days_ = game.Get<DailyLoginModuleFacade>().GetMemento();
    calendar_ = game.Get<ICalendarManager>().GetMemento();
}

} // namespace screens
