// Draws: the only part of the program that talks to the graphics driver.
#pragma once

#include "engine/graphics/joiner.h"

namespace engine::graphics {

// Something to draw into, and then a texture like any other.
class RenderTarget {
public:
    RenderTarget(int width, int height, PixelFormat);
    ~RenderTarget();

    int Width() const { return picture_->Width(); }
    int Height() const { return picture_->Height(); }
    const std::shared_ptr<Texture>& Picture() const { return picture_; }

private:
    friend class Painter;
    void AddDepth();

    std::shared_ptr<Texture> picture_;
    unsigned framebuffer_ = 0, depth_ = 0;
    int window_;
};

class Painter {
public:
    Painter(int width, int height);
    ~Painter();

    // The finished frame.
    const std::shared_ptr<RenderTarget>& Frame() const { return frame_; }
    void ResizeFrame(int width, int height);
    // For a short use: it serves the next caller as soon as nobody holds it any more.
    std::shared_ptr<RenderTarget> TakeTarget(int width, int height, PixelFormat = PixelFormat::Color);

    const std::shared_ptr<RenderTarget>& Target() const { return target_; }
    void SetTarget(std::shared_ptr<RenderTarget>);
    void Clear(Color);
    void ClearDepth();
    void Draw(const DrawList&, const Matrix& to_screen);
    // Resized to fit.
    void Copy(const RenderTarget& from, const RenderTarget& to);
    Image Read(const RenderTarget&);

    // Shows the frame in a part of the window, given in its pixels from the lower left corner. What is around is black.
    void Show(const Rectangle& part, int window_width, int window_height);

    // Since the last Show.
    int DrawCount() const { return draw_count_; }

private:
    void Use(const Texture&);
    void Use(const Shader::Program&, const Look&, const Matrix& to_screen);
    bool SetUp(const graphics::Draw&, const Matrix& to_screen);

    std::shared_ptr<RenderTarget> frame_, target_;
    std::vector<std::shared_ptr<RenderTarget>> spare_targets_;
    Joiner joiner_;
    unsigned buffers_[2] = {};
    int draw_count_ = 0;
};

} // namespace engine::graphics
