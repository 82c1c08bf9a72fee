// The place of a location on the map. It is always there; its content only while it is near the screen.
#pragma once

#include "game/game_foundation/models/simple_state.h"
#include "game/sudoku/api/saga_map_data.h"
#include "game/sudoku/level_map/location_view.h"

namespace sudoku::level_map {

// While `Unloading` the content is still there: the next `Unload` takes it away, and `Load` changes nothing.
NAMED_ENUM(SagaMapLocationFlyweightStateType, int, Unloaded, Loading, Loaded, Unloading)

class SagaMapLocationFlyweightView final
    : public Component,
      public TouchEvents,
      public game_foundation::models::ISimpleStateMachine<SagaMapLocationFlyweightStateType> {
public:
    using State = SagaMapLocationFlyweightStateType;

    engine::Event<int> LevelButtonClicked;

    // The height is in units of the world.
    void Initialize(campaign::ICampaignGameModeFacade& campaign, SagaMapLocationDataModel data, float height,
                    AvatarSprite& avatar);
    void InitLevelIndexes(int start_level_index) { first_level_index_ = start_level_index; }
    // So high above the foot of the map, in the map's units.
    void PlaceAt(float height);

    const SagaMapLocationDataModel& LocationData() const { return data_; }
    // The first and the last.
    std::pair<int, int> MinMaxLevelsIndexes() const;
    bool ContainsLevelIndex(int level_index) const;
    float Height() const { return height_; }
    // Its lower and upper edge in the world.
    std::pair<float, float> VerticalExtremePoints() const;
    // In the map's units. Nothing for a level that lies elsewhere, and without content.
    std::optional<engine::Vector2> TryGetButtonPosition(int level_index) const;

    // --- its content ---
    void Load();
    void Unload();
    // Until it loads no longer, whether that went well or not.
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
