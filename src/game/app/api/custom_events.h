// The bus that carries numbered application events from any room to everybody who wants to know.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/base/enumeration.h"
#include "engine/base/event.h"
#include "engine/data/value.h"

namespace app::custom_events {

// Saved data and configs hold these numbers: they never change.
// clang-format off
NAMED_ENUM(CustomEventTriggerType, std::int32_t,
    Undefined = 0, WindowActivated, WindowResumed, WindowBlocked, WindowUnblocked, WindowClosed,
        WindowBeforeClosed, BeforeWindowActionDone, AfterWindowActionDone,
    AppLoaded = 20, GameFocusChanged, GamePausedChanged, GameQuit, AppFreeze, SecondPassed,
    ViewAttached = 31, ViewDetached, UiElementRegistered, SelfActingScenariosCompleted, ScenarioActivated,
    BundlesLoadStart = 40, BundlesLoadEnd, BundlesUnloadStart, BundlesUnloadEnd,
    NetworkConnectionProblem = 100, ServerProblem, AppLaunchedByNotification = 110, HardPurchase = 125,
    SoftPurchases = 130, AdShown = 150, AdDisplayed, AdRevenuePaid, AdRewardedButtonClick,
    CurrencyChanged = 200, StoreOpened = 220, LootboxOpenedInternal, LootboxOpened,
    LevelStartedInternal = 250, LevelEndedInternal, LevelStarted, LevelEnded,
    TutorialStepDetailedInternal = 260, TutorialStepDetailed,
    PlayerAvatarChanged = 310, PlayerAvatarReceived, PlayerNameChanged, CompetitiveEventLeagueChanged = 330,
    AbTestStarted = 450, AppReview = 475,
    DialogEventInternal = 500, DialogEvent,
    ButtonPressedInternal = 600, ButtonPressed,
    UserProfileCoinsChanged = 700, UserProfileGemsChanged, UserProfileEnergyChanged,
    PlayingOffline = 800,
    PlayScenario = 1000, TutorialStepCompleted, TutorialStepRemoved, TutorialStepCompletedInternal,
        TutorialGraphStepCompleted,
    SettingChanged = 1150, PauseButtonClicked,
    SudokuGameStarted = 1200, SudokuGameWrongCellNumberSet, SudokuGameSelectedCellChanged,
        GameWindowSettingsButtonClicked, SudokuGameStartRequest, SudokuGameStopRequest, SudokuGameRestartRequest,
    ProfileLogin = 1300, AchievementUnlocked,
    ChooseProgressWindowShown = 1650, ChooseProgressWindowButtonClicked,
    StaticCrossPromoShown = 1751, StaticCrossPromoClicked, StaticCrossPromoCampaignsChanged,
    SendPtId = 100000)
// clang-format on

struct CustomEventData {
    CustomEventTriggerType event_type = CustomEventTriggerType::Undefined;
    // None when the event was thrown without parameters.
    std::optional<engine::Dictionary> params;
};

// Something longer that an event sets off, such as a scene of the tutorial.
class ICustomEventHandler {
public:
    virtual ~ICustomEventHandler() = default;

    // Tells whether it succeeded.
    engine::Event<bool> Done;
    virtual bool IsDone() const = 0;
    virtual void Execute() = 0;
};
using CustomEventHandlers = std::vector<std::shared_ptr<ICustomEventHandler>>;

class ICustomEventsManager {
public:
    virtual ~ICustomEventsManager() = default;

    // Who listens may append handlers. They run one after another once everybody has heard of the event.
    engine::Event<const CustomEventData&, CustomEventHandlers&> CustomEvent;
    virtual void ThrowEvent(CustomEventTriggerType type) = 0;
    virtual void ThrowEvent(CustomEventTriggerType type, engine::Dictionary params) = 0;
};

// Makes handlers by the kind of event that they answer.
class ICustomEventHandlersFactory {
public:
    virtual ~ICustomEventHandlersFactory() = default;

    using Make = std::function<std::shared_ptr<ICustomEventHandler>(const engine::List& parameters)>;
    virtual void Register(CustomEventTriggerType type, Make make) = 0;
    // Throws `ArgumentError` for a kind that nobody registered.
    virtual std::shared_ptr<ICustomEventHandler> Create(CustomEventTriggerType type,
                                                        const engine::List& parameters) const = 0;
};

} // namespace app::custom_events
