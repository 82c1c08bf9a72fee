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

    // --- time ---
    void Run(float seconds);
    // False when the condition still does not hold after so many seconds.
    bool RunUntil(const std::function<bool()>& condition, float longest = 60);

    // --- what the player does; places are in pixels from the lower left ---
    void Tap(Vector2 place);
    void Hold(Vector2 place, float seconds);
    void Drag(Vector2 from, Vector2 to, float seconds = 0.25f);
    void PressBack();
    void Type(std::string_view text);
    // Puts the device aside with the program in the background.
    void LeaveFor(TimeSpan time);

    // --- what the player sees ---
    // Draws the present frame into a PNG. Needs no display.
    bool TakePicture(const std::filesystem::path& png);

    // --- ending and starting again ---
    void Close();
    // Nobody is told.
    void Kill();
    void Start();

private:
    void Step();

    Begin begin_;
    std::filesystem::path folder_;
    DateTime now_;
    std::unique_ptr<Application> program_;
};

} // namespace engine::application
