// The requests that the donor and the partner send to the backend.
#pragma once

#include "engine/data/value.h"
#include "library/crosspromo/actions/models.h"

namespace server {
class IRlvManager;
}

namespace cross_promo::actions {

struct ActionLists {
    std::vector<RawActionModel> extended_actions, partner_actions;
};

struct DonorSettingsProvider {
    explicit DonorSettingsProvider(const engine::Dictionary& answer);

    std::optional<std::string> RequiresVersion;
    // 0 when the backend has sent no number.
    int ActionCount = 0;
    std::optional<engine::Dictionary> StartCondition;
};

using CampaignTypeGetter = std::function<std::string()>;

class ActionsRequestFactory {
public:
    explicit ActionsRequestFactory(server::IRlvManager& client) : client_(client) {}

    // The callback gets no value when the backend refuses. Empty lists would make the partner forget its progress.
    using ListsCallback = std::function<void(std::optional<ActionLists>)>;
    void LoadPartnerActions(ListsCallback callback) const { LoadActions("partner", "", std::move(callback)); }
    void LoadDonorActions(ListsCallback callback, const CampaignTypeGetter& campaign_type) const;
    void LoadDonorSettings(std::function<void(std::optional<DonorSettingsProvider>)> callback) const;

    // Reports about an action are also repeated while the server is down. The response code is 0 when the backend has
    // accepted the report.
    using CodeCallback = std::function<void(int response_code)>;
    void SendActionView(const std::string& id, CodeCallback callback) const;
    void SendActionStart(const std::string& id, CodeCallback callback) const;
    void SendActionComplete(const std::string& id, CodeCallback callback) const;
    void SendProgress(const std::string& id, int progress, CodeCallback callback) const;

private:
    void LoadActions(const char* app_type, const std::string& campaign_type, ListsCallback callback) const;

    server::IRlvManager& client_;
};

} // namespace cross_promo::actions
