/*
 * Checks which cameras the render manager lets draw, what they clear, and when its callbacks come.
 * The fixture builds three cameras from data in a world of its own. `Drawing` lists the enabled
 * ones, and `Note` makes callbacks that write down that list at the moment they are called. Time
 * moves only by `world.Step`, so each test decides what happens within a frame and what after it.
 */
#include "engine/base/log.h"
#include "engine/graphics/screen.h"
#include "game/render/render_manager.h"

namespace render {
namespace {

using engine::graphics::CameraClear;
using testing::ElementsAre;

// Bit masks that share no bit: 257 has bits 0 and 8, and 32 has bit 5. `GetCamerasBy` is asked by
// the number of the bit.
constexpr std::uint32_t location = 257, ui = 32;

struct Cameras : testing::Test {
    Cameras() {
        // The screen camera starts switched off, so it can be asked for from the manager but is
        // missing from `Drawing`.
        pipeline.camera_contexts = {{.name = "location", .culling = location, .depth = 0},
                                    {.name = "ui", .culling = ui, .depth = 10},
                                    {.name = "screen", .depth = 20, .enable_on_awake = false}};
        manager.Initialize();
    }
    // The names of the enabled cameras.
    std::string Drawing() {
        std::string names;
        for (const Camera* camera : world.Part<engine::graphics::Stage>().Cameras())
            names += camera->GetObject().name + " ";
        return names;
    }
    Camera& NewCamera(const std::string& name) {
        auto& camera = world.New(name).Add<Camera>();
        // Between the location at 0 and the ui at 10, so a new camera is listed between them.
        camera.depth = 5;
        return camera;
    }
    auto Note(const std::string& text) {
        return [this, text] { told.push_back(text + ": " + Drawing()); };
    }

