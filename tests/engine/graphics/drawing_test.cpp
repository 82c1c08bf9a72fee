// What ends up on the screen.
#include <GLES3/gl3.h>
#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "engine/graphics/driver/kept_programs.h"
#include "engine/graphics/driver/painter.h"
#include "engine/graphics/particles.h"
#include "engine/graphics/screen.h"
#include "tests/engine/files/temporary_folder.h"

namespace engine::graphics {

// For the messages of failed matches. Without int, a byte would be printed as a character.
static std::ostream& operator<<(std::ostream& out, const Color32& c) {
    return out << "(" << int(c.r) << ", " << int(c.g) << ", " << int(c.b) << ")";
}

namespace {

using scene::SceneObject;

constexpr Color red{1, 0, 0}, green{0, 1, 0}, blue{0, 0, 1}, white{1, 1, 1}, black{0, 0, 0};

// Allows each channel to be off by 2 of 255, for the rounding of blending and conversion. Alpha is
// not compared.
MATCHER_P(IsColor, wanted, "") {
    const Color32 c(wanted);
    return std::abs(arg.r - c.r) <= 2 && std::abs(arg.g - c.g) <= 2 && std::abs(arg.b - c.b) <= 2;
}

// A little phone. A unit is 10 pixels, and the world's origin is in the middle.
class DrawingTest : public testing::Test {
protected:
    // The orthographic size is half the visible height: 20 units on 200 pixels make 10 pixels per
    // unit. So x from -5 to 5 and y from -10 to 10 are in view.
    DrawingTest() {
        screen.SetPhone(100, 200);
        EXPECT_TRUE(screen.OpenWindow("test", 100, 200));
        camera.orthographic_size = 10;
        camera.background = black;
    }
    // One white unit square with its pivot in the middle, shared by all tests. The same texture
    // lets sprites go into one draw call, so tests that need a switch of texture bring their own.
    static std::shared_ptr<Sprite> Square() {
        static const auto square =
            std::make_shared<Sprite>(Texture::White(), SpriteCut{{0, 0, 1, 1}, {0.5f, 0.5f}, {}, 1});
        return square;
    }
    SpriteRenderer& Add(SceneObject& object, Color color, Vector2 size) {
        auto& renderer = object.Add<SpriteRenderer>();
        renderer.sprite = Square();
        renderer.color = color;
        renderer.size = size;
        return renderer;
    }
    // Each call makes a new root object, so with equal layer, order and distance later sprites lie
    // over earlier ones.
    SpriteRenderer& Add(Color color, Vector2 size = {4, 4}, Vector3 place = {}) {
        SceneObject& object = world.New("sprite");
        object.SetLocalPosition(place);
        return Add(object, color, size);
    }
    // One step of the world draws one frame, which is then read back. The picture has the size of
    // the screen's resolution, not of the window.
    void Draw() {
        world.Step(1 / 64.f);
        picture = screen.Picture();
    }
    // Turns a place in the view into a pixel; (-4, 9) is column 10, row 190, counted from the
    // bottom. The factor of 10 holds only for a picture of 100 by 200, and places outside the view
    // would read beyond the pixels.
    Color32 At(float x, float y) const {
        const int column = int(50 + x * 10), row = int(100 + y * 10);
        const std::uint8_t* pixel = &picture.pixels[size_t(row * picture.width + column) * 4];
        return {pixel[0], pixel[1], pixel[2], pixel[3]};
    }
    int DrawCount() const { return screen.GetPainter()->DrawCount(); }

