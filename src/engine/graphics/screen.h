// The phone's screen, shown in a window. Its lower left corner is the origin.
#pragma once

#include "engine/graphics/texture.h"

struct SDL_Window;

namespace engine::graphics {

class Painter;

class Screen {
public:
    // Without a window all of it works but drawing.
    explicit Screen(int width = 1080, int height = 1920, float density = 420);
    ~Screen();
    Screen(const Screen&) = delete;

    // Opens a window as large as the display allows, or of the given size. False, and a line in the log, when there is
    // no display or no graphics driver.
    bool OpenWindow(const std::string& title, int width = 0, int height = 0);
    SDL_Window* Window() const { return window_; }

    // In pixels that are drawn; the window may have more or fewer.
    int Width() const { return width_; }
    int Height() const { return height_; }
    float Density() const { return density_; } // dots an inch
    const Rectangle& SafeArea() const { return safe_area_; }

    // How finely the same screen is drawn.
    void SetResolution(int width, int height);
    void SetSafeArea(const Rectangle&);

    // From a place in the window, counted from its upper left corner, to a place on the screen.
    Vector2 FromWindow(Vector2) const;

    // Draws into the frame that the next Present shows. Nothing without a window.
    Painter* CurrentPainter() const { return painter_.get(); }
    void Present();
    // The frame as it is now; empty without a window.
    Image Picture() const;

private:
    Rectangle Shown() const; // the part of the window that the screen takes

    int width_, height_;
    float density_;
    Rectangle safe_area_;
    SDL_Window* window_ = nullptr;
    void* context_ = nullptr;
    std::unique_ptr<Painter> painter_;
};

} // namespace engine::graphics
