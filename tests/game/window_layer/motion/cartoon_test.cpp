/*
 * Checks how a cartoon sizes its camera to the shape of the screen, and that it passes the end of
 * its timeline on to its listeners a single time.
 */
#include "game/window_layer/motion/cartoon.h"

#include <gtest/gtest.h>

#include "engine/graphics/screen.h"
#include "engine/scene/world.h"

namespace window_layer::motion {
namespace {

using engine::graphics::Screen;
using engine::scene::World;

TEST(Cartoon, FitsOnEveryScreenAndReportsItsEndOnce) {
    World world;
    auto& cartoon = world.New("Cartoon").Add<CartoonControllerView>();
    cartoon.camera = cartoon.GetObject().Add<CartoonCameraView>();
    cartoon.timeline_player = cartoon.GetObject().Add<engine::animation::ClipPlayer>();
    // Half the visible width is size * width / height. It stays 5.4 from 1920 to 2400 pixels of
    // height, so the size grows to 5.4 * 2400 / 1080 = 12; at 3000 it would be 15 but stops at
    // 12.6. On the square screen the half width stops at 7.2, as on 1536 by 2048.
    for (const auto& [width, height, size] : {std::tuple{1080, 1920, 9.6f},
                                              {1080, 2400, 12},
                                              {1080, 3000, 12.6f},
                                              {1536, 2048, 9.6f},
                                              {2048, 2048, 7.2f}}) {
        world.Part<Screen>().SetPhone(width, height);
        cartoon.Initialize();
        EXPECT_NEAR(cartoon.GetObject().Get<engine::graphics::Camera>()->orthographic_size, size, 0.001) << height;
    }
    int ends = 0;
    const auto listener = cartoon.Completed.Subscribe([&] { ++ends; });
    cartoon.timeline_player->Stopped.Raise();
    cartoon.timeline_player->Stopped.Raise();
    EXPECT_EQ(ends, 1);
}

} // namespace
} // namespace window_layer::motion
