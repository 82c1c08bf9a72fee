/*
 * Draws lists of triangles into render targets and copies the finished frame to the window. Draw
 * lets the joiner merge a list, uploads the result once, and has SetUp put GL into the right state
 * before each draw. Textures, framebuffers and depth buffers are made when first needed in the
 * current window. Much rests on GL's own state: the buffers bound by the constructor stay bound,
 * and the framebuffer of target_ is bound again after each copy or read.
 */
#include "engine/graphics/painter.h"

#include <GLES3/gl3.h>

#include "engine/graphics/program.h"

namespace engine::graphics {

namespace {

struct DriverFormat {
    GLenum stored, given;
};
constexpr GLenum BlueFirst = 0x80E1; // GL_BGRA_EXT

DriverFormat FormatOf(PixelFormat format) {
    switch (format) {
        case PixelFormat::Grey:
            return {GL_R8, GL_RED};
        case PixelFormat::TwoChannels:
            return {GL_RG8, GL_RG};
        case PixelFormat::Color:
            break;
    }
    return {GL_RGBA8, GL_RGBA};
}

// Any number but 0 and 1 means one minus alpha, including the 10 that the shader's settings use.
GLenum BlendFactor(float number) { return number == 0 ? GL_ZERO : number == 1 ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA; }

const Material& PictureMaterial() {
    static const Material material;
    return material;
}

// Discarded pixels leave the stencil as it was, so only texels with an alpha of at least 0.5 mark
// it. The colour returned is not seen, as SetUp turns off colour writes for masks.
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

// The nearest one wins: the look, then the material, the shader's defaults, and last the global
// values. The result may be null or of another kind than the caller wants.
const ShaderValue* Find(const Look& look, const Material& material, const Values& defaults, ValueName name) {
    const ShaderValue* value = look.values ? look.values->Find(name) : nullptr;
    if (!value) value = material.values.Find(name);
    if (!value) value = defaults.Find(name);
    return value ? value : GlobalValues().Find(name);
}

} // namespace

RenderTarget::RenderTarget(int width, int height, PixelFormat format, Rows rows)
    : picture_(std::make_shared<Texture>(Image{width, height, format})), rows_(rows) {}

RenderTarget::~RenderTarget() {
    // The texture is not deleted here, since picture_ is shared and others may still hold it.
    if (driver::IsThere(framebuffer_)) glDeleteFramebuffers(1, &framebuffer_.id);
    if (driver::IsThere(depth_)) glDeleteRenderbuffers(1, &depth_.id);
}

Painter::Painter(int width, int height) {
    glGenBuffers(2, buffers_);
    // Draw uploads to these two and draws from them without binding them again.
    glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
    // Rows are packed without gaps, while GL expects multiples of 4 bytes unless told otherwise: a
    // grey row of 5 pixels has 5 bytes, not 8.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    ResizeFrame(width, height);
}

Painter::~Painter() { glDeleteBuffers(2, buffers_); }

// The new frame starts without the old picture and becomes the target at once.
void Painter::ResizeFrame(int width, int height) {
    frame_ = std::make_shared<RenderTarget>(width, height, PixelFormat::Color, RenderTarget::Rows::HighestFirst);
    SetTarget(frame_);
}

// A use count of 1 means that only the list holds the target, so a caller gives one back by
// letting go of its pointer. A reused target still shows what was drawn on it before.
std::shared_ptr<RenderTarget> Painter::TakeTarget(int width, int height, PixelFormat format, RenderTarget::Rows rows) {
    for (const auto& target : spare_targets_)
        if (target.use_count() == 1 && target->Width() == width && target->Height() == height &&
            target->rows_ == rows && target->picture_->image_.format == format)
            return target;
    return spare_targets_.emplace_back(std::make_shared<RenderTarget>(width, height, format, rows));
}

void Painter::SetTarget(std::shared_ptr<RenderTarget> target) {
    target_ = std::move(target);
    glBindFramebuffer(GL_FRAMEBUFFER, Framebuffer(*target_));
    // The viewport is not part of a framebuffer and has to follow the target's size.
    glViewport(0, 0, target_->Width(), target_->Height());
}

// Making a framebuffer leaves it bound, so callers bind the one they want after this returns.
unsigned Painter::Framebuffer(const RenderTarget& target) {
    driver::Thing& framebuffer = target.framebuffer_;
    if (driver::IsThere(framebuffer)) return framebuffer.id;
    framebuffer.window = driver::CurrentWindow();
    glGenFramebuffers(1, &framebuffer.id);
    glActiveTexture(GL_TEXTURE0);
    // Use creates the texture's id, which the attachment below needs.
    Use(*target.picture_);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer.id);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target.picture_->on_card_.id, 0);
    return framebuffer.id;
}

