// Fonts, and texts as meshes.
#pragma once

#include "engine/base/enumeration.h"
#include "engine/graphics/resources/font_file.h"
#include "engine/graphics/resources/material.h"
#include "engine/graphics/resources/mesh.h"

namespace engine::graphics {

class Font final : public Asset {
public:
    explicit Font(BakedFont baked, std::string name = {});
    ~Font() override;

    const std::shared_ptr<Texture>& Picture() const { return picture_; }

private:
    friend class TextLayout;
    struct Face;

    BakedFont baked_;
    std::shared_ptr<Texture> picture_;
    std::vector<std::unique_ptr<Face>> faces_;
};

NAMED_ENUM(HorizontalAlignment, int, Left, Centre, Right)
// The height of a line goes from its base line to the top of its capital letters, so that a centred text looks centred.
NAMED_ENUM(VerticalAlignment, int, Top, Middle, Bottom)
NAMED_ENUM(Digits, int, Natural, Even) // even ones keep a running clock from trembling
NAMED_ENUM(Wrapping, int, Lines, None)

struct TextStyle {
    std::shared_ptr<Font> font;
    float font_size = 42; // of an em, in units of the place
    float least_size = 0; // when it is set, text that does not fit shrinks down to it
    Color color;
    float outline = 0; // its width in parts of an em, up to 0.1
    Color outline_color{0, 0, 0, 1};
    HorizontalAlignment horizontal = HorizontalAlignment::Centre;
    VerticalAlignment vertical = VerticalAlignment::Middle;
    Wrapping wrapping = Wrapping::Lines;
    Digits digits = Digits::Natural;
    float line_spacing = 1;   // times the font's own
    float letter_spacing = 0; // in parts of an em

    bool operator==(const TextStyle&) const = default;

    static void Describe(auto& type) {
        type.Field("font", &TextStyle::font);
        type.Field("font_size", &TextStyle::font_size);
        type.Field("least_size", &TextStyle::least_size);
        type.Field("outline", &TextStyle::outline);
        type.Field("outline_color", &TextStyle::outline_color);
        type.Field("horizontal", &TextStyle::horizontal);
        type.Field("vertical", &TextStyle::vertical);
        type.Field("wrapping", &TextStyle::wrapping);
        type.Field("digits", &TextStyle::digits);
        type.Field("line_spacing", &TextStyle::line_spacing);
        type.Field("letter_spacing", &TextStyle::letter_spacing);
    }
};

struct TextExtent {
    Vector2 size;
    float font_size = 0;
    int lines = 0;
};

// Replaces the mesh by the text's letters, to be drawn with LetterMaterial and the font's picture. The text may hold
// the tags <color=#4FA77B>, <size=80%> or <size=30>, their ends </color> and </size>, and <space=0.1em>.
TextExtent LayOutText(std::string_view text, const TextStyle& style, const Rectangle& place, Mesh& mesh);
// The size of the text when its lines may be this wide.
TextExtent MeasureText(std::string_view text, const TextStyle& style, float width = 1e9f);

const Material& LetterMaterial();

} // namespace engine::graphics
