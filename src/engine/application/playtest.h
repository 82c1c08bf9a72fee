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
    // Runs one frame.
    void Step();
    void Run(float seconds);
    // Runs frames until the condition holds. False when it still does not after `longest` seconds.
    bool RunUntil(const std::function<bool()>& condition, float longest = 60);

    // --- what the player does; places are in pixels from the lower left ---
    void Tap(Vector2 place);
    // Taps the middle of an object as soon as it can be seen. Throws `KeyError` when it does not come.
    void TapOn(std::string_view path);
    void Hold(Vector2 place, float seconds);
    void Drag(Vector2 from, Vector2 to, float seconds = 0.25f);
    void TurnWheel(Vector2 place, float turns);
    void PressBack();
    void Type(std::string_view text);
    // The player puts the device aside for so long, with the program in the background.
    void LeaveFor(TimeSpan time);

    // --- what the player sees ---
    // The active object at a path that may leave out names on the way: "WinLevel/Next". The last one when there are
    // several, null when there is none.
    scene::SceneObject* Find(std::string_view path);
    bool Sees(std::string_view path) { return Find(path) != nullptr; }
    // Where the middle of the object is on the screen.
    Vector2 PlaceOf(const scene::SceneObject& object);
    // All text on the object and below it, separated by blanks. Empty when there is no such object.
    std::string TextOf(std::string_view path);
    // Draws the present frame into a PNG, or without a path just for `Screen::Picture`. Needs no display.
    bool TakePicture(const std::filesystem::path& png = {});

    // --- ending and starting again ---
    void Close();
    // Ends the program as a crash would: it is not told, and saves nothing.
    void Kill();
    void Start();

private:
    Begin begin_;
    std::filesystem::path folder_;
    DateTime now_;
    std::unique_ptr<Application> program_;
};

} // namespace engine::application