// Most frames have neither masks nor depth.
void Painter::AddDepth() {
    // The buffer is attached to whichever framebuffer is bound, which has to be that of target_.
    // Depth and stencil share it.
    driver::Thing& depth = target_->depth_;
    if (driver::IsThere(depth)) return;
    depth.window = driver::CurrentWindow();
    glGenRenderbuffers(1, &depth.id);
    glBindRenderbuffer(GL_RENDERBUFFER, depth.id);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, target_->Width(), target_->Height());
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth.id);
    glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void Painter::Clear(Color color) {
    // Colours in a target are multiplied by their alpha: half transparent red, (1, 0, 0, 0.5), is
    // stored as (0.5, 0, 0, 0.5).
    glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Painter::ClearDepth() {
    if (!driver::IsThere(target_->depth_)) return;
    // glClear obeys the depth mask, which an earlier draw may have turned off.
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
}

void Painter::Draw(const DrawList& list, const Matrix& world_to_screen) {
    if (list.IsEmpty()) return;
    joiner_.Join(list, world_to_screen, target_->Width(), target_->Height());
    // GL puts the lowest y into row 0. Where the highest row comes first, the elements 1, 5, 9 and
    // 13, which make up y, change sign, so a point at 0.5 lands at -0.5.
    Matrix to_screen = world_to_screen;
    if (target_->rows_ == RenderTarget::Rows::HighestFirst)
        for (size_t i = 1; i < to_screen.m.size(); i += 4) to_screen.m[i] *= -1;
    const auto& vertices = joiner_.Vertices();
    const auto& indices = joiner_.Indices();
    // Each call replaces the contents of both buffers, so offsets count from the start of this
    // list. They are in words of 4 bytes: index 6 begins at byte 24.
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * 4), vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 4), indices.data(), GL_STREAM_DRAW);
    for (const graphics::Draw& draw : joiner_.Draws()) {
        if (!SetUp(draw, to_screen)) continue;
        glDrawElements(GL_TRIANGLES, GLsizei(draw.index_count), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(draw.indices * 4));
        ++draw_count_;
    }
    // A scissor left on would also cut off later clears and copies to other targets.
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_STENCIL_TEST);
    glDisable(GL_DEPTH_TEST);
}

