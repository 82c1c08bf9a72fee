/*
 * Samples the red byte of two four-byte pixels in the packaged icon; rows count from the bottom,
 * so y 100 lies above y 40.
 */
#include "engine/application/window_icon.h"

#include <gtest/gtest.h>

TEST(WindowIcon, IsPackagedAndShownUpright) {
    engine::assets::Assets assets{CONTENT_FOLDER};
    const auto icon = engine::application::ReadWindowIcon(assets);
    ASSERT_TRUE(icon);
    const auto red_at = [&](int x, int y) { return icon->pixels.at(std::size_t(y * icon->width + x) * 4); };
    EXPECT_EQ(red_at(72, 100), 0x4F) << "leaf at the top right";
    EXPECT_EQ(red_at(72, 40), 0xFF) << "sun below it";
}
