// The start, the question for a review, A/B tests and play without a connection.
#include "game/app/api/app_review.h"
#include "game/game_analytics/api/ab_tests.h"
#include "game/game_analytics/offline/playing_offline_manager.h"
#include "game/game_analytics/raisers/families.h"
#include "game/game_foundation/commands/commands.h"

namespace game_analytics::raisers {
namespace {

// Reports the start once: when it has failed, a later successful retry is not reported.
void AppLoadedEventRaiser(EventRaiser& raiser, game_foundation::commands::IGlobalCommandsExecutor& start) {
    // Both listeners below hold their own copy of this lambda, because it is a local. What it
    // captures by reference are the raiser and the executor themselves, so these must outlive the
    // subscriptions.
    const auto end = [&](const std::string& error) {
        // An empty error text stands for success, which is why the listener for completion passes
        // "".
        raiser.Raise({{"success", error.empty()}, {"error", error}, {"duration", start.SecondsSinceStartExecution()}});
        raiser.Stop();
    };
    raiser.On(start.AllCompleted, [end] { end(""); });
    raiser.On(start.CommandFailed, [end](const auto& entry) { end("Error during " + entry.Name() + " execution"); });
}

void AppReviewEventRaiser(EventRaiser& raiser, app::app_review::IAppReviewFacade& review) {
    raiser.On(review.Completed, [&](int stars) { raiser.Raise({{"result", "continue"}, {"star_count", stars}}); });
    // A postponed review sends 0 stars, so that both outcomes carry the same keys.
    raiser.On(review.ReviewPostponed, [&] { raiser.Raise({{"result", "canceled"}, {"star_count", 0}}); });
}

void AbTestStartedEventRaiser(EventRaiser& raiser, ab_tests::IAbTestsManager& tests) {
    raiser.On(tests.AbTestStarted, [&](const ab_tests::AbTestStartedParams& started) {
        raiser.Raise({{"test_name", started.test_id}, {"segment_name", started.group_id}});
    });
}

void PlayingOfflineEventRaiser(EventRaiser& raiser, offline::PlayingOfflineManager& manager) {
    raiser.On(manager.PlayingOfflineEnded, [&](const offline::PlayingOfflineData& period) {
        // The start of the period is kept as UTC ticks, so the current time is also turned into
        // ticks before the two are subtracted.
        const engine::TimeSpan duration =
            engine::TimeSpan(engine::Clock::UtcNow().Ticks()) - engine::TimeSpan(period.time_when_offline_started);
        // Rounds to hundredths of a second: 12.3456 becomes 1234.56, then 1235, then 12.35. In the
        // default rounding mode a tie goes to the even neighbour, so 0.125 becomes 12.5, then 12,
        // then 0.12.
        raiser.Raise({{"duration", std::nearbyint(double(float(duration.TotalSeconds())) * 100) / 100},
                      {"duration_active", period.time_in_game_offline},
                      {"version", period.version_was_online},
                      {"build_number", period.build_number_was_online}});
    });
}

} // namespace

void AddApplicationRaisers(engine::Container& services) {
    AddRaiser(services, Trigger::AppLoaded, AppLoadedEventRaiser);
    AddRaiser(services, Trigger::AppReview, AppReviewEventRaiser);
    AddRaiser(services, Trigger::AbTestStarted, AbTestStartedEventRaiser);
    AddRaiser(services, Trigger::PlayingOffline, PlayingOfflineEventRaiser);
}

} // namespace game_analytics::raisers
