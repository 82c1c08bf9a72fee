// The game's scenarios.
#pragma once

#include "engine/base/enumeration.h"

namespace window_layer {

// Their names are the tokens by which scenarios are started, and data keeps the numbers: neither ever changes.
NAMED_ENUM(ScenarioType, std::int32_t, Unknown = 0, WinLevelComposite, WinLevel, WinLevelCookie, StartLevel, LoseLevel,
           TimeExpired, StartGame, BoosterUnlock, QuitGame = 10, LoadLocationBundle = 100, LoadNextLocationBundle,
           AppReview = 200, AppReviewNegative, AppReviewPositive, Shop = 300, PurchaseErrorComposite, PurchaseTimeout,
           UnsuccessfulPurchase, ServerConnectionProblems, WaitingTransaction = 306, ProcessUngivenRewards,
           NotEnoughGems, NotEnoughCoins, BuyBooster, NoAdsReward = 400, ChestReward, Rewards, LootboxChances,
           RewardsAutoFlow, LocationUpgrade = 550, OfflineRevenue = 600, Investor = 700, Biome = 800, LocationCompleted,
           LocationLoader, ComingSoon, ProductOfTheDay = 900, ProductOfTheDayReset, CollectableItems = 1000,
           Character = 1100, Equipment, EquipmentMerge, CharacterTotalBoosts, EquipmentQuickMerge,
           EditPlayerName = 1200, TotalBoosts = 1300, LanguageSettings = 1400, Cartoon = 1500, WaitingForAds = 1600,
           AdsTimeOut, AdsConnectionLost, DailySpin, LadderedOffer, OneTimeReward, SocialFeatures = 1900,
           FacebookConnection = 2000, FacebookConnectionProgress, FacebookConnectionResult, FacebookGiftsAndInvite,
           FacebookConnectionRemind, DailySudokuStartLevel, DailySudokuWaiting, CampaignWinLevel, DailySudokuWinLevel,
           Offer, ChooseProgress = 2900, ChooseProgressReward, MainMenu = 10000, Game, Bubble, ForceUpdate, LoadBundles,
           BundlesDownloadNeeded, LoadBundlesError, ConnectionLost, Advertisement, SettingsMainMenu, SettingsGame,
           CookieStart, DailyBonus)

NAMED_ENUM(SubScenarioType, std::int32_t, Undefined = 0, Shop, MetaCollection, BackgroundMissions, TournamentChampions,
           CompetitiveEvent, Calendar, Collections, Events, SimpleMeta, SagaMap, GameGenerator)

} // namespace window_layer