    // The world comes first, since the screen and the camera are made from it and are held as
    // references.
    scene::World world;
    Screen& screen = world.Part<Screen>();
    Camera& camera = world.New("camera").Add<Camera>();
    Image picture;
};

TEST_F(DrawingTest, TheWindowShowsAFrameOfAnySizeUpright) {
    // Red fills the upper half and blue the lower right quarter. The lower left stays black, so a
    // picture that is upside down or mirrored is noticed.
    Add(red, {10, 10}, {0, 5, 0});
    Add(blue, {5, 10}, {2.5f, -5, 0});
    for (const int width : {100, 200, 50}) {
        screen.SetResolution(width, width * 2);
        Draw();
        // Replaces the frame by what the window shows. Framebuffer 0 is the window, which stays
        // 100 by 200 while the frame is drawn at the same, double or half size. The buffer must
        // have its full size before glReadPixels fills it.
        picture = {100, 200, PixelFormat::Color, std::vector<std::uint8_t>(100 * 200 * 4)};
        glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
        glReadPixels(0, 0, 100, 200, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
        EXPECT_THAT(At(-4, 9), IsColor(red)) << width;
        EXPECT_THAT(At(4, -9), IsColor(blue)) << width;
        EXPECT_THAT(At(-4, -9), IsColor(black)) << width;
    }
}

TEST_F(DrawingTest, ObjectsAreDrawnInTheOrderOfTheTree) {
    SceneObject& cell = world.New("cell");
    SceneObject& marker = cell.NewChild("marker");
    Add(marker, red, {4, 4});
    Add(cell.NewChild("number"), green, {2, 2});
    // Inactive in the first frame and switched on later, the marker must still be drawn before the
    // number that follows it in the tree, and not after it as the latest arrival.
    marker.SetActive(false);
    Draw();
    marker.SetActive(true);
    Draw();
    EXPECT_THAT(At(0, 0), IsColor(green));
    // The number reaches 1 unit from the middle and the marker 2, so only the marker is here.
    EXPECT_THAT(At(1.5f, 0), IsColor(red));
    marker.MoveToLastPlace();
    Draw();
    EXPECT_THAT(At(0, 0), IsColor(red));
}

TEST_F(DrawingTest, SortingLayerAndOrderCountBeforeDistanceAndTree) {
    // Red is added first and would lie lowest by the tree, yet its layer puts it on top. Green's
    // order beats blue's nearness, and blue at z -3 beats white at z 3 although white comes last
    // in the tree. The places 2.5 and 3.5 lie outside the smaller squares and show the next one
    // below.
    Add(red).sorting_layer = 1;
    Add(green).sorting_order = 5;
    Add(blue, {6, 6}, {0, 0, -3});
    Add(white, {8, 8}, {0, 0, 3});
    Draw();
    EXPECT_THAT(At(0, 0), IsColor(red));
    EXPECT_THAT(At(2.5f, 0), IsColor(blue));
    EXPECT_THAT(At(3.5f, 0), IsColor(white));
}

TEST_F(DrawingTest, TransparentColorsMix) {
    Add(white);
    Add(red.WithAlpha(0.5f));
    Draw();
    // Half of red plus half of the white below it.
    EXPECT_THAT(At(0, 0), IsColor(Color(1, 0.5f, 0.5f)));
}

TEST_F(DrawingTest, AFrameDrawnInPartLooksAsOneDrawnWhole) {
    // Half transparent, so a place that is drawn twice without being cleared would come out too
    // dark or too bright.
    Add({0, 0, 1, 0.5f}, {8, 16});
    SpriteRenderer& moved = Add({1, 0, 0, 0.5f}, {2, 2}, {-2, 6});
    Draw();
    // A place between pixels, one far from the last, and one where the square sticks out of the
    // frame.
    for (const Vector3 place : {Vector3{-1.53f, 6.27f}, Vector3{3, -7}, Vector3{4.9f, -9.9f}}) {
        moved.GetObject().SetLocalPosition(place);
        Draw();
        EXPECT_EQ(screen.GetPainter()->StillFrames(), 0);
        const Image in_part = picture;
        // A new background color makes the whole frame be drawn again. It takes two changes,
        // because the picture to compare with needs the black background back.
        camera.background = white;
        Draw();
        camera.background = black;
        Draw();
        // Compared byte for byte, without the tolerance of IsColor.
        EXPECT_EQ(in_part.pixels, picture.pixels);
    }
    // Nothing has changed since the last frame, so this one counts as still.
    Draw();
    EXPECT_EQ(screen.GetPainter()->StillFrames(), 1);
}

TEST_F(DrawingTest, ShapesThatComeAndGoOverAPlainRectangleLookAsInAFrameDrawnWhole) {
    Add({0, 0, 1, 0.5f}, {9, 18});
    SpriteRenderer& paper = Add(green, {6, 6});
    paper.OwnMaterial().shader = Shader::Solid();
    SpriteRenderer& shape = Add({1, 0, 0, 0.5f}, {2, 2});
    // Only the first case is an opaque, upright rectangle that hides all below it. Half
    // transparent or turned by 45 degrees, it must not be treated as one.
    for (const auto& [alpha, degrees] : {std::pair(1.f, 0.f), {0.5f, 0.f}, {1.f, 45.f}}) {
        paper.color.a = alpha;
        paper.GetObject().SetLocalRotation(Rotation::Degrees(degrees));
        // The paper reaches 3 units from its middle. Turned, it reaches only where |x| + |y| is
        // below about 4.24, so the corner at (2.9, 2.9) is then bare.
        Draw();
        // Inside the rectangle, in a corner that it lacks when it is turned, and across its edge.
        for (const Vector3 place : {Vector3{0.3f, 0.2f}, Vector3{2.9f, 2.9f}, Vector3{2.8f, 0}})
            for (const bool is_there : {false, true}) {
                shape.GetObject().SetLocalPosition(place);
                shape.GetObject().SetActive(is_there);
                Draw();
                const Image in_part = picture;
                camera.background = white;
                Draw();
                camera.background = black;
                Draw();
                EXPECT_TRUE(in_part.pixels == picture.pixels) << alpha << " " << degrees << " " << place.x;
            }
    }
}

TEST_F(DrawingTest, OnlyThePlaceOfAShapeThatComesOrGoesIsDrawnAgain) {
    Add(blue, {10, 20});
    SpriteRenderer& hand = Add({1, 0, 0, 0.5f}, {2, 2}, {-2, 6});
    Add({0, 1, 0, 0.5f}, {10, 16}, {0, -2});
    // A texture of its own keeps the hand out of a common draw call with its neighbors.
    hand.sprite =
        std::make_shared<Sprite>(std::make_shared<Texture>(Image{1, 1, PixelFormat::Color, {99, 99, 99, 255}}),
                                 SpriteCut{{0, 0, 1, 1}, {0.5f, 0.5f}, {}, 1});
    Draw();
    for (const bool is_there : {false, true}) {
        // A stain at the edge of the frame, which drawing all of it would wipe out.
        glEnable(GL_SCISSOR_TEST);
        // Two columns cover x from -5 to -4.8, and At(-4.95f, -8) reads the first. The clear goes
        // to the framebuffer that Draw left bound, which has to be the one that holds the frame.
        glScissor(0, 0, 2, 200);
        glClearColor(1, 1, 1, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        glDisable(GL_SCISSOR_TEST);
        hand.GetObject().SetActive(is_there);
        Draw();
        // The stain is still there, so only a part of the frame was drawn.
        EXPECT_THAT(At(-4.95f, -8), IsColor(white));
        // The hand covers y from 5 to 7 and the green sheet ends at 6. So one place shows the hand
        // on blue alone and the other shows it below the sheet.
        const Color32 alone = At(-2, 6.5f), covered = At(-2, 5.5f);

        // White in the first round and black in the second, so that each differs from the color
        // before and forces a whole frame. Blue hides the background, hence the two places must
        // come out exactly equal.
        camera.background = is_there ? black : white;
        Draw();
        EXPECT_THAT(At(-4.95f, -8), testing::Not(IsColor(white)));
        EXPECT_EQ(At(-2, 6.5f), alone);
        EXPECT_EQ(At(-2, 5.5f), covered);
    }
}

TEST_F(DrawingTest, ATransparentRectangleCostsNoDrawCall) {
    Add(red);
    Add({1, 1, 1, 0}).OwnMaterial().shader = Shader::Solid();
    Draw();
    // Just the red square is left; with an alpha of 0 the other is left out before it costs
    // anything.
    EXPECT_EQ(DrawCount(), 1);
}

TEST_F(DrawingTest, ABoardTakesFewDrawCalls) {
    // Drawn strictly in the order of the tree, this second texture would force a switch before and
    // after the notes of each cell.
    const auto other =
        std::make_shared<Sprite>(std::make_shared<Texture>(Image{1, 1, PixelFormat::Color, {9, 9, 9, 255}}),
                                 SpriteCut{{0, 0, 1, 1}, {0.5f, 0.5f}, {}, 1});
    // 9 columns and 17 rows with 9 notes each make 1530 sprites. Cells don't overlap one another,
    // nor do notes, so all cells can go into one call and all notes into a second without a
    // visible change.
    for (int i = 0; i < 153; ++i) {
        SceneObject& cell = world.New("cell");
        cell.SetLocalPosition({float(i % 9) - 4, float(i / 9) - 8});
        Add(cell, white, {0.9f, 0.9f});
        for (int note = 0; note < 9; ++note) {
            SceneObject& text = cell.NewChild("note");
            text.SetLocalPosition({float(note % 3) * 0.3f - 0.3f, float(note / 3) * 0.3f - 0.3f});
            Add(text, white, {0.2f, 0.2f}).sprite = other;
        }
    }
    Draw();
    EXPECT_EQ(DrawCount(), 2);
    // Inside the middle note of the middle cell: the notes must still lie over the cells after the
    // reordering.
    EXPECT_THAT(At(0.02f, 0.02f), IsColor(Color(9 / 255.f, 9 / 255.f, 9 / 255.f)));
}

TEST_F(DrawingTest, ResizedSpritesKeepTheirBorders) {
    // Green with a red frame that is one pixel wide.
    Image image{5, 5};
    for (int i = 0; i < 25; ++i) {
        const bool is_frame = i % 5 == 0 || i % 5 == 4 || i / 5 == 0 || i / 5 == 4;
        image.pixels.insert(image.pixels.end(),
                            {std::uint8_t(is_frame ? 255 : 0), std::uint8_t(is_frame ? 0 : 255), 0, 255});
    }
    SpriteRenderer& panel = Add(white, {8, 12});
    // The cut names a border of one pixel on each side, at one pixel per unit. So the frame stays
    // one unit wide on a panel of 8 by 12: red from 3 to 4 on the right and from -6 to -5 at the
    // bottom.
    panel.sprite = std::make_shared<Sprite>(std::make_shared<Texture>(image),
                                            SpriteCut{{0, 0, 5, 5}, {2.5f, 2.5f}, {1, 1, 1, 1}, 1});
    Draw();
    EXPECT_THAT(At(0, 0), IsColor(green));
    EXPECT_THAT(At(3.7f, 0), IsColor(red));
    EXPECT_THAT(At(0, -5.7f), IsColor(red));
    EXPECT_THAT(At(4.2f, 0), IsColor(black));
}

TEST_F(DrawingTest, CamerasShowTheirLayersOneOverTheOther) {
    Add(red, {8, 8});
    Add(green).GetObject().SetLayer(scene::ui_layer);
    // A mask has one bit per layer. The first camera sees layer 0 alone, and the second sees just
    // the layer of the green square.
    camera.culling_mask = 1;
    Camera& over = world.New("ui").Add<Camera>();
    over.orthographic_size = 10;
    // The camera with the greater depth draws later, over the other.
    over.depth = 1;
    over.culling_mask = 1 << scene::ui_layer;
    // Keeps the colors that the first camera has drawn. With CameraClear::Color they are wiped
    // out, and red disappears around the green square.
    over.clear = CameraClear::Depth;
    Draw();
    EXPECT_THAT(At(0, 0), IsColor(green));
    EXPECT_THAT(At(3, 0), IsColor(red));
    over.clear = CameraClear::Color;
    Draw();
    EXPECT_THAT(At(3, 0), IsColor(black));
    over.SetEnabled(false);
    Draw();
    EXPECT_THAT(At(0, 0), IsColor(red));
}

TEST_F(DrawingTest, MasksShowAndHide) {
    world.New("mask").Add<SpriteMask>().sprite = Square();
    // The mask reaches 2 units from the middle. Red and green both reach 4 units to each side, so
    // x = 1 lies inside the mask and x = 3 outside it for both.
    world.FindRoot("mask")->SetLocalScale({4, 4, 1});
    Add(red, {8, 2}).mask_interaction = MaskInteraction::VisibleInside;
    Add(green, {8, 2}, {0, 1.5f}).mask_interaction = MaskInteraction::VisibleOutside;
    Draw();
    EXPECT_THAT(At(1, 0), IsColor(red));
    EXPECT_THAT(At(3, 0), IsColor(black));
    EXPECT_THAT(At(1, 1.5f), IsColor(black));
    EXPECT_THAT(At(3, 1.5f), IsColor(green));
}

// A mask within a mask, a material that wants the other side, and an upright cut.
TEST_F(DrawingTest, ItemsAreCutAtTheirClipRectangle) {
    const Mesh& square = Square()->shape;
    const auto sized = [](float width, float height, Vector2 at = {}) {
        return Matrix::Placed(at, {}, {width, height, 1});
    };
    // The inner mask is 2 wide and 20 high, but its parent cuts it to the outer 6 by 6. What
    // remains is x within 1 and y within 3. The items get pointers to masks, mesh and material, so
    // these must live until Draw returns.
    const Mask outer{{{&square, sized(6, 6), nullptr}}}, inner{{{&square, sized(2, 20), nullptr}}, &outer};
    Material inverse;
    // Shows the item where the inner mask is not, though still inside the outer one. So green
    // appears at (2, 0), but neither at (0, 0) nor at (4, 0).
    inverse.values.Set("_StencilComp", 6.f);
    const Subscription draws = world.Part<Stage>().CameraDraws.Subscribe([&](const Camera&, DrawList& list) {
        list.Add({.mesh = &square, .matrix = sized(20, 20), .tint = red, .mask = &inner});
        list.Add({.mesh = &square, .matrix = sized(20, 1), .tint = green, .material = &inverse, .mask = &inner});
        // The clip is a corner with a size: x from -5 to -3 and y from 5 to 7.
        list.Add({.mesh = &square, .matrix = sized(20, 20), .tint = blue, .clip = Rectangle{-5, 5, 2, 2}});
    });
    Draw();
    EXPECT_THAT(At(0, 2), IsColor(red));
    EXPECT_THAT(At(0, 3.5f), IsColor(black));
    EXPECT_THAT(At(2, 2), IsColor(black));
    EXPECT_THAT(At(0, 0), IsColor(red));
    EXPECT_THAT(At(2, 0), IsColor(green));
    EXPECT_THAT(At(4, 0), IsColor(black));
    EXPECT_THAT(At(-4, 6), IsColor(blue));
    EXPECT_THAT(At(-4, 7.5f), IsColor(black));
    EXPECT_THAT(At(-2, 6), IsColor(black));
}

TEST_F(DrawingTest, AShaderTakesItsValuesFromTheItemBeforeTheMaterial) {
    // The part before "--- paint" declares the blending and the values with their defaults.
    // _BlendDest is named in the blend line, so a material can change the blending without another
    // shader. _Everywhere has a kind but no default.
    const auto shader = std::make_shared<Shader>("test", R"(
blend: one _BlendDest
_BlendDest: 10
_Amount: 0.2
_Everywhere: number
--- paint
vec4 Paint() {
#ifdef TURNED
    return vec4(0.0, 0.0, 1.0, 1.0);
#endif
    return vec4(_Amount, _Everywhere, 0.0, 1.0);
}
)");
    GlobalValues().Set("_Everywhere", 0.4f);
    // Without effect here: the shader's own default of 0.2 comes before a global value.
    // _Everywhere has no default and so takes the global 0.4.
    GlobalValues().Set("_Amount", 0.9f);
    SpriteRenderer& renderer = Add(white);
    renderer.SetSharedMaterial(std::make_shared<Material>(shader));
    Draw();
    EXPECT_THAT(At(0, 0), IsColor(Color(0.2f, 0.4f, 0)));
    renderer.SharedMaterial()->values.Set("_Amount", 0.6f);
    Draw();
    EXPECT_THAT(At(0, 0), IsColor(Color(0.6f, 0.4f, 0)));
    // The item's value beats the material's 0.6, which has beaten the default of 0.2.
    renderer.values.Set("_Amount", 0.8f);
    Draw();
    EXPECT_THAT(At(0, 0), IsColor(Color(0.8f, 0.4f, 0)));

    // Fetched before OwnMaterial gives the first square a material of its own. After that, changes
    // to the shared one reach only the second square.
    const auto shared = renderer.SharedMaterial();
    Add(blue).SetSharedMaterial(shared);
    renderer.OwnMaterial().keywords = {"TURNED"};
    shared->values.Set("_BlendDest", 1.f);
    Draw();
    // The lower square is pure blue by its keyword. The upper one is (0.6, 0.4, 0), and with
    // _BlendDest at 1 the two are added.
    EXPECT_THAT(At(0, 0), IsColor(Color(0.6f, 0.4f, 1)));
}

TEST_F(DrawingTest, BrokenShadersNameTheLine) {
    const auto reading = [](const char* text) { Shader("Glow", text); };
    // The fault is in the second line, and the message must name both the shader and that line.
    EXPECT_THAT([&] { reading("_MainTex: white\n_Power: much\n--- paint\n"); },
                testing::ThrowsMessage<FormatError>(testing::HasSubstr("Glow:2: ")));
    EXPECT_THROW(reading("_Power: 1\n"), FormatError);
    EXPECT_THROW(reading("blend: one two\n--- paint\n"), FormatError);

    LogCapture log;
    Add(red);
    // The head is well-formed, so the constructor accepts it. The fault in the painting code comes
    // to light only when the graphics driver compiles it.
    Add(green).SetSharedMaterial(
        std::make_shared<Material>(std::make_shared<Shader>("Glow", "--- paint\nvec4 Paint() { return")));
    Draw();
    // A second frame must not try and log again. The item with the broken shader is left out, and
    // red stays visible.
    Draw();
    EXPECT_THAT(At(0, 0), IsColor(red));
    EXPECT_EQ(log.Count(LogChannel::Error, "Glow does not compile"), 1);
}

TEST_F(DrawingTest, AKeptShaderIsNotCompiledAgainUnlessItsFileIsDamaged) {
    const TemporaryFolder folder;
    SpriteRenderer& square = Add(white);
    // Makes a new Shader object each time, so what an earlier object has compiled can't answer for
    // it. Keeping is switched off again afterwards.
    const auto drawn_with_new_shader = [&](const std::string& kept_in, const std::string& color) {
        driver::KeepProgramsIn(folder.path / kept_in);
        const std::string text = "--- paint\nvec4 Paint() { return vec4(" + color + ", 1); }";
        square.SetSharedMaterial(std::make_shared<Material>(std::make_shared<Shader>("Plain", text)));
        Draw();
        driver::KeepProgramsIn({});
        return At(0, 0);
    };
    // Takes the first entry, which is sure to be the right one only while a single program is kept
    // per folder.
    const auto file_in = [&](const char* name) {
        return std::filesystem::directory_iterator(folder.path / name)->path();
    };
    EXPECT_THAT(drawn_with_new_shader("red", "1, 0, 0"), IsColor(red));
    EXPECT_THAT(drawn_with_new_shader("green", "0, 1, 0"), IsColor(green));

    const std::string green_program = files::ReadFile(file_in("green")).value();
    files::WriteFile(file_in("red"), green_program);
    // The text says red, but the file holds the green program. A green square proves that the file
    // was used and nothing was compiled.
    EXPECT_THAT(drawn_with_new_shader("red", "1, 0, 0"), IsColor(green));
    files::WriteFile(file_in("red"), green_program.substr(0, green_program.size() / 2));
    // Half a program must be refused, and then the text counts again.
    EXPECT_THAT(drawn_with_new_shader("red", "1, 0, 0"), IsColor(red));
    // Larger than any memory; on the disk it is a hole.
    std::filesystem::resize_file(file_in("green"), std::uintmax_t(1) << 40);
    EXPECT_THAT(drawn_with_new_shader("green", "0, 1, 0"), IsColor(green));
    // The huge file has been replaced by a newly kept program of less than a mebibyte.
    EXPECT_LT(std::filesystem::file_size(file_in("green")), 1 << 20);
}

TEST_F(DrawingTest, ACompressedTextureIsOnTheGpuOnlyWhileItIsNeeded) {
    // Asks for each id below 1000, which relies on the driver giving out small ones. Other
    // textures are counted too, so only differences between two counts mean something.
    const auto textures_on_card = [] {
        int count = 0;
        for (GLuint id = 1; id < 1000; ++id) count += glIsTexture(id);
        return count;
    };
    const auto wait = [&] {
        // Long enough for an unused texture to be dropped from the card.
        for (int frame = 0; frame < 40; ++frame) Draw();
    };
    const std::vector<std::uint32_t> all_green(64, 0xff00ff00);
    const auto texture = std::make_shared<Texture>(PackedImage::Of(all_green, 8));
    SpriteRenderer& square = Add(white);
    square.sprite = std::make_shared<Sprite>(texture);
    wait();
    const int with_it = textures_on_card();
    // One frame was drawn and 39 were still. The texture must stay on the card through still
    // frames, although none of them draws with it.
    EXPECT_EQ(screen.GetPainter()->StillFrames(), 39);

    square.SetEnabled(false);
    wait();
    EXPECT_EQ(textures_on_card(), with_it - 1);
    square.SetEnabled(true);
    // The very first frame has to show it again, so it must be uploaded in time from the packed
    // image.
    Draw();
    EXPECT_THAT(At(0, 0), IsColor(green));

    // Its bundle is closed: while it is on the card, and before it has ever been there.
    const auto unseen = std::make_shared<Texture>(PackedImage::Of(all_green, 8));
    Add(white).sprite = std::make_shared<Sprite>(unseen);
    // No frame is drawn between adding the second square and this, so its texture has never been
    // uploaded. Neither square may be drawn afterwards, and neither texture may remain on the
    // card.
    for (const auto& dying : {texture, unseen}) dying->Kill();
    wait();
    EXPECT_THAT(At(0, 0), IsColor(black));
    EXPECT_EQ(textures_on_card(), with_it - 1);
}

// A screen change shows the last frame while the next one is prepared.
TEST_F(DrawingTest, AFrameCanBeKeptAndShownAgain) {
    Add(red, {4, 4}, {0, 5});
    const auto kept = std::make_shared<RenderTarget>(100, 200, PixelFormat::Color, RenderTarget::Rows::HighestFirst);
    CommandBuffer keep;
    const auto show = std::make_shared<CommandBuffer>();
    // One buffer copies the finished frame into the target and runs once by hand, after Draw. The
    // other copies it back and runs as a step of the camera in each frame.
    keep.CopyTargetTo(kept);
    show->CopyToTarget(kept);
    Draw();
    keep.Run(*screen.GetPainter());
    // Covers the whole view, so the old picture can be seen only if the kept frame is shown over
    // it.
    Add(green, {10, 20});
    camera.Attach(CameraStep::AfterTransparent, show);
    // Attached twice on purpose: a single Detach below has to be enough to end it.
    camera.Attach(CameraStep::AfterTransparent, show);
    Draw();
    Draw();
    // Red lies above the middle, so a copy that turned the rows around would show it at y = -5
    // instead.
    EXPECT_THAT(At(0, 5), IsColor(red));
    EXPECT_THAT(At(0, 0), IsColor(black));
    camera.Detach(CameraStep::AfterTransparent, show);
    Draw();
    EXPECT_THAT(At(0, 5), IsColor(green));
}

TEST_F(DrawingTest, ARenderTargetIsATextureTheRightWayUp) {
    const auto target = std::make_shared<RenderTarget>(10, 20, PixelFormat::Color);
    const auto material = std::make_shared<Material>();
    const auto square = std::make_shared<Mesh>(Square()->shape);
    CommandBuffer commands;
    commands.SetTarget(target);
    commands.ClearColor(red);
    // No camera is involved, so the matrix places the square directly in the target, which reaches
    // from -1 to 1. It covers the full width and y from -1 to 0, the lower half.
    commands.DrawMesh(square, Matrix::Placed({0, -0.5f}, {}, {2, 1, 1}), material);
    commands.Run(*screen.GetPainter());
    SpriteRenderer& shown = Add(white, {10, 20});
    // Fills the view with the target's picture, where white must be at the bottom again.
    shown.sprite = std::make_shared<Sprite>(target->Picture());
    Draw();
    EXPECT_THAT(At(0, 5), IsColor(red));
    EXPECT_THAT(At(0, -5), IsColor(white));
}

TEST_F(DrawingTest, APhoneKeepsItsShapeAtAnyResolution) {
    Add(red);
    Draw();
    // Given in pixels of the current resolution. Halving that turns the height of 180 into 90.
    screen.SetSafeArea({0, 0, 100, 180});
    screen.SetResolution(50, 100);
    Draw();
    EXPECT_EQ(picture.width, 50);
    EXPECT_EQ(screen.SafeArea(), Rectangle(0, 0, 50, 90));
    EXPECT_EQ(screen.Density(), 210);
    // The window counts from its upper left corner and the frame from its lower left, so the upper
    // right corner becomes (50, 100).
    EXPECT_EQ(screen.FromWindow({100, 0}), Vector2(50, 100));

    const auto png = ReadPng(WritePng(picture));
    ASSERT_TRUE(png);
    EXPECT_EQ(png->pixels, picture.pixels);
    // Bytes that are no PNG give an empty result instead of an exception.
    EXPECT_FALSE(ReadPng({picture.pixels.data(), 100}));
}

// --- what is not seen ---

TEST_F(DrawingTest, RenderersTellWhenTheyComeIntoSight) {
    // Starts out of view, and the first frame must not report that as a change.
    SpriteRenderer& renderer = Add(red, {2, 2}, {20, 0});
    std::vector<bool> told;
    const Subscription changes =
        renderer.VisibilityChanged.Subscribe([&](bool is_visible) { told.push_back(is_visible); });
    Draw();
    EXPECT_FALSE(renderer.IsVisible());
    // The view ends at 5 and the sprite reaches 1 unit to each side, so it is in sight below 6.
    // 5.9 tells true, 4 nothing new, 6.1 false and 0 true.
    for (const float x : {5.9f, 4.f, 6.1f, 0.f}) {
        renderer.GetObject().SetPosition({x, 0});
        Draw();
    }
    // Told at once, without another frame.
    renderer.GetObject().SetActive(false);
    EXPECT_THAT(told, testing::ElementsAre(true, false, true, false));
}

TEST_F(DrawingTest, CamerasConvertPlaces) {
    camera.GetObject().SetPosition({1, 2, -10});
    // Half the view is 5 wide and 10 high, so its upper right corner is (1 + 5, 2 + 10). The third
    // number is the distance from the camera: -10 + 5 = -5.
    EXPECT_EQ(camera.ViewportToWorld({1, 1, 5}), Vector3(6, 12, -5));
    EXPECT_EQ(camera.ScreenToWorld({50, 100, 0}), Vector3(1, 2, -10));
    EXPECT_EQ(camera.WorldToScreen({1, 2, 0}), Vector3(50, 100, 10));
    camera.is_orthographic = false;
    // At 90 degrees half the height equals the distance. 10 units away the view is thus as large
    // as the orthographic one, and the top is again at 12.
    camera.field_of_view = 90;
    EXPECT_NEAR(camera.ViewportToWorld({0.5f, 1, 10}).y, 12, 1e-4);
    EXPECT_NEAR(camera.WorldToViewport({6, 2, 0}).x, 1, 1e-5);

    Add(red, {8, 8});
    Draw();
    // The red square ends at x = 4 and the camera stands at 1, so in the picture the edge is 3
    // units right of the middle.
    EXPECT_THAT(At(2.8f, 0), IsColor(red));
    EXPECT_THAT(At(3.2f, 0), IsColor(black));
}

// --- particles ---

TEST_F(DrawingTest, ParticlesLiveAndEnd) {
    auto& system = world.New("coins").Add<ParticleSystem>();
    system.sprite = Square();
    system.loops = false;
    system.duration = 0.5f;
    system.rate = 0;
    // With a rate of 0 only the bursts make particles: 8 at the start and 50 after a quarter of a
    // second, of which the limit of 20 leaves room for 12.
    system.bursts = {{0, 8}, {0.25f, 50}};
    system.max_particles = 20;
    // Without speed the particles stay at the origin, where the color is looked up.
    system.start_speed = {};
    system.start_color.color = green;
    Draw();
    EXPECT_EQ(system.Particles().size(), 8);
    EXPECT_THAT(At(0, 0), IsColor(green));
    // With the step of Draw these make 21/64 of a second, past the second burst.
    for (int i = 0; i < 20; ++i) world.Step(1 / 64.f);
    EXPECT_EQ(system.Particles().size(), 20);

    for (Particle& particle : system.Particles()) particle.remaining_lifetime = 0;
    world.Step(1 / 64.f);
    EXPECT_TRUE(system.Particles().empty());
    // No particle is left, but after 22/64 of a second the duration of 0.5 is not over. Twelve
    // more steps make 34/64, and the system stops by itself.
    EXPECT_TRUE(system.IsPlaying());
    for (int i = 0; i < 12; ++i) world.Step(1 / 64.f);
    EXPECT_TRUE(system.IsStopped());

    system.Play();
    world.Step(1 / 64.f);
    // Ends only the making of new particles. Those of the new first burst are still alive, so the
    // system goes on playing.
    system.Stop();
    EXPECT_TRUE(system.IsPlaying());
    EXPECT_FALSE(system.IsEmitting());
}

} // namespace
} // namespace engine::graphics
