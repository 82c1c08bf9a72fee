/*
 * Checks that a sheet animation carries on when it is changed while running. One test reads the
 * values that the component writes into its material, the other the size of the sprite it makes.
 */
#include "library/shader_effects/sheets/sheet_animation.h"

#include "tests/library/shader_effects/effects_world.h"

namespace shader_effects {
namespace {

using Sheets = EffectsWorld;

TEST_F(Sheets, AnAnimationGoesOnFromThePresentFrameWhenItsSpeedChanges) {
    world.Step(40);
    auto& sheet = world.New("Sheet").Add<UISpriteSheetAnimation>();
    const auto value = [&](const char* name) { return sheet.Material()->values.Get<float>(name); };
    world.Step(2.5f);
    sheet.SetSpeed(6);
    // The change comes at 40 + 2.5 seconds, and the value is that time divided by 20: 42.5 / 20 =
    // 2.125.
    EXPECT_FLOAT_EQ(value("_StartTime"), 2.125f);
    EXPECT_FLOAT_EQ(value("_PrevAnimTime"), 0.5f);

    for (const auto& [frame, shown] : {std::pair(18, 2), {-3, 3}}) {
        sheet.frame = frame;
        sheet.SetCountY(2);
        EXPECT_EQ(value("_LinePos"), shown);
    }
}

TEST_F(Sheets, TheSpriteKeepsTheSizeOfItsFirstGrid) {
    auto& sheet = world.New("Sheet").Add<SpriteSheetAnimation>();
    sheet.texture = NewSprite();
    EnableAgain(sheet);
    sheet.SetCountX(8);
    // The size is settled when the sheet is enabled with its texture. More columns afterwards
    // leave it as it was.
    EXPECT_EQ(sheet.GetObject().Get<SpriteRenderer>()->sprite->Size(), (Vector2{0.2f, 0.1f}));
}

} // namespace
} // namespace shader_effects
