// The gallery's page of effects, by the pixels that it draws.
#include <gtest/gtest.h>

#include <fstream>

#include "engine/base/log.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "game/render/flights/movers.h"
#include "game/render/flights/room.h"
#include "library/shader_effects/cameras/blur_shapes_background.h"
#include "library/shader_effects/meshes/baker.h"
#include "library/shader_effects/room.h"
#include "library/shader_effects/shared/shaders.h"
#include "library/shader_effects/sprites/dirty.h"
#include "library/shader_effects/sprites/displacement.h"
#include "tests/game/window_layer/built_content.h"

namespace shader_effects {
namespace {

using namespace engine;
using graphics::Image;

constexpr int width = 1080, height = 1920;
// Compared with drawn pixels for equality, so the page must use exactly these. The mist is also
// what is seen where a coin is fully transparent.
constexpr Color32 sun{0xFF, 0xC0, 0x4A}, mist{0xF3, 0xF8, 0xEC}, plum{0x6B, 0x45, 0x83};

// Opens the gallery's page in a window and lets the tests compare the pixels of pictures taken at
// chosen moments. Time passes only in `After`, or in a step that a test makes itself, so two
// pictures differ by what the test did between them.
class EffectsPage : public testing::Test {
protected:
    void SetUp() override {
        world.Part<Shaders>().Add(*content.assets.Resource<ShaderCollection>("Configs/Effects/Shaders"));
        page = world.Copy(*content.Find("templates/gallery/effects/page"));
        ASSERT_TRUE(screen.OpenWindow("effects", width, height));
        // The movers are set off here, each towards the `Target` that shares its parent.
        for (render::Mover* const mover : page->FindAll<render::Mover>())
            mover->Play(mover->GetObject().Parent()->FindChild("Target")->Position());
        world.Step(0);
    }
    void TearDown() override {
        // The keywords are global and would carry over into the next test.
        graphics::GlobalKeywords().clear();
        // Any line at all fails the test, whatever its channel.
        for (const auto& line : log.Lines()) ADD_FAILURE() << line.sender << ": " << line.text;
    }
    // Splits the time into 20 equal steps: 0.3 seconds become steps of 0.015. With 0 no time
    // passes and the page is just drawn again, which shows a change of settings alone.
    Image After(float seconds) {
        // Particles need small steps; only the last is drawn.
        constexpr int steps = 20;
        for (int step = 1; step <= steps; ++step) {
            screen.is_drawn = step == steps;
            world.Step(seconds / steps);
        }
        return screen.Picture();
    }
    // For tests that compare pictures or single colours, so that what they see comes from the
    // effect and not from the shapes behind it.
    void StillTheBackground() { page->Find<BlurShapesBackground>()->SetEnabled(false); }
    // Things under `World` are placed in units of 100 pixels from the middle of the picture: (1,
    // 2) becomes (640, 1160). Those on the canvas have their place in pixels already.
    Vector2 PlaceOf(const std::string& path) {
        const Vector2 place = page->FindChild(path)->Position().XY();
        return path.starts_with("World") ? place * 100 + Vector2{width / 2, height / 2} : place;
    }
    // Fractions of a pixel are cut off, and alpha is left out. Four bytes make a pixel, so (640,
    // 1160) begins at byte 5013760. The place must lie within the picture, as nothing here checks
    // it.
    Color32 At(const Image& picture, const std::string& path, Vector2 aside = {}) {
        const Vector2 place = PlaceOf(path) + aside;
        const std::uint8_t* const pixel = &picture.pixels[(int(place.y) * width + int(place.x)) * 4];
        return {pixel[0], pixel[1], pixel[2]};
    }
    // Looks at a square of 200 pixels around the object, at every fourth pixel in both directions,
    // which makes 2500 samples. A change narrower than that can slip through. The object has to be
    // at least 100 pixels from the edges.
    bool Differ(const Image& one, const Image& other, const std::string& path) {
        for (float y = -100; y < 100; y += 4)
            for (float x = -100; x < 100; x += 4)
                if (At(one, path, {x, y}) != At(other, path, {x, y})) return true;
        return false;
    }

