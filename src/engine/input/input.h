// Fingers and keys, as they are seen in the present frame: `world.Part<Input>()`.
#pragma once

#include <span>

#include "engine/scene/world.h"

namespace engine::input {

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
    int finger;
    Vector2 position; // pixels of the screen, counted from its lower left corner
    TouchPhase phase;
};

// Keys. A key that stands for a character has that character's code.
enum class Key : int {
    Erase = 8,
    Tab = 9,
    Enter = 13,
    Back = 27,
    Space = 32,
    Delete = 127,
    Left = 0x1000,
    Right,
    Up,
    Down
};

// The input of one frame, except for touches.
struct Keys {
    std::vector<Key> down, up;
    std::string text;
    Vector2 wheel;
};

class Input {
public:
    explicit Input(scene::World& world);

    // --- this frame ---
    // The touches, in the order in which the fingers came down. Fingers slip, so a touch keeps its first position until
    // it has moved 8 dp.
    std::span<const Touch> Touches() const { return touches_; }
    bool WentDown(Key key) const { return std::ranges::count(now_.down, key) > 0; }
    bool WentUp(Key key) const { return std::ranges::count(now_.up, key) > 0; }
    const std::string& TypedText() const { return now_.text; }
    // Turns of a mouse's wheel; y is positive away from the player.
    Vector2 Wheel() const { return now_.wheel; }
    // Where the mouse is, whether or not it is pressed.
    Vector2 MousePosition() const { return mouse_position_; }

    // --- for a dialog that is not the game's, and that covers the screen ---
    // While the keys are captured, only `CapturedKeys` tells of them. Touches that are under way when that begins or
    // ends are cancelled.
    void SetCaptured(bool is_captured);
    bool IsCaptured() const { return is_captured_; }
    const Keys& CapturedKeys() const { return captured_; }

    // --- what the window tells, or a test ---
    // A touch has one phase a frame: what comes faster is seen in the frames that follow. All touches end, at the
    // latest when the player turns to something else. Finger 0 is the mouse.
    void Press(Vector2 position, int finger = 0) { Tell({finger, position, TouchPhase::Began}); }
    void Move(Vector2 position, int finger = 0) { Tell({finger, position, TouchPhase::Moved}); }
    void Release(int finger = 0) { Tell({finger, {}, TouchPhase::Ended}); }
    void Cancel(int finger = 0) { Tell({finger, {}, TouchPhase::Cancelled}); }
    void PressKey(Key key) { next_.down.push_back(key); }
    void ReleaseKey(Key key) { next_.up.push_back(key); }
    void Type(std::string_view text) { next_.text += text; }
    void TurnWheel(Vector2 turns) { next_.wheel += turns; }

private:
    void Tell(const Touch& change);
    void BeginFrame();
    bool Apply(const Touch& change);
    bool IsSlip(const Touch& touch, Vector2 position) const;
    void CancelAll();

    scene::World& world_;
    std::vector<Touch> touches_;
    std::vector<Touch> changes_; // in the order told
    std::set<int> moved_fingers_;
    Vector2 mouse_position_;
    Keys now_, next_, captured_;
    bool is_captured_ = false;
    Subscription frame_, focus_;
};

} // namespace engine::input
