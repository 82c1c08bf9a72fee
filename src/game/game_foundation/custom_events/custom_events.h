// The bus that carries numbered application events from any room to everybody who wants to know.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/base/enumeration.h"
#include "engine/base/event.h"
#include "engine/data/value.h"

namespace game_foundation::custom_events {

// Saved data and configs hold these numbers: they never change.
// clang-format off
NAMED_ENUM(CustomEventTriggerType, std::int32_t,
    Undefined = 0,

    // Windows
    WindowActivated = 1,
    WindowResumed = 2,
    WindowBlocked = 3,
    WindowUnblocked = 4,
    WindowClosed = 5,
    WindowBeforeClosed = 6,
    BeforeWindowActionDone = 7,
    AfterWindowActionDone = 8,

    // The application
    AppLoaded = 20,
    GameFocusChanged = 21,
    GamePausedChanged = 22,
    GameQuit = 23,
    AppFreeze = 24,
    SecondPassed = 25,

    // Views and scenarios
    ViewAttached = 31,
    ViewDetached = 32,
    UiElementRegistered = 33,
    SelfActingScenariosCompleted = 34,
    ScenarioActivated = 35,

    // Bundles
    BundlesLoadStart = 40,
    BundlesLoadEnd = 41,
    BundlesUnloadStart = 42,
    BundlesUnloadEnd = 43,

    // Connection and launch
    NetworkConnectionProblem = 100,
    ServerProblem = 101,
    AppLaunchedByNotification = 110,

    // Purchases
    HardPurchase = 125,
    SoftPurchases = 130,

    // Advertisements
    AdShown = 150,
    AdDisplayed = 151,
    AdRevenuePaid = 152,
    AdRewardedButtonClick = 153,

    // Wallet, shop and chests
    CurrencyChanged = 200,
    StoreOpened = 220,
    LootboxOpenedInternal = 221,
    LootboxOpened = 222,

    // Levels
    LevelStartedInternal = 250,
    LevelEndedInternal = 251,
    LevelStarted = 252,
    LevelEnded = 253,

    // Tutorial steps in detail
    TutorialStepDetailedInternal = 260,
    TutorialStepDetailed = 261,

    // The player
    PlayerAvatarChanged = 310,
    PlayerAvatarReceived = 311,
    PlayerNameChanged = 312,
    CompetitiveEventLeagueChanged = 330,

    // A/B tests and ratings
    AbTestStarted = 450,
    AppReview = 475,

    // Dialogs and buttons
    DialogEventInternal = 500,
    DialogEvent = 501,
    ButtonPressedInternal = 600,
    ButtonPressed = 601,

    // Currencies
    UserProfileCoinsChanged = 700,
    UserProfileGemsChanged = 701,
    UserProfileEnergyChanged = 702,

    // Playing offline
    PlayingOffline = 800,

    // Tutorial
    PlayScenario = 1000,
    TutorialStepCompleted = 1001,
    TutorialStepRemoved = 1002,
    TutorialStepCompletedInternal = 1003,
    TutorialGraphStepCompleted = 1004,

    // Settings and pause
    SettingChanged = 1150,
    PauseButtonClicked = 1151,

    // Puzzle screen
    SudokuGameStarted = 1200,
    SudokuGameWrongCellNumberSet = 1201,
    SudokuGameSelectedCellChanged = 1202,
    GameWindowSettingsButtonClicked = 1203,
    SudokuGameStartRequest = 1204,
    SudokuGameStopRequest = 1205,
    SudokuGameRestartRequest = 1206,

    // Accounts
    ProfileLogin = 1300,
    AchievementUnlocked = 1301,

    // Choosing between two saved games
    ChooseProgressWindowShown = 1650,
    ChooseProgressWindowButtonClicked = 1651,

    // Other games
    StaticCrossPromoShown = 1751,
    StaticCrossPromoClicked = 1752,
    StaticCrossPromoCampaignsChanged = 1753,

    // The previous edition
    SendPtId = 100000)
// clang-format on

struct CustomEventData {
    CustomEventTriggerType event_type = CustomEventTriggerType::Undefined;
    // `nullopt` when the event was thrown without parameters.
    std::optional<engine::Dictionary> params;
};

// Something longer that an event sets off, such as a scene of the tutorial.
class ICustomEventHandler {
public:
    virtual ~ICustomEventHandler() = default;

    // The argument tells whether the handler has succeeded.
    engine::Event<bool> Done;
    virtual bool IsDone() const = 0;
    virtual void Execute() = 0;
};
using CustomEventHandlers = std::vector<std::shared_ptr<ICustomEventHandler>>;

class ICustomEventsManager {
public:
    virtual ~ICustomEventsManager() = default;

    // Listeners may append handlers, which run one after another once all listeners were called.
    engine::Event<const CustomEventData&, CustomEventHandlers&> CustomEvent;
    virtual void ThrowEvent(CustomEventTriggerType type) = 0;
    virtual void ThrowEvent(CustomEventTriggerType type, engine::Dictionary params) = 0;
};

// Makes the handler for a kind of event.
class ICustomEventHandlersFactory {
public:
    virtual ~ICustomEventHandlersFactory() = default;

    using Make = std::function<std::shared_ptr<ICustomEventHandler>(const engine::List& parameters)>;
    virtual void Register(CustomEventTriggerType type, Make make) = 0;
    // Throws `ArgumentError` for a kind that nobody registered.
    virtual std::shared_ptr<ICustomEventHandler> Create(CustomEventTriggerType type,
                                                        const engine::List& parameters) const = 0;
};

} // namespace game_foundation::custom_events
