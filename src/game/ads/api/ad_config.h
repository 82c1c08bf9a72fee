// The config "ad_config": which units the game has, how often each may be shown, and what the mediation calls them.
#pragma once

#include "game/ads/api/ad_units.h"
#include "game/game_foundation/expressions/expressions.h"
#include "library/core/serialize/saved_record.h"

namespace ads {

struct AdLimitationModel : core::serialize::SavedRecord<AdLimitationModel> {
    // The most views within the reset time, which begins with the first view. With a reset time of 0 no view counts.
    int views_count = 0;
    int reset_time_in_seconds = 0;
    // With N, the next N - 1 requests after a show are refused.
    int attempts_cooldown = 0;
    // In seconds.
    int delay_after_previous_view_in_group = 0;
    game_foundation::expressions::ExpressionsModel available_expression;

    static void Keys(auto& key, auto& model) {
        key("views_count", model.views_count);
        key("reset_time_in_seconds", model.reset_time_in_seconds);
        key("attempts_cooldown", model.attempts_cooldown);
        key("delay_after_previous_view", model.delay_after_previous_view_in_group);
        key("available", model.available_expression);
    }
};

struct AdUnitModel : core::serialize::SavedRecord<AdUnitModel> {
    std::string id;
    // A view of one unit counts for all units of its group and format.
    std::string group;
    AdTypes type = AdTypes::Unknown;
    AdLimitationModel limitation;

    static void Keys(auto& key, auto& model) {
        key("id", model.id);
        key("group", model.group);
        key.AsNumber("type", model.type);
        key("limitation", model.limitation);
    }
};

// The mediation's ids for one format.
struct AdUnitKeyModel : core::serialize::SavedRecord<AdUnitKeyModel> {
    AdTypes ad_type = AdTypes::Unknown;
    std::string debug_key, release_key;

    static void Keys(auto& key, auto& model) {
        key.AsNumber("ad_type", model.ad_type);
        key("debug_key", model.debug_key);
        key("release_key", model.release_key);
    }
};

struct PlatformAdUnitKeyModel : core::serialize::SavedRecord<PlatformAdUnitKeyModel> {
    std::string platform_id = "googleplay";
    std::vector<AdUnitKeyModel> unit_key_models;

    static void Keys(auto& key, auto& model) {
        key("platform", model.platform_id, "");
        key("units", model.unit_key_models);
    }
};

struct AdGroupLimitationDataModel : core::serialize::SavedRecord<AdGroupLimitationDataModel> {
    static AdGroupLimitationDataModel Empty() { return {.delay_after_app_start = 0}; }

    std::string group_id;
    // In seconds.
    int delay_after_app_start = 30;

    static void Keys(auto& key, auto& model) {
        key("group_id", model.group_id);
        key("delay_after_app_start", model.delay_after_app_start, 0);
    }
};

struct AdConfigModel : core::serialize::SavedRecord<AdConfigModel> {
    // How many seconds a player waits for an advertisement to load.
    int ad_loading_timeout = 10;
    std::vector<AdUnitModel> units;
    std::vector<PlatformAdUnitKeyModel> platform_unit_keys;
    // While this condition is false there are no banners and no interstitials.
    game_foundation::expressions::ExpressionsModel mediation_start_condition;
    bool is_disable_ad_available = true;
    // Kept because configs have it; it changes nothing.
    bool is_interstitial_ad_available = true;
    std::vector<AdGroupLimitationDataModel> ad_group_limitations;

    static void Keys(auto& key, auto& model) {
        key("ad_loading_timeout", model.ad_loading_timeout);
        key("units", model.units);
        key("unit_keys", model.platform_unit_keys);
        key("mediation_start_condition", model.mediation_start_condition);
        key("disable_ad_available", model.is_disable_ad_available);
        key("interstitial_ad_available", model.is_interstitial_ad_available);
        key("ad_group_limitations", model.ad_group_limitations);
    }
};

// When the config lists a platform, a format or a group twice, the first entry counts.
class IAdConfigProvider {
public:
    virtual ~IAdConfigProvider() = default;

    // Has no units before `Initialize`.
    virtual const AdConfigModel& ConfigModel() const = 0;
    virtual void Initialize(AdConfigModel config) = 0;
    // Null when the platform has no ids for the format.
    virtual const AdUnitKeyModel* GetAdUnitKeyModel(std::string_view platform_key, AdTypes type) const = 0;
    // For a group that is not listed, the answer has no delay.
    virtual AdGroupLimitationDataModel GetGroupLimitationData(std::string_view group_id) const = 0;
    // The formats that the platform has ids for, with the config's duplicates. An empty key is this build's platform.
    virtual std::vector<AdTypes> GetAdUnitKeys(std::string_view platform_key = {}) const = 0;
};

} // namespace ads