    // The manager is built from the world and the pipeline, so both must stand before it.
    RenderPipelineObject pipeline;
    engine::scene::World world;
    GameRenderManager manager{world, pipeline};
    std::vector<std::string> told;
};

TEST_F(Cameras, AreMadeFromData) {
    EXPECT_EQ(Drawing(), "location ui ");
    EXPECT_EQ(manager.LocationCamera().clear, CameraClear::Color);
    EXPECT_EQ(manager.UiCamera().clear, CameraClear::Depth);
    EXPECT_EQ(manager.ScreenCamera().clear, CameraClear::Nothing);
    EXPECT_EQ(manager.GetLastDepthCamera(), &manager.UiCamera());
    EXPECT_THAT(manager.GetCamerasBy(0), ElementsAre(&manager.LocationCamera(), &manager.ScreenCamera()));
    EXPECT_THAT(manager.GetCamerasBy(5), ElementsAre(&manager.UiCamera()));
    EXPECT_FALSE(manager.IsEnableRenderOnlyFor(ui));

    // Data changed after the start takes effect once the pipeline is restored.
    pipeline.camera_contexts[1].clear_depth_in_render_stack = true;
    manager.RestorePipeline();
    EXPECT_EQ(manager.UiCamera().clear, CameraClear::Nothing);

    manager.UiCamera().GetObject().Destroy();
    EXPECT_THROW(manager.UiCamera(), engine::StateError);
}

TEST_F(Cameras, OnlyTheUiDrawsAfterADelay) {
    // The later request replaces this one. It is made at 0.5 with a delay of 1, so nothing changes
    // at 1.0 and the ui is alone from 1.5. The long step then passes 2.0, where the first would
    // have been due, without its callback.
    manager.RenderOnlyUiDeferred(2, Note("never"));
    world.Step(0.5f);
    manager.RenderOnlyUiDeferred(1, Note("later"));
    world.Step(0.5f);
    EXPECT_EQ(Drawing(), "location ui ");
    world.Step(0.5f);
    world.Step(2);
    EXPECT_THAT(told, ElementsAre("later: ui "));
    EXPECT_EQ(manager.UiCamera().clear, CameraClear::Color);
    EXPECT_TRUE(manager.IsEnableRenderOnlyFor(ui));

    manager.RestorePipeline();
    // Without a delay the change comes at once and the callback is not called, which the count at
    // the end confirms.
    manager.RenderOnlyUiDeferred(0, Note("never"));
    EXPECT_EQ(Drawing(), "ui ");
    manager.RestorePipeline();
    // Restoring the pipeline also drops a request that still waits.
    manager.RenderOnlyUiDeferred(1, Note("never"));
    manager.RestorePipeline();
    world.Step(2);
    EXPECT_EQ(Drawing(), "location ui ");
    EXPECT_EQ(told.size(), 1u);
}

TEST_F(Cameras, AnOverridingCameraDrawsAsLongAsItLives) {
    engine::LogCapture log;
    Camera& film = NewCamera("film");
    manager.OverrideRender(film, GameRenderManager::Others::OnlyUi);
    EXPECT_EQ(Drawing(), "film ui ");
    EXPECT_EQ(film.clear, CameraClear::Color);
    // A second override is reported as an error, yet its camera goes on drawing beside the first.
    manager.OverrideRender(NewCamera("other"), GameRenderManager::Others::OnlyUi);
    EXPECT_EQ(log.Count(engine::LogChannel::Error, "overriden by camera film"), 1);
    world.Step(1);
    EXPECT_EQ(Drawing(), "film other ui ");

    // The location comes back by itself in the step after the overriding cameras are gone, with
    // its own way of clearing.
    film.GetObject().Destroy();
    world.FindRoot("other")->Destroy();
    world.Step(1);
    EXPECT_EQ(Drawing(), "location ui ");
    EXPECT_EQ(manager.LocationCamera().clear, CameraClear::Color);

    manager.OverrideRender(NewCamera("third"), GameRenderManager::Others::All);
    EXPECT_EQ(Drawing(), "location third ui ");
    manager.RestorePipeline();
    // A camera that is switched off can't take over, so the location stays. The third camera still
    // draws, because restoring the pipeline does not switch it off.
    Camera& sleeper = NewCamera("sleeper");
    sleeper.SetEnabled(false);
    manager.OverrideRender(sleeper, GameRenderManager::Others::OnlyUi);
    EXPECT_EQ(Drawing(), "location third ui ");
}

TEST_F(Cameras, StopDrawingOnceTheFrameIsComplete) {
    world.Step(1);
    // Of two requests in one frame the second is answered at once, while everything still draws.
    // The first is answered when the frame is complete, and by then the screen camera has taken
    // the place of the ui.
    manager.DisableRendering(Note("first"));
    manager.DisableRendering(Note("second"));
    EXPECT_THAT(told, ElementsAre("second: location ui "));
    world.Step(1);
    EXPECT_THAT(told, ElementsAre("second: location ui ", "first: location screen "));
    manager.EnableRendering();
    EXPECT_EQ(Drawing(), "location ui ");
    world.Step(1);
    EXPECT_EQ(told.size(), 2u);
}

// Without the call, a screen that waits for the still picture would wait forever.
TEST_F(Cameras, CallBackAlsoWhenDrawingIsSwitchedOnAgainBeforeItHasStopped) {
    world.Step(1);
    manager.DisableRendering(Note("stopped"));
    // Switching on again answers the waiting request on the spot, and the next step must not
    // answer it a second time.
    manager.EnableRendering();
    EXPECT_THAT(told, ElementsAre("stopped: location ui "));
    world.Step(1);
    EXPECT_EQ(told.size(), 1u);
    EXPECT_EQ(Drawing(), "location ui ");
}

TEST_F(Cameras, ShowAStillPictureWhileTheNextScreenIsPrepared) {
    auto& screen = world.Part<engine::graphics::Screen>();
    screen.SetPhone(90, 160);
    ASSERT_TRUE(screen.OpenWindow("Cameras", 90, 160));
    // The first byte is the red of the first pixel: 255 for the old background, 0 for the blue
    // one.
    const auto red = [&] { return int(screen.Picture().pixels[0]); };
    manager.LocationCamera().background = engine::Color::Hex(0xFF0000);
    world.Step(1);
    manager.DisableRendering({});
    // The frame that becomes the still picture is completed here, so the background may change
    // only after it.
    world.Step(1);
    manager.LocationCamera().background = engine::Color::Hex(0x0000FF);
    for (int frame = 0; frame < 3; ++frame) {
        world.Step(1);
        EXPECT_EQ(red(), 255);
    }
    manager.EnableRendering();
    world.Step(1);
    EXPECT_EQ(red(), 0);
}

} // namespace
} // namespace render
