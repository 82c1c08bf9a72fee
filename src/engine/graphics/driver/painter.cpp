/*
 * Turns draw lists into steps for OpenGL ES, kept in a recording with flat lists of numbers,
 * textures, vertices and indices that the steps point into by offset. Drawing only records; the
 * calls that paint are made by Run, either from FinishFrame or earlier through Flush, when the
 * target changes or its pixels are copied or read. FinishFrame compares the new recording with the
 * last one, triangle by triangle, and runs it within the rectangle that changed. That works
 * because the frame's texture keeps its pixels between frames. Buffer, framebuffer and viewport
 * bindings persist between calls, so whoever changes one has to put it back.
 */
#include "engine/graphics/driver/painter.h"

#include <GLES3/gl3.h>

#include "engine/graphics/driver/program.h"

namespace engine::graphics {

namespace {

struct DriverFormat {
    // The format in which the card keeps the pixels, and the order of channels in the bytes that
    // are handed over.
    GLenum stored, given;
};
constexpr GLenum blue_first = 0x80E1; // GL_BGRA_EXT

DriverFormat FormatOf(PixelFormat format) {
    switch (format) {
        case PixelFormat::Grey:
            return {GL_R8, GL_RED};
        case PixelFormat::TwoChannels:
            return {GL_RG8, GL_RG};
        case PixelFormat::Color:
            // Leaves the switch for the return below, so that the function has a result on every
            // path.
            break;
    }
    return {GL_RGBA8, GL_RGBA};
}

// Any number but exactly 0 and 1 means one minus the source's alpha. With a source factor of 1
// this suits colors that are already multiplied by their alpha, as in Clear.
GLenum BlendFactor(float number) { return number == 0 ? GL_ZERO : number == 1 ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA; }

const Material& PictureMaterial() {
    static const Material material;
    return material;
}

// A discarded pixel does not reach the stencil, so a mask takes the shape of its picture where
// alpha is at least one half. The color that Paint returns is not seen, since Run turns color
// writes off for marks.
const Material& MaskMaterial() {
    static const Material material{std::make_shared<Shader>("Mask", R"(
_MainTex: white
--- paint
vec4 Paint() {
    if (texture(_MainTex, uv0).a < 0.5) discard;
    return color;
}
)")};
    return material;
}

// The rectangle that both share. Without the inner max, separate rectangles would give a negative
// size, which glScissor refuses: {0, 0, 10, 10} and {20, 0, 5, 5} give x = 20 and a width of 10 -
// 20, which becomes 0.
Scissor Common(const Scissor& a, const Scissor& b) {
    const int x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(0, std::min(a.x + a.width, b.x + b.width) - x),
            std::max(0, std::min(a.y + a.height, b.y + b.height) - y)};
}

// A larger texture stays on the card: unpacking it again would take more than two or three milliseconds of a frame.
constexpr int most_pixels_of_a_visitor = 750 * 750;
constexpr int most_unused_frames = 30;

// The color is one word that follows the words of channel 0 in each vertex.
constexpr int color_word = channel_words[0];

// Starts inside out, so the first place that is added sets both corners. If none is added, low
// stays above high, and ChangedPart makes an empty rectangle of it.
struct Bounds {
    Vector2 low{1e30f, 1e30f}, high = -low;
    void Add(Vector2 place) {
        low = {std::min(low.x, place.x), std::min(low.y, place.y)};
        high = {std::max(high.x, place.x), std::max(high.y, place.y)};
    }
};

// From a place on a target, which reaches from -1 to 1.
int PixelOf(float place, int size) { return int((std::clamp(place, -1.f, 1.f) + 1) / 2 * float(size)); }

void Switch(GLenum feature, bool on) { (on ? glEnable : glDisable)(feature); }

} // namespace

// Makes no call to the driver. Framebuffer and AddDepth create what is needed at the first use.
RenderTarget::RenderTarget(int width, int height, PixelFormat format, Rows rows)
    : picture_(std::make_shared<Texture>(Image{width, height, format})), rows_(rows) {}

RenderTarget::~RenderTarget() {
    if (driver::IsThere(framebuffer_)) glDeleteFramebuffers(1, &framebuffer_.id);
    if (driver::IsThere(depth_)) glDeleteRenderbuffers(1, &depth_.id);
}

// The vectors keep their memory, so recordings of similar size need no new allocations from frame
// to frame.
void Painter::Recording::Clear() {
    steps.clear();
    numbers.clear();
    textures.clear();
    geometry.vertices.clear();
    geometry.indices.clear();
}

bool Painter::Recording::DrawsAlike(size_t step, const Recording& other, size_t other_step) const {
    // Offsets depend on what was recorded earlier, so two equal steps may differ in them. They are
    // set to 0 before the comparison, and the values they point at are compared below.
    const auto without_places = [](Step copy) {
        copy.numbers = copy.textures = copy.vertices = copy.indices = copy.index_count = 0;
        return copy;
    };
    // A step's values reach to where the next step's begin, or to the end of the list. With steps
    // that begin at 0, 4 and 20, the second owns numbers 4 to 19. This needs steps and values to
    // be appended in the same order.
    const auto own = [](const Recording& recording, size_t at, const auto& all, size_t Step::* first) {
        const size_t end = at + 1 < recording.steps.size() ? recording.steps[at + 1].*first : all.size();
        return std::span(all).first(end).subspan(recording.steps[at].*first);
    };
    return without_places(steps[step]) == without_places(other.steps[other_step]) &&
           std::ranges::equal(own(*this, step, numbers, &Step::numbers),
                              own(other, other_step, other.numbers, &Step::numbers)) &&
           std::ranges::equal(own(*this, step, textures, &Step::textures),
                              own(other, other_step, other.textures, &Step::textures));
}

// The index is a position in the whole index list, but the number found there counts vertices from
// the start of the step. With step.vertices = 100, 6 words per vertex and a stored 2, the vertex
// begins at word 112.
std::span<const std::uint32_t> Painter::Recording::Vertex(const Step& step, size_t index) const {
    const auto words = size_t(WordsPerVertex(step.channels));
    return std::span(geometry.vertices).subspan(step.vertices + geometry.indices[index] * words, words);
}

// Does the vertex shader's work on the processor: the step's first 16 numbers are its matrix, and
// a vertex begins with its position as three floats. There is no division by w, so ask KnowsPlaces
// first.
Vector2 Painter::Recording::PlaceOf(const Step& step, size_t index) const {
    Matrix to_screen;
    std::copy_n(&numbers[step.numbers], to_screen.m.size(), to_screen.m.begin());
    const auto number = [vertex = Vertex(step, index)](int i) { return std::bit_cast<float>(vertex[i]); };
    return (to_screen * Vector3{number(0), number(1), number(2)}).XY();
}

bool Painter::Recording::KnowsPlaces(const Step& step) const {
    const float* const to_screen = &numbers[step.numbers];
    // The matrix is stored by columns, so these three elements make w depend on the vertex. The
    // card would then divide by a number that PlaceOf leaves out.
    const bool has_perspective = to_screen[3] != 0 || to_screen[7] != 0 || to_screen[11] != 0;
    return !step.moves_vertices && !has_perspective;
}

Painter::Painter(int width, int height) {
    glGenBuffers(2, buffers_);
    // Both buffers stay bound from here on. Run fills them and SetVertices points into them
    // without binding them again.
    glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
    // Rows lie close together here. With the default alignment of 4, a grey picture 5 pixels wide
    // would be read as if each row took 8 bytes.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    ResizeFrame(width, height);
}

Painter::~Painter() { glDeleteBuffers(2, buffers_); }

// --- targets ---

void Painter::ResizeFrame(int width, int height) {
    // Must come before SetTarget, whose Flush would otherwise run old steps; in the constructor
    // there isn't even a target to run them on. With last_ empty, ChangedPart finds nothing to
    // compare with, and the next frame is drawn whole.
    now_.Clear();
    last_.Clear();
    frame_ = std::make_shared<RenderTarget>(width, height, PixelFormat::Color, RenderTarget::Rows::HighestFirst);
    SetTarget(frame_);
}

// A count of 1 means that only this list still holds the target. A reused target keeps what its
// last user painted, so clear it if you don't paint all of it.
std::shared_ptr<RenderTarget> Painter::TakeTarget(int width, int height, PixelFormat format, RenderTarget::Rows rows) {
    for (const auto& target : spare_targets_)
        if (target.use_count() == 1 && target->Width() == width && target->Height() == height &&
            target->rows_ == rows && target->picture_->image_.format == format)
            return target;
    return spare_targets_.emplace_back(std::make_shared<RenderTarget>(width, height, format, rows));
}

void Painter::SetTarget(std::shared_ptr<RenderTarget> target) {
    if (target == target_) return;
    // Recorded steps already contain the old target's row order and height, and Run draws into
    // whatever is bound. So they have to run before the switch.
    Flush();
    target_ = std::move(target);
    glBindFramebuffer(GL_FRAMEBUFFER, Framebuffer(*target_));
    glViewport(0, 0, target_->Width(), target_->Height());
}

// A new framebuffer is left bound for reading and drawing. Callers must therefore bind what they
// need after this call, not before it.
unsigned Painter::Framebuffer(const RenderTarget& target) {
    driver::Thing& framebuffer = target.framebuffer_;
    if (driver::IsThere(framebuffer)) return framebuffer.id;
    framebuffer.window = driver::CurrentWindow();
    glGenFramebuffers(1, &framebuffer.id);
    const unsigned picture = OnCard(*target.picture_);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer.id);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture, 0);
    return framebuffer.id;
}

