/*
 * Checks the mesh that an image makes for its sprite, by area, bounding box and number of corners,
 * without comparing pixels. Each test starts with a 200 by 200 image showing a 40 by 20 sprite,
 * changes its settings and asks for the shape again. The last test goes one step further and
 * counts the draws left after joining.
 */
#include "engine/graphics/driver/joiner.h"
#include "tests/engine/ui/ui_test.h"

namespace engine::ui {
namespace {

struct ImageTest : UiTest {
    ImageTest() : image(*NewImage(canvas, {0, 0, 200, 200}).Get<Image>()) {
        graphics::Image pixels{40, 20};
        // Four bytes for each pixel, zeros throughout. The tests depend on the size and not on the
        // colours.
        pixels.pixels.resize(40 * 20 * 4);
        image.SetSprite(std::make_shared<graphics::Sprite>(std::make_shared<graphics::Texture>(std::move(pixels))));
    }
    // Of the parts that are drawn.
    float Area() {
        const graphics::Mesh& mesh = image.Shape();
        float sum = 0;
        for (std::size_t i = 0; i < mesh.indices.size(); i += 3) {
            const Vector3 a = mesh.positions[mesh.indices[i]];
            const Vector3 b = mesh.positions[mesh.indices[i + 1]] - a, c = mesh.positions[mesh.indices[i + 2]] - a;
            // Half the cross product of two sides is a triangle's area. The absolute value makes
            // the winding irrelevant, but overlapping triangles would count twice.
            sum += std::abs(b.x * c.y - b.y * c.x) / 2;
        }
        return sum;
    }
    Rectangle Box() {
        const auto [low, high] = image.Shape().Bounds();
        return {low.x, low.y, high.x - low.x, high.y - low.y};
    }
    Image& image;
};

TEST_F(ImageTest, AFilledImageShowsAPartFromAnySide) {
    image.SetType(ImageType::Filled);
    for (const FillWay way : {FillWay::FromLeft, FillWay::FromRight, FillWay::FromBottom, FillWay::FromTop,
                              FillWay::Clockwise, FillWay::CounterClockwise}) {
        image.SetFillWay(way);
        // For the round ways the share of a square's area equals the share of the turn only at
        // multiples of an eighth, so amounts like 0.1 would not fit here.
        for (const float amount : {0.f, 0.125f, 0.25f, 0.5f, 0.75f, 1.f}) {
            image.SetFillAmount(amount);
            EXPECT_NEAR(Area(), 40000 * amount, 1) << ToText(way) << " " << amount;
        }
    }
    image.SetFillAmount(0.25f);
    // The loop left the way at CounterClockwise. A quarter turn from the top covers the upper left
    // quarter.
    EXPECT_THAT(Box().Corner(), IsNear(Vector2(0, 100)));
    EXPECT_THAT(Box().Size(), IsNear(Vector2(100, 100)));
    image.SetFillWay(FillWay::FromTop);
    EXPECT_EQ(Box(), Rectangle(0, 150, 200, 50));
}

TEST_F(ImageTest, KeepsItsAspectAndTheSizeOfItsTiles) {
    image.SetKeepsAspect(true);
    // At 2:1 a width of 200 leaves a height of 100, centred with 50 free below and above.
    EXPECT_EQ(Box(), Rectangle(0, 50, 200, 100));
    image.SetKeepsAspect(false);
    image.SetType(ImageType::Tiled);
    EXPECT_EQ(image.Shape().positions.size(), 5 * 10 * 4u);
    image.Rect().SetSize({90, 20});
    // Two whole tiles of 40 and one cut to 10. The box ends at 90, so the last doesn't stick out.
    EXPECT_EQ(image.Shape().positions.size(), 3 * 4u);
    EXPECT_EQ(Box(), Rectangle(0, 0, 90, 20));
}

// Other code may unload a picture while it is shown.
TEST_F(ImageTest, ShowsNothingOfAnUnloadedPicture) {
    const auto draw_count = [&] {
        graphics::DrawList list;
        image.Draw(list, {});
        graphics::Geometry geometry;
        return graphics::Joiner()
            .Join(list, Matrix::Orthographic(0, 1080, 0, 1920, -1, 1), 1080, 1920, geometry)
            .size();
    };
    EXPECT_EQ(draw_count(), 1u);
    // The image still holds the sprite, so it has to notice by itself that the picture is gone.
    image.Sprite()->Kill();
    EXPECT_EQ(draw_count(), 0u);
    image.SetType(ImageType::Sliced);
    EXPECT_EQ(draw_count(), 0u);
}

} // namespace
} // namespace engine::ui
