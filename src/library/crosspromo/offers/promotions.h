// Announcements that the backend has written: a heading, a text, a picture and a button. They are handed on as they
// came; whether one is over or its conditions hold is for the game to judge.
#pragma once

#include "library/crosspromo/common/links.h"
#include "library/crosspromo/common/textures.h"

namespace server {
class IRlvManager;
}

namespace cross_promo {

struct PromotionModel {
    std::string Uid, Name, Heading, Text, ButtonText, ImageUrl, PromotionUrl, PromotionLogic;
    int FinishTimeStamp = 0;
    std::string ClientConditions, PartnerBundleId, CampaignName, TargetAppId;

    std::string ToString() const;
    static void Describe(auto& type) {
        type.Field("uid", &PromotionModel::Uid);
        type.Field("name", &PromotionModel::Name);
        type.Field("heading", &PromotionModel::Heading);
        type.Field("text", &PromotionModel::Text);
        type.Field("btn_text", &PromotionModel::ButtonText);
        type.Field("image_url", &PromotionModel::ImageUrl);
        type.Field("btn_url", &PromotionModel::PromotionUrl);
        type.Field("btn_logic_uid", &PromotionModel::PromotionLogic);
        type.Field("finish", &PromotionModel::FinishTimeStamp);
        type.Field("client_conditions", &PromotionModel::ClientConditions);
        type.Field("partner_bundle_id", &PromotionModel::PartnerBundleId);
        type.Field("campaign_name", &PromotionModel::CampaignName);
        type.Field("target_app_id", &PromotionModel::TargetAppId);
    }
};

class PromotionDataProvider : public PromotionModel {
public:
    PromotionDataProvider(const PromotionModel& model, TexturesProvider& images, const std::string& apps_flyer_app_id)
        : PromotionModel(model),
          attribution_(AppsFlyerAttributionParameters::For(PartnerBundleId, CampaignName, apps_flyer_app_id)),
          images_(&images) {}

    const AppsFlyerAttributionParameters& AttributionParameters() const { return attribution_; }
    TextureTask GetImage() const { return images_->GetOrLoadTexture(ImageUrl); }

private:
    AppsFlyerAttributionParameters attribution_;
    TexturesProvider* images_;
};

class CrossPromotions {
public:
    CrossPromotions(server::IRlvManager& client, std::string apps_flyer_app_id, const Logger& logger);

    engine::Task<CrossPromotions*> Load();
    // Raised after every load, also after one that failed.
    engine::Event<CrossPromotions&> Loaded;

    cross_promo::State State() const { return state_; }
    // Empty while a load runs, and after one that has failed.
    const std::vector<PromotionDataProvider>& Data() const { return promotions_; }

private:
    struct PromotionsResponse;
    void TakeAnswer(const std::optional<PromotionsResponse>& answer);

    server::IRlvManager& client_;
    const std::string apps_flyer_app_id_;
    TexturesProvider images_;
    cross_promo::State state_ = State::None;
    std::vector<PromotionDataProvider> promotions_;
    Pending<CrossPromotions*> load_;
};

} // namespace cross_promo
