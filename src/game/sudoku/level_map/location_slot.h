// The slot of a location on the map. The slot always exists, its content only while it is near the screen.
#pragma once

#include "game/game_foundation/models/simple_state.h"
#include "game/sudoku/api/saga_map_data.h"
#include "game/sudoku/level_map/location_view.h"

namespace sudoku::level_map {

// In `Unloading` the content still exists: the next `Unload` removes it, and `Load` does nothing.
NAMED_ENUM(SagaMapLocationFlyweightStateType, int, Unloaded, Loading, Loaded, Unloading)

class SagaMapLocationFlyweightView final
    : public Component,
      public TouchEvents,
      public game_foundation::models::ISimpleStateMachine<SagaMapLocationFlyweightStateType> {
public:
    using State = SagaMapLocationFlyweightStateType;

    engine::Event<int> LevelButtonClicked;

    // `height` is in world units.
    void Initialize(campaign::ICampaignGameModeFacade& campaign, SagaMapLocationDataModel data, float height,
                    AvatarSprite& avatar);
    void InitLevelIndexes(int start_level_index) { first_level_index_ = start_level_index; }
    // Sets the distance from the lower end of the map, in map units.
    void PlaceAt(float height);

    const SagaMapLocationDataModel& LocationData() const { return data_; }
    // The index of the first and of the last level.
    std::pair<int, int> MinMaxLevelsIndexes() const;
    bool ContainsLevelIndex(int level_index) const;
    float Height() const { return height_; }
    // The lower and the upper edge of the location, in world units.
    std::pair<float, float> VerticalExtremePoints() const;
    // The position of a level's button, in map units. Empty when the level is in another location or the content is not
    // loaded.
    std::optional<engine::Vector2> TryGetButtonPosition(int level_index) const;

    // --- its content ---
    void Load();
    void Unload();
    // Waits until loading has ended, successfully or not.
    engine::Until WaitForLoad();
    bool IsLoaded() const { return state_ == State::Loaded; }
    State CurrentState() const override { return state_; }
    void ChangeState(State state) override;

    Ref<SagaMapLocationView> LocationView() const { return location_view_; }
    void SetLocationView(SagaMapLocationView& location_view);
    void ClearLocationView();

    static void Describe(auto& type) { type.Field("location_root", &SagaMapLocationFlyweightView::location_root_); }

private:
    engine::Task<> FetchContent();
    void ReleaseContent();

    Ref<SceneObject> location_root_;

    campaign::ICampaignGameModeFacade* campaign_ = nullptr;
    AvatarSprite* avatar_ = nullptr;
    SagaMapLocationDataModel data_;
    float height_ = 0;
    int first_level_index_ = 0;

    State state_ = State::Unloaded;
    bool is_unload_requested_ = false;
    Ref<SagaMapLocationView> location_view_;
    engine::Subscriptions content_events_;
};

} // namespace sudoku::level_map
