/*
 * Turns text with tags into a mesh of letters. Reading the text shapes it with HarfBuzz into one
 * flat list of letters, measured in ems. `Fit` then breaks this list into lines, again and again
 * while it looks for a font size, and `Balance` may break it anew; the letters themselves stay as
 * they are. Only `Place` and `Extent` multiply by the font size found. `Fit` has to run before the
 * others, because they read the first line.
 */
#include "engine/graphics/resources/text.h"

#include <hb-ot.h>

#include <charconv>

#include "engine/base/text.h"

namespace engine::graphics {

namespace {

// HarfBuzz gives positions as whole numbers, so an em is divided finely: 8192 is half an em.
constexpr int em_units = 1 << 14;

// Lets a unique_ptr free a thing with the library's own function.
template <auto Free>
struct Freed {
    void operator()(auto* thing) const { Free(thing); }
};
using Shaper = std::unique_ptr<hb_font_t, Freed<hb_font_destroy>>;
using Buffer = std::unique_ptr<hb_buffer_t, Freed<hb_buffer_destroy>>;

} // namespace

// Refers to the baked face, and HarfBuzz reads its tables in place without copying them. So the
// baked face must neither move nor go away while this lives.
struct Font::Face {
    explicit Face(const BakedFace& baked) : baked(baked) {
        hb_blob_t* blob = hb_blob_create(reinterpret_cast<const char*>(baked.tables.data()),
                                         unsigned(baked.tables.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
        hb_face_t* face = hb_face_create(blob, 0);
        shaper.reset(hb_font_create(face));
        hb_font_set_scale(shaper.get(), em_units, em_units);
        // The font holds on to the face, and the face to the blob, so our own references can go.
        // Freeing the shaper frees all three.
        hb_face_destroy(face);
        hb_blob_destroy(blob);
    }
    bool Has(char32_t character) const {
        hb_codepoint_t glyph = 0;
        return hb_font_get_nominal_glyph(shaper.get(), character, &glyph);
    }

    const BakedFace& baked;
    Shaper shaper;
};

Font::Font(BakedFont baked, std::string name) : baked_(std::move(baked)) {
    this->name = std::move(name);
    // Only the picture moves on to the texture. The faces and measures stay in `baked_`, where
    // they are read for each layout.
    picture_ = std::make_shared<Texture>(std::move(baked_.distances), this->name);
    // `baked_` is in its final place by now, so the faces can refer to it.
    for (const BakedFace& face : baked_.faces) faces_.push_back(std::make_unique<Face>(face));
}

// Stands here because `Face` has to be complete where it is destroyed.
Font::~Font() = default;

// Lengths are parts of an em until the letters are placed.
class TextLayout {
public:
    TextLayout(std::string_view text, const TextStyle& style);

    void Fit(Vector2 room);
    // Makes centred lines about equally long: else a single word may be left for the last one.
    void Balance();
    TextExtent Extent() const;
    void Place(const Rectangle& place, Mesh& mesh) const;

private:
    // The gap of a space tag counts as ink too: it is not trimmed at the end of a line, and a line
    // can break before it.
    enum class Kind { Ink, Space, LineEnd };
    struct Letter {
        Kind kind = Kind::Ink;
        // Null for what takes room but shows nothing.
        const BakedGlyph* glyph = nullptr;
        Vector2 offset;
        float advance = 0;
        // These are the edges of the ink, so the blank sides of the outer letters don't widen a
        // line.
        float left = 0, right = 0; // what counts when lines are measured
        float scale = 1;
        Color32 color;
    };
    // A range of `letters_` without its end. The edges are measured from the pen's start, in ems
    // of the whole text, and `scale` is that of the largest letter.
    struct Line {
        size_t begin, end;
        float left, right;
        float scale;
    };

    void Read(std::string_view text);
    bool ReadTag(std::string_view tag);
    std::optional<float> ReadLength(std::string_view value) const;
    void Shape(std::string_view text);
    void Shape(std::string_view text, const Font::Face& face);
    void EvenDigit(Letter& letter) const;
    // False when a word had to be broken.
    bool BreakLines(float width);
    void EndLine(size_t begin, size_t end);
    Vector2 Size() const;
    float CapitalHeight(const Line& line) const { return font_.baked_.capital_height * line.scale; }
    float Step(const Line& line) const { return font_.baked_.line_height * style_.line_spacing * line.scale; }
    void AddLetters(Mesh& mesh, const Rectangle& place, float outline) const;
    void AddLetter(Mesh& mesh, const Letter& letter, Vector2 pen, float outline) const;

    // Style and font are only referred to, and must outlive the layout.
    const TextStyle& style_;
    const Font& font_;
    Buffer buffer_{hb_buffer_create()};
    std::vector<Letter> letters_;
    std::vector<Line> lines_;
    // The last entry of each stack counts. The first comes from the style and is never popped, so
    // there is always one.
    std::vector<float> scales_{1};
    std::vector<Color32> colors_;
    float font_size_;
};

TextLayout::TextLayout(std::string_view text, const TextStyle& style)
    : style_(style), font_(*style.font), colors_{style.color}, font_size_(style.font_size) {
    Read(text);
}

void TextLayout::Read(std::string_view text) {
    while (!text.empty()) {
        const size_t plain = std::min(text.find_first_of("<\n"), text.size());
        if (plain > 0) {
            Shape(text.substr(0, plain));
            text.remove_prefix(plain);
        } else if (text[0] == '\n') {
            // Keeps the scale, which gives an empty line its height.
            letters_.push_back({.kind = Kind::LineEnd, .scale = scales_.back()});
            text.remove_prefix(1);
        } else {
            const size_t end = text.find('>');
            const bool is_tag = end != std::string_view::npos && ReadTag(text.substr(1, end - 1));
            // What is no tag shows its "<", and the text after it is read as usual: "1 < 2" is
            // shaped as "1 ", "<" and " 2".
            if (!is_tag) Shape("<");
            text.remove_prefix(is_tag ? end + 1 : 1);
        }
    }
}

bool TextLayout::ReadTag(std::string_view tag) {
    // A closing tag with nothing to close is swallowed, not shown.
    if (tag == "/color" || tag == "/size") {
        if (tag == "/color" && colors_.size() > 1) colors_.pop_back();
        if (tag == "/size" && scales_.size() > 1) scales_.pop_back();
        return true;
    }
    const size_t equals = std::min(tag.find('='), tag.size());
    // Without "=" the value is empty. The limit keeps `substr` from starting beyond the end, which
    // would throw.
    const std::string_view name = tag.substr(0, equals), value = tag.substr(std::min(equals + 1, tag.size()));
    if (name == "color") {
        const auto color = Color::Parse(value);
        if (color) colors_.emplace_back(*color);
        return color.has_value();
    }
    const std::optional<float> length = ReadLength(value);
    if (!length) return false;
    if (name == "size") {
        // Replaces the outer scale and does not multiply it: 50% within 200% is 0.5.
        scales_.push_back(*length);
        return true;
    }
    if (name != "space") return false;
    // Advances are multiplied by the scale later, so a length that does not follow it is divided
    // first. At a scale of 2, "50%" is stored as 0.25 and ends as 0.5, while "1em" ends as 2.
    const float scale = scales_.back(), width = value.ends_with("em") ? *length : *length / scale;
    letters_.push_back({.advance = width, .right = width, .scale = scale});
    return true;
}

// "0.1em", "80%" or plain units, all as parts of the style's size.
std::optional<float> TextLayout::ReadLength(std::string_view value) const {
    float number = 0;
    const char* end = value.data() + value.size();
    const auto [rest, error] = std::from_chars(value.data(), end, number);
    const std::string_view unit(rest, size_t(end - rest));
    // `from_chars` also accepts "inf" and "nan", which would spoil all sums that follow.
    if (error != std::errc{} || !std::isfinite(number)) return {};
    if (unit == "em") return number;
    if (unit == "%") return number / 100;
    // In a style of size 48, "24" is 0.5.
    return unit.empty() && style_.font_size > 0 ? std::optional(number / style_.font_size) : std::nullopt;
}

// Cuts the text where another face has to help out.
void TextLayout::Shape(std::string_view text) {
    const auto& faces = font_.faces_;
    const auto face_for = [&](char32_t character) {
        const auto found = std::ranges::find_if(faces, [&](const auto& face) { return face->Has(character); });
        // A character that no face has is left to the first one.
        return (found == faces.end() ? faces.front() : *found).get();
    };
    size_t begin = 0;
    const Font::Face* face = nullptr;
    for (std::string_view rest = text; !rest.empty();) {
        const size_t before = text.size() - rest.size();
        const char32_t character = TakeCharacter(rest);
        // A space stays with the current face if that has it, so words from a later face are not
        // cut apart at each gap. Other characters return to the first face that has them.
        if (face && face->Has(character) && (character == ' ' || face == faces.front().get())) continue;
        const Font::Face* wanted = face_for(character);
        if (face && wanted != face) {
            // The run ends before the character just taken, which begins the next one.
            Shape(text.substr(begin, before - begin), *face);
            begin = before;
        }
        face = wanted;
    }
    if (face) Shape(text.substr(begin), *face);
}

void TextLayout::Shape(std::string_view text, const Font::Face& face) {
    hb_buffer_t* buffer = buffer_.get();
    hb_buffer_clear_contents(buffer);
    hb_buffer_add_utf8(buffer, text.data(), int(text.size()), 0, -1);
    // Direction and script are guessed from the text, so it has to be in the buffer already.
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(face.shaper.get(), buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
    const auto em = [](int length) { return float(length) / em_units; };
    for (unsigned i = 0; i < count; ++i) {
        Letter letter{.scale = scales_.back(), .color = colors_.back()};
        letter.advance = em(positions[i].x_advance) + style_.letter_spacing;
        letter.offset = {em(positions[i].x_offset), em(positions[i].y_offset)};
        // A cluster is the byte in the text where the glyph's characters begin, so a ligature is
        // judged by its first one.
        const char first = text[glyphs[i].cluster];
        if (first == ' ') letter.kind = Kind::Space;
        // A glyph number beyond the baked ones still advances the pen, but draws nothing.
        if (glyphs[i].codepoint < face.baked.glyphs.size()) {
            const BakedGlyph& glyph = face.baked.glyphs[glyphs[i].codepoint];
            if (glyph.width > 0) letter.glyph = &glyph;
            letter.left = letter.offset.x + glyph.ink_left, letter.right = letter.offset.x + glyph.ink_right;
            // Needs the ink edges set just before.
            if (style_.digits == Digits::Even && first >= '0' && first <= '9') EvenDigit(letter);
        }
        letters_.push_back(letter);
    }
}

// Every digit gets the room of a zero and stands in its middle.
void TextLayout::EvenDigit(Letter& letter) const {
    // Digits from any face take the zero of the first, so they are all equally wide.
    const Font::Face& face = *font_.faces_.front();
    hb_codepoint_t zero = 0;
    hb_font_get_nominal_glyph(face.shaper.get(), '0', &zero);
    letter.advance = float(hb_font_get_glyph_h_advance(face.shaper.get(), zero)) / em_units;
    // With a zero 0.6 wide, ink from 0.1 to 0.3 moves by (0.6 - 0.4) / 2 = 0.1, and its middle
    // lies at 0.3.
    letter.offset.x += (letter.advance - letter.left - letter.right) / 2;
    // The whole cell counts as ink, so a line keeps its width when its digits change.
    letter.left = 0, letter.right = letter.advance;
    // Added last, so that the spacing does not shift the middle.
    letter.advance += style_.letter_spacing;
}

// Fills each line as far as it goes. `width` is in ems, so it grows when a smaller font size is
// tried. The letters are not changed, and this can be called as often as needed.
bool TextLayout::BreakLines(float width) {
    bool keeps_words = true;
    lines_.clear();
    size_t begin = 0, last_space = 0;
    float pen = 0, start = 0;
    for (size_t i = 0; i < letters_.size(); ++i) {
        const Letter& letter = letters_[i];
        if (letter.kind == Kind::LineEnd) {
            EndLine(begin, i);
            begin = i + 1, pen = 0;
            continue;
        }
        // The width counts from the ink of the line's first letter, not from the pen.
        if (i == begin) start = pen + letter.left * letter.scale;
        if (letter.kind == Kind::Space) last_space = i;
        const bool is_too_long = pen + letter.right * letter.scale - start > width;
        // Spaces may hang over the edge. A line takes at least one letter however narrow the room
        // is, or the loop would never get on.
        if (letter.kind == Kind::Ink && is_too_long && i > begin && style_.wrapping == Wrapping::Lines) {
            // A space from an earlier line lies before `begin`, and one at `begin` would leave an
            // empty line, so neither is a place to break.
            const bool at_space = last_space > begin;
            keeps_words &= at_space;
            const size_t end = at_space ? last_space : i;
            EndLine(begin, end);
            begin = at_space ? end + 1 : end;
            // The loop's step leads back to `begin`: letters after the break are measured again on
            // their new line.
            i = begin - 1;
            pen = 0;
            continue;
        }
        pen += letter.advance * letter.scale;
    }
    // Runs even with nothing left, so there is always a line, and a text that ends with a line
    // break gets an empty last one.
    EndLine(begin, letters_.size());
    return keeps_words;
}

void TextLayout::EndLine(size_t begin, size_t end) {
    // The scale grows from 0 to that of the largest letter. An empty line has none, and takes the
    // scale of its line break, or 1 at the end of the text.
    Line line{begin, end, 0, 0, begin < end ? 0 : end < letters_.size() ? letters_[end].scale : 1};
    while (line.end > begin && letters_[line.end - 1].kind == Kind::Space) --line.end;
    float pen = 0;
    for (size_t i = begin; i < line.end; ++i) {
        const Letter& letter = letters_[i];
        if (i == begin) line.left = letter.left * letter.scale;
        line.right = std::max(line.right, pen + letter.right * letter.scale);
        line.scale = std::max(line.scale, letter.scale);
        pen += letter.advance * letter.scale;
    }
    lines_.push_back(line);
}

// From the top of the first line's capitals to the last base line.
Vector2 TextLayout::Size() const {
    // With capitals of 0.7, a line height of 1.25 and no extra spacing, two lines of scale 1 are
    // 0.7 + 1.25 = 1.95 high.
    Vector2 size{0, CapitalHeight(lines_.front())};
    for (const Line& line : lines_) {
        size.x = std::max(size.x, line.right - line.left);
        if (&line != &lines_.front()) size.y += Step(line);
    }
    return size;
}

// Tries the style's size first. If that is too large, it halves the range down to the least size 8
// times: between 10 and 42 the result is within 32 / 256 = 0.125 of the limit.
void TextLayout::Fit(Vector2 room) {
    const auto fits = [&](float font_size) {
        const bool keeps_words = BreakLines(room.x / font_size);
        const Vector2 size = Size() * font_size;
        // The slack absorbs rounding, since the room was divided by the font size and the result
        // multiplied by it again.
        return keeps_words && size.x <= room.x * 1.0001f && size.y <= room.y * 1.0001f;
    };
    // Keeps the division above from meeting a zero.
    font_size_ = std::max(style_.font_size, 0.001f);
    if (!fits(font_size_) && style_.least_size > 0 && style_.least_size < font_size_) {
        // The least size is taken without a test, so a text that is too long even then runs over
        // its place.
        float good = style_.least_size, bad = font_size_;
        for (int i = 0; i < 8; ++i) {
            const float middle = (good + bad) / 2;
            (fits(middle) ? good : bad) = middle;
        }
        font_size_ = good;
        // The last size tried may have been a bad one, and `lines_` still holds its breaks.
        BreakLines(room.x / font_size_);
    }
}

void TextLayout::Balance() {
    const size_t count = lines_.size();
    if (count < 2 || style_.horizontal != HorizontalAlignment::Centre) return;
    // Each try overwrites `lines_`.
    const std::vector<Line> unbalanced = lines_;
    const Vector2 size = Size();
    // A large letter that moves into a line of small ones makes the text higher than its place.
    const auto breaks_alike = [&](float width) {
        return BreakLines(width) && lines_.size() == count && Size().y <= size.y;
    };
    // Slightly wider than the longest line, so that rounding does not break it differently.
    float wide = size.x * 1.001f, narrow = wide / 2;
    // Fails when a word had to be broken, for instance. The lines then stay as `Fit` left them.
    if (!breaks_alike(wide)) {
        lines_ = unbalanced;
        return;
    }
    // Searches for the narrowest width with as many lines as before. `wide` is always one that
    // worked.
    for (int i = 0; i < 6; ++i) {
        const float middle = (wide + narrow) / 2;
        (breaks_alike(middle) ? wide : narrow) = middle;
    }
    // The last try may have failed, so the lines are broken once more at the width that worked.
    BreakLines(wide);
}

TextExtent TextLayout::Extent() const {
    const float below = Step(lines_.front()) - CapitalHeight(lines_.front());
    return {(Size() + Vector2{0, below}) * font_size_, font_size_, int(lines_.size())};
}

void TextLayout::Place(const Rectangle& place, Mesh& mesh) const {
    // All outlines come before all letters, so none covers the letter next to it.
    if (style_.outline > 0) AddLetters(mesh, place, style_.outline);
    AddLetters(mesh, place, 0);
}

void TextLayout::AddLetters(Mesh& mesh, const Rectangle& place, float outline) const {
    const float height = Size().y * font_size_;
    const float top = style_.vertical == VerticalAlignment::Top      ? place.Top()
                      : style_.vertical == VerticalAlignment::Bottom ? place.y + height
                                                                     : place.Centre().y + height / 2;
    // The first base line lies one capital height below the top.
    Vector2 pen{0, top - CapitalHeight(lines_.front()) * font_size_};
    for (const Line& line : lines_) {
        if (&line != &lines_.front()) pen.y -= Step(line) * font_size_;
        const float left = line.left * font_size_, right = line.right * font_size_;
        // Subtracting the ink's edge puts the ink itself, not the pen, at the edge of the place.
        pen.x = style_.horizontal == HorizontalAlignment::Left    ? place.x - left
                : style_.horizontal == HorizontalAlignment::Right ? place.Right() - right
                                                                  : place.Centre().x - (left + right) / 2;
        for (size_t i = line.begin; i < line.end; ++i) {
            if (letters_[i].glyph) AddLetter(mesh, letters_[i], pen, outline);
            pen.x += letters_[i].advance * letters_[i].scale * font_size_;
        }
    }
}

void TextLayout::AddLetter(Mesh& mesh, const Letter& letter, Vector2 pen, float outline) const {
    const BakedGlyph& glyph = *letter.glyph;
    const float em_pixels = font_.baked_.em_pixels, reach = font_.baked_.reach_pixels;
    // The far end of the falling off shows nothing: leave it out, it costs time and keeps draws from being joined.
    constexpr float smooth_pixels = 2;
    // With a reach of 8 and no outline, 6 pixels go from each side. An outline of 0.05 em at 64
    // pixels an em needs 3.2 of them, so only 2.8 go.
    const float unused = std::max(0.f, reach - outline * em_pixels - smooth_pixels);
    const Vector2 corner{glyph.x + unused, glyph.y + unused};
    const Vector2 size{glyph.width - 2 * unused, glyph.height - 2 * unused};

    const float em = letter.scale * font_size_;
    // The box starts later by what was cut off, so the letter stays where it was.
    const Vector2 from_pen = Vector2{glyph.left, glyph.bottom} + letter.offset + Vector2{unused, unused} / em_pixels;
    const Vector2 place = pen + from_pen * em, extent = size * (em / em_pixels);
    const auto width = float(font_.picture_->Width()), height = float(font_.picture_->Height());
    mesh.AddQuad({place.x, place.y, extent.x, extent.y},
                 {corner.x / width, corner.y / height, size.x / width, size.y / height});
    constexpr float edge = 128.f / 255;
    // The stored distance at which the paint ends. Without an outline that is the edge, 128 / 255;
    // an outline of half the reach lowers it to 64 / 255, and one beyond the reach stops at 0.
    const float ends_at = edge * (1 - std::min(outline * em_pixels / reach, 1.f));
    // One copy for each corner of the quad. The second number is how much the stored distance
    // changes over a pixel of the picture.
    mesh.uv[1].insert(mesh.uv[1].end(), 4, {ends_at, edge / reach});
    mesh.colors.insert(mesh.colors.end(), 4, outline > 0 ? Color32(style_.outline_color) : letter.color);
}

TextExtent LayOutText(std::string_view text, const TextStyle& style, const Rectangle& place, Mesh& mesh) {
    // Comes before the checks, so an empty text or a dead font leaves no old letters behind.
    mesh.Clear();
    if (!style.font || style.font->IsDead() || text.empty()) return {};
    TextLayout layout(text, style);
    layout.Fit(place.Size());
    layout.Balance();
    layout.Place(place, mesh);
    return layout.Extent();
}

TextExtent MeasureText(std::string_view text, const TextStyle& style, float width) {
    if (!style.font || style.font->IsDead() || text.empty()) return {};
    TextLayout layout(text, style);
    // The height is as good as unlimited, so only the width can make the text smaller. Balancing
    // is left out, as it would not change the number of lines.
    layout.Fit({width, 1e9f});
    return layout.Extent();
}

const Material& LetterMaterial() {
    static const Material material{Shader::Letters()};
    return material;
}

} // namespace engine::graphics
