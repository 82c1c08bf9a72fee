/*
 * Turns font files into one baked font: shaping tables and letter measures for each file, and a
 * single grey picture that holds the letters as distance fields. Bake hands each wanted character
 * to the first font that has it, has Reduce cut that font down twice, and has DrawLetter render
 * the glyphs of the cut that kept its outlines. Pack then places the letters of all fonts in the
 * shared picture and writes their places back through the pointers in Drawn, so the glyphs may not
 * move in memory in between.
 */
#include "tools/bake_font/bake_font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_MODULE_H
#include FT_TRUETYPE_TABLES_H
#include <hb-subset.h>

namespace bake_font {

using engine::graphics::BakedFace;
using engine::graphics::BakedFont;
using engine::graphics::BakedGlyph;

namespace {

constexpr int picture_width = 1024;

// Makes the free function of a C library the deleter of a unique_ptr, which skips it for null.
template <auto Free>
struct Freed {
    void operator()(auto* thing) const { Free(thing); }
};
using Blob = std::unique_ptr<hb_blob_t, Freed<hb_blob_destroy>>;
using Face = std::unique_ptr<hb_face_t, Freed<hb_face_destroy>>;
using Subset = std::unique_ptr<hb_subset_input_t, Freed<hb_subset_input_destroy>>;
using Library = std::unique_ptr<FT_LibraryRec_, Freed<FT_Done_FreeType>>;
using Outlines = std::unique_ptr<FT_FaceRec_, Freed<FT_Done_Face>>;

enum class Keep { All, Shaping };

// The part of a font that concerns these characters.
Blob Reduce(hb_face_t* face, const std::u32string& characters, Keep keep) {
    const Subset subset(hb_subset_input_create_or_fail());
    // NOTDEF_OUTLINE keeps the shape of glyph 0, which stands in for characters that a font lacks.
    hb_subset_input_set_flags(subset.get(), HB_SUBSET_FLAGS_NO_HINTING | HB_SUBSET_FLAGS_NOTDEF_OUTLINE);
    for (char32_t character : characters) hb_set_add(hb_subset_input_unicode_set(subset.get()), character);
    // Shaping needs neither outlines nor names. The glyph numbers must still agree with the full
    // cut, so Bake asks for both cuts with the same characters.
    if (keep == Keep::Shaping)
        for (const char* table : {"glyf", "loca", "CFF ", "CFF2", "name", "post"})
            hb_set_add(hb_subset_input_set(subset.get(), HB_SUBSET_SETS_DROP_TABLE_TAG),
                       HB_TAG(table[0], table[1], table[2], table[3]));
    const Face reduced(hb_subset_or_fail(face, subset.get()));
    if (!reduced) throw std::runtime_error("the font cannot be reduced to the characters that are needed");
    return Blob(hb_face_reference_blob(reduced.get()));
}

// The glyph lies in the faces of the baked font. The distances are width times height bytes
// without padding, or none for a letter without an outline.
struct Drawn {
    BakedGlyph* glyph;
    std::vector<std::uint8_t> distances;
};

// Rows of letters, the tallest first.
engine::graphics::Image Pack(const std::vector<Drawn>& letters) {
    std::vector<size_t> order(letters.size());
    std::iota(order.begin(), order.end(), 0);
    // The index breaks ties between equal heights. The sort is not stable by itself, and the same
    // recipe has to give the same picture.
    std::ranges::sort(order, {}, [&](size_t i) { return std::pair(-int(letters[i].glyph->height), i); });
    int x = 0, y = 0, row = 0;
    for (size_t i : order) {
        BakedGlyph& glyph = *letters[i].glyph;
        // After a letter 600 wide x is 601; a next one 500 wide would end at 1101, past 1024, so
        // it opens a new row below the tallest letter of this one. The extra 1 leaves an empty
        // column and row between neighbours.
        if (x + glyph.width > picture_width) x = 0, y += row, row = 0;
        glyph.x = std::uint16_t(x), glyph.y = std::uint16_t(y);
        x += glyph.width + 1;
        row = std::max(row, glyph.height + 1);
    }
    if (y + row > 8192) throw std::runtime_error("a font with so many letters needs smaller ones");
    engine::graphics::Image picture{picture_width, y + row, engine::graphics::PixelFormat::Grey};
    // The new pixels are 0, which in FreeType's distance fields is the value farthest outside a
    // letter.
    picture.pixels.resize(size_t(picture.width) * size_t(picture.height));
    for (const auto& [glyph, distances] : letters)
        for (size_t line = 0; line < glyph->height; ++line)
            std::copy_n(&distances[line * glyph->width], glyph->width,
                        &picture.pixels[(glyph->y + line) * picture_width + glyph->x]);
    return picture;
}

// The letter's lowest row comes first, as everywhere.
Drawn DrawLetter(FT_Face face, FT_UInt number, BakedGlyph& glyph) {
    const float em = float(face->size->metrics.y_ppem);
    if (FT_Load_Glyph(face, number, FT_LOAD_NO_HINTING)) throw std::runtime_error("a letter cannot be read");
    const FT_Glyph_Metrics& metrics = face->glyph->metrics;
    // FreeType measures in 1/64 pixel. With an em of 64 pixels, a bearing of 256 is 4 pixels, or
    // 0.0625 em.
    glyph.ink_left = float(metrics.horiBearingX) / 64 / em;
    glyph.ink_right = float(metrics.horiBearingX + metrics.width) / 64 / em;
    Drawn drawn{&glyph, {}};
    // A space ends here: it has no outline to render, so it takes no room in the picture.
    if (face->glyph->outline.n_points == 0) return drawn;
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_SDF)) throw std::runtime_error("a letter cannot be drawn");

