// The game's scenarios.
#pragma once

#include "engine/base/enumeration.h"

namespace window_layer {

// Their names are the tokens by which scenarios are started, and data keeps the numbers: neither ever changes.
// clang-format off
NAMED_ENUM(ScenarioType, std::int32_t,
    Unknown = 0,

    // Around a level
    WinLevelComposite = 1,
    WinLevel = 2,
    WinLevelCookie = 3,
    StartLevel = 4,
    LoseLevel = 5,
    TimeExpired = 6,
    StartGame = 7,
    BoosterUnlock = 8,

    // Leaving the game
    QuitGame = 10,
    GiveUpPuzzle = 11,

    // Downloads of locations (not in this game)
    LoadLocationBundle = 100,
    LoadNextLocationBundle = 101,

    // Rating the game
    AppReview = 200,
    AppReviewNegative = 201,
    AppReviewPositive = 202,

    // Shop and purchases
    Shop = 300,
    PurchaseErrorComposite = 301,
    PurchaseTimeout = 302,
    UnsuccessfulPurchase = 303,
    ServerConnectionProblems = 304,
    WaitingTransaction = 306,
    ProcessUngivenRewards = 307,
    NotEnoughGems = 308,
    NotEnoughCoins = 309,
    BuyBooster = 310,
    PurchaseDeferred = 311,

    // Rewards
    NoAdsReward = 400,
    ChestReward = 401,
    Rewards = 402,
    LootboxChances = 403,
    RewardsAutoFlow = 404,

    // Locations (of these only `ComingSoon` is in this game)
    LocationUpgrade = 550,
    OfflineRevenue = 600,
    Investor = 700,
    Biome = 800,
    LocationCompleted = 801,
    LocationLoader = 802,
    ComingSoon = 803,

    // Product of the day and collectables (not in this game)
    ProductOfTheDay = 900,
    ProductOfTheDayReset = 901,
    CollectableItems = 1000,

    // Character and equipment (not in this game)
    Character = 1100,
    Equipment = 1101,
    EquipmentMerge = 1102,
    CharacterTotalBoosts = 1103,
    EquipmentQuickMerge = 1104,
    EditPlayerName = 1200,
    TotalBoosts = 1300,

    // Language and the story
    LanguageSettings = 1400,
    Cartoon = 1500,

    // Waiting for an advertisement
    WaitingForAds = 1600,
    AdsTimeOut = 1601,
    AdsConnectionLost = 1602,

    // Gifts
    DailySpin = 1603,
    LadderedOffer = 1604,
    OneTimeReward = 1605,

    // Leaderboards, achievements and friends
    SocialFeatures = 1900,
    FacebookConnection = 2000,
    FacebookConnectionProgress = 2001,
    FacebookConnectionResult = 2002,
    FacebookGiftsAndInvite = 2003,
    FacebookConnectionRemind = 2004,

    // Daily sudoku, and the two ways to win
    DailySudokuStartLevel = 2005,
    DailySudokuWaiting = 2006,
    CampaignWinLevel = 2007,
    DailySudokuWinLevel = 2008,

    // Offers
    Offer = 2009,

    // Choosing between two saved games
    ChooseProgress = 2900,
    ChooseProgressReward = 2901,

    // Main screens and system windows
    MainMenu = 10000,
    Game = 10001,
    Bubble = 10002,
    ForceUpdate = 10003,
    LoadBundles = 10004,
    BundlesDownloadNeeded = 10005,
    LoadBundlesError = 10006,
    ConnectionLost = 10007,
    Advertisement = 10008,
    SettingsMainMenu = 10009,
    SettingsGame = 10010,
    CookieStart = 10011,
    DailyBonus = 10012,
    NothingSaved = 10013)

NAMED_ENUM(SubScenarioType, std::int32_t,
    Undefined = 0,
    Shop = 1,
    MetaCollection = 2,
    BackgroundMissions = 3,
    TournamentChampions = 4,
    CompetitiveEvent = 5,
    Calendar = 6,
    Collections = 7,
    Events = 8,
    SimpleMeta = 9,
    SagaMap = 10,
    GameGenerator = 11)
// clang-format on

} // namespace window_layer
