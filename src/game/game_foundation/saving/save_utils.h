// The names under which features are kept in the player's profile. They never change.
//
//     std::string MementoName() const override { return saving::SaveUtils::OffersSaveKey; }
#pragma once

#include <array>
#include <string_view>

namespace game_foundation::saving {

struct SaveUtils {
    using Key = const char*;
    static constexpr Key CampaignModeModuleSaveKey = "CampaignGameModeFacade";
    static constexpr Key BoosterStorageModuleSaveKey = "BoosterStorageFacade";
    static constexpr Key FeaturesActivatorSaveKey = "FeaturesActivator";
    static constexpr Key TutorialGraphScenarioControllerSaveKey = "TutorialGraphScenarioController";
    static constexpr Key TutorialsFacadeSaveKey = "TutorialsFacade";
    static constexpr Key VersionManagerSaveKey = "VersionManager";
    static constexpr Key StatisticCollectionSaveKey = "StatisticCollection";
    static constexpr Key MobileNotificationsSaveKey = "MobileNotifications";
    static constexpr Key SessionNumberStorageSaveKey = "SessionNumberStorage";
    static constexpr Key FacebookWrapperSaveKey = "FacebookWrapper";
    static constexpr Key UngivenRewardsSaveKey = "UngivenRewards";
    static constexpr Key LocalizationSaveKey = "Localization";
    static constexpr Key UserPresentationSaveKey = "UserPresentation";
    static constexpr Key SudokuModuleSaveKey = "SudokuModule";
    static constexpr Key AudioDataSaveKey = "AudioData";
    static constexpr Key UserProfileStorageSaveKey = "Wallet";
    static constexpr Key AbTestsSaveKey = "AbTests";
    static constexpr Key AdvertisementSaveKey = "Advertisement";
    static constexpr Key AppReviewSaveKey = "AppReview";
    static constexpr Key OffersSaveKey = "Offers";
    static constexpr Key OneTimeRewardSaveKey = "OneTimeReward";
    static constexpr Key FreeProductsSaveKey = "FreeProducts";
    static constexpr Key NotificationsSaveKey = "Notifications";
    static constexpr Key LadderedOfferSaveKey = "LadderedOffer";
    static constexpr Key DailySpinSaveKey = "DailySpin";
    static constexpr Key DailyBonusInGameEventSaveKey = "DailyBonusInGameEvent";
    static constexpr Key StoreFacadeSaveKey = "StoreFacade";
    static constexpr Key HapticSaveKey = "haptic";
    static constexpr Key ChestsSaveKey = "chests_user_data";
    static constexpr Key DailySudokuSaveKey = "DailySudoku";
    static constexpr Key PlayingOfflineAnalyticsSaveKey = "PlayingOfflineAnalytics";
    static constexpr Key ChooseProgressSaveKey = "ChooseProgress";
    static constexpr Key StaticCrossPromoSaveKey = "StaticCrossPromo";
    // Names of features that are not saved in the profile.
    static constexpr Key CalendarSaveKey = "Calendar";
    static constexpr Key UnlimitedEnergySaveKey = "UnlimitedEnergy";
    static constexpr Key TimeStorageSaveKey = "TimeProvider";
    static constexpr Key ComingSoonSaveKey = "ComingSoon";
    static constexpr Key DailyLoginSaveKey = "DailyLogin";
    static constexpr Key EnergyRefillProgressSaveKey = "EnergyRefillProgress";

    // The save manager stops, sets and runs the features in this order.
    static constexpr auto saved_features = std::to_array<std::string_view>({
        LocalizationSaveKey,
        BoosterStorageModuleSaveKey,
        HapticSaveKey,
        VersionManagerSaveKey,
        AudioDataSaveKey,
        AdvertisementSaveKey,
        StoreFacadeSaveKey,
        AppReviewSaveKey,
        AbTestsSaveKey,
        SessionNumberStorageSaveKey,
        UserProfileStorageSaveKey,
        TutorialGraphScenarioControllerSaveKey,
        FeaturesActivatorSaveKey,
        UserPresentationSaveKey,
        NotificationsSaveKey,
        ChestsSaveKey,
        UngivenRewardsSaveKey,
        FreeProductsSaveKey,
        DailyBonusInGameEventSaveKey,
        CampaignModeModuleSaveKey,
        SudokuModuleSaveKey,
        FacebookWrapperSaveKey,
        DailySpinSaveKey,
        TutorialsFacadeSaveKey,
        LadderedOfferSaveKey,
        OneTimeRewardSaveKey,
        DailySudokuSaveKey,
        StatisticCollectionSaveKey,
        MobileNotificationsSaveKey,
        OffersSaveKey,
        PlayingOfflineAnalyticsSaveKey,
        ChooseProgressSaveKey,
        StaticCrossPromoSaveKey,
    });
};

} // namespace game_foundation::saving
