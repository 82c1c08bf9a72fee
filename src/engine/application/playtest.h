// Plays the program as a person does, on invented time: an hour passes in seconds, and always in the same way.
//
//     Playtest play([](Application& application) { game::Start(application); });
//     play.Tap({540, 300});
//     play.Run(2);
//     play.Kill();
//     play.Start();
#pragma once

#include "engine/application/application.h"

namespace engine::application {

// A device with an empty data folder of its own, on which the program runs. There is one at a time.
class Playtest {
public:
    using Begin = std::function<void(Application&)>;

    explicit Playtest(Begin begin);
    ~Playtest();
    Playtest(const Playtest&) = delete;

    Application& Program() { return *program_; }
    scene::World& World() { return program_->world; }
    template <class T>
    T& Get() {
        return program_->services.Get<T>();
    }

    // --- time ---
    void SetTime(DateTime now) { now_ = now; }
    // One frame.
    void Step();
    void Run(float seconds);
    // False when the condition still does not hold after so many seconds.
    bool RunUntil(const std::function<bool()>& condition, float longest = 60);

    // --- what the player does; places are in pixels from the lower left ---
    void Tap(Vector2 place);
    // In the middle of the object, as soon as it is there. Throws `KeyError` when it does not come.
    void TapOn(std::string_view path);
    void Hold(Vector2 place, float seconds);
    void Drag(Vector2 from, Vector2 to, float seconds = 0.25f);
    void PressBack();
    void Type(std::string_view text);
    // Puts the device aside with the program in the background.
    void LeaveFor(TimeSpan time);

    // --- what the player sees ---
    // An active object by some of the names on the way to it: "WinLevel/Next". Of several the last one; null for none.
    scene::SceneObject* Find(std::string_view path);
    bool Sees(std::string_view path) { return Find(path) != nullptr; }
    // Of its middle, on the screen.
    Vector2 PlaceOf(const scene::SceneObject& object);
    // All that is written on it and below it, with blanks between. Empty when it is not there.
    std::string TextOf(std::string_view path);
    // Draws the present frame into a PNG, or without a path just for `Screen::Picture`. Needs no display.
    bool TakePicture(const std::filesystem::path& png = {});

    // --- ending and starting again ---
    void Close();
    // Nobody is told.
    void Kill();
    void Start();

private:
    Begin begin_;
    std::filesystem::path folder_;
    DateTime now_;
    std::unique_ptr<Application> program_;
};

} // namespace engine::application
