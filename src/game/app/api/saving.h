// What is kept in the player's profile. A feature takes its place there in the door of its room,
//
//     services.Add<ChestsManager>().As<IChestsManager>().As<core::serialize::IMementoController>();
//
// and is then loaded at the start, saved in the frame after each change, and loaded again when another device has
// played further. At the start it is run before it gets its config; later it is stopped, set and run with it.
#pragma once

#include <array>
#include <string_view>

#include "engine/base/event.h"

namespace app::saving {

struct SaveUtils {
    using Key = std::string_view;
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
    // These have a name, but no place in the profile.
    static constexpr Key CalendarSaveKey = "Calendar";
    static constexpr Key UnlimitedEnergySaveKey = "UnlimitedEnergy";
    static constexpr Key TimeStorageSaveKey = "TimeProvider";
    static constexpr Key ComingSoonSaveKey = "ComingSoon";
    static constexpr Key DailyLoginSaveKey = "DailyLogin";
    static constexpr Key EnergyRefillProgressSaveKey = "EnergyRefillProgress";

    // In the order in which they are stopped, set and run.
    // clang-format off
    static constexpr std::array<Key, 33> saved_features{
        LocalizationSaveKey, BoosterStorageModuleSaveKey, "haptic", VersionManagerSaveKey, AudioDataSaveKey,
        AdvertisementSaveKey, StoreFacadeSaveKey, AppReviewSaveKey, AbTestsSaveKey, SessionNumberStorageSaveKey,
        UserProfileStorageSaveKey, TutorialGraphScenarioControllerSaveKey, FeaturesActivatorSaveKey,
        UserPresentationSaveKey, NotificationsSaveKey, "chests_user_data", UngivenRewardsSaveKey, FreeProductsSaveKey,
        DailyBonusInGameEventSaveKey, CampaignModeModuleSaveKey, SudokuModuleSaveKey, FacebookWrapperSaveKey,
        DailySpinSaveKey, TutorialsFacadeSaveKey, LadderedOfferSaveKey, OneTimeRewardSaveKey, "DailySudoku",
        StatisticCollectionSaveKey, MobileNotificationsSaveKey, OffersSaveKey, "PlayingOfflineAnalytics",
        "ChooseProgress", "StaticCrossPromo"};
    // clang-format on
};

// --- the save lock ---

// The object itself stands for its transaction.
class ITransactionHolder {
public:
    virtual ~ITransactionHolder() = default;
};

// While any transaction is open nothing is saved, so that the profile never holds half of a sequence of changes.
class ITransactionsStorage {
public:
    virtual ~ITransactionsStorage() = default;

    // When the first one opens, and when the last one closes.
    engine::Event<bool> StateChanged;
    virtual bool TransactionIsActive() const = 0;
    virtual bool HasTransaction(const ITransactionHolder* holder) const = 0;
    // One that is open already stays open once.
    virtual void StartTransaction(const ITransactionHolder* holder) = 0;
    virtual void StopTransaction(const ITransactionHolder* holder) = 0;
};

} // namespace app::saving
