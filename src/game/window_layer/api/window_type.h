// The game's windows.
#pragma once

#include "engine/base/enumeration.h"

namespace window_layer {

// Their names are the tokens by which windows are addressed, and data keeps the numbers: neither ever changes.
// clang-format off
NAMED_ENUM(WindowType, std::int32_t,
    Undefined = 0,
    QuitGame = 10,
    GiveUpPuzzle = 11,

    // Around a level
    WinLevel = 100,
    WinLevelCookie = 101,
    StartLevel = 102,
    LoseLevel = 103,
    TimerExpired = 104,
    StartGame = 105,
    BoosterUnlock = 106,
    TutorialOverlap = 107,

    // Rating the game
    AppReview = 200,
    AppReviewPositive = 201,
    AppReviewNegative = 202,

    // Shop and purchases
    StoreTimeout = 300,
    UnsuccessfulPurchase = 302,
    WaitingTransaction = 303,
    ServerConnectionProblems = 304,
    Shop = 305,
    NotEnoughGems = 306,
    NotEnoughCoins = 307,
    BuyBooster = 308,
    SuccessfulPurchase = 309,
    PurchaseDeferred = 310,

    // Rewards
    NoAdsReward = 400,
    ChestReward = 401,
    Rewards = 402,
    LootboxChances = 403,
    RewardsAutoFlow = 404,

    // Generator and locations (of these only `ComingSoon` is in this game)
    GameGenerator = 500,
    LocationUpgrade = 600,
    OfflineRevenue = 700,
    Investor = 800,
    Biome = 900,
    LocationCompleted = 901,
    LocationLoader = 902,
    ComingSoon = 903,
    LocationCompletedDownload = 904,

    // Product of the day (not in this game)
    ProductOfTheDayChoose = 1000,
    ProductOfTheDayReset = 1001,

    // Character and equipment (not in this game)
    Character = 1100,
    Equipment = 1101,
    EquipmentDowngrade = 1102,
    EquipmentMerge = 1103,
    EquipmentMergeResult = 1104,
    CharacterTotalBoosts = 1105,
    EquipmentMergeGemsRefund = 1106,
    EquipmentQuickMerge = 1107,
    EditPlayerName = 1200,
    TotalBoosts = 1300,

    // Language and the story
    LanguageSettings = 1400,
    Cartoon = 1500,

    // Gifts
    DailySpin = 1600,
    LadderedOffer = 1700,
    OneTimeReward = 1800,

    // Leaderboards and achievements
    SocialFeatures = 1900,

    // Advertisements
    AdsConnectionLost = 2000,

    // Friends
    FacebookConnectionProgress = 2100,
    FacebookConnectionResult = 2101,
    FacebookGiftsAndInvite = 2102,
    FacebookConnectionRemind = 2103,

    // Daily sudoku
    DailySudokuStartLevel = 2200,
    DailySudokuWaiting = 2201,
    DailySudokuWinLevel = 2202,

    // Offers
    Offer = 2300,

    // Choosing between two saved games
    ChooseProgress = 2900,
    ChooseProgressReward = 2901,

    // Main screens and system windows
    MainMenu = 100000,
    Game = 100001,
    Bubble = 100002,
    ForceUpdate = 100003,
    LoadBundles = 100004,
    BundlesDownloadNeeded = 100005,
    LoadBundlesError = 100006,
    ConnectionLost = 100007,
    EmptyAdsWindow = 100008,
    WaitingAdsWindow = 100009,
    SettingsMainMenu = 100010,
    SettingsGame = 100011,
    CookieStart = 100012,
    CollectableItems = 100013,
    AdsTimeOutWindow = 100014,
    DailyBonusWindow = 100015,
    NothingSaved = 100016)
// clang-format on

} // namespace window_layer
