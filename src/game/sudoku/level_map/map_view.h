// The column of locations that the player drags up and down. It keeps those loaded that are near the screen.
#pragma once

#include "game/sudoku/level_map/location_slot.h"
#include "game/sudoku/level_map/scroll_view.h"

namespace sudoku::level_map {

class SagaMapView final : public Component {
public:
    using Slot = Ref<SagaMapLocationFlyweightView>;

    // Raised when the player taps a level. After that the map scrolls to it.
    engine::Event<int> LevelButtonClicked;

    // Call this once. `screen_size` is the visible height in map units; `root_scale` converts map units to world units.
    // `slots` begins with the lowest location.
    void Initialize(campaign::ICampaignGameModeFacade& campaign, float preload_distance, float screen_size,
                    float root_scale, std::vector<Slot> slots);
    const std::vector<Slot>& Slots() const { return slots_; }

    // Shows the map with the selected level in the middle of the screen.
    engine::Task<> Show();
    void Hide() { GetObject().SetActive(false); }
    // Does nothing when the level is not on the map.
    engine::Task<> ScrollToLevel(int level_index);
    void ScrollToLevelSmooth(int level_index, float duration) { GlideToLevel(level_index, duration).Detach(); }

    bool IsBlocked() const { return !blockers_.empty(); }
    void Block(const void* holder);
    void Unblock(const void* holder);
    void ClearBlockers();

    void Update(float seconds) override;
    static void Describe(auto& type) {
        type.Field("locations_root", &SagaMapView::locations_root_);
        type.Field("scroll_view", &SagaMapView::scroll_view_);
        type.Field("block_object", &SagaMapView::block_object_);
        type.Field("scroll_duration", &SagaMapView::scroll_duration_);
    }

private:
    void Listen(SagaMapLocationFlyweightView& slot);
    void TellOfTap(int level_index);
    // Loads the level's location and returns the scroll position of the level. Empty when loading fails or the map has
    // been destroyed meanwhile.
    engine::Task<std::optional<engine::Vector2>> ScrollPositionOf(int level_index);
    engine::Task<> GlideToLevel(int level_index, float duration);
    void UpdateLocations();
    engine::Routine LoadWhatIsNear();

    Ref<SceneObject> locations_root_, block_object_;
    Ref<SagaMapLocationsScrollView> scroll_view_;
    float scroll_duration_ = 0.5f;

    campaign::ICampaignGameModeFacade* campaign_ = nullptr;
    std::vector<Slot> slots_;
    float root_scale_ = 1;
    // Locations are loaded when they are closer than this to the middle of the screen, in world units.
    float reach_ = 0;
    std::set<const void*> blockers_;
    bool is_telling_of_tap_ = false;
    engine::Subscriptions subscriptions_;
};

} // namespace sudoku::level_map
