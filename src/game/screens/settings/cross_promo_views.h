// The tab of the settings with a card for each of our other games.
#pragma once

#include "engine/scene/world.h"
#include "engine/ui/image.h"
#include "game/window_layer/badges/notification_views.h"

namespace screens::settings {

using namespace window_layer;

// Holds the data and the views of the tab: a list of cards, each with an id, an install state and
// an icon that may arrive later. The tab's view makes a card view from a template for each card
// model. An active card view watches the icon of its model, so a banner that arrives while the
// card is on screen appears without rebuilding the list.
struct StaticCrossPromoCardViewModel final : IViewModelMarkup {
    // Sent along with a click on either button, to tell which card it was.
    std::string id;
    // Chooses which of the two buttons is shown. The view does not watch it, so it has to be set
    // before the card is bound.
    bool is_installed = false;
    // Null until the banner has loaded.
    DynamicValueModel<std::shared_ptr<engine::graphics::Sprite>> icon;
    std::shared_ptr<badges::NotificationViewModel> notification_view_model;
};

struct StaticCrossPromoTabContentViewModel final : IViewModelMarkup {
    std::vector<std::shared_ptr<StaticCrossPromoCardViewModel>> cards;
};

class StaticCrossPromoCardView final : public BaseSpecificUiElementView<StaticCrossPromoCardViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("button_install", &StaticCrossPromoCardView::button_install_);
        type.Field("button_open", &StaticCrossPromoCardView::button_open_);
        type.Field("image", &StaticCrossPromoCardView::image_);
        type.Field("notification_view", &StaticCrossPromoCardView::notification_view_);
        type.Field("loading_scene_objects", &StaticCrossPromoCardView::loading_scene_objects_);
        type.Field("loaded_scene_objects", &StaticCrossPromoCardView::loaded_scene_objects_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnButtonsSubscribe(ButtonsPool&) override;
    void OnStartActive() override;
    // Takes the sprite off the image while the card is inactive. The model keeps its own pointer,
    // so ShowIcon can put the sprite back on the next start.
    void OnStopActive() override { image_->SetSprite(nullptr); }
    void ShowIcon() { image_->SetSprite(ViewModel().icon.Value()); }

    Ref<Button> button_install_, button_open_;
    Ref<engine::ui::Image> image_;
    Ref<badges::NotificationView> notification_view_;
    // These two groups take turns: the first is shown while the icon is null, the second once it
    // is set.
    std::vector<Ref<SceneObject>> loading_scene_objects_, loaded_scene_objects_;
};

class StaticCrossPromoTabContentView final : public BaseSpecificUiElementView<StaticCrossPromoTabContentViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("card_view_template", &StaticCrossPromoTabContentView::card_view_template_);
        type.Field("root", &StaticCrossPromoTabContentView::root_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    // The pattern for the cards, which are placed under root_ and are destroyed, not kept for
    // reuse, when the list is cleared.
    std::shared_ptr<engine::scene::Template> card_view_template_;
    Ref<SceneObject> root_;
};

} // namespace screens::settings