    const FT_Bitmap& bitmap = face->glyph->bitmap;
    glyph.width = std::uint16_t(bitmap.width), glyph.height = std::uint16_t(bitmap.rows);
    // The bitmap extends past the ink by the spread, so these edges are not the ink's. A top of 50
    // with 66 rows puts the bottom at -16 pixels, which is -0.25 of a 64-pixel em.
    glyph.left = float(face->glyph->bitmap_left) / em;
    glyph.bottom = float(face->glyph->bitmap_top - int(bitmap.rows)) / em;
    for (int line = int(bitmap.rows) - 1; line >= 0; --line) {
        // The pitch is the step between stored rows and may be larger than the width, so each row
        // is copied by itself.
        const unsigned char* row = bitmap.buffer + line * bitmap.pitch;
        drawn.distances.insert(drawn.distances.end(), row, row + bitmap.width);
    }
    return drawn;
}

} // namespace

BakedFont Bake(const Recipe& recipe) {
    BakedFont font;
    font.em_pixels = float(recipe.em_pixels);

    FT_Library made = nullptr;
    if (FT_Init_FreeType(&made)) throw std::runtime_error("the font library does not start");
    const Library library(made);
    // An em of 64 pixels gives a reach of 8. Both properties must be set before the first letter
    // is rendered; overlaps makes crossing contours count as one shape.
    const FT_Int reach = recipe.em_pixels / 8;
    const FT_Bool overlaps = true;
    FT_Property_Set(library.get(), "sdf", "spread", &reach);
    FT_Property_Set(library.get(), "sdf", "overlaps", &overlaps);
    font.reach_pixels = float(reach);

    std::u32string wanted = recipe.characters;
    std::ranges::sort(wanted);
    std::vector<std::vector<Drawn>> drawn(recipe.fonts.size());
    // Sized once for all fonts, because Drawn keeps pointers to glyphs inside these faces.
    font.faces.resize(recipe.fonts.size());
    for (size_t i = 0; i < recipe.fonts.size(); ++i) {
        const Blob file(hb_blob_create_from_file_or_fail(recipe.fonts[i].c_str()));
        if (!file) throw std::runtime_error(recipe.fonts[i].string() + " cannot be read");
        const Face face(hb_face_create(file.get(), 0));
        hb_set_t* known = hb_set_create();
        hb_face_collect_unicodes(face.get(), known);
        std::u32string given;
        std::ranges::copy_if(wanted, std::back_inserter(given), [&](char32_t c) { return hb_set_has(known, c); });
        // What this font gives is no longer wanted from the next. If the first font has a and b
        // and the second b and c, the second is asked for c alone.
        std::erase_if(wanted, [&](char32_t c) { return hb_set_has(known, c); });
        hb_set_destroy(known);

        const Blob shaping = Reduce(face.get(), given, Keep::Shaping), all = Reduce(face.get(), given, Keep::All);
        unsigned size = 0;
        const char* tables = hb_blob_get_data(shaping.get(), &size);
        font.faces[i].tables.assign(tables, tables + size);

        const char* outlines = hb_blob_get_data(all.get(), &size);
        FT_Face opened = nullptr;
        // FreeType reads this memory in place, so the blob must outlive the face. Locals are
        // destroyed in reverse order, which closes the face first.
        if (FT_New_Memory_Face(library.get(), reinterpret_cast<const FT_Byte*>(outlines), size, 0, &opened))
            throw std::runtime_error(recipe.fonts[i].string() + " is no font");
        const Outlines letters(opened);
        FT_Set_Pixel_Sizes(opened, 0, static_cast<FT_UInt>(recipe.em_pixels));
        if (i == 0) {
            const float em = opened->units_per_EM;
            font.line_height = float(opened->height) / em;
            // The height of capitals exists from version 2 of this table on; without it
            // capital_height is left as it was.
            const auto* table = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(opened, FT_SFNT_OS2));
            if (table && table->version >= 2 && table->sCapHeight > 0) font.capital_height = table->sCapHeight / em;
        }
        font.faces[i].glyphs.resize(size_t(opened->num_glyphs));
        for (size_t number = 0; number < font.faces[i].glyphs.size(); ++number)
            drawn[i].push_back(DrawLetter(opened, static_cast<FT_UInt>(number), font.faces[i].glyphs[number]));
    }
    std::vector<Drawn> all;
    for (auto& letters : drawn) std::ranges::move(letters, std::back_inserter(all));
    font.distances = Pack(all);
    return font;
}

} // namespace bake_font