// Most frames have neither masks nor depth.
void Painter::AddDepth() {
    // Attaches to the framebuffer that is bound, so that has to be the one of target_. One buffer
    // serves both depth and stencil.
    driver::Thing& depth = target_->depth_;
    if (driver::IsThere(depth)) return;
    depth.window = driver::CurrentWindow();
    glGenRenderbuffers(1, &depth.id);
    glBindRenderbuffer(GL_RENDERBUFFER, depth.id);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, target_->Width(), target_->Height());
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth.id);
    glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

unsigned Painter::OnCard(const Texture& texture) {
    driver::Thing& thing = texture.on_card_;
    // This comes before the early return, so that a use of a texture that is already on the card
    // counts too. Recording calls it for each texture of a draw, even in a frame that turns out to
    // equal the last and is not run.
    for (Visitor& visitor : visitors_)
        if (visitor.texture.Get() == &texture) visitor.unused_frames = 0;
    if (driver::IsThere(thing)) return thing.id;
    thing.window = driver::CurrentWindow();
    glGenTextures(1, &thing.id);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, thing.id);
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);

    const Image& image = texture.image_;
    // A texture with neither pixels nor packed bytes is treated as a target: it gets storage and
    // no contents.
    const bool is_packed = !texture.packed_.bytes.empty(), is_target = image.pixels.empty() && !is_packed;
    // Windows keep blue first; a frame that does the same is copied to them as it is.
    const DriverFormat format = is_target && image.format == PixelFormat::Color && driver::HasBlueFirst()
                                    ? DriverFormat{blue_first, blue_first}
                                    : FormatOf(image.format);
    // For a packed texture this only reserves the storage, which the rows below then fill.
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(format.stored), image.width, image.height, 0, format.given, GL_UNSIGNED_BYTE,
                 image.pixels.empty() ? nullptr : image.pixels.data());
    if (is_packed)
        texture.packed_.Unpack([&](int first_row, std::span<const std::uint32_t> rows) {
            // Rows arrive in batches with one word per pixel, so the size gives their number: 4096
            // words at a width of 512 are 8 rows.
            glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first_row, image.width, int(rows.size()) / image.width, format.given,
                            GL_UNSIGNED_BYTE, rows.data());
        });
    // Only a packed texture can be taken off the card this way, as its packed bytes can fill it
    // again. 1024 x 512 pixels are below the limit of 562500, 1024 x 1024 are above it.
    if (is_packed && image.width * image.height <= most_pixels_of_a_visitor) visitors_.push_back({texture});
    return thing.id;
}

