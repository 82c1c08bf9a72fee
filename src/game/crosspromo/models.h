// The config of the cross-promotion, and what the profile keeps of it.
#pragma once

#include "game/game_foundation/expressions/expressions.h"

namespace crosspromo {

struct StaticCrossPromoConfigModel : core::serialize::SavedRecord<StaticCrossPromoConfigModel> {
    game_foundation::expressions::ExpressionsModel notifications_activation_condition;

    static void Keys(auto& key, auto& model) {
        key("notifications_activation_condition", model.notifications_activation_condition);
    }
};

struct StaticCrossPromoCampaignUserDataModel : core::serialize::SavedRecord<StaticCrossPromoCampaignUserDataModel> {
    std::string id;

    static void Keys(auto& key, auto& model) { key("id", model.id); }
};

struct StaticCrossPromoUserDataProvider : core::serialize::SavedRecord<StaticCrossPromoUserDataProvider> {
    // Whether the condition for badges has ever held.
    bool is_notifications_available = false;
    // The campaigns of the last load. An id may be in the list more than once.
    std::vector<StaticCrossPromoCampaignUserDataModel> campaigns;

    std::vector<std::string> CampaignIds() const {
        std::vector<std::string> ids;
        for (const auto& campaign : campaigns) ids.push_back(campaign.id);
        return ids;
    }
    // Null when there is no campaign with this id.
    const StaticCrossPromoCampaignUserDataModel* GetCampaign(const std::string& id) const {
        const auto campaign = std::ranges::find(campaigns, id, &StaticCrossPromoCampaignUserDataModel::id);
        return campaign == campaigns.end() ? nullptr : &*campaign;
    }
    bool HasCampaign(const std::string& id) const { return GetCampaign(id) != nullptr; }
    void ClearCampaigns() { campaigns.clear(); }
    void AddCampaign(std::string id) { campaigns.push_back({.id = std::move(id)}); }
    void RemoveCampaign(const std::string& id) {
        std::erase_if(campaigns, [&](const auto& campaign) { return campaign.id == id; });
    }

    static void Keys(auto& key, auto& model) {
        key("is_notifications_available", model.is_notifications_available);
        key("campaigns", model.campaigns);
    }
};

} // namespace crosspromo