    // Comes first, so that it also catches what is logged while the content loads.
    LogCapture log;
    window_layer::BuiltContent content{CONTENT_FOLDER};
    scene::World world;
    graphics::Screen& screen = world.Part<graphics::Screen>();
    SceneObject* page = nullptr;
};

TEST_F(EffectsPage, HasEveryComponent) {
    TypeList types;
    RegisterTypes(types);
    render::RegisterFlightTypes(types);
    // Begins with all registered components and strikes off those found on the page. A new
    // component therefore needs a place in the gallery, or this test fails.
    std::set<std::string> missing;
    for (const auto& [name, type] : types.All())
        if (std::dynamic_pointer_cast<Component>(type->share())) missing.insert(name);
    for (const Component* const component : page->FindAll<Component>()) missing.erase(component->GetType().name);
    // The base of wind and ripples, which shows nothing by itself.
    EXPECT_EQ(missing, std::set<std::string>{"shader_effects.SpriteRectShaderWrapper"});
}

TEST_F(EffectsPage, ThreeMomentsAreDrawnOntoASheet) {
    // Three pictures side by side, 3240 by 1920.
    Image sheet{3 * width, height, graphics::PixelFormat::Color, std::vector<std::uint8_t>(3 * width * height * 4)};
    for (int moment = 0; moment < 3; ++moment) {
        world.Part<input::Input>().Press({float(300 + 600 * moment), float(900 - 400 * moment)});
        // The moments lie at 0.3, 1.15 and 2 seconds, as the time adds up.
        const Image picture = After(moment == 0 ? 0.3f : 0.85f);
        world.Part<input::Input>().Release();
        // Gives the release a frame of its own before the next press.
        world.Step(0);
        // Copies row by row, since a row of the sheet is three pictures wide. Row 2 of the second
        // picture begins at pixel (2 * 3 + 1) * 1080 = 7560 of the sheet.
        for (int row = 0; row < height; ++row)
            std::copy_n(&picture.pixels[row * width * 4], width * 4, &sheet.pixels[(row * 3 + moment) * width * 4]);
    }
    const auto folder = content.assets.PackagedFiles().parent_path() / "pictures";
    std::filesystem::create_directories(folder);
    const auto png = graphics::WritePng(sheet);
    EXPECT_TRUE(std::ofstream(folder / "effects.png", std::ios::binary)
                    .write(reinterpret_cast<const char*>(png.data()), std::ssize(png)));
}

TEST_F(EffectsPage, AnimatedEffectsMoveAndTheOthersStandStill) {
    StillTheBackground();
    const Image first = After(0.3f);
    // The finger comes down between the pictures, so a difference may come from the time or from
    // the touch. The effects of the second list must answer to neither.
    world.Part<input::Input>().Press({1000, 100});
    const Image second = After(0.6f);
    for (const char* path :
         {"World/Wind", "World/Ripples", "World/Light", "World/Sheet", "World/Crossfade", "World/Fire",
          "World/Scrolling", "World/Pass", "World/Movers/Curve", "World/Movers/Speed", "World/Movers/Trail",
          "Canvas/Sectors", "Canvas/Arc", "Canvas/Bars", "Canvas/Frames", "Canvas/Hole", "Canvas/Shadow"})
        EXPECT_TRUE(Differ(first, second, path)) << path;
    for (const char* path :
         {"World/Dirt", "World/Groups", "World/Baked", "Canvas/Circle", "Canvas/Grain", "Canvas/Outline"})
        EXPECT_FALSE(Differ(first, second, path)) << path;
    // The wind moves the leaves, but not the trunk.
    EXPECT_EQ(At(first, "World/Wind/Tree", {0, 2}), At(second, "World/Wind/Tree", {0, 2}));
}

TEST_F(EffectsPage, ShadersPaintWhatTheyPromise) {
    StillTheBackground();
    const Image picture = After(0.1f);
    // The first frame of the sheet is the whole coin, the fifth its edge.
    EXPECT_EQ(At(picture, "Canvas/Frames/Playing", {30, 0}), sun);
    EXPECT_EQ(At(picture, "Canvas/Frames/Fifth", {20, 0}), mist);
    EXPECT_EQ(At(picture, "Canvas/Arc", {-10, 96}), plum);
    EXPECT_EQ(At(picture, "Canvas/Arc", {-10, 82}).r, 255); // coral added to it
    // In grey, red and blue are equal, while in the coin's own colour red is far above blue.
    // Comparing these two is enough to tell a greyed object from one that was left out.
    for (const char* path : {"World/Groups/Sprites/Coin", "World/Groups/Any", "Canvas/Greyed", "Canvas/Outline"})
        EXPECT_EQ(At(picture, path).r, At(picture, path).b) << path;
    EXPECT_GT(At(picture, "World/Groups/Sprites/Ignored").r, At(picture, "World/Groups/Sprites/Ignored").b);
    EXPECT_NE(At(picture, "World/Baked"), mist);
}

TEST_F(EffectsPage, AlphaCanComeFromASecondTexture) {
    StillTheBackground();
    // A single pixel of value 0 makes all that takes its alpha from it disappear, so the mist
    // shows through.
    const auto clear = std::make_shared<Texture>(Image{1, 1, graphics::PixelFormat::Grey, {0}});
    auto& baked = *page->Find<BakeSprites>();
    baked.alpha_texture = clear;
    // Hands the new texture on to the mesh that is baked already.
    baked.ApplyBakedMesh();
    // A material of its own for the first coin. The second keeps the shared look, which shows that
    // the change reaches no further.
    const auto split = std::make_shared<Material>();
    split->values.Set("_AlphaTex", PlacedTexture{clear});
    page->FindChild("Canvas/Circle/Coins/1")->Get<ui::Graphic>()->SetMaterial(split);

    const Image picture = After(0.1f);
    EXPECT_EQ(At(picture, "World/Baked"), mist);
    EXPECT_EQ(At(picture, "Canvas/Circle/Coins/1"), mist);
    EXPECT_NE(At(picture, "Canvas/Circle/Coins/2"), mist);
}

TEST_F(EffectsPage, EachOfTheEightLightsMovesTheShadow) {
    StillTheBackground();
    graphics::Values& values = page->FindChild("Canvas/Shadow/Star")->Get<ui::Graphic>()->Material()->values;
    const Image with_finger_alone = After(0);
    // One light at a time is set to zeros and put back before the next, so each must move the
    // shadow on its own. No time passes between the pictures, so nothing else can cause the
    // difference.
    for (int light = 0; light < 8; ++light) {
        const graphics::ValueName name("_Vec" + ToText(light));
        const auto out = values.Get<Vector4>(name);
        values.Set(name, Vector4{0, 0, 0, 0});
        EXPECT_TRUE(Differ(with_finger_alone, After(0), "Canvas/Shadow")) << light;
        values.Set(name, out);
    }
}

TEST_F(EffectsPage, AnEffectThatIsOffLeavesThePlainPicture) {
    StillTheBackground();
    const std::vector<Component*> effects{page->Find<SpriteDisplacement>(), page->Find<SpriteDirty>()};
    for (Component* const effect : effects) effect->SetEnabled(false);
    const Image switched_off = After(0);
    // Without the effect's material the renderer draws the sprite as it is. The picture with the
    // effect merely switched off must be the same.
    for (Component* const effect : effects) effect->GetObject().Get<Renderer>()->SetSharedMaterial(nullptr);
    const Image plain = After(0);
    for (const char* path : {"World/Ripples", "World/Dirt"}) EXPECT_FALSE(Differ(switched_off, plain, path)) << path;
}

TEST_F(EffectsPage, BackgroundsOfTheContentAreFoundByName) {
    auto& background = *page->Find<BlurShapesBackground>();
    // Empty settings come first, so the three shapes can only come from those found by name.
    background.SetSettings(std::make_shared<BlurShapesSettings>());
    background.SetSettings("Default");
    EXPECT_EQ(background.Shapes().size(), 3u);
}

TEST_F(EffectsPage, RipplesWithoutSpeedDoNotDrift) {
    StillTheBackground();
    auto& ripples = *page->Find<SpriteDisplacement>();
    ripples.displacement_speed_x = 0;
    // Passes the changed speed on to the sprite. The pictures are then 30 seconds apart, long
    // enough for even a slow drift to show.
    ripples.UpdateSprite();
    const Image first = After(1);
    EXPECT_FALSE(Differ(first, After(30), "World/Ripples"));
}

} // namespace
} // namespace shader_effects
