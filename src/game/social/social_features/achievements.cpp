/*
 * Watches the player's progress and reports reached goals to the games service. The factory pairs
 * an event with a function that reads the current progress, and the tracker compares that with the
 * configured target whenever the event is raised. Once a tracker unlocks, the controller ends its
 * subscription and sends it to the service, together with earlier ones still unconfirmed. A
 * confirmation comes back through the callback and is passed on as AchievementUnlocked.
 */
#include "game/social/social_features/achievements.h"

namespace social::social_features {
namespace {

// Unlocks when its progress has reached the target. It looks when it is made, and whenever its trigger is raised.
class AchievementTracker final : public IAchievementImplementationController {
public:
    // None never reaches a target, not even one of zero.
    using Progress = std::function<std::optional<std::int64_t>()>;

    template <class... Args>
    AchievementTracker(AchievementDataModel data, engine::Event<Args...>& trigger, Progress progress)
        : data_(std::move(data)),
          progress_(std::move(progress)),
          trigger_(trigger.Subscribe([this](Args...) { Check(); })) {
        // A goal reached in an earlier run unlocks here, before anyone can have subscribed to
        // IsUnlocked. Register therefore looks at the value first.
        Check();
    }

    const std::string& AchievementId() const override { return data_.achievement_id; }
    ui_framework::values::IDynamicValueModelReadonly<bool>& IsUnlocked() override { return is_unlocked_; }
    const std::string& Name() const override { return data_.name; }
    void Dispose() override { trigger_.End(); }

private:
    void Check() {
        // An empty optional compares less than any number, which is why none never unlocks.
        // Equality is enough: a progress of 5 meets a target of 5.
        if (progress_() >= data_.target) is_unlocked_.SetValue(true);
    }

    const AchievementDataModel data_;
    const Progress progress_;
    ui_framework::values::DynamicValueModel<bool> is_unlocked_;
    // The last member, so that it is made after the fields which Check uses and destroyed before
    // them.
    engine::Subscription trigger_;
};

} // namespace

std::int64_t TotalScore(const sudoku::campaign::ICampaignGameModeFacade& campaign) {
    std::int64_t sum = 0;
    for (const auto& level : campaign.GetAllExistingLevelUserData()) sum += level.score;
    return sum;
}

// --- the factory ---

std::unique_ptr<IAchievementImplementationController> AchievementsFactory::CreateAchievement(
    const AchievementDataModel& data) const {
    // The progress functions below hold the factory's this pointer, so the factory must outlive
    // the trackers it makes.
    const auto track = [&](auto& trigger, AchievementTracker::Progress progress) {
        return std::make_unique<AchievementTracker>(data, trigger, std::move(progress));
    };
    using statistics::StatisticValueType;
    const auto track_statistic = [&](StatisticValueType type) {
        return track(statistics_.ValueChanged, [this, type] { return statistics_.GetCurrentValue<int>(type); });
    };

    switch (data.achievement_type) {
        case AchievementType::EarnScore:
            return track(campaign_.LevelCompleted, [this] { return TotalScore(campaign_); });
        case AchievementType::CompleteLevelsPerFirstWeek:
            // Once the week is over it stays so for this run, also when the clock is put back.
            return track(campaign_.LevelCompleted, [this, is_over = false]() mutable {
                // The flag lives in the lambda, hence mutable. The clock is read when the tracker
                // is made and at completed levels, until the week is found to be over.
                is_over = is_over || !IsFirstWeek();
                return is_over ? std::nullopt : std::optional(campaign_.MaxLevelIndex());
            });
        case AchievementType::UnlockBoosters:
            return track(boosters_.BoosterUnlocked, [this] { return UnlockedBoostersCount(); });
        case AchievementType::UseMagicEyeBooster:
            return track_statistic(StatisticValueType::MagicEyeBoosterUsedCount);
        case AchievementType::ImproveScore:
            return track_statistic(StatisticValueType::ScoreImprovedCount);
        case AchievementType::SolvePuzzles:
            return track(campaign_.LevelCompleted, [this] { return campaign_.MaxLevelIndex(); });
        case AchievementType::SolvePuzzlesDayRow:
            return track_statistic(StatisticValueType::SolvedPuzzlesDaysRow);
        default:
            return nullptr;
    }
}

// The registration is in UTC and the clock is local; they are compared as they stand.
bool AchievementsFactory::IsFirstWeek() const {
    // The end is exclusive: a player registered on the 1st at 10:00 has until just before 10:00 on
    // the 8th.
    return clock_.GetNowDateTime() < versions_.RegistrationDate() + engine::TimeSpan::Days(7);
}

std::int64_t AchievementsFactory::UnlockedBoostersCount() const {
    return std::ranges::count_if(economy::boosters::BoosterUtils::AllBoosterTypes,
                                 [this](auto booster) { return boosters_.IsBoosterUnlocked(booster); });
}

// --- the controller ---

void AchievementsController::Register(std::unique_ptr<Tracker> added) {
    // Held by pointer, so that the addresses kept in waiting_, reported_ and the callbacks stay
    // valid when the vector grows.
    Tracker& tracker = *achievements_.emplace_back(std::move(added));
    if (tracker.IsUnlocked().Value()) return Report(tracker);
    unlocks_ += tracker.IsUnlocked().Changed.Subscribe([this, &tracker](bool is_unlocked) {
        if (is_unlocked) Report(tracker);
    });
}

void AchievementsController::Report(Tracker& tracker) {
    tracker.Dispose();
    waiting_.push_back(&tracker);
    // A copy: who hears of a confirmation may unlock another.
    for (Tracker* const unlocked : std::vector(waiting_)) {
        // Confirmed entries stay in waiting_ and are skipped here. Say A was refused while nobody
        // was signed in: when B unlocks, A and B are both sent, and once both are confirmed, the
        // unlock of C sends just C.
        if (reported_.contains(unlocked)) continue;
        service_.UnlockAchievement(unlocked->AchievementId(), [this, unlocked](bool is_success) {
            if (!is_success) return;
            reported_.insert(unlocked);
            AchievementUnlocked.Raise(*unlocked);
        });
    }
}

} // namespace social::social_features
