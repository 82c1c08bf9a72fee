/*
 * Stacks the locations into one column, scrolls it and keeps content loaded near the screen.
 * Touches on a slot go to the scroll view, whose `Scrolled` event starts a new pass over all
 * slots. Going to a level works the other way round: its location is loaded first, because the
 * button's position is unknown until then, and the map moves afterwards. Jumps, smooth scrolling
 * and passes all depend on the scale and the slots set in `Initialize`.
 */
#include "game/sudoku/level_map/map_view.h"

#include "game/game_foundation/touches/touches.h"
#include "game/sudoku/api/campaign.h"

namespace sudoku::level_map {

using engine::Task;
using engine::Vector2;
using engine::Vector3;

void SagaMapView::Initialize(campaign::ICampaignGameModeFacade& campaign, float preload_distance, float screen_size,
                             float root_scale, std::vector<Slot> slots) {
    campaign_ = &campaign;
    slots_ = std::move(slots);
    root_scale_ = root_scale;
    // Measured from the world's origin in both directions; `LoadWhatIsNear` compares the edges of
    // the slots with it.
    reach_ = preload_distance + screen_size;

    float height = 0;
    for (const Slot& slot : slots_) {
        slot->GetObject().SetParent(&*locations_root_, engine::scene::Placement::KeepLocal);
        slot->PlaceAt(height);
        // Heights of 20 and 30 put the slots at 0 and 20 and end at 50. These are map units; the
        // root's scale turns them into world units.
        height += slot->LocationData().location_height;
        Listen(*slot);
    }
    scroll_view_->SetScreenSize(root_scale * screen_size);
    // The map moves down to show its upper end, so the range is negative. A height of 50, a screen
    // of 25 and a scale of 0.8 allow positions from -20 to 0.
    scroll_view_->SetMinMaxPositions(-(root_scale * (height - screen_size)), 0);
    subscriptions_ += scroll_view_->Scrolled.Subscribe(this, &SagaMapView::UpdateLocations);
    locations_root_->SetLocalScale({root_scale, root_scale, 1});
}

void SagaMapView::Listen(SagaMapLocationFlyweightView& slot) {
    subscriptions_ += slot.TouchDown.Subscribe([this](Vector3 place) { scroll_view_->StartDrag(place.XY()); });
    subscriptions_ += slot.TouchMove.Subscribe([this](Vector3 place) { scroll_view_->Drag(place.XY()); });
    subscriptions_ += slot.TouchUp.Subscribe([this](Vector3 place) { scroll_view_->EndDrag(place.XY()); });
    subscriptions_ += slot.LevelButtonClicked.Subscribe(this, &SagaMapView::TellOfTap);
}

void SagaMapView::TellOfTap(int level_index) {
    // A listener may destroy the map, so no member may be touched after the event until this
    // reference has been tested.
    const Ref self(this);
    is_telling_of_tap_ = true;
    LevelButtonClicked.RaiseToEach(level_index);
    if (!self) return;
    is_telling_of_tap_ = false;
    ScrollToLevelSmooth(level_index, scroll_duration_);
}

// The mouse's wheel moves the map where a finger could.
void SagaMapView::Update(float) {
    constexpr float way_of_a_turn = 2;
    const auto& input = GetWorld().Part<engine::input::Input>();
    if (input.Wheel().y == 0) return;
    const auto* const touched =
        GetWorld().Part<game_foundation::touches::TouchController>().Find(input.MousePosition());
    // The wheel counts when the object under the mouse belongs to this map, so it doesn't scroll
    // the map through something that lies above it.
    if (touched && touched->GetObject().FindInParents<SagaMapView>() == this)
        scroll_view_->Push(-input.Wheel().y * way_of_a_turn);
}

Task<> SagaMapView::Show() {
    // Must precede the scrolling, because `UpdateLocations` starts no pass while the map is
    // inactive.
    GetObject().SetActive(true);
    // After a tap on a level, the menu selects that level and calls `Show` again. The map must not jump there, because
    // it will scroll smoothly.
    return is_telling_of_tap_ ? Task<>() : ScrollToLevel(campaign_->CurrentLevelIndex());
}

Task<> SagaMapView::ScrollToLevel(int level_index) {
    if (const auto position = co_await ScrollPositionOf(level_index)) scroll_view_->ScrollToPosition(*position);
}

Task<> SagaMapView::GlideToLevel(int level_index, float duration) {
    if (const auto position = co_await ScrollPositionOf(level_index))
        scroll_view_->ScrollToPositionSmooth(*position, duration);
}

Task<std::optional<Vector2>> SagaMapView::ScrollPositionOf(int level_index) {
    const auto found =
        std::ranges::find_if(slots_, [&](const Slot& slot) { return slot->ContainsLevelIndex(level_index); });
    if (found == slots_.end()) co_return std::nullopt;
    // A copy of the reference, which can still be tested after the wait.
    const Slot slot = *found;
    // Inertia could move the map on and cancel the loading of this location.
    scroll_view_->Halt();
    // A running pass judges by the old position of the map and could unload this very location.
    StopAllRoutines();
    slot->Load();
    co_await slot->WaitForLoad();
    const auto button = slot ? slot->TryGetButtonPosition(level_index) : std::nullopt;
    if (!button) co_return std::nullopt;
    // Moves the map against the button, which brings the level to the origin: a button at height
    // 23 and a scale of 0.8 give -18.4.
    co_return *button * -root_scale_;
}

// A new pass replaces the running one, because it knows the current position of the map.
void SagaMapView::UpdateLocations() {
    StopAllRoutines();
    if (IsActiveAndEnabled()) StartRoutine(LoadWhatIsNear());
}

engine::Routine SagaMapView::LoadWhatIsNear() {
    for (const Slot& slot : slots_) {
        const auto [low, high] = slot->VerticalExtremePoints();
        // With a reach of 30, a slot from -50 to -31 is unloaded and one from -50 to -29 is
        // loaded. Loaded content that falls out of reach is marked by the first pass and released
        // by the next one that still finds it outside.
        if (high < -reach_ || low > reach_) {
            slot->Unload();
        } else {
            slot->Load();
            // Locations load one after another, from the lower end upwards, instead of all at
            // once.
            co_await slot->WaitForLoad();
        }
    }
}

void SagaMapView::Block(const void* holder) {
    // The pointer serves as a key and is not dereferenced. Blocking twice with the same holder
    // needs one `Unblock`.
    blockers_.insert(holder);
    block_object_->SetActive(IsBlocked());
}

void SagaMapView::Unblock(const void* holder) {
    blockers_.erase(holder);
    // The map stays blocked while another holder remains.
    block_object_->SetActive(IsBlocked());
}

void SagaMapView::ClearBlockers() {
    blockers_.clear();
    block_object_->SetActive(IsBlocked());
}

} // namespace sudoku::level_map
