// Draws: the only part of the program that talks to the graphics driver.
#pragma once

#include "engine/graphics/joiner.h"

namespace engine::graphics {

// Something to draw into, and then a texture like any other. Can be made without a window.
class RenderTarget {
public:
    enum class Rows { LowestFirst, HighestFirst };
    RenderTarget(int width, int height, PixelFormat, Rows = Rows::LowestFirst);
    ~RenderTarget();

    int Width() const { return picture_->Width(); }
    int Height() const { return picture_->Height(); }
    const std::shared_ptr<Texture>& Picture() const { return picture_; }

private:
    friend class Painter;
    std::shared_ptr<Texture> picture_;
    Rows rows_;
    mutable driver::Thing framebuffer_, depth_;
};

class Painter {
public:
    Painter(int width, int height);
    ~Painter();

    // What the window will show. Its rows lie as windows have them, since copying them is much quicker than turning
    // them round: copy it before using it as a texture.
    const std::shared_ptr<RenderTarget>& Frame() const { return frame_; }
    void ResizeFrame(int width, int height);
    // For a short use: a target serves the next caller as soon as nobody holds it any more. Those that only keep a
    // frame for a while are quickest with its order of rows.
    std::shared_ptr<RenderTarget> TakeTarget(int width, int height, PixelFormat = PixelFormat::Color,
                                             RenderTarget::Rows = RenderTarget::Rows::LowestFirst);

    const std::shared_ptr<RenderTarget>& Target() const { return target_; }
    void SetTarget(std::shared_ptr<RenderTarget>);
    void Clear(Color);
    void ClearDepth();
    void Draw(const DrawList&, const Matrix& to_screen);
    // Resized to fit.
    void Copy(const RenderTarget& from, const RenderTarget& to);
    Image Read(const RenderTarget&);

    // Copies the frame to a part of the window. What is around it gets black.
    void Show(const Scissor& part, int window_width, int window_height);

    // Since the last Show.
    int DrawCount() const { return draw_count_; }

private:
    void Use(const Texture& texture);
    unsigned Framebuffer(const RenderTarget& target);
    void AddDepth();
    void Blit(const RenderTarget& from, unsigned framebuffer, const Scissor& to);
    bool SetUp(const graphics::Draw&, const Matrix& to_screen);

    std::shared_ptr<RenderTarget> frame_, target_;
    std::vector<std::shared_ptr<RenderTarget>> spare_targets_;
    Joiner joiner_;
    unsigned buffers_[2] = {};
    int draw_count_ = 0;
};

} // namespace engine::graphics
