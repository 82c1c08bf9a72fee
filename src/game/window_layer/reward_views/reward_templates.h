// Data assets with the templates that show rewards and offers, and the view of such a template.
#pragma once

#include "engine/scene/world.h"
#include "game/window_layer/labels/text_views.h"

namespace window_layer::reward_views {

struct RewardTemplateViewModel final : IViewModelMarkup {
    explicit RewardTemplateViewModel(std::string amount_text)
        : amount_text(std::make_shared<labels::TextViewModel>(std::move(amount_text))) {}
    const std::shared_ptr<labels::TextViewModel> amount_text;
};

class RewardTemplateView final : public BaseSpecificUiElementView<RewardTemplateViewModel> {
public:
    Ref<labels::UiTextView> amount_text;

    void Bind(BindingsProvider& bindings) override {
        bindings.BindInstance(amount_text).ToModel(ViewModel().amount_text);
    }

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("amount_text", &RewardTemplateView::amount_text);
    }
};

struct RewardTemplateDataModel {
    std::string reward_visual_id;
    std::shared_ptr<engine::scene::Template> reward_template;

    static void Describe(auto& type) {
        type.Field("reward_visual_id", &RewardTemplateDataModel::reward_visual_id);
        type.Field("reward_template", &RewardTemplateDataModel::reward_template);
    }
};

struct RewardTemplateProvider final : engine::Asset {
    std::vector<RewardTemplateDataModel> templates;

    // Throws `ArgumentError` when the id is not listed, or is listed without a template.
    const std::shared_ptr<engine::scene::Template>& GetRewardTemplate(const std::string& visual_id) const;

    static void Describe(auto& type) { type.Field("templates", &RewardTemplateProvider::templates); }
};

struct OfferMainRewardTemplateData {
    std::string id;
    std::shared_ptr<engine::scene::Template> offer_template;

    static void Describe(auto& type) {
        type.Field("id", &OfferMainRewardTemplateData::id);
        type.Field("template", &OfferMainRewardTemplateData::offer_template);
    }
};

// The large pictures of offers, found by the id of the offer's pack.
struct OfferMainRewardTemplatesProvider final : engine::Asset {
    std::vector<OfferMainRewardTemplateData> templates;

    // Throws `KeyError` when the id is not listed. Returns null when it is listed without a template.
    const std::shared_ptr<engine::scene::Template>& GetTemplate(const std::string& id) const;

    static void Describe(auto& type) { type.Field("templates", &OfferMainRewardTemplatesProvider::templates); }
};

} // namespace window_layer::reward_views