// Or the card would fill up with every picture that the player has ever passed.
void Painter::TakeUnusedOffCard() {
    for (Visitor& visitor : visitors_) {
        // A texture used in this frame was set to 0 by OnCard and becomes 1 here. After 30 more
        // frames without use it reaches 31 and goes. So a texture that the current frame uses is
        // not deleted.
        if (!visitor.texture || ++visitor.unused_frames <= most_unused_frames) continue;
        driver::DeleteTexture(visitor.texture->on_card_);
        visitor.texture = nullptr;
    }
    std::erase_if(visitors_, [](const Visitor& visitor) { return !visitor.texture; });
}

// --- recording ---

void Painter::Clear(Color color) {
    // The step is pushed before its numbers, because NextStep takes the present end of the list as
    // their beginning. The color is multiplied by its alpha: red at half alpha is stored as 0.5,
    // 0, 0, 0.5.
    now_.steps.push_back(now_.NextStep(Task::ClearColor));
    now_.numbers.insert(now_.numbers.end(), {color.r * color.a, color.g * color.a, color.b * color.a, color.a});
}

void Painter::ClearDepth() { now_.steps.push_back(now_.NextStep(Task::ClearDepth)); }

void Painter::Draw(const DrawList& list, const Matrix& world_to_screen) {
    if (list.IsEmpty()) return;
    Matrix to_screen = world_to_screen;
    // Elements 1, 5, 9 and 13 are the matrix's row for y. Negating them sends the top, y = 1, to
    // -1, which is row 0 of the target. The joiner still gets the matrix that is not turned.
    if (target_->rows_ == RenderTarget::Rows::HighestFirst)
        for (size_t i = 1; i < to_screen.m.size(); i += 4) to_screen.m[i] *= -1;
    for (const graphics::Draw& draw :
         joiner_.Join(list, world_to_screen, target_->Width(), target_->Height(), now_.geometry))
        Record(draw, to_screen);
}

class Painter::Values {
public:
    // Keeps references only, so the look and the material must outlive it.
    Values(const Look& look, const Material& material) : look_(look), material_(material) {}

