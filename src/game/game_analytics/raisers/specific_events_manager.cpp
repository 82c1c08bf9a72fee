/*
 * Puts the raisers into a fixed order of events, then starts or stops them in that order. The
 * sorting is done once, in the constructor, and the other methods walk the stored list. The
 * raisers are held by plain pointers, so they must outlive the manager.
 */
#include "game/game_analytics/raisers/specific_events_manager.h"

namespace game_analytics::raisers {

// The raiser's place in the order, which does not depend on the room that adds it. A raiser whose event is not listed
// comes last.
static std::ptrdiff_t TurnOf(const EventRaiser* raiser) {
    using enum Trigger;
    // clang-format off
    static constexpr std::array order{
        ScenarioActivated, AppLoaded, UiElementRegistered, CurrencyChanged,
        BundlesLoadStart, BundlesLoadEnd, BundlesUnloadStart, BundlesUnloadEnd,
        NetworkConnectionProblem, ServerProblem, SelfActingScenariosCompleted, LevelStarted, LevelEnded,
        WindowActivated, TutorialStepDetailed, TutorialGraphStepCompleted, AdShown, AdRevenuePaid, AdDisplayed,
        AppLaunchedByNotification, HardPurchase, SoftPurchases, SettingChanged, AppReview, LootboxOpened,
        AbTestStarted, DialogEvent, ButtonPressed, UserProfileCoinsChanged, PlayerNameChanged, PlayerAvatarChanged,
        PlayingOffline, ProfileLogin, AchievementUnlocked, ChooseProgressWindowShown, ChooseProgressWindowButtonClicked,
        StaticCrossPromoShown, StaticCrossPromoClicked, StaticCrossPromoCampaignsChanged};
    // clang-format on
    return std::ranges::find(order, raiser->Name()) - order.begin();
}

SpecificEventsManager::SpecificEventsManager(const std::vector<EventRaiser*>& raisers) {
    // Sorted by turn: AppLoaded has 1 and CurrencyChanged has 3, whichever was added first.
    // Several raisers can share a turn, such as those not listed. A multimap keeps them all in the
    // order they came in, where a map would drop all but the first.
    std::multimap<std::ptrdiff_t, EventRaiser*> by_turn;
    for (EventRaiser* const raiser : raisers) by_turn.emplace(TurnOf(raiser), raiser);
    for (const auto& [turn, raiser] : by_turn) available_events_.push_back(raiser);
}

void SpecificEventsManager::Run() {
    // A raiser stops itself before it runs, so a second call starts them all afresh, including one
    // that had stopped after its report.
    for (EventRaiser* const raiser : available_events_) raiser->Run();
}

void SpecificEventsManager::Stop() {
    for (EventRaiser* const raiser : available_events_) raiser->Stop();
}

} // namespace game_analytics::raisers