// False when there is nothing to draw.
bool Painter::SetUp(const graphics::Draw& draw, const Matrix& to_screen) {
    // GL keeps what the previous draw set, so each state is set either way, on or off.
    const Look& look = draw.look;
    const bool marks = draw.stencil == Stencil::Mark || draw.stencil == Stencil::MarkWithin;
    if (draw.stencil == Stencil::Off) {
        glDisable(GL_STENCIL_TEST);
    } else {
        AddDepth();
        glEnable(GL_STENCIL_TEST);
        // Mark writes its value everywhere it draws. MarkWithin adds one where the stencil equals
        // its value, so a mask inside mask 1 leaves 2 where both overlap. The others only compare:
        // ShowOutside draws where the value differs, the rest where it is equal.
        const GLenum test = draw.stencil == Stencil::Mark          ? GL_ALWAYS
                            : draw.stencil == Stencil::ShowOutside ? GL_NOTEQUAL
                                                                   : GL_EQUAL;
        glStencilFunc(test, draw.stencil_value, 0xff);
        glStencilOp(GL_KEEP, GL_KEEP,
                    draw.stencil == Stencil::Mark         ? GL_REPLACE
                    : draw.stencil == Stencil::MarkWithin ? GL_INCR
                                                          : GL_KEEP);
    }
    if (look.clip) {
        glEnable(GL_SCISSOR_TEST);
        const bool from_top = target_->rows_ == RenderTarget::Rows::HighestFirst;
        // The clip counts y from the lowest row. In a target of height 100 with the highest row
        // first, y 10 and height 20 become 100 - 10 - 20 = 70.
        glScissor(look.clip->x, from_top ? target_->Height() - look.clip->y - look.clip->height : look.clip->y,
                  look.clip->width, look.clip->height);
    } else {
        glDisable(GL_SCISSOR_TEST);
    }
    // This comes after the scissor because glClear keeps to it, so only the clipped part loses its
    // marks.
    if (draw.stencil == Stencil::Clear) {
        glClear(GL_STENCIL_BUFFER_BIT);
        return false;
    }

    // A mask ignores the look's material but still takes its texture, which gives the mask its
    // shape.
    const Material& material = marks ? MaskMaterial() : look.material ? *look.material : PictureMaterial();
    Shader& shader = *material.shader;
    const Shader::Program* program = shader.Prepare(material.keywords);
    if (!program) return false;
    glUseProgram(program->program.id);
    glUniformMatrix4fv(program->to_screen, 1, GL_FALSE, to_screen.m.data());
    // Counts units as Shader::Compile did when it gave them to the samplers. Skipping a texture
    // here would shift all that follow.
    int unit = 0;
    for (const Shader::Program::Value& wanted : program->values) {
        const ShaderValue* value = Find(look, material, shader.defaults_, wanted.name);
        static const ValueName main_texture("_MainTex");
        switch (wanted.kind) {
            case Shader::Kind::Number: {
                // A value that is missing or of another kind counts as 0.
                const float* number = value ? std::get_if<float>(value) : nullptr;
                glUniform1f(wanted.location, number ? *number : 0);
                break;
            }
            case Shader::Kind::Vector: {
                const Vector4* vector = value ? std::get_if<Vector4>(value) : nullptr;
                const Vector4 v = vector ? *vector : Vector4{};
                glUniform4f(wanted.location, v.x, v.y, v.z, v.w);
                break;
            }
            case Shader::Kind::Matrix: {
                const Matrix* matrix = value ? std::get_if<Matrix>(value) : nullptr;
                glUniformMatrix4fv(wanted.location, 1, GL_FALSE, (matrix ? *matrix : Matrix{}).m.data());
                break;
            }
            case Shader::Kind::Texture: {
                const PlacedTexture* placed = value ? std::get_if<PlacedTexture>(value) : nullptr;
                // The look's own texture goes before the material's, but only for _MainTex. White
                // stands in for a missing one, as multiplying by it changes nothing.
                const Texture* texture = wanted.name == main_texture && look.texture ? look.texture
                                         : placed && placed->texture                 ? placed->texture.get()
                                                                                     : Texture::White().get();
                // Offset and scale come from the value found, even if the look supplies the
                // texture.
                const Vector2 offset = placed ? placed->offset : Vector2{};
                const Vector2 scale = placed ? placed->scale : Vector2{1, 1};
                glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit++));
                Use(*texture);
                glUniform4f(wanted.placement, offset.x, offset.y, scale.x, scale.y);
                break;
            }
        }
    }

    // A named value counts if it is found and is a number; otherwise the fixed factor does, which
    // is 0 for a named one.
    const auto factor = [&](const Shader::Blend& blend) {
        const ShaderValue* value = blend.value ? Find(look, material, shader.defaults_, *blend.value) : nullptr;
        const float* number = value ? std::get_if<float>(value) : nullptr;
        return BlendFactor(number ? *number : blend.factor);
    };
    const GLenum source = factor(shader.source_), destination = factor(shader.destination_);
    // One and zero just replace what is there, which GL does without blending.
    if (source == GL_ONE && destination == GL_ZERO)
        glDisable(GL_BLEND);
    else
        glEnable(GL_BLEND), glBlendFunc(source, destination);
    const GLboolean colors = marks ? GL_FALSE : GL_TRUE;
    glColorMask(colors, colors, colors, colors);
    if (shader.tests_depth_ || shader.writes_depth_) {
        AddDepth();
        glEnable(GL_DEPTH_TEST);
        // GL writes depth only while the test is on, so a shader that writes without testing gets
        // a test that always passes.
        glDepthFunc(shader.tests_depth_ ? GL_LEQUAL : GL_ALWAYS);
        glDepthMask(shader.writes_depth_ ? GL_TRUE : GL_FALSE);
    } else {
        glDisable(GL_DEPTH_TEST);
    }

    // Each vertex holds only the channels its look has, one after the other, so the stride changes
    // from draw to draw.
    const GLsizei stride = WordsPerVertex(look.channels) * 4;
    size_t offset = draw.vertices * 4;
    for (GLuint channel = 0; channel < ChannelWords.size(); ++channel) {
        // The channel number is also the input's location in the vertex shader. An absent channel
        // takes no room, so the offset stays where it is.
        if (channel >= FirstExtraChannel && !(look.channels >> channel & 1)) {
            glDisableVertexAttribArray(channel);
            continue;
        }
        // A colour is four bytes, scaled so that 255 reads as 1.0 in the shader.
        const bool is_color = channel == 1;
        glEnableVertexAttribArray(channel);
        glVertexAttribPointer(channel, is_color ? 4 : ChannelWords[channel], is_color ? GL_UNSIGNED_BYTE : GL_FLOAT,
                              is_color, stride, reinterpret_cast<const void*>(offset));
        offset += static_cast<size_t>(ChannelWords[channel]) * 4;
    }
    return true;
}

