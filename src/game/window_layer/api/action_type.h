// What the player can do in windows.
#pragma once

#include "engine/base/enumeration.h"

namespace window_layer {

// Their names are the tokens by which views tell their scenarios, and data keeps the numbers: neither ever changes.
// clang-format off
NAMED_ENUM(UiElementActionType, std::int32_t,
    Unknown = -1,

    // Any window
    UiElementInitialization = 0,
    ApplyCanvasSafeArea = 1,
    OkButton = 4,
    PointerDown = 5,
    PointerUp = 6,
    KeyboardKeyUp = 7,
    CampaignChestRewardButtonClicked = 8,
    PointerMove = 9,
    ContinueButtonClicked = 10,
    QuitWindowQuitButtonClicked = 11,

    // Start window
    StartGameWindowPlayButtonClicked = 100,
    StartGameWindowContinueButtonClicked = 101,
    StartGameWindowFacebookButtonClicked = 102,
    StartGameWindowPrivacyPolicyButtonClicked = 103,

    // Main menu
    MainMenuWindowPlayButtonClicked = 1000,
    MainMenuWindowSettingsButtonClicked = 1001,
    MainMenuWindowDailySpinButtonClicked = 1002,
    MainMenuWindowDailySudokuButtonClicked = 1003,
    MainMenuWindowLeaderboardsButtonClicked = 1004,
    MainMenuWindowFacebookButtonClicked = 1005,
    MainMenuWindowLadderedOfferButtonClicked = 1006,
    MainMenuWindowOfferClicked = 1007,
    MainMenuWindowGameCenterButtonClicked = 1008,

    // Before a level
    StartLevelWindowPlayButtonClicked = 1100,
    StartLevelWindowAddTimeButtonClicked = 1101,
    StartLevelWindowGetBoosterButtonClicked = 1102,

    // Puzzle screen
    GameWindowSettingsButtonClicked = 2000,
    GameWindowNumberButtonClicked = 2001,
    GameWindowDraftButtonClicked = 2002,
    GameWindowRevertButtonClicked = 2003,
    GameWindowColoredCellsButtonClicked = 2004,
    GameWindowBoosterButtonClicked = 2005,
    GameWindowBoosterLockedViewHidden = 2006,

    // Time is up
    TimerExpiredWindowButtonGetTimeForAdClicked = 2500,
    TimerExpiredWindowButtonGetTimeForGemsClicked = 2501,

    // Shop
    BuyButtonClicked = 3000,
    ShopMoreOffersPressed = 3001,
    ShopLootboxInfoButtonClicked = 3002,
    ShopCategoryButtonClicked = 3003,

    // Not enough gems or coins
    NotEnoughGemsWindowShopButtonClicked = 3500,
    NotEnoughCoinsWindowShopButtonClicked = 3501,

    // Buying a booster
    BuyBoosterButtonClicked = 3600,
    BuyBoosterDoNotAskAgainToggleChanged = 3601,

    // Top bar
    HudSettingsButtonClicked = 4000,
    HudAddCurrencyClicked = 4001,

    // Continuing a level
    LevelContinueWindowContinueButtonClicked = 7000,
    LevelContinueWindowExitButtonClicked = 7001,
    LevelContinueWindowSkipLevelButtonClicked = 7002,
    LevelContinueWindowRestartLevelButtonClicked = 7003,

    // Leaving a level
    QuitLevelHomeButtonClicked = 8000,
    QuitLevelRestartButtonClicked = 8001,

    // Settings in a level
    LevelSettingsQuitLevelButtonClicked = 9000,
    LevelSettingsRestartLevelButtonClicked = 9001,
    LevelSettingsEnterNumberFirstToggleClicked = 9002,
    LevelSettingsAutoRemoveNotesToggleClicked = 9003,

    // Level won
    WinLevelHomeButtonClicked = 10000,
    WinLevelNextButtonClicked = 10001,

    // Level lost
    LoseLevelWindowRestartButtonClicked = 11000,

    // Settings in the main menu
    MainMenuSettingsChangeLanguageClicked = 13000,
    MainMenuSettingsSupportClicked = 13001,
    MainMenuSettingsPrivacyPolicyClicked = 13002,
    MainMenuSettingsRestorePurchasesClicked = 13003,
    MainMenuSettingsSoundsToggleClicked = 13004,
    MainMenuSettingsMusicToggleClicked = 13005,
    MainMenuSettingsVibroToggleClicked = 13006,
    MainMenuSettingsNotificationsToggleClicked = 13007,
    MainMenuSettingsProfileClicked = 13008,
    MainMenuSettingsDisableAdButtonClicked = 13009,
    MainMenuSettingsFacebookLogoutButtonClicked = 13010,
    MainMenuSettingsHomeButtonClicked = 13011,
    MainMenuSettingsDailySudokuNotificationToggleClicked = 13012,
    MainMenuSettingsFreeSpinNotificationToggleClicked = 13013,
    MainMenuSettingTabClicked = 13014,
    StaticCrossPromoCardButtonClicked = 13015,

    // Energy refill (not in this game)
    RefillEnergyBuyButtonClicked = 16000,
    RefillEnergyOkButtonClicked = 16001,

    // Updates
    ForceUpdateWindowUpdateButtonClicked = 18000,
    AppUpdateUpdateButtonClicked = 18001,

    // Tutorial
    TutorialMessageBoxContinueButtonClicked = 19000,
    TutorialTapToContinueButtonClicked = 19001,
    TutorialButtonSkipClicked = 19002,

    // Leaving the game
    QuitGameWindowQuitGameButtonClicked = 24000,

    // Rating the game
    AppReviewStarButtonClicked = 24500,
    AppReviewSendFeedbackButtonClicked = 24501,
    AppReviewRateButtonClicked = 24502,
    AppReviewNegativeSupportClicked = 24600,

    // Trouble with the server or the store
    ServerConnectionProblemsWindowSupportButtonClicked = 26000,
    StoreTimeOutWindowSupportButtonClicked = 28000,
    PurchaseTimeoutSupportButtonClicked = 29000,

    // Downloads
    BundlesDownloadButtonClicked = 30000,
    BundlesDownloadErrorSupportButtonClicked = 30001,

    // Connection lost
    ConnectionLostWindowRetryClicked = 31000,

    // Profile of the player (not in this game)
    UserProfileConfirmClicked = 33000,
    UserProfileSelectAvatarClicked = 33001,
    UserProfileGenerateNameClicked = 33002,
    UserProfileEditNameClicked = 33003,
    UserProfileNewAvatarChangeClicked = 33004,

    // Competitions (not in this game)
    CompetitiveEventLeaderboardWindowLeagueInfoClicked = 34000,
    CompetitiveEventLeaderboardWindowInfoClicked = 34001,
    CompetitiveEventRewardButtonClicked = 34002,
    CompetitiveEventPersonalRewardButtonClicked = 34003,
    CompetitiveEventWelcomeWindowPlayButtonClicked = 34004,
    CompetitiveEventPlayerChangePlaceCompleted = 34005,

    // Locations (not in this game)
    LocationUpgradeButtonClicked = 35000,
    OfflineRevenueAdButtonClicked = 35001,

    // Biomes and the investor, which share a number (not in this game)
    BiomeLocationPlayButtonClicked = 37000,
    BiomeLocationCloseButtonClicked = 37001,
    InvestorAdButtonClicked = 37000,

    // Product of the day (not in this game)
    ProductOfTheDaySelected = 38000,
    ProductOfTheDayResetButtonClicked = 38001,
    ProductOfTheDayResetPromotionClicked = 38002,

    // Collectables (not in this game)
    CollectableItemUpgradeButtonClicked = 39000,

    // Character (not in this game)
    CharacterWindowChangeNameButtonClicked = 40000,
    CharacterWindowEquipmentTabButtonClicked = 40001,
    CharacterWindowEquipmentMergeButtonClicked = 40002,
    CharacterWindowEquipmentButtonClicked = 40003,
    CharacterWindowProfitPanelButtonClicked = 40004,
    CharacterWindowSlotButtonClicked = 40005,

    // Equipment (not in this game)
    EquipmentWindowDowngradeButtonClicked = 41000,
    EquipmentWindowUpgradeButtonClicked = 41001,
    EquipmentWindowEvolveButtonClicked = 41002,
    EquipmentWindowWearButtonClicked = 41003,
    EquipmentWindowRemoveButtonClicked = 41004,
    EquipmentDowngradeWindowDowngradeButtonClicked = 41005,
    EquipmentMergeWindowMergeButtonClicked = 42000,
    EquipmentMergeWindowCharacterButtonClicked = 42001,
    EquipmentQuickMergeWindowButtonMergeClicked = 42500,

    // Name of the player (not in this game)
    EditPlayerNameWindowChangeButtonClicked = 43000,

    // Waiting for an advertisement
    WaitingAdvertisementWindowTimeOut = 44000,
    AdvertisementTimeOutWindowRetry = 44001,
    AdsConnectionLostWindowRetry = 44002,

    // Rewards
    RewardChestAnimationStateChanged = 45000,
    RewardChestClickedToOpen = 45001,
    RewardWindowCloseButtonPressed = 45002,
    RewardWindowAutoFlowReady = 45003,
    RewardWindowAutoFlowOpen = 45004,
    RewardEquipmentButtonClicked = 45005,

    // Boosts (not in this game)
    TotalBoostEquippedDetailsButtonClicked = 46000,

    // Language
    LanguageSettingsButtonClicked = 47000,

    // Daily bonus
    DailyBonusCollectButtonClicked = 48000,

    // Daily spin
    DailySpinNotificationsToggleClicked = 54000,
    DailySpinSpinButtonClicked = 54001,
    DailySpinWindowSlotsAnimationDone = 54002,
    DailySpinWindowHideRewardButtonClicked = 54003,

    // Laddered offer
    LadderedOfferWindowWatchAdButtonClicked = 55000,

    // Leaderboards and achievements
    SocialFeaturesLeaderboardsButtonClicked = 57000,
    SocialFeaturesAchievementsButtonClicked = 57001,

    // Gifts and invitations
    FacebookGiftsAndInviteGiftToggleClicked = 58000,
    FacebookGiftsAndInviteInviteToggleClicked = 58001,
    FacebookGiftsAndInviteMessageToggleClicked = 58002,
    FacebookGiftsAndInviteMessageConnectButtonClicked = 58003,
    FacebookGiftsAndInviteAskButtonClicked = 58004,
    FacebookGiftsAndInviteGiftButtonClicked = 58005,
    FacebookGiftsAndInviteInviteButtonClicked = 58006,
    FacebookGiftsAndInviteMessageAcceptButtonClicked = 58007,
    FacebookGiftsAndInviteMessageSendButtonClicked = 58008,

    // Reminder to connect
    FacebookConnectionRemindWindowConnectButtonClicked = 58100,

    // Daily sudoku
    DailySudokuNotificationToggleClicked = 59000,
    DailySudokuPlayButtonClicked = 59001,
    DailySudokuDoubleRewardsButtonClicked = 59002,

    // Choosing between two saved games
    ChooseProgressSelectCurrentButtonClicked = 64000,
    ChooseProgressSelectMaxMsNoButtonClicked = 64001,
    ChooseProgressSupportButtonClicked = 64002)
// clang-format on

} // namespace window_layer
