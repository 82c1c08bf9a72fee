/*
 * Turns an SVG file into premultiplied pixels with a pivot and borders, and packs such pictures
 * into atlas pages. DrawPicture reads the attributes of the root element and checks sizes before
 * Render lets librsvg and cairo fill the pixels, so a refused drawing costs no rendering. AsPng
 * and PackAtlas then work on finished pictures. A picture keeps its top row first, while the image
 * for the PNG and the atlas pages are filled from the lowest row, so both turn the rows over.
 */
#include "tools/build_content/pictures.h"

#include <librsvg/rsvg.h>

#include "engine/base/numbers.h"
#include "engine/graphics/resources/texture.h"
#include "tools/build_content/files.h"

namespace build_content {

namespace {

// A picture may measure 2046 pixels at most on a side, because the repeated edges add one pixel on
// each side and must fit on a page, too.
constexpr int largest_page = 2048;
// A picture of exactly 200 x 200 pixels still shares a page; one of 201 x 200 gets its own.
constexpr int most_shared_pixels = 200 * 200;

// The numbers of an attribute of <svg>; none when it is missing.
std::vector<float> Numbers(std::string_view svg, std::string_view attribute) {
    const auto begin = svg.find("<svg");
    if (begin == svg.npos) throw Refusal("this is no SVG drawing");
    // The search ends at the first ">", so attributes of elements inside the drawing are not
    // found.
    const auto root = svg.substr(begin, svg.find('>', begin) - begin);
    // The space in front keeps the name from matching the tail of a longer attribute name.
    const auto name = " " + std::string(attribute) + "=\"";
    const auto at = root.find(name);
    if (at == root.npos) return {};
    const std::string value(root.substr(at + name.size(), root.find('"', at + name.size()) - at - name.size()));
    std::vector<float> numbers;
    const char* rest = value.c_str();
    while (*rest) {
        char* end;
        const float number = std::strtof(rest, &end);
        if (end == rest) throw Refusal("\"" + value + "\" is no list of numbers in " + std::string(attribute));
        numbers.push_back(number);
        // Blanks and commas both separate numbers, so "0 0,24 24" gives four. Skipping them after
        // the last number lets the loop end at a trailing blank.
        rest = end + std::strspn(end, " ,");
    }
    return numbers;
}

// Expects width, height and detail of the picture to be set and its pixels to be empty, since
// pixels are appended. The width and height passed in are those of the drawing, in its own units.
void Render(const std::string& svg, float width, float height, Picture& picture) {
    // One deleter with an overload for each C type, so that everything is released when a Refusal
    // leaves the function.
    struct Release {
        void operator()(RsvgHandle* handle) const { g_object_unref(handle); }
        void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
        void operator()(cairo_t* pen) const { cairo_destroy(pen); }
        void operator()(GError* error) const { g_error_free(error); }
    };
    GError* error = nullptr;
    const std::unique_ptr<RsvgHandle, Release> drawing(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error));
    const std::unique_ptr<cairo_surface_t, Release> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, picture.width, picture.height));
    const std::unique_ptr<cairo_t, Release> pen(cairo_create(surface.get()));
    // The area is not rounded up as the surface is: 25 units at detail 0.5 fill 12.5 of 13 pixels,
    // and the drawing keeps its scale.
    const RsvgRectangle area{0, 0, width * picture.detail, height * picture.detail};
    if (!drawing || !rsvg_handle_render_document(drawing.get(), pen.get(), &area, &error)) {
        // If the drawing could not be loaded, rendering is not tried and the error is still the
        // one from loading. The owner frees it after the Refusal has been built from its message.
        const std::unique_ptr<GError, Release> owner(error);
        throw Refusal(error->message);
    }
    // Cairo may hold back drawing operations; the pixels may be read directly only after a flush.
    cairo_surface_flush(surface.get());

    const auto* rows = cairo_image_surface_get_data(surface.get());
    // A row in memory can be longer than its pixels, so rows are found by the stride and not by
    // the width.
    const int stride = cairo_image_surface_get_stride(surface.get());
    for (int y = 0; y < picture.height; ++y) {
        const auto* row = reinterpret_cast<const std::uint32_t*>(rows + std::size_t(y) * stride);
        for (int x = 0; x < picture.width; ++x) {
            const std::uint32_t argb = row[x];
            // Cairo has blue in the lowest byte, a Picture has red there, so the two change
            // places: 0xff102030 becomes 0xff302010. Alpha and green stay, and the colours stay
            // premultiplied.
            picture.pixels.push_back((argb & 0xff00ff00) | (argb >> 16 & 0xff) | (argb & 0xff) << 16);
        }
    }
}

} // namespace

