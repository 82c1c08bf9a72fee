// Views that load and show the sprite which their model names.
#pragma once

#include "engine/graphics/renderer.h"
#include "engine/ui/image.h"
#include "game/window_layer/held.h"
#include "game/window_layer/pictures/references_dictionary.h"
#include "game/window_layer/views/bound_view.h"

namespace window_layer::pictures {

struct ImageByIdWithFallbackViewModel final : IViewModelMarkup {
    explicit ImageByIdWithFallbackViewModel(HeldValue<std::string> id, std::string fallback_id = "")
        : id(std::move(id)), fallback_id(std::move(fallback_id)) {}
    explicit ImageByIdWithFallbackViewModel(std::string id, std::string collection_id = "",
                                            std::string fallback_id = "")
        : id(Fixed(std::move(id))), collection_id(std::move(collection_id)), fallback_id(std::move(fallback_id)) {}

    const HeldValue<std::string> id;
    // An empty `collection_id` stands for the view's own `resource_collection`.
    const std::string collection_id, fallback_id;
};

struct SpriteReferenceDictionaryModel {
    std::string id;
    std::shared_ptr<SpriteReferencesDictionary> dictionary;

    static void Describe(auto& type) {
        type.Field("id", &SpriteReferenceDictionaryModel::id);
        type.Field("dictionary", &SpriteReferenceDictionaryModel::dictionary);
    }
};

// Shows the sprite for the model's id; when the dictionary lacks it that for the fallback id, and then the default.
// When all are missing it shows nothing and logs an error.
class BaseSpriteSetterFromSpriteDictionaryView : public BaseSpecificUiElementView<ImageByIdWithFallbackViewModel> {
    using Self = BaseSpriteSetterFromSpriteDictionaryView;

public:
    std::shared_ptr<SpriteReferencesDictionary> resource_collection;
    // The dictionaries that a model can choose by its `collection_id`.
    std::vector<SpriteReferenceDictionaryModel> custom_resource_collections;
    bool use_default_sprite_if_empty = true;

    void Clear() override;

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("resource_collection", &Self::resource_collection);
        type.Field("custom_resource_collections", &Self::custom_resource_collections);
        type.Field("use_default_sprite_if_empty", &Self::use_default_sprite_if_empty);
    }

protected:
    virtual void SetGraphicEnabled(bool is_enabled) = 0;
    virtual void SetGraphicSprite(std::shared_ptr<engine::graphics::Sprite> sprite) = 0;
    virtual const SpriteReferencesDictionary& GetResourceCollection() const;

private:
    void OnModelResolve() override { Show(); }
    void OnButtonsSubscribe(ButtonsPool&) override;
    void Show();
    void Load(std::string id, const bundles::references::SpriteReference& reference);
    engine::Routine Loading(bundles::references::SpriteReference reference);

    // The id whose sprite is shown: empty for the default sprite, and none when nothing could be shown.
    std::optional<std::string> chosen_id_;
    // The load of the current sprite. Starting another ends it, so that a slow one can't bring back an old picture.
    engine::Routine loading_;
};

class ImageFromSpriteDictionaryView final : public BaseSpriteSetterFromSpriteDictionaryView {
public:
    Ref<engine::ui::Image> avatar;
    bool native_size = false;

    static void Describe(auto& type) {
        type.template Base<BaseSpriteSetterFromSpriteDictionaryView>();
        type.Field("avatar", &ImageFromSpriteDictionaryView::avatar);
        type.Field("native_size", &ImageFromSpriteDictionaryView::native_size);
    }

private:
    void SetGraphicEnabled(bool is_enabled) override;
    void SetGraphicSprite(std::shared_ptr<engine::graphics::Sprite> sprite) override;
    void FitToSprite();
};

class SpriteFromSpriteDictionaryView final : public BaseSpriteSetterFromSpriteDictionaryView {
public:
    Ref<engine::graphics::SpriteRenderer> avatar;

    static void Describe(auto& type) {
        type.template Base<BaseSpriteSetterFromSpriteDictionaryView>();
        type.Field("avatar", &SpriteFromSpriteDictionaryView::avatar);
    }

private:
    void SetGraphicEnabled(bool is_enabled) override;
    void SetGraphicSprite(std::shared_ptr<engine::graphics::Sprite> sprite) override;
};

struct SpriteReferenceViewModel final : IViewModelMarkup {
    explicit SpriteReferenceViewModel(bundles::references::SpriteReference reference)
        : sprite_reference(std::move(reference)) {}
    const bundles::references::SpriteReference sprite_reference;
};

class SpriteReferenceView final : public BaseSpecificUiElementView<SpriteReferenceViewModel> {
public:
    Ref<engine::graphics::SpriteRenderer> sprite;

    void Bind(BindingsProvider& bindings) override;
    void Clear() override;

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("sprite", &SpriteReferenceView::sprite);
    }
};

} // namespace window_layer::pictures