    Shader& UsedShader() const { return *material_.shader; }
    // Null when the shader can't be compiled.
    const Shader::Program* Prepare() const { return UsedShader().Prepare(material_.keywords); }
    // Null when nobody has set it.
    const ShaderValue* Find(ValueName name) const {
        // The nearest setting wins: the look, then the material, then the shader's default, then
        // the global value. So a global value is reached only if the shader has no default of that
        // name.
        const ShaderValue* value = look_.values ? look_.values->Find(name) : nullptr;
        if (!value) value = material_.values.Find(name);
        if (!value) value = UsedShader().defaults_.Find(name);
        return value ? value : GlobalValues().Find(name);
    }
    template <class T>
    T Get(ValueName name, T missing) const {
        const ShaderValue* value = Find(name);
        const T* found = value ? std::get_if<T>(value) : nullptr;
        return found ? *found : missing;
    }
    // The look's own texture replaces the main texture only. Its offset and scale still come from
    // the placed value, as RecordValues stores them apart. A texture that is gone is drawn as
    // white.
    const Texture& TextureOf(ValueName name, const PlacedTexture& placed) const {
        static const ValueName main_texture("_MainTex");
        if (name == main_texture && look_.texture) return *look_.texture;
        return placed.texture && !placed.texture->IsDead() ? *placed.texture : *Texture::White();
    }

private:
    const Look& look_;
    const Material& material_;
};

void Painter::Record(const graphics::Draw& draw, const Matrix& to_screen) {
    if (draw.stencil == Stencil::Clear) {
        now_.steps.push_back(now_.NextStep(Task::ClearStencil));
        return;
    }
    // A mark gives up its own material for the mask's, but keeps its look, whose texture supplies
    // the alpha that cuts the shape.
    const bool marks = draw.stencil == Stencil::Mark || draw.stencil == Stencil::MarkWithin;
    const Values values(draw.look, marks                ? MaskMaterial()
                                   : draw.look.material ? *draw.look.material
                                                        : PictureMaterial());
    const Shader::Program* program = values.Prepare();
    // Without a program the draw is left out. Its vertices stay in the geometry, where no step
    // points at them.
    if (!program) return;
    // The order is fixed: DescribeStep notes where the lists end now, then the matrix takes the
    // first 16 numbers, then the values follow. PlaceOf, KnowsPlaces and SetValues count on it.
    now_.steps.push_back(DescribeStep(draw, values, *program));
    now_.numbers.insert(now_.numbers.end(), to_screen.m.begin(), to_screen.m.end());
    RecordValues(values, *program);
}

Painter::Step Painter::DescribeStep(const graphics::Draw& draw, const Values& values,
                                    const Shader::Program& program) const {
    const Shader& shader = values.UsedShader();
    // A factor may be tied to a named value, so that a material can choose it; the shader's own
    // number serves if none is set.
    const auto factor = [&](const Shader::Blend& blend) {
        return BlendFactor(blend.value ? values.Get(*blend.value, blend.factor) : blend.factor);
    };
    // A shader counts as moving its vertices as soon as its text for the place mentions position,
    // even if it only reads it. The price of a wrong yes is that a change redraws the whole frame.
    Step step{.shader = shader.InstanceId(),
              .program = &program,
              .numbers = now_.numbers.size(),
              .textures = now_.textures.size(),
              .source = factor(shader.source_),
              .destination = factor(shader.destination_),
              .tests_depth = shader.tests_depth_,
              .writes_depth = shader.writes_depth_,
              .moves_vertices = shader.place_.find("position") != std::string::npos,
              .stencil = draw.stencil,
              .stencil_value = draw.stencil_value,
              .clip = draw.look.clip,
              .channels = draw.look.channels,
              .vertices = draw.vertices,
              .indices = draw.indices,
              .index_count = draw.index_count};
    // The loop stops at the first vertex whose alpha, the highest byte of the color word, is below
    // 255: 0xFF2040AA passes, 0x802040AA does not.
    step.is_plain_and_opaque = &shader == Shader::Solid().get();
    for (size_t index = step.indices; step.is_plain_and_opaque && index < step.indices + step.index_count; ++index)
        step.is_plain_and_opaque = now_.Vertex(step, index)[color_word] >> 24 == 255;
    // Nothing below an opaque shape shows through. With a source factor of 1, this lets Run switch
    // blending off.
    if (step.is_plain_and_opaque) step.destination = GL_ZERO;
    // Scissors count pixel rows from row 0, which is the highest row here. On a height of 600, a
    // clip at y = 100 that is 50 high moves to 600 - 100 - 50 = 450.
    if (step.clip && target_->rows_ == RenderTarget::Rows::HighestFirst)
        step.clip->y = target_->Height() - step.clip->y - step.clip->height;
    return step;
}

void Painter::RecordValues(const Values& values, const Shader::Program& program) {
    const auto put = [&](const auto& numbers) {
        now_.numbers.insert(now_.numbers.end(), std::begin(numbers), std::end(numbers));
    };
    // SetValues walks the same list and takes the same count for each kind: 1, 4, 16, and 4 for a
    // texture's offset and scale. Change both together.
    for (const Shader::Program::Value& wanted : program.values) {
        switch (wanted.kind) {
            case Shader::Kind::Number:
                put(std::array{values.Get(wanted.name, 0.f)});
                break;
            case Shader::Kind::Vector: {
                const Vector4 v = values.Get(wanted.name, Vector4{});
                put(std::array{v.x, v.y, v.z, v.w});
                break;
            }
            case Shader::Kind::Matrix:
                put(values.Get(wanted.name, Matrix{}).m);
                break;
            case Shader::Kind::Texture: {
                const PlacedTexture placed = values.Get(wanted.name, PlacedTexture{});
                const Texture& texture = values.TextureOf(wanted.name, placed);
                put(std::array{placed.offset.x, placed.offset.y, placed.scale.x, placed.scale.y});
                // The texture goes to the card now, so that Run needs only its id. Our own id is
                // stored too, because the driver may give the id of a deleted texture to a new
                // one.
                now_.textures.push_back({texture.InstanceId(), OnCard(texture)});
                break;
            }
        }
    }
}

