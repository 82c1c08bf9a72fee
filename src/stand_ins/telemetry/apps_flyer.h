#pragma once

#include "engine/data/value.h"
#include "engine/outside/apps_flyer.h"
#include "engine/waiting/task.h"
#include "stand_ins/common/own_files.h"
#include "stand_ins/common/recent.h"

namespace stand_ins::telemetry {

// An attribution service for which every player has found the game without an advertisement. It sends nothing to
// anybody.
class AppsFlyer final : public engine::outside::IAppsFlyerSdk {
public:
    struct Behaviour {
        // What the service tells about the player's origin, in addition to the time of the installation and whether
        // this is the first start.
        engine::Dictionary conversion{{"af_status", "Organic"}, {"media_source", "organic"}, {"campaign", "none"}};
        // When these are not empty, they are reported as errors instead of the answers.
        std::string conversion_error, invite_error;
        // When it is not empty, `InitSdk` throws it.
        std::string init_error;

        static void Describe(auto& type) {
            type.Field("conversion", &Behaviour::conversion);
            type.Field("conversion_error", &Behaviour::conversion_error);
            type.Field("invite_error", &Behaviour::invite_error);
            type.Field("init_error", &Behaviour::init_error);
        }
    };
    Behaviour behaviour = ReadBehaviour<Behaviour>("AppsFlyer");

    // --- what it was told ---
    struct SentEvent {
        std::string name;
        Parameters parameters;
    };
    struct SentRevenue {
        AdRevenue revenue;
        Parameters parameters;
    };
    struct StoreVisit {
        std::string app_id, campaign;
        Parameters parameters;
    };
    StoreVisit last_store_visit;
    // The names of all calls, in their order.
    Recent<std::string> calls;
    Recent<SentEvent> events;
    Recent<SentRevenue> revenues;
    std::string currency, customer_user_id, uninstall_token;
    bool is_debug = false, is_started = false, is_stopped = false;

    void SetIsDebug(bool wanted) override { Note("SetIsDebug", is_debug, wanted); }
    void SetCurrencyCode(std::string code) override { Note("SetCurrencyCode", currency, std::move(code)); }
    void InitSdk(std::string dev_key, std::string app_id) override;
    void EnableTcfDataCollection(bool) override { calls.Add("EnableTcfDataCollection"); }
    void SetCustomerUserId(std::string id) override { Note("SetCustomerUserId", customer_user_id, std::move(id)); }
    void StartSdk() override;
    void StopSdk(bool wanted) override { Note("StopSdk", is_stopped, wanted); }
    std::string GetAppsFlyerId() const override { return id_; }

    void SendEvent(std::string name, Parameters parameters) override;
    void LogAdRevenue(AdRevenue revenue, Parameters parameters) override;
    void UpdateServerUninstallToken(std::string token) override {
        Note("UpdateServerUninstallToken", uninstall_token, std::move(token));
    }

    void RecordCrossPromoteImpression(std::string, std::string, Parameters) override {
        calls.Add("RecordCrossPromoteImpression");
    }
    void AttributeAndOpenStore(std::string app_id, std::string campaign, Parameters parameters) override;
    void SetAppInviteOneLinkId(std::string id) override { Note("SetAppInviteOneLinkId", one_link_id_, std::move(id)); }
    void GenerateUserInviteLink(Parameters parameters) override;

    void AfLog(std::string_view name, std::string_view text) override;

private:
    template <class T>
    void Note(const char* call, T& setting, T value) {
        calls.Add(call);
        setting = std::move(value);
    }
    std::string ConversionJson() const;

    std::string id_, one_link_id_ = "game";
};

} // namespace stand_ins::telemetry
