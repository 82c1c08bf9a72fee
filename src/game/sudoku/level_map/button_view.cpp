/*
 * Turns the state that is pushed into a level button into what the player sees, and sends clicks
 * back out with the button's current index. The photo takes the longest path: it is cut into a
 * round mesh at once if it exists, otherwise when its property reports a change. Buttons are
 * numbered again at each use of their location, so nothing here may hold on to an earlier index.
 */
#include "game/sudoku/level_map/button_view.h"

#include <numbers>

namespace sudoku::level_map {

using engine::graphics::Sprite;

// Cuts the photo to a disc with a diameter of one unit. A mask would do this too, but it needs its own shaders and a
// buffer as large as the screen.
static std::shared_ptr<Sprite> CutRound(const std::shared_ptr<Sprite>& photo) {
    // Null passes through, so callers can hand over a photo that has not arrived.
    if (!photo) return nullptr;
    const std::shared_ptr<Sprite> round = photo->Copy();
    const engine::Rectangle picture = photo->OuterUv();
    engine::graphics::Mesh& disc = round->shape;
    disc.Clear();
    constexpr std::uint32_t corners = 48;
    // The corners form a fan around corner 0, which makes 46 triangles. Adding 0.5 turns a
    // position into a share of the picture: corner 12 lies at (0, 0.5) and takes its colour from
    // (0.5, 1) of the picture.
    for (std::uint32_t corner = 0; corner < corners; ++corner) {
        const float angle = 2 * std::numbers::pi_v<float> * float(corner) / corners;
        const float x = std::cos(angle) / 2, y = std::sin(angle) / 2;
        disc.positions.push_back({x, y});
        disc.uv[0].push_back({picture.x + (x + 0.5f) * picture.width, picture.y + (y + 0.5f) * picture.height});
        if (corner >= 2) disc.indices.insert(disc.indices.end(), {0, corner - 1, corner});
    }
    return round;
}

void SagaMapAvatarView::SetAvatar(AvatarSprite* sprite_property) {
    // The location passes the property again at each change of progress. Returning here saves
    // cutting the same photo anew.
    if (sprite_property && sprite_property_) return;
    sprite_property_ = sprite_property;
    photo_changes_.End();
    sprite_->sprite = sprite_property ? CutRound(sprite_property->Value()) : nullptr;
    if (!sprite_property || sprite_->sprite) return;
    // Captures the renderer rather than `this`, and tests it because it may be gone when the photo
    // comes.
    photo_changes_ = sprite_property->Changed.Subscribe([renderer = sprite_](const auto& photo) {
        if (renderer) renderer->sprite = CutRound(photo);
    });
}

void SagaMapButtonStarView::Show() {
    content_active_->SetActive(true);
    content_inactive_->SetActive(false);
}

void SagaMapButtonStarView::Hide() {
    content_active_->SetActive(false);
    content_inactive_->SetActive(true);
}

void SagaMapButtonStarsView::SetStarsCount(int stars_count) {
    // With three stars and a count of 2, places 0 and 1 are shown and place 2 is hidden. A count
    // above the number of stars shows them all.
    for (int place = 0; const auto& star : stars_) place++ < stars_count ? star->Show() : star->Hide();
}

void SagaMapButtonView::Awake() {
    HandUp(*collider_event_listener_, touches_);
    touches_ +=
        collider_event_listener_->MouseClick.Subscribe([this](engine::Vector3) { Clicked.Raise(level_index_); });
}

void SagaMapButtonView::SetLevelIndex(int level_index) {
    level_index_ = level_index;
    text_level_number_->text = std::to_string(level_index + 1);
    GetObject().name = "Level" + text_level_number_->text;
}

void SagaMapButtonView::SetActive(bool is_active) {
    content_active_->SetActive(is_active);
    content_inactive_->SetActive(!is_active);
}

// The flag is kept so that `OnEnable` can apply it again.
void SagaMapButtonView::SetAvatarActive(bool is_active) {
    is_avatar_active_ = is_active;
    avatar_view_->GetObject().SetActive(is_active);
}

} // namespace sudoku::level_map