// --- drawing ---

void Painter::Flush() {
    if (now_.steps.empty()) return;
    Run(now_);
    now_.Clear();
    // What is recorded from now on is only the rest of the frame, so FinishFrame must neither
    // compare it with the last frame nor limit it to a part.
    is_repeatable_ = false;
}

void Painter::FinishFrame() {
    ++still_frames_;
    if (!is_repeatable_ || now_ != last_) {
        Run(now_, is_repeatable_ ? ChangedPart() : std::nullopt);
        still_frames_ = 0;
        draw_count_ = int(std::ranges::count(now_.steps, Task::Draw, &Step::task));
        std::swap(now_, last_);
        // A recording of only the rest of a frame is no use for comparison, so it is dropped and
        // the next frame is drawn whole. The exchange also makes that next frame repeatable again.
        if (!std::exchange(is_repeatable_, true)) last_.Clear();
        is_shown_ = false;
    }
    now_.Clear();
    TakeUnusedOffCard();
}

// All that a recording draws, in its order, however it is joined into draws. A step that clears counts as one triangle.
class Painter::Triangles {
public:
    explicit Triangles(const Recording& recording) : recording_(recording) {
        all_.reserve(recording.geometry.indices.size() / 3 + recording.steps.size());
        for (size_t at = 0; at < recording.steps.size(); ++at) {
            const Step& step = recording.steps[at];
            if (step.task != Task::Draw) all_.push_back({at, 0});
            // A clearing step has no indices and gets only its entry from the line above. One or
            // two indices left over at the end make no triangle.
            for (size_t first = 0; first + 3 <= step.index_count; first += 3)
                all_.push_back({at, step.indices + first});
        }
    }

    size_t Count() const { return all_.size(); }

    bool IsSame(size_t place, const Triangles& others, size_t other_place) {
        const Triangle &own = all_[place], &other = others.all_[other_place];
        // The stored answer is known by the two steps alone, not by the other recording. So one
        // object must be compared with the same other object throughout.
        if (compared_ != std::pair(own.step, other.step)) {
            compared_ = std::pair(own.step, other.step);
            are_drawn_alike_ = recording_.DrawsAlike(own.step, others.recording_, other.step);
        }
        // Two clears have no corners to compare, so their kind and numbers decide. For draws,
        // alike steps have the same channels, which makes their vertices equally long.
        if (!are_drawn_alike_ || recording_.steps[own.step].task != Task::Draw) return are_drawn_alike_;
        for (size_t corner = 0; corner < 3; ++corner)
            if (!std::ranges::equal(Vertex(own, corner), others.Vertex(other, corner))) return false;
        return true;
    }

    // False when it may paint anywhere.
    bool AddTo(Bounds& bounds, size_t place) const {
        const Triangle& triangle = all_[place];
        const Step& step = recording_.steps[triangle.step];
        // Clearing color or depth reaches over the whole target, so a change there gives false.
        if (step.task != Task::Draw) return step.task == Task::ClearStencil; // it comes and goes with its masks
        if (!recording_.KnowsPlaces(step)) return false;
        for (size_t corner = 0; corner < 3; ++corner)
            bounds.Add(recording_.PlaceOf(step, triangle.first_index + corner));
        return true;
    }

private:
    struct Triangle {
        size_t step, first_index;
    };
    std::span<const std::uint32_t> Vertex(const Triangle& triangle, size_t corner) const {
        return recording_.Vertex(recording_.steps[triangle.step], triangle.first_index + corner);
    }

    const Recording& recording_;
    std::vector<Triangle> all_;
    // The answer for the last two steps, which most triangles ask for again.
    std::optional<std::pair<size_t, size_t>> compared_;
    bool are_drawn_alike_ = false;
};

