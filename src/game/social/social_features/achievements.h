// Achievements: the factory makes a tracker for each, and the controller tells the games service of those that unlock.
// Nothing is saved: every start makes the trackers anew, and those whose goal is reached unlock at once.
#pragma once

#include <set>

#include "game/app/api/versions.h"
#include "game/economy/api/boosters.h"
#include "game/game_foundation/clock/clock.h"
#include "game/social/api/social_features.h"
#include "game/social/social_features/adapters.h"
#include "game/social/social_features/config.h"
#include "game/social/statistics/facade.h"
#include "game/sudoku/api/campaign.h"

namespace social::social_features {

// The sum of the best scores of all levels.
std::int64_t TotalScore(const sudoku::campaign::ICampaignGameModeFacade& campaign);

class AchievementsFactory {
public:
    AchievementsFactory(sudoku::campaign::ICampaignGameModeFacade& campaign,
                        economy::boosters::IBoostersUnlockModuleFacade& boosters,
                        app::versions::IVersionManager& versions, game_foundation::clock::ITimeProvider& clock,
                        statistics::IStatisticCollectionFacade& statistics)
        : campaign_(campaign), boosters_(boosters), versions_(versions), clock_(clock), statistics_(statistics) {}

    // Null for an unknown kind of achievement.
    std::unique_ptr<IAchievementImplementationController> CreateAchievement(const AchievementDataModel& data) const;

private:
    bool IsFirstWeek() const;
    std::int64_t UnlockedBoostersCount() const;

    sudoku::campaign::ICampaignGameModeFacade& campaign_;
    economy::boosters::IBoostersUnlockModuleFacade& boosters_;
    app::versions::IVersionManager& versions_;
    game_foundation::clock::ITimeProvider& clock_;
    statistics::IStatisticCollectionFacade& statistics_;
};

class AchievementsController {
public:
    using Tracker = IAchievementImplementationController;
    explicit AchievementsController(ISocialFeaturesImplementationController& service) : service_(service) {}

    void Register(std::unique_ptr<Tracker> tracker);
    // Raised for every confirmation of the games service.
    engine::Event<Tracker&> AchievementUnlocked;

private:
    // Sends this achievement, and again all earlier ones that the service has not confirmed.
    void Report(Tracker& tracker);

    ISocialFeaturesImplementationController& service_;
    std::vector<std::unique_ptr<Tracker>> achievements_;
    std::vector<Tracker*> waiting_;
    std::set<const Tracker*> reported_;
    engine::Subscriptions unlocks_;
};

} // namespace social::social_features
