/*
 * Shows sprites that are picked by id from a dictionary or bound directly by reference. For an id,
 * `Show` hides the graphic, picks a reference and hands it to `Load`, whose routine sets the
 * sprite and makes the graphic visible once it is loaded. `loading_` holds that routine and
 * `chosen_id_` the id it is for. The derived views differ in the kind of graphic that they switch.
 */
#include "game/window_layer/pictures/sprite_views.h"

#include <fmt/format.h>

#include "engine/base/first_with.h"
#include "game/game_foundation/logger/project_logger.h"
#include "library/bundles/references/loading.h"

namespace window_layer::pictures {

using bundles::references::SpriteReference;
using engine::graphics::Sprite;

// --- by id ---

const SpriteReferencesDictionary& BaseSpriteSetterFromSpriteDictionaryView::GetResourceCollection() const {
    const std::string& wanted = ViewModel().collection_id;
    const auto* const custom =
        engine::FirstWith(custom_resource_collections, &SpriteReferenceDictionaryModel::id, wanted);
    // An empty id selects no custom dictionary, even if one is listed without an id. An unknown
    // id, or an entry without a dictionary, leads to `resource_collection`.
    if (!wanted.empty() && custom && custom->dictionary) return *custom->dictionary;
    if (!resource_collection) throw engine::NullError(GetObject().name + " has no dictionary of sprites");
    return *resource_collection;
}

void BaseSpriteSetterFromSpriteDictionaryView::OnButtonsSubscribe(ButtonsPool&) {
    subscriptions += ViewModel().id->ModelChanged.Subscribe([this] {
        // `chosen_id_` is the id that was loaded, not the one asked for. After a fallback the two
        // differ, so the next notification makes the choice anew.
        if (ViewModel().id->Value() != chosen_id_) Show();
    });
}

void BaseSpriteSetterFromSpriteDictionaryView::Show() {
    // The earlier load is dropped first, or its sprite could arrive late and replace the new
    // choice.
    loading_ = {};
    chosen_id_.reset();
    // Stays hidden until a load ends, and so also when nothing is found or the dictionary throws.
    SetGraphicEnabled(false);
    const SpriteReferencesDictionary& dictionary = GetResourceCollection();
    // Tried in order of preference: if the id "hat" is not listed but the fallback "gift" is,
    // "gift" is loaded.
    for (const std::string& id : {ViewModel().id->Value(), ViewModel().fallback_id})
        if (!id.empty() && dictionary.HasReference(id)) return Load(id, *dictionary.GetSpriteReference(id));
    const bool has_default = dictionary.ValidateDefaultReference();
    // The default is remembered under the empty id, so a model id that later becomes empty does
    // not load it again.
    if (use_default_sprite_if_empty && has_default) return Load("", dictionary.GetDefaultSpriteReference());

    const auto spelled = [](bool flag) { return flag ? "True" : "False"; };
    game_foundation::logger::ProjectLogger::LogError(
        fmt::format("Can not load sprite from dictionary '{}'. Id: '{}'; fallback id: '{}'; use default sprite: '{}'; "
                    "default sprite is valid: '{}'",
                    dictionary.name, ViewModel().id->Value(), ViewModel().fallback_id,
                    spelled(use_default_sprite_if_empty), spelled(has_default)));
}

void BaseSpriteSetterFromSpriteDictionaryView::Load(std::string id, const SpriteReference& reference) {
    chosen_id_ = std::move(id);
    loading_ = Loading(reference);
    loading_.Start();
}

// Takes the reference by value, since the routine goes on after `Load` has returned.
engine::Routine BaseSpriteSetterFromSpriteDictionaryView::Loading(SpriteReference reference) {
    // The sprite is set before the graphic is enabled, so the previous one is not seen again.
    SetGraphicSprite(co_await LoadRequired(reference));
    SetGraphicEnabled(true);
}

void BaseSpriteSetterFromSpriteDictionaryView::Clear() {
    BoundView::Clear();
    // Dropped before the sprite is removed, so that a pending load does not fill a cleared view.
    loading_ = {};
    SetGraphicSprite(nullptr);
    SetGraphicEnabled(false);
}

void ImageFromSpriteDictionaryView::SetGraphicEnabled(bool is_enabled) {
    if (avatar) avatar->SetEnabled(is_enabled);
    FitToSprite();
}
void ImageFromSpriteDictionaryView::SetGraphicSprite(std::shared_ptr<Sprite> sprite) {
    if (avatar) avatar->SetSprite(std::move(sprite));
    FitToSprite();
}
void ImageFromSpriteDictionaryView::FitToSprite() {
    // Without a sprite there is no size to take, so the present one is kept.
    if (native_size && avatar && avatar->Sprite()) avatar->SetNativeSize();
}

void SpriteFromSpriteDictionaryView::SetGraphicEnabled(bool is_enabled) {
    if (avatar) avatar->SetEnabled(is_enabled);
}
void SpriteFromSpriteDictionaryView::SetGraphicSprite(std::shared_ptr<Sprite> sprite) {
    if (avatar) avatar->sprite = std::move(sprite);
}

// --- by reference ---

void SpriteReferenceView::Bind(BindingsProvider& bindings) {
    // The binding brings the sprite to the renderer, so this view needs no routine of its own.
    bindings.BindSpriteReference(ViewModel().sprite_reference).ToRender(sprite);
}

void SpriteReferenceView::Clear() {
    if (sprite) sprite->sprite = nullptr;
    BoundView::Clear();
}

} // namespace window_layer::pictures