// A pixel stays as it is when both frames draw the same triangles over it, in the same order.
std::optional<Scissor> Painter::ChangedPart() const {
    if (last_.steps.empty()) return {};
    Triangles now(now_), last(last_);
    // Equal triangles are dropped from both ends first. For A B C D against A X C D, first becomes
    // 1 and both ends become 2, which leaves B and X. The tail stops at first, so that no triangle
    // is counted twice.
    size_t first = 0, now_end = now.Count(), last_end = last.Count();
    while (first < std::min(now_end, last_end) && now.IsSame(first, last, first)) ++first;
    while (first < std::min(now_end, last_end) && now.IsSame(now_end - 1, last, last_end - 1)) --now_end, --last_end;

    size_t in_now = first, in_last = first;
    const auto agree_after = [&](size_t of_now, size_t of_last) {
        return in_now + of_now < now_end && in_last + of_last < last_end &&
               now.IsSame(in_now + of_now, last, in_last + of_last);
    };
    // How many triangles of each frame to pass until they agree again. A small shape that moves often changes its place
    // in the order, as it joins another draw.
    const auto find_gap = [&]() -> std::pair<size_t, size_t> {
        constexpr size_t longest_search = 64;
        // The shortest gap is tried first. If a quad was added in front of otherwise equal
        // triangles, a count of 1 fails and {2, 0} fits: two triangles of this frame are passed
        // and none of the last.
        for (size_t count = 1; count <= longest_search; ++count)
            for (const auto gap : {std::pair(count, count), {count, 0}, {0, count}})
                if (agree_after(gap.first, gap.second)) return gap;
        // Further ahead only equal gaps are tried, to keep the search short. The count may run
        // past the end of either frame; the loops below stop there.
        size_t count = longest_search;
        while (in_now + count < now_end && !agree_after(count, count)) ++count;
        return {count, count};
    };

    Bounds changed;
    while (in_now < now_end || in_last < last_end) {
        if (agree_after(0, 0)) {
            ++in_now, ++in_last;
            continue;
        }
        auto [of_now, of_last] = find_gap();
        // Passed triangles of both frames are added, since a shape that moved changes the pixels
        // it left as well as those it now covers.
        for (; of_now > 0 && in_now < now_end; --of_now)
            if (!now.AddTo(changed, in_now++)) return {};
        for (; of_last > 0 && in_last < last_end; --of_last)
            if (!last.AddTo(changed, in_last++)) return {};
    }

    const int width = target_->Width(), height = target_->Height();
    // One pixel is added on each side, and PixelOf rounds down. On a width of 200, places from
    // -0.5 to 0.5 are pixels 50 to 150, so x = 49 and the width is 152 - 49 = 103. At the target's
    // edge, x becomes -1.
    const int x = PixelOf(changed.low.x, width) - 1, y = PixelOf(changed.low.y, height) - 1;
    return Scissor{x, y, std::max(0, PixelOf(changed.high.x, width) + 2 - x),
                   std::max(0, PixelOf(changed.high.y, height) + 2 - y)};
}

bool Painter::Covers(const Step& step, const Recording& recording, const Scissor& part) const {
    constexpr size_t one_quad = 6;
    if (!step.is_plain_and_opaque || step.index_count != one_quad || step.clip || step.stencil != Stencil::Off ||
        !recording.KnowsPlaces(step))
        return false;
    std::array<Vector2, one_quad> corners;
    Bounds quad;
    for (size_t i = 0; i < one_quad; ++i) quad.Add(corners[i] = recording.PlaceOf(step, step.indices + i));
    // Each corner must lie on a corner of the quad's bounds, which rules out a turned rectangle,
    // whose bounds are larger than what it paints.
    const bool is_upright = std::ranges::all_of(corners, [&](Vector2 corner) {
        return (corner.x == quad.low.x || corner.x == quad.high.x) &&
               (corner.y == quad.low.y || corner.y == quad.high.y);
    });
    // The part may reach beyond the target.
    const auto spans = [](float low, float high, int first, int count, int size) {
        // The pixel in which the low edge falls may be only partly covered, so it must lie before
        // the part. For a part from 49 up to 152, an edge at 48.7 will do and one at 49.7 will
        // not. At the target's own edge no pixel lies before, hence the test for -1.
        return (low <= -1 || PixelOf(low, size) < first) && PixelOf(high, size) >= std::min(first + count, size);
    };
    return is_upright && spans(quad.low.x, quad.high.x, part.x, part.width, target_->Width()) &&
           spans(quad.low.y, quad.high.y, part.y, part.height, target_->Height());
}

void Painter::Run(const Recording& recording, const std::optional<Scissor>& part) {
    const auto& [vertices, indices] = recording.geometry;
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * 4), vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 4), indices.data(), GL_STREAM_DRAW);
    // The last step that covers the part wins, as it hides the most.
    const Step* cover = nullptr;
    for (const Step& step : recording.steps)
        if (part && Covers(step, recording, *part)) cover = &step;
    for (const Step& step : recording.steps) {
        // Masks and depth count for later steps too.
        const bool only_paints = step.task == Task::ClearColor ||
                                 (step.task == Task::Draw && step.stencil == Stencil::Off && !step.writes_depth);
        // Both addresses lie in the same vector, so comparing them compares the order of the
        // steps.
        if (!cover || &step >= cover || !only_paints) Run(step, recording, part);
    }
    // Clears and blits obey the scissor too. Left on, it would cut what Show puts into the window.
    Switch(GL_SCISSOR_TEST, false);
}

