/*
 * Connects the game's comings and goings with the reminders on the phone. The first class reduces
 * pauses and quits to two events, one for leaving and one for coming back. The facade gathers
 * wishes from the schedulers into one plan, completes them with the config's texts and hours, and
 * hands the plan to the platform controller. Its block flag and its running flag are separate
 * states, and a memento carries its part of the profile.
 */
#pragma once

#include "game/app/api/localization.h"
#include "game/app/api/quit.h"
#include "game/events/api/mobile_notifications.h"
#include "game/events/mobile_notifications/platform_controllers.h"
#include "game/events/mobile_notifications/schedulers.h"
#include "game/game_foundation/random/random.h"
#include "game/game_foundation/saving/save_utils.h"

namespace events::mobile_notifications {

// Tells when the game goes away, and when it is back.
class MobileNotificationSchedulersController {
public:
    // Both services are kept by reference, so they have to outlive this object.
    MobileNotificationSchedulersController(game_foundation::engine_events::IEngineEventRaiser& engine_events,
                                           app::quit::IApplicationQuitManager& quit)
        : engine_events_(engine_events), quit_(quit) {}

    // Raised once until the game is back. A window that closes both quits and pauses, which would schedule every
    // reminder twice.
    engine::Event<> TimeToScheduleNotifications;
    engine::Event<> TimeToClearNotifications;
    void Initialize();

private:
    void SetAway(bool is_away);

    game_foundation::engine_events::IEngineEventRaiser& engine_events_;
    app::quit::IApplicationQuitManager& quit_;
    engine::Subscription pauses_, quits_;
    // False at the start, so the first departure counts as a change.
    bool is_away_ = false;
};

class MobileNotificationsFacade final : public IMobileNotificationsFacade {
public:
    // Everything but the list of schedulers is kept by reference and has to live longer than the
    // facade. The list is copied, but its pointers are not owned.
    MobileNotificationsFacade(MobileNotificationSchedulersController& moments,
                              IMobileNotificationsPlatformController& platform, MobileNotificationsDataProvider& config,
                              const std::vector<ISpecificNotificationsScheduler*>& schedulers,
                              app::localization::ILocalizationModuleFacade& texts,
                              game_foundation::clock::ITimeProvider& clock)
        : moments_(moments),
          platform_(platform),
          config_(config),
          schedulers_(schedulers),
          texts_(texts),
          clock_(clock) {}

    bool IsBlockNotifications() const override { return is_blocked_; }
    void SetIsBlockNotifications(bool is_blocked) override;
    // Read straight from the config, so it can be asked before `Initialize`; the startup entry
    // decides by it whether to initialize at all.
    bool IsFeatureEnabled() const override { return config_.is_feature_enabled; }
    void Initialize(bool is_debug_enabled) override;
    // An id that the config does not list gives false.
    bool HasNotification(std::string_view id) const override { return config_.FindNotification(id) != nullptr; }
    std::string GetNotificationBody(std::string_view id) const override;

    // The key of this facade's part of the profile. With another key, what players have saved
    // already would no longer be found.
    std::string MementoName() const override { return game_foundation::saving::SaveUtils::MobileNotificationsSaveKey; }
    core::serialize::IDataRepository GetMemento() override;
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    // Only sets the flag; nothing is scheduled or cleared here.
    void Run() override { is_running_ = true; }
    void Stop() override { is_running_ = false; }

private:
    void PlanNotifications();
    // Stops at the first reminder of a type for which the config has no group.
    Reminders CollectPlan();
    // Takes the reminder by value, so it can be completed without changing the caller's copy; the
    // plan is passed by reference and grows from call to call.
    void PlanNotification(MobileNotificationRuntimeModel reminder, Reminders& plan) const;
    // `DateTime()` when the config does not know that time.
    engine::DateTime TimeOf(PredefinedTimeModel time) const;
    void SchedulePlannedNotifications(const Reminders& plan);
    void Log(const std::string& message) const;

    MobileNotificationSchedulersController& moments_;
    IMobileNotificationsPlatformController& platform_;
    const MobileNotificationsDataProvider& config_;
    // In the order of registration, which decides between reminders of equal time and priority.
    const std::vector<ISpecificNotificationsScheduler*> schedulers_;
    app::localization::ILocalizationModuleFacade& texts_;
    game_foundation::clock::ITimeProvider& clock_;
    game_foundation::random::RandomProvider random_;

    bool is_blocked_ = false, is_running_ = false, is_debug_enabled_ = false;
    engine::Subscriptions subscriptions_;
};

} // namespace events::mobile_notifications
