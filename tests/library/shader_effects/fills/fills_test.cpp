/*
 * Builds a ring, a bar and an arc through their setters and checks the mesh that each returns from
 * Shape(). Ring meshes are reduced to angles in thousandths of a turn, so the expected values can
 * be read as stretches of a circle. Each test makes its own component in the world of the fixture,
 * and most change one component step by step, so a later check depends on the setters called
 * before it.
 */
#include "engine/base/log.h"
#include "library/shader_effects/fills/radial_fill.h"
#include "library/shader_effects/fills/sector_fill.h"
#include "library/shader_effects/fills/sliced_fill.h"
#include "tests/library/shader_effects/effects_world.h"

namespace shader_effects {
namespace {

using Fills = EffectsWorld;

// The angle of a corner in thousandths of a turn, clockwise from the top.
int Turn(Vector3 corner) {
    // With x first, atan2 measures clockwise from the top and gives -500 to 500 here. Adding 1000
    // before the remainder keeps the left half positive: a corner at (-1, 0) gives -250, then 750.
    // A full turn comes out as 0.
    return (int(std::lround(std::atan2(corner.x, corner.y) * 500 / std::numbers::pi)) + 1000) % 1000;
}

// The starts and ends of the stretches of the ring that are covered by quads.
std::vector<int> Covered(const Mesh& ring) {
    std::vector<int> edges;
    for (std::size_t quad = 0; quad < ring.positions.size(); quad += 4) {
        // Corner 1 of a quad lies at its starting angle and corner 2 at its ending angle.
        const int from = Turn(ring.positions[quad + 1]), to = Turn(ring.positions[quad + 2]);
        // A quad that begins where the last one ended lengthens that stretch. Any other start
        // opens a new pair, whose end is filled in by the next line.
        if (edges.empty() || edges.back() != from) edges.insert(edges.end(), {from, from});
        edges.back() = to;
    }
    return edges;
}

TEST_F(Fills, ARingCoversItsSectorsAsFarAsItIsFilled) {
    // Sectors start every 250, so a gap of 0.05 leaves 200 of each covered. A fill of 0.4 ends
    // inside the second sector at 400, while 0.47 falls into the gap from 450 to 500 and so ends
    // at 450.
    const struct {
        float gap, fill;
        engine::graphics::Borders borders;
        std::vector<int> covered;
    } cases[]{
        {0.05f, 1, {}, {0, 200, 250, 450, 500, 700, 750, 950}},
        {0.05f, 0.4f, {}, {0, 200, 250, 400}},
        {0.05f, 0.47f, {}, {0, 200, 250, 450}},
        {0, 0.9f, {}, {0, 900}},                         // no gaps
        {0.05f, 0.47f, {.left = 5}, {0, 200, 250, 450}}, // no right border
        {0.05f, 0.1f, {39, 0, 39, 0}, {0, 100}},         // ends where the caps meet
    };
    for (const auto& [gap, fill, borders, covered] : cases) {
        auto& ring = world.New("Ring").Add<SectorFillAmount>();
        ring.SetSprite(NewSprite(borders));
        ring.SetFillAmount(FillAmountType::Radial);
        ring.SetSpaceBetweenSectors(gap);
        ring.SetRadialFillAmount(fill);
        EXPECT_EQ(Covered(ring.Shape()), covered);
    }
}

TEST_F(Fills, ARingOfWholeSectorsCanBeTurnedAndColouredAndKeepsItsSectorsVisible) {
    auto& ring = world.New("Ring").Add<SectorFillAmount>();
    ring.SetSprite(NewSprite());
    ring.SetSpaceBetweenSectors(0.05f);
    ring.SetSectorsFillAmount(2);
    // The two whole sectors, 0 to 200 and 250 to 450, move on by a quarter turn.
    ring.SetOffset(0.25f);
    ring.SetSpecificColor({1, 0, 0, 1}, 1);
    ring.SetEnableSpecificColors(true);
    EXPECT_EQ(Covered(ring.Shape()), (std::vector{250, 450, 500, 700}));
    EXPECT_EQ(ring.Shape().colors.front(), Color32());
    EXPECT_EQ(ring.Shape().colors.back(), Color32(255, 0, 0));
    ring.SetCurrentSpinningMode(SpinningMode::CCW);
    // Counter-clockwise mirrors each angle: 1000 - 250 = 750 and 1000 - 450 = 550.
    EXPECT_EQ(Covered(ring.Shape()), (std::vector{750, 550, 500, 300}));
    EXPECT_THROW(ring.SetSpecificColor({}, -1), engine::ArgumentError);

    // Ten sectors have a tenth of a turn each, so a gap of 0.2 would leave nothing of them. It is
    // held to 0.099.
    ring.SetSectorsCount(10);
    ring.SetSpaceBetweenSectors(0.2f);
    ring.Shape();
    EXPECT_FLOAT_EQ(ring.SpaceBetweenSectors(), 0.099f);
}

TEST_F(Fills, ABarKeepsTheShapeOfItsEndsAtEveryLength) {
    auto& bar = world.New("Bar").Add<UIFillAmountSliced>();
    bar.Rect().SetSize({400, 40});
    bar.SetSprite(NewSprite({20, 0, 20, 0}));
    const auto edges = [&] {
        std::vector<long> all;
        // These are the first corners of the three quads and the last corner of the third. The bar
        // is 400 wide around its middle, so adding 200 counts from its left edge.
        for (const int corner : {0, 4, 8, 11}) all.push_back(std::lround(bar.Shape().positions[corner].x) + 200);
        return all;
    };
    bar.SetFillAmount(0.5f);
    EXPECT_EQ(edges(), (std::vector<long>{0, 20, 180, 200}));
    bar.SetFillAmount(0.5005f);
    // A change as small as 0.0005 is not taken over.
    EXPECT_EQ(bar.FillAmount(), 0.5f);
    bar.SetFillAmount(0.08f);
    bar.SetCurrentDirection(Direction::Backward);
    // 0.08 of 400 is 32, less than the two ends of 20 need. They shrink to 16 each, the middle has
    // no width, and the bar runs back from 400.
    EXPECT_EQ(edges(), (std::vector<long>{400, 384, 384, 368}));
}

TEST_F(Fills, AnArcHasTwoRoundEndsAndStandsStillWhileItGrows) {
    auto& arc = world.New("Arc").Add<UIFillAmountRadial>();
    // The pairs fit steps of 4.5 degrees: 90 makes 20 steps and 21 pairs, 100 makes 22.2, rounded
    // up to 23 steps and 24 pairs. The other 64 vertices are two ends of 32.
    for (const auto& [angle, pairs] : {std::pair(90.f, 21u), {0.f, 1u}, {100.f, 24u}}) {
        arc.SetAngle(angle);
        EXPECT_EQ(arc.Shape().positions.size(), 2 * pairs + 64);
    }
    EXPECT_FLOAT_EQ(arc.Shape().uv[0][2].y * 360, 261);
    // At 100 degrees the strip takes 48 vertices and the first end 32, so this one lies halfway
    // through the second end.
    const Vector3 tip = arc.Shape().positions[48 + 32 + 16];
    EXPECT_LT((tip - Vector3{12.5f, 37.5f}).Length(), 0.001f);

    const engine::LogCapture log;
    // The limit of 30 is accepted without a log line; 10 is refused with one, and the count stays
    // at 30.
    arc.SetSectorsCount(30);
    arc.SetSectorsCount(10);
    ASSERT_EQ(log.Lines().size(), 1u);
    EXPECT_EQ(log.Lines()[0].text,
              "Sectors count must be more than 30 and less then 200.You tried to set non-permitted value. Sectors "
              "count is 30 now.");
}

} // namespace
} // namespace shader_effects