void Painter::Run(const Step& step, const Recording& recording, const std::optional<Scissor>& part) {
    const std::optional<Scissor> clip = step.clip && part ? Common(*step.clip, *part) : step.clip ? step.clip : part;
    Switch(GL_SCISSOR_TEST, clip.has_value());
    if (clip) glScissor(clip->x, clip->y, clip->width, clip->height);
    const float* numbers = recording.numbers.data() + step.numbers;
    const bool marks = step.stencil == Stencil::Mark || step.stencil == Stencil::MarkWithin;
    const GLboolean colors = marks ? GL_FALSE : GL_TRUE;
    // Set before the switch because glClear obeys the color mask, and an earlier mark may have
    // turned it off.
    glColorMask(colors, colors, colors, colors);
    switch (step.task) {
        case Task::ClearColor:
            glClearColor(numbers[0], numbers[1], numbers[2], numbers[3]);
            return glClear(GL_COLOR_BUFFER_BIT);
        case Task::ClearDepth:
            // Without a depth buffer there is nothing to clear, and none is made just for that.
            if (!driver::IsThere(target_->depth_)) return;
            // glClear leaves depth alone while the depth mask is off, as an earlier step may have
            // left it.
            glDepthMask(GL_TRUE);
            return glClear(GL_DEPTH_BUFFER_BIT);
        case Task::ClearStencil:
            AddDepth();
            return glClear(GL_STENCIL_BUFFER_BIT);
        case Task::Draw:
            break;
    }

    // Without an attached buffer, stencil and depth tests would pass everywhere.
    if (step.stencil != Stencil::Off || step.tests_depth || step.writes_depth) AddDepth();
    SetMaskAndDepth(step);
    Switch(GL_BLEND, step.source != GL_ONE || step.destination != GL_ZERO);
    glBlendFunc(step.source, step.destination);
    SetValues(step, recording);
    SetVertices(step);
    // With a bound index buffer the last argument is an offset in bytes, at 4 bytes per index.
    glDrawElements(GL_TRIANGLES, GLsizei(step.index_count), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(step.indices * 4));
}

void Painter::SetMaskAndDepth(const Step& step) {
    const bool uses_stencil = step.stencil != Stencil::Off, uses_depth = step.tests_depth || step.writes_depth;
    Switch(GL_STENCIL_TEST, uses_stencil);
    if (uses_stencil) {
        // Mark writes its value wherever it is drawn. MarkWithin raises the value by one where it
        // equals stencil_value, so a mask inside a mask of value 1 leaves 2 where both overlap.
        glStencilFunc(step.stencil == Stencil::Mark          ? GL_ALWAYS
                      : step.stencil == Stencil::ShowOutside ? GL_NOTEQUAL
                                                             : GL_EQUAL,
                      step.stencil_value, 0xff);
        glStencilOp(GL_KEEP, GL_KEEP,
                    step.stencil == Stencil::Mark         ? GL_REPLACE
                    : step.stencil == Stencil::MarkWithin ? GL_INCR
                                                          : GL_KEEP);
    }
    Switch(GL_DEPTH_TEST, uses_depth);
    if (uses_depth) {
        // OpenGL writes no depth while the test is off. A step that only writes therefore turns
        // the test on and lets everything pass.
        glDepthFunc(step.tests_depth ? GL_LEQUAL : GL_ALWAYS);
        glDepthMask(step.writes_depth ? GL_TRUE : GL_FALSE);
    }
}

void Painter::SetValues(const Step& step, const Recording& recording) {
    const float* numbers = recording.numbers.data() + step.numbers;
    glUseProgram(step.program->program.id);
    glUniformMatrix4fv(step.program->to_screen, 1, GL_FALSE, std::exchange(numbers, numbers + 16));
    // Textures take units 0, 1, 2 in the order of the program's values. No sampler is set here, so
    // the program's samplers must already point at these units.
    const UsedTexture *const first_texture = recording.textures.data() + step.textures, *texture = first_texture;
    for (const Shader::Program::Value& value : step.program->values) {
        switch (value.kind) {
            case Shader::Kind::Number:
                glUniform1fv(value.location, 1, std::exchange(numbers, numbers + 1));
                break;
            case Shader::Kind::Vector:
                glUniform4fv(value.location, 1, std::exchange(numbers, numbers + 4));
                break;
            case Shader::Kind::Matrix:
                glUniformMatrix4fv(value.location, 1, GL_FALSE, std::exchange(numbers, numbers + 16));
                break;
            case Shader::Kind::Texture:
                glActiveTexture(GLenum(GL_TEXTURE0 + (texture - first_texture)));
                glBindTexture(GL_TEXTURE_2D, (texture++)->id);
                glUniform4fv(value.placement, 1, std::exchange(numbers, numbers + 4));
                break;
        }
    }
}

