// The game's windows.
#pragma once

#include "engine/base/enumeration.h"

namespace window_layer {

// Their names are the tokens by which windows are addressed, and data keeps the numbers: neither ever changes.
NAMED_ENUM(WindowType, std::int32_t, Undefined = 0, QuitGame = 10, WinLevel = 100, WinLevelCookie, StartLevel,
           LoseLevel, TimerExpired, StartGame, BoosterUnlock, TutorialOverlap, AppReview = 200, AppReviewPositive,
           AppReviewNegative, StoreTimeout = 300, UnsuccessfulPurchase = 302, WaitingTransaction,
           ServerConnectionProblems, Shop, NotEnoughGems, NotEnoughCoins, BuyBooster, SuccessfulPurchase,
           NoAdsReward = 400, ChestReward, Rewards, LootboxChances, RewardsAutoFlow, GameGenerator = 500,
           LocationUpgrade = 600, OfflineRevenue = 700, Investor = 800, Biome = 900, LocationCompleted, LocationLoader,
           ComingSoon, LocationCompletedDownload, ProductOfTheDayChoose = 1000, ProductOfTheDayReset, Character = 1100,
           Equipment, EquipmentDowngrade, EquipmentMerge, EquipmentMergeResult, CharacterTotalBoosts,
           EquipmentMergeGemsRefund, EquipmentQuickMerge, EditPlayerName = 1200, TotalBoosts = 1300,
           LanguageSettings = 1400, Cartoon = 1500, DailySpin = 1600, LadderedOffer = 1700, OneTimeReward = 1800,
           SocialFeatures = 1900, AdsConnectionLost = 2000, FacebookConnectionProgress = 2100, FacebookConnectionResult,
           FacebookGiftsAndInvite, FacebookConnectionRemind, DailySudokuStartLevel = 2200, DailySudokuWaiting,
           DailySudokuWinLevel, Offer = 2300, ChooseProgress = 2900, ChooseProgressReward, MainMenu = 100000, Game,
           Bubble, ForceUpdate, LoadBundles, BundlesDownloadNeeded, LoadBundlesError, ConnectionLost, EmptyAdsWindow,
           WaitingAdsWindow, SettingsMainMenu, SettingsGame, CookieStart, CollectableItems, AdsTimeOutWindow,
           DailyBonusWindow, NotAvailable)

} // namespace window_layer
