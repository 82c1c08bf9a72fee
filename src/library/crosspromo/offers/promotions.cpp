/*
 * Loads the promotions from the backend and wraps each in a provider that can fetch its image and
 * knows its attribution. `Load` empties the list and sends a request, which calls made meanwhile
 * join. `TakeAnswer` sets the state, fills the list, completes the shared task and then raises
 * `Loaded`.
 */
#include "library/crosspromo/offers/promotions.h"

#include "engine/data/json.h"
#include "library/crosspromo/common/requests.h"

namespace cross_promo {

std::string PromotionModel::ToString() const { return "PromotionModel: " + engine::WriteJson(engine::ToValue(*this)); }

struct CrossPromotions::PromotionsResponse : BaseRlvResponse {
    std::vector<PromotionModel> promotions;

    static void Describe(auto& type) {
        type.template Base<BaseRlvResponse>();
        type.Field("promotions", &PromotionsResponse::promotions);
    }
};

CrossPromotions::CrossPromotions(IRlvManager& client, std::string apps_flyer_app_id, const Logger& logger)
    : client_(client), apps_flyer_app_id_(std::move(apps_flyer_app_id)), images_("CrossPromoPromotionImages", logger) {}

engine::Task<CrossPromotions*> CrossPromotions::Load() {
    return load_.JoinOr([this] {
        promotions_.clear();
        state_ = State::Loading;
        Ask<PromotionsResponse>(client_, Protocol<PromotionsResponse>(client_, "in.get_promotions").AddPlatform(),
                                std::bind_front(&CrossPromotions::TakeAnswer, this));
    });
}

void CrossPromotions::TakeAnswer(const std::optional<PromotionsResponse>& answer) {
    state_ = answer ? State::Loaded : State::Error;
    // Without an answer nothing tells which images are still in use, so none are pruned.
    if (answer) {
        std::vector<std::string> images;
        for (const PromotionModel& promotion : answer->promotions) {
            // The provider copies the model but points to `images_`, so it must not fetch an image
            // after this object is gone.
            promotions_.emplace_back(promotion, images_, apps_flyer_app_id_);
            images.push_back(promotion.ImageUrl);
        }
        images_.PruneOnce(images);
    }
    // The value is this object after a failure too, so callers have to look at `State`.
    load_.Complete(this);
    Loaded.Raise(*this);
}

} // namespace cross_promo
