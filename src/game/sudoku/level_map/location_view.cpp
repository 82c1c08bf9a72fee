/*
 * Keeps the buttons of one location in step with the campaign and passes their clicks and touches
 * upwards. Connections to the buttons are made once in `Awake` and survive the pool, while indexes
 * and the campaign's subscription are renewed at each use. The owner must set the campaign, the
 * avatar and the indexes before `StartWork`.
 */
#include "game/sudoku/level_map/location_view.h"

#include "game/sudoku/api/campaign.h"

namespace sudoku::level_map {

void SagaMapLocationView::Awake() {
    // Shared by all locations, so the number in the name tells in which order they were first
    // created, not where they are on the map.
    static int locations_counter = 0;
    GetObject().name = std::to_string(locations_counter++) + ". " + GetObject().name;

    HandUp(*collider_event_listener_, touches_);
    for (const auto& button : buttons_) {
        HandUp(*button, touches_);
        touches_ += button->Clicked.Subscribe([this](int level_index) { LevelButtonClicked.Raise(level_index); });
    }
}

void SagaMapLocationView::InitializeIndexes(int start_level_index) {
    // A start of 10 gives the buttons 10, 11, 12 and so on. Their number should equal
    // `levels_count` in the config, or the indexes of neighbouring locations overlap or leave
    // gaps.
    for (int level_index = start_level_index; const auto& button : buttons_) button->SetLevelIndex(level_index++);
}

void SagaMapLocationView::StartWork() {
    UpdateButtonViews();
    level_changes_ = campaign_->LevelChanged.Subscribe([self = Ref(this)](const auto&) {
        // An earlier listener may have scrolled the map, which returns this location to the pool.
        if (self && self->level_changes_) self->UpdateButtonViews();
    });
}

// Ending the subscription also makes a notification that is already under way skip this location.
void SagaMapLocationView::StopWork() {
    level_changes_.End();
    for (const auto& button : buttons_) button->SetAvatarActive(false);
}

void SagaMapLocationView::UpdateButtonViews() {
    for (const auto& button : buttons_) UpdateButtonView(*button);
}

void SagaMapLocationView::TryUpdateButtonView(int level_index) {
    if (SagaMapButtonView* const button = FindButton(level_index)) UpdateButtonView(*button);
}

void SagaMapLocationView::UpdateButtonView(SagaMapButtonView& button) {
    const int level_index = button.LevelIndex();
    // The highest index is itself unlocked: with a maximum of 5, the levels 0 to 5 are active.
    button.SetActive(level_index <= campaign_->MaxLevelIndex());
    if (const auto* record = campaign_->TryGetLevelUserData(level_index)) button.SetStarsCount(record->stars_count);
    const bool is_selected = level_index == campaign_->CurrentLevelIndex();
    button.SetAvatarActive(is_selected);
    // Null makes a button forget its photo, so it accepts one again when it is next selected.
    button.SetAvatar(is_selected ? avatar_sprite_ : nullptr);
}

engine::Vector3 SagaMapLocationView::GetButtonPosition(int level_index) const {
    const SagaMapButtonView* const button = FindButton(level_index);
    // Zero could also be a real position, so `TryGetButtonPosition` checks the range of levels
    // before it asks.
    return button ? button->GetObject().LocalPosition() : engine::Vector3();
}

SagaMapButtonView* SagaMapLocationView::FindButton(int level_index) const {
    for (const auto& button : buttons_)
        if (button->LevelIndex() == level_index) return &*button;
    return nullptr;
}

} // namespace sudoku::level_map
