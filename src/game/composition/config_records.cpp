/*
 * Builds a table that leads from the name of each config to the keys that its record knows. It
 * needs no service and keeps no state: the many headers are here for the record types alone, and
 * each call makes the table anew. No key is written down here, for `KnownKeys` works from the
 * record type it is given. What has to be kept up by hand is the pairing of name and record. For
 * example, `InitializeCalendar` reads "calendar_config" as `CalendarDataModel`, so the row for
 * that name has to use the same type.
 */
#include "game/composition/config_records.h"

#include "game/ads/api/ad_config.h"
#include "game/app/app_review/app_review_facade.h"
#include "game/app/config/force_update_manager.h"
#include "game/app/flow/start_flow_facade.h"
#include "game/app/player/choose_progress_facade.h"
#include "game/crosspromo/models.h"
#include "game/economy/api/booster_configs.h"
#include "game/economy/api/chest_configs.h"
#include "game/economy/api/laddered_offer.h"
#include "game/economy/api/offer_models.h"
#include "game/economy/api/one_time_reward.h"
#include "game/economy/api/reward_visuals.h"
#include "game/events/api/calendar_data.h"
#include "game/events/api/daily_spin.h"
#include "game/events/api/daily_sudoku.h"
#include "game/events/daily_login/daily_login.h"
#include "game/events/ingame_events/daily_bonus_data.h"
#include "game/game_analytics/ab_tests/models.h"
#include "game/game_foundation/features_activator/features.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/packs/api/configs.h"
#include "game/render/api/visual_quality.h"
#include "game/shop/in_apps/config.h"
#include "game/shop/store/configs.h"
#include "game/shop/store/free_products.h"
#include "game/social/api/facebook_config.h"
#include "game/social/social_features/config.h"
#include "game/social/user_presentation/models.h"
#include "game/sudoku/api/campaign_data.h"
#include "game/sudoku/api/saga_map_data.h"
#include "library/core/serialize/known_keys.h"

namespace composition {

using core::serialize::KnownKeys;

// Each with the record as which `GetConfig` reads it.
engine::Dictionary KeysOfConfigs() {
    // The compiler can't tell when a name stands beside the wrong record; the content would then
    // be checked against the wrong keys. Similar names mislead easily: "bundles_config" belongs to
    // the `packs` room and not to the configs of the room `bundles`, and "user_profile_config" is
    // read as `UserPresentationDataModel`, while `UserProfileSettings` goes with
    // "user_currency_profile_config". The name of `InAppConfigModel` comes from the record itself,
    // so it follows a change there; the others are spelled out and must be changed by hand. These
    // are in alphabetical order, which makes a missing or doubled one easy to find.
    return {
        {"ab_tests_config", KnownKeys<game_analytics::ab_tests::AbTestsConfigModel>()},
        {"ad_config", KnownKeys<ads::AdConfigModel>()},
        {"app_review_config", KnownKeys<app::app_review::AppReviewConfigModel>()},
        {"boosters_data_config", KnownKeys<economy::boosters::BoostersDataConfigModel>()},
        {"boosters_unlock_config", KnownKeys<economy::boosters::BoostersUnlockDataProvider>()},
        {"bundles_config", KnownKeys<packs::configs::BundlesDataProvider>()},
        {"calendar_config", KnownKeys<events::calendar::CalendarDataModel>()},
        {"campaign_config", KnownKeys<sudoku::campaign::CampaignGameModeDataProvider>()},
        {"chests_config", KnownKeys<economy::chests::ChestsConfigModel>()},
        {"choose_progress_config", KnownKeys<app::choose_progress::ChooseProgressConfigModel>()},
        {"daily_bonus_ingame_event_config",
         KnownKeys<events::ingame_events::DailyBonusIngameEventModuleDataProvider>()},
        {"daily_login_config", KnownKeys<events::daily_login::DailyLoginModuleDataProvider>()},
        {"daily_spin_config", KnownKeys<events::daily_spin::DailySpinConfigModel>()},
        {"daily_sudoku_config", KnownKeys<events::daily_sudoku::DailySudokuConfigModel>()},
        {"facebook_wrapper_config", KnownKeys<social::facebook::FacebookWrapperConfigModel>()},
        {"features_activator_config", KnownKeys<game_foundation::features_activator::FeaturesActivatorDataSettings>()},
        {"force_update_config", KnownKeys<app::force_update::ForceUpdateDataModel>()},
        {"free_products_config", KnownKeys<shop::FreeProductsModuleDataProvider>()},
        {shop::InAppConfigModel::config_name, KnownKeys<shop::InAppConfigModel>()},
        {"laddered_offer_config", KnownKeys<economy::gifts::LadderedOfferConfigModel>()},
        {"offers_config", KnownKeys<economy::offers::OffersConfigModel>()},
        {"one_time_reward_config", KnownKeys<economy::gifts::OneTimeRewardConfigModel>()},
        {"reward_ratings_config", KnownKeys<economy::chests::RewardRatingsConfigModel>()},
        {"rewards_visual_config", KnownKeys<economy::rewards::RewardsVisualProvider>()},
        {"saga_map_config", KnownKeys<sudoku::level_map::SagaMapDataProvider>()},
        {"social_features_config", KnownKeys<social::social_features::SocialFeaturesConfigModel>()},
        {"start_flow_config", KnownKeys<app::start_flow::StartFlowDataProvider>()},
        {"static_cross_promo_config", KnownKeys<crosspromo::StaticCrossPromoConfigModel>()},
        {"store_config", KnownKeys<shop::StoreConfigModel>()},
        {"store_layout_config", KnownKeys<shop::StoreLayoutModel>()},
        {"user_currency_profile_config", KnownKeys<game_foundation::user_data::UserProfileSettings>()},
        {"user_name_generator_config", KnownKeys<social::user_presentation::UserNameGeneratorDataModel>()},
        {"user_profile_config", KnownKeys<social::user_presentation::UserPresentationDataModel>()},
        {"visual_quality_config", KnownKeys<render::VisualQualityDataModel>()},
        {"visualized_rewards_config", KnownKeys<economy::rewards::VisualizedRewardsProvider>()},
    };
}

} // namespace composition