// Binds to whichever unit is active, so the caller chooses the unit first. The pixels are uploaded
// only when the texture is not there yet.
void Painter::Use(const Texture& texture) {
    if (driver::IsThere(texture.on_card_)) {
        glBindTexture(GL_TEXTURE_2D, texture.on_card_.id);
        return;
    }
    texture.on_card_.window = driver::CurrentWindow();
    glGenTextures(1, &texture.on_card_.id);
    glBindTexture(GL_TEXTURE_2D, texture.on_card_.id);
    // GL's default for shrinking reads smaller levels, which are not made here; without this the
    // texture would be incomplete.
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);

    const Image& image = texture.image_;
    // An image without pixels belongs to a render target: it gets storage but no contents.
    const bool is_target = image.pixels.empty();
    // Windows keep blue first; a frame that does the same is copied to them as it is.
    const DriverFormat format = is_target && image.format == PixelFormat::Color && driver::HasBlueFirst()
                                    ? DriverFormat{BlueFirst, BlueFirst}
                                    : FormatOf(image.format);
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(format.stored), image.width, image.height, 0, format.given, GL_UNSIGNED_BYTE,
                 is_target ? nullptr : image.pixels.data());
}

void Painter::Copy(const RenderTarget& from, const RenderTarget& to) {
    // If the row orders differ, the copy runs from the far edge with a negative height, which
    // turns it over: for height 100, from 100 to 0.
    const bool turn = from.rows_ != to.rows_;
    Blit(from, Framebuffer(to), {0, turn ? to.Height() : 0, to.Width(), turn ? -to.Height() : to.Height()});
}

// A negative height in the destination mirrors the picture.
void Painter::Blit(const RenderTarget& from, unsigned framebuffer, const Scissor& to) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, Framebuffer(from));
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer);
    // At equal size, pixels are copied as they are; otherwise they are smoothed.
    const bool same_size = from.Width() == to.width && from.Height() == std::abs(to.height);
    glBlitFramebuffer(0, 0, from.Width(), from.Height(), to.x, to.y, to.x + to.width, to.y + to.height,
                      GL_COLOR_BUFFER_BIT, same_size ? GL_NEAREST : GL_LINEAR);
    glBindFramebuffer(GL_FRAMEBUFFER, target_->framebuffer_.id);
}

// The result has four bytes to a pixel and the lowest row first, whatever the order in the target.
// Reading makes the program wait for the GPU.
Image Painter::Read(const RenderTarget& target) {
    Image image{target.Width(), target.Height()};
    const size_t row = static_cast<size_t>(image.width) * 4;
    image.pixels.resize(row * static_cast<size_t>(image.height));
    glBindFramebuffer(GL_READ_FRAMEBUFFER, Framebuffer(target));
    glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    glBindFramebuffer(GL_FRAMEBUFFER, target_->framebuffer_.id);
    // Swaps rows from both ends towards the middle: of 5 rows, 0 with 4 and 1 with 3, while row 2
    // stays.
    if (target.rows_ == RenderTarget::Rows::HighestFirst)
        for (auto low = image.pixels.begin(), high = image.pixels.end() - std::ptrdiff_t(row); low < high;
             low += std::ptrdiff_t(row), high -= std::ptrdiff_t(row))
            std::swap_ranges(low, low + std::ptrdiff_t(row), high);
    return image;
}

void Painter::Show(const Scissor& part, int window_width, int window_height) {
    // The copy covers only its part of the window, so the borders have to be painted black first.
    if (part.width < window_width || part.height < window_height) {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        Clear({0, 0, 0, 1});
    }
    // The window has its lowest row first and the frame its highest, hence the negative height.
    Blit(*frame_, 0, {part.x, part.y + part.height, part.width, -part.height});
    SetTarget(frame_);
    // Frees the spare targets that nobody holds. SetTarget comes before it, since target_ may have
    // been the last to hold one.
    std::erase_if(spare_targets_, [](const auto& target) { return target.use_count() == 1; });
    draw_count_ = 0;
}

} // namespace engine::graphics