void Painter::SetVertices(const Step& step) {
    const GLsizei stride = WordsPerVertex(step.channels) * 4;
    size_t offset = step.vertices * 4;
    for (GLuint channel = 0; channel < channel_words.size(); ++channel) {
        // Channels before the first extra one are in each vertex; the others only if their bit is
        // set. A missing one is switched off, as an earlier step may have left it on, and takes no
        // room in the offset.
        if (channel >= first_extra_channel && !(step.channels >> channel & 1)) {
            glDisableVertexAttribArray(channel);
            continue;
        }
        // The color is a single word, read as four bytes that are scaled to the range from 0 to 1.
        const bool is_color = channel == 1;
        glEnableVertexAttribArray(channel);
        glVertexAttribPointer(channel, is_color ? 4 : channel_words[channel], is_color ? GL_UNSIGNED_BYTE : GL_FLOAT,
                              is_color, stride, reinterpret_cast<const void*>(offset));
        offset += size_t(channel_words[channel]) * 4;
    }
}

// --- copying ---

void Painter::Copy(const RenderTarget& from, const RenderTarget& to) {
    Flush();
    // A negative height makes the blit reverse the rows: with 100 rows it fills from 100 down to
    // 0, so row 0 lands in row 99.
    const bool turn = from.rows_ != to.rows_;
    Blit(from, Framebuffer(to), {0, turn ? to.Height() : 0, to.Width(), turn ? -to.Height() : to.Height()});
    // The frame now holds pixels that no recording describes, so the next comparison must not rely
    // on them, and the window needs the new picture.
    if (&to == frame_.get()) is_repeatable_ = is_shown_ = false;
}

void Painter::Blit(const RenderTarget& from, unsigned framebuffer, const Scissor& to) {
    // Reading is bound before drawing, because Framebuffer may bind a new one for both.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, Framebuffer(from));
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer);
    const bool same_size = from.Width() == to.width && from.Height() == std::abs(to.height);
    glBlitFramebuffer(0, 0, from.Width(), from.Height(), to.x, to.y, to.x + to.width, to.y + to.height,
                      GL_COLOR_BUFFER_BIT, same_size ? GL_NEAREST : GL_LINEAR);
    glBindFramebuffer(GL_FRAMEBUFFER, Framebuffer(*target_));
}

Image Painter::Read(const RenderTarget& target) {
    Flush();
    Image image{target.Width(), target.Height()};
    const auto row = std::ptrdiff_t(image.width) * 4;
    image.pixels.resize(size_t(row * image.height));
    glBindFramebuffer(GL_READ_FRAMEBUFFER, Framebuffer(target));
    glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    glBindFramebuffer(GL_FRAMEBUFFER, Framebuffer(*target_));
    // Rows are swapped from both ends until they meet, so that the result begins with the lowest
    // row. Of three rows, the middle one stays.
    if (target.rows_ == RenderTarget::Rows::HighestFirst)
        for (auto low = image.pixels.begin(), high = image.pixels.end() - row; low < high; low += row, high -= row)
            std::swap_ranges(low, low + row, high);
    return image;
}

bool Painter::Show(const Scissor& part, int window_width, int window_height) {
    // Targets for short use live on between two calls of this, and are freed here if nobody holds
    // them.
    std::erase_if(spare_targets_, [](const auto& target) { return target.use_count() == 1; });
    const std::array place{part.x, part.y, part.width, part.height, window_width, window_height};
    if (std::exchange(is_shown_, true) && place == shown_at_) return false;
    shown_at_ = place;
    const bool is_resized = part.width != frame_->Width() || part.height != frame_->Height();
    if (is_resized || part.width < window_width || part.height < window_height) {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    // The frame's row 0 is its highest, while OpenGL counts the window's rows from the lowest. So
    // the copy runs from the part's upper edge downwards.
    if (is_resized)
        DrawFrameIntoWindow(part);
    else
        Blit(*frame_, 0, {part.x, part.y + part.height, part.width, -part.height});
    return true;
}

// The software driver would draw a copy of another size too, but with a shader that it compiles anew at every start.
void Painter::DrawFrameIntoWindow(const Scissor& part) {
    Mesh whole;
    // The quad fills the whole viewport. Its second texture coordinate runs from 1 down to 0,
    // because the frame's highest row comes first.
    whole.AddQuad({-1, -1, 2, 2}, {0, 1, 1, -1});
    DrawList list;
    list.Add({.mesh = &whole, .texture = frame_->picture_.get()});
    // Calls Record directly, since Draw would turn the picture to suit target_, not the window.
    // now_ serves as scratch space and must be empty, or older steps would be drawn into the
    // window as well.
    for (const graphics::Draw& draw : joiner_.Join(list, {}, part.width, part.height, now_.geometry)) Record(draw, {});
    glViewport(part.x, part.y, part.width, part.height);
    // Not Flush, which would mark the coming frame as not repeatable.
    Run(now_);
    now_.Clear();
    // SetTarget returns early for the target that is already set, so framebuffer and viewport have
    // to be put back here.
    glBindFramebuffer(GL_FRAMEBUFFER, Framebuffer(*target_));
    glViewport(0, 0, target_->Width(), target_->Height());
}

} // namespace engine::graphics
