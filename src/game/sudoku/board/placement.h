// Where a board lies: the player drags it within the part of the screen that header, number pad and banner leave free.
#pragma once

#include "engine/animation/tween.h"
#include "engine/graphics/camera.h"
#include "engine/waiting/task.h"

namespace sudoku::board {

using engine::Vector2;
using engine::Vector3;
using engine::scene::SceneObject;

constexpr float cell_size = 2.64f; // in units of the world

// Stands on the board's object.
class SudokuGameLevelTransformView final : public engine::scene::Component {
public:
    // The corners of the board are its top left and bottom right cell.
    void Initialize(const SceneObject& first_cell, const SceneObject& last_cell,
                    const engine::graphics::Camera& camera);
    // From the left to the right edge of what the board may use, in pixels. All of the screen until it is said.
    void SetWithScreenOffset(float left, float right) { screen_edges_ = {left, right}; }
    // In place of the usual panels and banner, as the screen has laid them out; in pixels. The board goes to the
    // middle.
    void SetRoom(const engine::Rectangle& room, float banner_height);
    // There is more room without a banner.
    void UpdateScrollRectForBanner(bool is_banner_visible);
    // Moves a board up that would reach below the free part.
    void SetStartPosition();
    // Unless all of the cell is in the free part, slides it towards the middle, as far as a finger could drag it.
    void BringIntoView(const SceneObject& cell);

    // The free part of the world.
    engine::Rectangle FreeArea() const;
    // It does not fit in there.
    bool IsDragged() const;
    const SceneObject& FirstCell() const { return *first_cell_; }
    const SceneObject& LastCell() const { return *last_cell_; }

    // --- fingers; each is known by the cell that it holds ---
    // The board follows one finger, and stands still while there are more.
    void TouchDown(const Object& cell, Vector3 place);
    void TouchMove(const Object& cell, Vector3 place);
    void TouchUp(const Object& cell);

private:
    struct Touch {
        const Object* token;
        Vector3 position, offset; // the offset leads to the board
    };
    // The part of the screen's height that a panel covers, with so many pixels beside it.
    float CoveredHeight(float panel, float pixels) const;
    // As much of the way as the board may be dragged.
    Vector2 AllowedWay(Vector2 way) const;

    engine::Ref<const SceneObject> first_cell_, last_cell_;
    engine::Ref<const engine::graphics::Camera> camera_;
    std::vector<Touch> touches_;
    engine::animation::Tween slide_;
    Vector2 screen_edges_;
    // In parts of the screen's height.
    float header_size_ = 0, bottom_size_ = 0, bottom_size_with_banner_ = 0, banner_size_ = 0;
};

// Shows a wide board from its right end to its top left corner.
class SudokuGameLevelTransformStartAnimationView final : public engine::scene::Component {
public:
    // Ends when the board lies still.
    engine::Task<> StartAnimation();

    static void Describe(auto& type) {
        type.Field("speed", &SudokuGameLevelTransformStartAnimationView::speed_);
        type.Field("easing", &SudokuGameLevelTransformStartAnimationView::easing_);
    }

private:
    float speed_ = 9.4f; // units a second
    engine::animation::Curve easing_;
};

} // namespace sudoku::board
