// The content of one location on the map: its artwork and its levels. It is pooled, and numbered again at each use.
#pragma once

#include "game/sudoku/level_map/button_view.h"

namespace sudoku::campaign {
class ICampaignGameModeFacade;
}

namespace sudoku::level_map {

class SagaMapLocationView final : public Component, public TouchEvents {
public:
    engine::Event<int> LevelButtonClicked;

    void SetCampaignGameModeFacade(campaign::ICampaignGameModeFacade& campaign) { campaign_ = &campaign; }
    void SetAvatar(AvatarSprite& avatar_sprite) { avatar_sprite_ = &avatar_sprite; }
    void InitializeIndexes(int start_level_index);

    // The buttons follow the campaign's progress from `StartWork` until `StopWork`.
    void StartWork();
    void StopWork();
    void UpdateButtonViews();
    // Does nothing when the level is in another location.
    void TryUpdateButtonView(int level_index);

    // The buttons in the order of their levels.
    const std::vector<Ref<SagaMapButtonView>>& Buttons() const { return buttons_; }
    // The position of a level's button within the location; zero when the level is in another location.
    engine::Vector3 GetButtonPosition(int level_index) const;

    void Awake() override;
    void OnDestroy() override { level_changes_.End(); }

    static void Describe(auto& type) {
        type.Field("collider_event_listener", &SagaMapLocationView::collider_event_listener_);
        type.Field("buttons", &SagaMapLocationView::buttons_);
    }

private:
    SagaMapButtonView* FindButton(int level_index) const;
    void UpdateButtonView(SagaMapButtonView& button);

    Ref<game_foundation::touches::ColliderEventListener> collider_event_listener_;
    std::vector<Ref<SagaMapButtonView>> buttons_;

    campaign::ICampaignGameModeFacade* campaign_ = nullptr;
    AvatarSprite* avatar_sprite_ = nullptr;
    engine::Subscriptions touches_;
    engine::Subscription level_changes_;
};

} // namespace sudoku::level_map
