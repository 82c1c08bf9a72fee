// The phone's screen, shown in a window: `world.Part<Screen>()`. Its lower left corner is the origin.
#pragma once

#include "engine/graphics/resources/texture.h"
#include "engine/scene/world.h"

struct SDL_Window;

namespace engine::graphics {

class Painter;

// Exists from the start. Everything but drawing works without a window.
class Screen {
public:
    explicit Screen(scene::World& world);
    ~Screen();
    Screen(const Screen&) = delete;

    // --- the window ---
    // Begins to load the graphics driver on another thread, since nothing else in a start takes as long. False, with a
    // line in the log, when there is no display.
    bool PrepareWindow();
    // True from `PrepareWindow` until the window is open. Frames may run meanwhile; whoever needs the window or the GPU
    // waits.
    bool IsWindowComing() const { return is_window_coming_; }
    // Waits for the graphics driver, but no longer than this. False when it is still not ready.
    bool WaitForDriver(std::chrono::milliseconds longest) const;
    // As large as the display allows, or of the given size. False, with a line in the log, when there is no display or
    // no graphics driver.
    bool OpenWindow(const std::string& title, int width = 0, int height = 0);
    // Null when it is not open.
    SDL_Window* Window() const { return window_; }
    // Converts a place in the window, whose origin is the upper left corner, to a place on the screen.
    Vector2 FromWindow(Vector2 place) const;

    // --- the screen ---
    // The size in pixels of the drawn frame. The window may have more or fewer.
    int Width() const { return width_; }
    int Height() const { return height_; }
    Vector2 Size() const { return {float(width_), float(height_)}; }
    float Density() const { return density_; } // dots an inch
    const Rectangle& SafeArea() const { return safe_area_; }
    // Raised when the size, the density or the safe area has changed.
    Event<> Changed;

    // Becomes the screen of another phone, whose safe area is the whole screen.
    void SetPhone(int width, int height, float density = 420);
    // Draws the same phone with more or fewer pixels.
    void SetResolution(int width, int height);
    void SetSafeArea(const Rectangle& area);

    // --- the frame ---
    // Set it to false to run frames without drawing them.
    bool is_drawn = true;
    // Null without a window.
    Painter* GetPainter() const { return painter_.get(); }
    // A copy of the last frame; empty without a window.
    Image Picture() const;
    bool SavePicture(const std::filesystem::path& png) const;

private:
    void Resize(int width, int height);
    Rectangle Shown() const; // the part of the window that the screen takes
    void Present();

    int width_ = 1080, height_ = 1920;
    float density_ = 420;
    Rectangle safe_area_{0, 0, 1080, 1920};
    bool is_window_coming_ = false;
    SDL_Window* window_ = nullptr;
    void* context_ = nullptr;
    std::unique_ptr<Painter> painter_;
    Subscription presents_;
};

} // namespace engine::graphics
