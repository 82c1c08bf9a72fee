// Draws into the frame that the window shows, or into textures.
#pragma once

#include "engine/graphics/driver/joiner.h"

namespace engine::graphics {

// A texture that can be drawn into. It can be created before there is a window.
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

// Records the draw calls of a frame and runs them when the frame is complete. A frame that equals the last one is not
// drawn again. When only some shapes differ, only their part of the screen is drawn, and nothing that an opaque
// rectangle covers there.
class Painter {
public:
    Painter(int width, int height);
    ~Painter();
    Painter(const Painter&) = delete;

    // The picture that the window will show. Its highest row comes first, as in windows, because copying rows is much
    // quicker than reversing them. So copy the frame before you use it as a texture.
    const std::shared_ptr<RenderTarget>& Frame() const { return frame_; }
    void ResizeFrame(int width, int height);
    // A target for a short use. It serves the next caller as soon as nobody holds it any more. To keep a copy of the
    // frame for a while, ask for the frame's order of rows: that is the quickest.
    std::shared_ptr<RenderTarget> TakeTarget(int width, int height, PixelFormat format = PixelFormat::Color,
                                             RenderTarget::Rows rows = RenderTarget::Rows::LowestFirst);

    const std::shared_ptr<RenderTarget>& Target() const { return target_; }
    void SetTarget(std::shared_ptr<RenderTarget> target);
    void Clear(Color color);
    void ClearDepth();
    void Draw(const DrawList& list, const Matrix& to_screen);
    // The copied picture is resized to fit.
    void Copy(const RenderTarget& from, const RenderTarget& to);
    Image Read(const RenderTarget& target);

    // Ends the frame. Whatever the draw lists point at may be destroyed from now on.
    void FinishFrame();
    // Copies the frame to a part of the window and makes the rest black. Does nothing when the window shows this frame
    // already.
    bool Show(const Scissor& part, int window_width, int window_height);
    // Call it when the window has lost its contents.
    void ShowAgain() { is_shown_ = false; }

    // The number of draw calls of the last frame that differed from the one before.
    int DrawCount() const { return draw_count_; }
    // For how many frames the picture has not changed.
    int StillFrames() const { return still_frames_; }

private:
    struct UsedTexture {
        std::int32_t texture; // its id of ours, which is never used again
        unsigned id;
        bool operator==(const UsedTexture&) const = default;
    };
    enum class Task { Draw, ClearColor, ClearDepth, ClearStencil };
    struct Step {
        Task task = Task::Draw;
        std::int32_t shader = 0;
        const Shader::Program* program = nullptr;
        size_t numbers = 0, textures = 0; // where its values begin
        unsigned source = 0, destination = 0;
        bool tests_depth = false, writes_depth = false;
        bool moves_vertices = false; // its shader may
        bool is_plain_and_opaque = false;
        Stencil stencil = Stencil::Off;
        int stencil_value = 0;
        std::optional<Scissor> clip;
        unsigned channels = 0;
        size_t vertices = 0, indices = 0, index_count = 0;
        bool operator==(const Step&) const = default;
    };
    struct Recording {
        std::vector<Step> steps;
        std::vector<float> numbers;
        std::vector<UsedTexture> textures;
        Geometry geometry;
        bool operator==(const Recording&) const = default;
        void Clear();
        // A new step, whose values begin where those of the last step end.
        Step NextStep(Task task) const {
            return {.task = task, .numbers = numbers.size(), .textures = textures.size()};
        }
        // Whether two steps draw in the same way and with the same values, whatever their triangles are.
        bool DrawsAlike(size_t step, const Recording& other, size_t other_step) const;
        // The data of the vertex that an index names, and its place on the target, which goes from -1 to 1.
        std::span<const std::uint32_t> Vertex(const Step& step, size_t index) const;
        Vector2 PlaceOf(const Step& step, size_t index) const;
        // Whether the step paints where `PlaceOf` says. A shader that moves its vertices does not.
        bool KnowsPlaces(const Step& step) const;
    };

    class Triangles;

    // A packed texture that is small enough to be unpacked again in the middle of play.
    struct Visitor {
        Ref<const Texture> texture;
        int unused_frames = 0;
    };

    // Looks up what a shader asks for.
    class Values;
    void Record(const graphics::Draw& draw, const Matrix& to_screen);
    Step DescribeStep(const graphics::Draw& draw, const Values& values, const Shader::Program& program) const;
    // In the order in which the program takes them. What is missing or of another kind is 0 or white.
    void RecordValues(const Values& values, const Shader::Program& program);
    // Where this frame differs from the last; none when that may be anywhere.
    std::optional<Scissor> ChangedPart() const;
    // Whether nothing that was painted before the step is seen in that part.
    bool Covers(const Step& step, const Recording& recording, const Scissor& part) const;
    void Run(const Recording& recording, const std::optional<Scissor>& part = {});
    void Run(const Step& step, const Recording& recording, const std::optional<Scissor>& part);
    static void SetMaskAndDepth(const Step& step);
    static void SetValues(const Step& step, const Recording& recording);
    static void SetVertices(const Step& step);
    // Draws what was recorded so far, for those who need to see it in the middle of a frame.
    void Flush();
    unsigned OnCard(const Texture& texture);
    void TakeUnusedOffCard();
    unsigned Framebuffer(const RenderTarget& target);
    void AddDepth();
    void Blit(const RenderTarget& from, unsigned framebuffer, const Scissor& to);
    void DrawFrameIntoWindow(const Scissor& part);

    std::shared_ptr<RenderTarget> frame_, target_;
    std::vector<std::shared_ptr<RenderTarget>> spare_targets_;
    std::vector<Visitor> visitors_;
    Joiner joiner_;
    Recording now_, last_;
    bool is_repeatable_ = true; // all of the frame was recorded in one go
    bool is_shown_ = false;
    std::array<int, 6> shown_at_{};
    unsigned buffers_[2] = {};
    int draw_count_ = 0, still_frames_ = 0;
};

} // namespace engine::graphics