Picture DrawPicture(const fs::path& file) {
    const std::string svg = ReadFile(file);
    // Letters would look different on another machine and could not be translated.
    if (svg.find("<text") != svg.npos) throw Refusal("a drawing may not hold text: turn it into paths");

    const auto view = Numbers(svg, "viewBox");
    if (view.size() != 4 || view[2] <= 0 || view[3] <= 0) throw Refusal("<svg> needs a viewBox=\"0 0 width height\"");
    const float width = view[2], height = view[3];

    Picture picture;
    if (const auto detail = Numbers(svg, "data-detail"); !detail.empty()) picture.detail = detail[0];
    // Rounded up, so that a begun pixel counts as a full one: 25 units at detail 0.5 give 13
    // pixels.
    picture.width = engine::Saturated<int>(std::ceil(width * picture.detail));
    picture.height = engine::Saturated<int>(std::ceil(height * picture.detail));
    if (std::min(picture.width, picture.height) < 1 || std::max(picture.width, picture.height) > largest_page - 2)
        throw Refusal("a picture has 1 to " + std::to_string(largest_page - 2) +
                      " pixels on each side, this one would be " + std::to_string(picture.width) + " x " +
                      std::to_string(picture.height));
    if (const auto pivot = Numbers(svg, "data-pivot"); !pivot.empty()) {
        if (pivot.size() != 2) throw Refusal("data-pivot needs two numbers: x y");
        // The pivot is given in the coordinates of the viewBox, which need not start at 0, and y
        // is turned over because SVG counts downwards. In the viewBox "0 0 40 20" the point "10 5"
        // becomes 0.25 and 0.75.
        picture.pivot_x = (pivot[0] - view[0]) / width;
        picture.pivot_y = 1 - (pivot[1] - view[1]) / height;
    }
    if (const auto border = Numbers(svg, "data-border"); !border.empty()) {
        // Sides left out are taken from the others as in CSS, then stored in another order and in
        // pixels. At detail 2 the border "4 8" becomes left 16, bottom 8, right 16, top 8.
        const float top = border[0], right = border.size() > 1 ? border[1] : top;
        const float bottom = border.size() > 2 ? border[2] : top, left = border.size() > 3 ? border[3] : right;
        picture.border = {left, bottom, right, top};
        for (float& side : picture.border) side *= picture.detail;
        // Opposite borders are added up, as together they must leave room within the picture.
        if (picture.border[0] + picture.border[2] > picture.width ||
            picture.border[1] + picture.border[3] > picture.height)
            throw Refusal("data-border is larger than the picture");
    }

    Render(svg, width, height, picture);
    return picture;
}

std::string AsPng(const Picture& picture) {
    engine::graphics::Image image{.width = picture.width, .height = picture.height};
    for (int y = picture.height - 1; y >= 0; --y) {
        const auto* const row = reinterpret_cast<const std::uint8_t*>(&picture.pixels[std::size_t(y) * picture.width]);
        image.pixels.insert(image.pixels.end(), row, row + picture.width * 4);
    }
    const std::vector<std::uint8_t> png = engine::graphics::WritePng(image);
    return {png.begin(), png.end()};
}

// The places have the same order as the pictures passed in, whatever order they are packed in.
// Positions are first counted from the top of a page and turned over when its final height is
// known.
Atlas PackAtlas(const std::vector<const Picture*>& pictures) {
    // Rows of pictures of about the same height waste little.
    std::vector<std::size_t> order, large;
    for (std::size_t i = 0; i < pictures.size(); ++i)
        (pictures[i]->width * pictures[i]->height > most_shared_pixels ? large : order).push_back(i);
    // The negative height puts the highest first. The index decides between equal heights, so the
    // same pictures give the same atlas every time.
    std::sort(order.begin(), order.end(),
              [&](auto a, auto b) { return std::pair(-pictures[a]->height, a) < std::pair(-pictures[b]->height, b); });

    // About as wide as high: every pixel costs memory and time when the texture is loaded.
    int widest = 0;
    double area = 0;
    for (const auto i : order) {
        widest = std::max(widest, pictures[i]->width + 2);
        area += double(pictures[i]->width + 2) * (pictures[i]->height + 2);
    }
    // The 5 percent make up for gaps at the ends of rows. Four pictures of 98 x 98 take 100 x 100
    // each with their edges: the root of 40000 is 200, the page may be 210 wide, and two rows of
    // two fit. The clamp needs `widest` to be within the largest page, which the size limit in
    // DrawPicture ensures.
    const int page_width = std::clamp(int(std::sqrt(area) * 1.05), widest, largest_page);

    Atlas atlas;
    atlas.places.resize(pictures.size());
    int x = 0, y = 0, row_height = 0;
    for (const auto i : order) {
        const int width = pictures[i]->width + 2, height = pictures[i]->height + 2;
        // A full row is closed before the height is checked, because the new row starts lower and
        // may no longer fit on the page.
        if (x + width > page_width) x = 0, y += row_height, row_height = 0;
        if (atlas.pages.empty() || y + height > largest_page) atlas.pages.emplace_back(), x = y = row_height = 0;
        // The place is that of the picture itself, one pixel inside the room kept for its repeated
        // edges.
        atlas.places[i] = {int(atlas.pages.size()) - 1, x + 1, y + 1};
        x += width;
        row_height = std::max(row_height, height);
        auto& page = atlas.pages.back();
        // A page grows only as far as it is used, so the last one may be small.
        page.width = std::max(page.width, x);
        page.height = std::max(page.height, y + height);
    }
    for (const auto i : large) {
        atlas.places[i] = {int(atlas.pages.size()), 1, 1};
        atlas.pages.push_back({pictures[i]->width + 2, pictures[i]->height + 2});
    }

    // The pixels are made after packing, when the sizes of the pages no longer change.
    for (auto& page : atlas.pages) page.pixels.resize(std::size_t(page.width) * page.height);
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        const auto& picture = *pictures[i];
        auto& place = atlas.places[i];
        auto& page = atlas.pages[place.page];
        // From the distance to the top to the distance from the bottom: on a page 100 high, a
        // picture 30 high placed at 1 moves to 69. It fills the rows 69 to 98 and leaves row 99
        // for its upper edge.
        place.y = page.height - place.y - picture.height;
        // Runs one pixel beyond the picture on every side; the clamps repeat the nearest edge
        // pixel there, corners included.
        for (int y = -1; y <= picture.height; ++y) {
            const int row = picture.height - 1 - std::clamp(y, 0, picture.height - 1);
            for (int x = -1; x <= picture.width; ++x)
                page.pixels[std::size_t(place.y + y) * page.width + place.x + x] =
                    picture.pixels[std::size_t(row) * picture.width + std::clamp(x, 0, picture.width - 1)];
        }
    }
    return atlas;
}

} // namespace build_content
