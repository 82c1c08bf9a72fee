// The button of a level on the map: its number, its stars, and the player's photo when it is the selected level.
#pragma once

#include "engine/graphics/renderer.h"
#include "game/sudoku/level_map/touch_events.h"
#include "library/ui_framework/values/dynamic_value_model.h"

namespace sudoku::level_map {

using engine::Ref;
using engine::scene::Component;
using engine::scene::SceneObject;

// The player's photo, or null while there is none. The value itself lives as long as the application.
using AvatarSprite = ui_framework::values::IDynamicValueModelReadonly<std::shared_ptr<engine::graphics::Sprite>>;

class SagaMapAvatarView final : public Component {
public:
    // Shows the photo as soon as there is one. The first photo stays until this is called with null.
    void SetAvatar(AvatarSprite* sprite_property);

    void OnDestroy() override { photo_changes_.End(); }
    static void Describe(auto& type) { type.Field("sprite", &SagaMapAvatarView::sprite_); }

private:
    Ref<engine::graphics::SpriteRenderer> sprite_;
    AvatarSprite* sprite_property_ = nullptr;
    engine::Subscription photo_changes_;
};

class SagaMapButtonStarView final : public Component {
public:
    void Show();
    void Hide();

    static void Describe(auto& type) {
        type.Field("content_inactive", &SagaMapButtonStarView::content_inactive_);
        type.Field("content_active", &SagaMapButtonStarView::content_active_);
    }

private:
    Ref<SceneObject> content_inactive_, content_active_;
};

class SagaMapButtonStarsView final : public Component {
public:
    void SetStarsCount(int stars_count);

    static void Describe(auto& type) { type.Field("stars", &SagaMapButtonStarsView::stars_); }

private:
    std::vector<Ref<SagaMapButtonStarView>> stars_;
};

class SagaMapButtonView final : public Component, public TouchEvents {
public:
    // Raised with the index of the level, even if that is locked.
    engine::Event<int> Clicked;

    int LevelIndex() const { return level_index_; }
    // Also names the scene object after the number that the button shows, such as "Level14".
    void SetLevelIndex(int level_index);
    // Shows whether the level is unlocked.
    void SetActive(bool is_active);
    void SetStarsCount(int stars_count) { stars_view_->SetStarsCount(stars_count); }
    void SetAvatarActive(bool is_active);
    void SetAvatar(AvatarSprite* sprite) { avatar_view_->SetAvatar(sprite); }

    void Awake() override;
    void OnEnable() override { SetAvatarActive(is_avatar_active_); }

    static void Describe(auto& type) {
        type.Field("collider_event_listener", &SagaMapButtonView::collider_event_listener_);
        type.Field("content_inactive", &SagaMapButtonView::content_inactive_);
        type.Field("content_active", &SagaMapButtonView::content_active_);
        type.Field("stars_view", &SagaMapButtonView::stars_view_);
        type.Field("text_level_number", &SagaMapButtonView::text_level_number_);
        type.Field("avatar_view", &SagaMapButtonView::avatar_view_);
    }

private:
    Ref<game_foundation::touches::ColliderEventListener> collider_event_listener_;
    Ref<SceneObject> content_inactive_, content_active_;
    Ref<SagaMapButtonStarsView> stars_view_;
    Ref<engine::graphics::TextRenderer> text_level_number_;
    Ref<SagaMapAvatarView> avatar_view_;

    int level_index_ = 0;
    bool is_avatar_active_ = false;
    engine::Subscriptions touches_;
};

} // namespace sudoku::level_map
