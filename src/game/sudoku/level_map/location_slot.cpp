/*
 * Moves a location's content between the pool and its place on the map through four states. `Load`
 * starts a detached fetch, which attaches the content and ends in `Loaded`, or returns to
 * `Unloaded` if there is nothing to show. Leaving takes two calls of `Unload`, so content that has
 * just gone out of range stays a little longer. `Initialize` and `InitLevelIndexes` must come
 * before the first `Load`, because attaching uses the campaign, the avatar and the first index.
 */
#include "game/sudoku/level_map/location_slot.h"

#include "game/game_foundation/logger/project_logger.h"
#include "game/game_foundation/touches/scene_object_pool.h"
#include "game/sudoku/level_map/scenery/depth.h"

namespace sudoku::level_map {

using game_foundation::touches::SceneObjectReferencePool;

static void LogMissing(const std::string& what) {
    game_foundation::logger::ProjectLogger::LogError("SagaMapLocationFlyweightLoadingState Load error: " + what +
                                                     " is null! Return to Unloaded state.");
}

void SagaMapLocationFlyweightView::Initialize(campaign::ICampaignGameModeFacade& campaign,
                                              SagaMapLocationDataModel data, float height, AvatarSprite& avatar) {
    campaign_ = &campaign;
    data_ = std::move(data);
    height_ = height;
    avatar_ = &avatar;
}

void SagaMapLocationFlyweightView::PlaceAt(float height) {
    GetObject().SetLocalPosition({0, height, 0});
    // The depth is given to the content's root alone, so the slot itself stays at z = 0.
    location_root_->SetLocalPosition({0, 0, DepthAt(height)});
}

std::pair<int, int> SagaMapLocationFlyweightView::MinMaxLevelsIndexes() const {
    // A first index of 10 and 15 levels give 10 and 24. Without levels the last index is below the
    // first, so `ContainsLevelIndex` matches nothing.
    return {first_level_index_, first_level_index_ + data_.levels_count - 1};
}

bool SagaMapLocationFlyweightView::ContainsLevelIndex(int level_index) const {
    const auto [first, last] = MinMaxLevelsIndexes();
    return first <= level_index && level_index <= last;
}

std::pair<float, float> SagaMapLocationFlyweightView::VerticalExtremePoints() const {
    const float low = GetObject().Position().y;
    // `height_` is already scaled, so it can be added to a world position.
    return {low, low + height_};
}

std::optional<engine::Vector2> SagaMapLocationFlyweightView::TryGetButtonPosition(int level_index) const {
    if (!ContainsLevelIndex(level_index) || !location_view_) return std::nullopt;
    // The content sits unscaled at the slot's origin, so the two positions add up: a button at 3
    // in a slot placed at 20 is at 23.
    return (location_view_->GetButtonPosition(level_index) + GetObject().LocalPosition()).XY();
}

void SagaMapLocationFlyweightView::Load() {
    // Also withdraws an `Unload` that came during the running fetch, whose content is then kept.
    is_unload_requested_ = false;
    if (state_ == State::Unloaded) ChangeState(State::Loading);
}

void SagaMapLocationFlyweightView::Unload() {
    switch (state_) {
        case State::Unloaded:
            break;
        case State::Loading:
            // A running fetch is not interrupted. `FetchContent` reads this flag when the content
            // arrives.
            is_unload_requested_ = true;
            break;
        case State::Loaded:
            ChangeState(State::Unloading);
            break;
        case State::Unloading:
            ReleaseContent();
            break;
    }
}

engine::Until SagaMapLocationFlyweightView::WaitForLoad() {
    // Holds a reference that can be tested, so the wait also ends when the slot is destroyed.
    return engine::Until([self = Ref(this)] { return !self || self->state_ != State::Loading; });
}

void SagaMapLocationFlyweightView::ChangeState(State state) {
    // The new state is stored before the fetch starts, so a fetch that finishes at once can set
    // the next one. Setting `Loading` twice starts no second fetch.
    if (std::exchange(state_, state) != state && state == State::Loading) FetchContent().Detach();
}

engine::Task<> SagaMapLocationFlyweightView::FetchContent() {
    const Ref self(this);
    // Fetched before the wait, because a slot destroyed in the meantime can't be asked for its
    // world, yet the content must still go back to the pool.
    auto& pool = GetWorld().Part<SceneObjectReferencePool>();
    const Ref<SceneObject> content = co_await pool.GetOrCreate(data_.location_template_reference);
    if (!content) {
        LogMissing("locationSceneObject");
    } else if (!self || is_unload_requested_) {
        pool.Release(content);
    } else if (auto* const view = content->Get<SagaMapLocationView>()) {
        SetLocationView(*view);
    } else {
        LogMissing("locationView");
        pool.Release(content);
    }
    // The view decides the outcome: each branch that attached nothing ends in `Unloaded`, from
    // where a later `Load` tries again.
    if (self) ChangeState(location_view_ ? State::Loaded : State::Unloaded);
}

void SagaMapLocationFlyweightView::ReleaseContent() {
    // Copied first, because `ClearLocationView` empties the member. The content must stop working
    // before the pool gets it back.
    const auto view = location_view_;
    ClearLocationView();
    if (view) GetWorld().Part<SceneObjectReferencePool>().Release(&view->GetObject());
    ChangeState(State::Unloaded);
}

void SagaMapLocationFlyweightView::SetLocationView(SagaMapLocationView& location_view) {
    location_view_ = location_view;
    location_view.SetCampaignGameModeFacade(*campaign_);
    location_view.SetAvatar(*avatar_);

    SceneObject& content = location_view.GetObject();
    content.SetParent(&*location_root_, engine::scene::Placement::KeepLocal);
    // Pooled content may still have the placement of an earlier use.
    content.SetLocalPosition({});
    content.SetLocalScale({1, 1, 1});
    location_view.InitializeIndexes(first_level_index_);

    HandUp(location_view, content_events_);
    content_events_ +=
        location_view.LevelButtonClicked.Subscribe([this](int level_index) { LevelButtonClicked.Raise(level_index); });
    // Comes last, because it updates the buttons at once and needs their indexes, the campaign and
    // the avatar.
    location_view.StartWork();
}

void SagaMapLocationFlyweightView::ClearLocationView() {
    content_events_.EndAll();
    if (const auto view = std::exchange(location_view_, nullptr)) view->StopWork();
}

} // namespace sudoku::level_map
