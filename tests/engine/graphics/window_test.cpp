/*
 * Opens a real window on the first display and compares its place and size with the room the
 * desktop leaves free, so it needs a working SDL video driver.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/graphics/screen.h"

namespace engine::graphics {
namespace {

TEST(Window, FitsOntoTheDisplayWithItsTitleBarAndStaysReadable) {
    scene::World world;
    auto& screen = world.Part<Screen>();
    ASSERT_TRUE(screen.OpenWindow("test"));
    SDL_Rect room;
    SDL_GetDisplayUsableBounds(0, &room);
    // The window's own place is that of its title bar.
    int x = 0, y = 0, width = 0, height = 0;
    SDL_GetWindowPosition(screen.Window(), &x, &y);
    SDL_GetWindowSize(screen.Window(), &width, &height);
    constexpr int highest_title_bar = 40;
    EXPECT_GE(y, room.y);
    // SDL's height leaves out the title bar, so its 40 pixels are added.
    EXPECT_LE(y + highest_title_bar + height, room.y + room.h);
    EXPECT_GT(height, room.h * 4 / 5);

    SDL_GetWindowMinimumSize(screen.Window(), &width, &height);
    EXPECT_EQ(width, 360);
    EXPECT_EQ(height, 640);
}

} // namespace
} // namespace engine::graphics
