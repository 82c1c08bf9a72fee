// What two outside services have given the player. The backend asks them; the game never does.
#pragma once

#include "library/core/logging/logging.h"
#include "library/core/tasks/task_source.h"

namespace server {

class IRlvManager;

// --- certificates for what the player has done for nature ---

struct DotsEcoData {
    std::string certificate_id, platform, external_unique_id, certificate_url, certificate_image_url, app_id, app_name,
        remote_user_id, name_on_certificate, certificate_design, certificate_info;
    // A whole number, or null.
    engine::Value impact_qty;
    std::string impact_type_id, impact_type_name, impact_status;
    std::int64_t unix_timestamp = 0;
    std::string allocation_id, country;
    std::vector<std::vector<float>> geolocation;

    static void Describe(auto& type) {
        type.Field("certificate_id", &DotsEcoData::certificate_id);
        type.Field("platform", &DotsEcoData::platform);
        type.Field("external_unique_id", &DotsEcoData::external_unique_id);
        type.Field("certificate_url", &DotsEcoData::certificate_url);
        type.Field("certificate_image_url", &DotsEcoData::certificate_image_url);
        type.Field("app_id", &DotsEcoData::app_id);
        type.Field("app_name", &DotsEcoData::app_name);
        type.Field("remote_user_id", &DotsEcoData::remote_user_id);
        type.Field("name_on_certificate", &DotsEcoData::name_on_certificate);
        type.Field("certificate_design", &DotsEcoData::certificate_design);
        type.Field("certificate_info", &DotsEcoData::certificate_info);
        type.Field("impact_qty", &DotsEcoData::impact_qty);
        type.Field("impact_type_id", &DotsEcoData::impact_type_id);
        type.Field("impact_type_name", &DotsEcoData::impact_type_name);
        type.Field("impact_status", &DotsEcoData::impact_status);
        type.Field("unix_timestamp", &DotsEcoData::unix_timestamp);
        type.Field("allocation_id", &DotsEcoData::allocation_id);
        type.Field("country", &DotsEcoData::country);
        type.Field("geolocation", &DotsEcoData::geolocation);
    }
};

struct DotsEco {
    std::vector<DotsEcoData> models;
    // The certificates of `models`, with every field that the backend has sent.
    std::vector<engine::Dictionary> all_parameters;
};

class DotsEcoProvider {
public:
    DotsEcoProvider(IRlvManager& client, core::logging::ILogging& logger) : client_(client), logger_(logger) {}
    // The source has started already. One certificate without an application makes all of them fail.
    std::shared_ptr<core::tasks::IDataSourceReadonly<DotsEco>> GetCertificates();

private:
    IRlvManager& client_;
    core::logging::ILogging& logger_;
};

// --- offers that the player has completed ---

struct TyrAdsWebHookData {
    std::string uid, publisher_user_id, offer_id, event_id, payout, publisher_click_id, transaction_id, conversion_id;
    std::int32_t created = 0;

    static void Describe(auto& type) {
        type.Field("uid", &TyrAdsWebHookData::uid);
        type.Field("publisher_user_id", &TyrAdsWebHookData::publisher_user_id);
        type.Field("offer_id", &TyrAdsWebHookData::offer_id);
        type.Field("event_id", &TyrAdsWebHookData::event_id);
        type.Field("payout", &TyrAdsWebHookData::payout);
        type.Field("publisher_click_id", &TyrAdsWebHookData::publisher_click_id);
        type.Field("transaction_id", &TyrAdsWebHookData::transaction_id);
        type.Field("conversion_id", &TyrAdsWebHookData::conversion_id);
        type.Field("created", &TyrAdsWebHookData::created);
    }
};

struct TyrAds {
    std::vector<TyrAdsWebHookData> hooks;
    // The timestamp with which the hooks were asked for.
    std::uint32_t timestamp = 0;
};

class TyrAdsServices {
public:
    explicit TyrAdsServices(IRlvManager& client) : client_(client) {}
    // The source has started already.
    std::shared_ptr<core::tasks::IDataSourceReadonly<TyrAds>> GetHooks(std::uint32_t timestamp);
    // The result of the last request that has succeeded.
    const std::optional<TyrAds>& GetLastResult() const { return last_result_; }

private:
    IRlvManager& client_;
    std::optional<TyrAds> last_result_;
};

struct MiscServices {
    DotsEcoProvider dots_eco;
    TyrAdsServices tyr_ads;
};

} // namespace server
