/*
 * Checks meshes that are built from sprites or from settings: the baker that merges the sprites
 * below a root into one mesh, and the light whose quad carries its parameters in the vertices. The
 * baker is reached both through its component, whose result is read after a step of the world, and
 * by a direct call that returns the mesh or throws.
 */
#include "engine/base/log.h"
#include "library/shader_effects/meshes/baker.h"
#include "library/shader_effects/meshes/quads.h"
#include "library/shader_effects/sprites/dirty.h"
#include "tests/library/shader_effects/effects_world.h"

namespace shader_effects {
namespace {

using EffectMeshes = EffectsWorld;
using namespace SpriteMeshBakerTool;

TEST_F(EffectMeshes, SpritesAreBakedFromFarToNearInTheRootsSpace) {
    SceneObject& root = world.New("Wood");
    root.SetLocalPosition({5, 5});
    NewRenderer(&root).flip_x = true;
    NewRenderer(&root).GetObject().SetLocalPosition({1, 0, 2});
    root.Add<BakeSprites>().affiliation_sprite = NewSprite();
    world.Step(0.1f);
    const Mesh& baked = *root.Get<MeshRenderer>()->mesh;
    ASSERT_EQ(baked.positions.size(), 8u);
    // The sprite at depth 2 comes first although it was added last. It reaches 0.4 to each side,
    // so its left corner is at 1 - 0.4 = 0.6; the root's own position of 5 does not enter.
    EXPECT_FLOAT_EQ(baked.positions[0].x, 0.6f);
    // The flip puts the first corner of the nearer sprite on the right, at 0.4 instead of -0.4.
    EXPECT_FLOAT_EQ(baked.positions[4].x, 0.4f);
    EXPECT_TRUE(root.Children().empty());
}

TEST_F(EffectMeshes, SpritesThatCannotBeBakedAreRefusedAndThoseThatWouldLookDifferentAreLogged) {
    const engine::LogCapture log;
    SceneObject& root = world.New("Wood");
    const auto bake = [&](const SceneObject& object) {
        return BakeAllSpriteInChildren(&object, atlas.get(), SpriteSorting);
    };
    EXPECT_THROW(bake(root), SpriteMeshBakerException);
    SpriteRenderer& tree = NewRenderer(&root);
    // The object's own renderer does not count as one of its children, so there is nothing to
    // bake.
    EXPECT_THROW(bake(tree.GetObject()), SpriteMeshBakerException);
    root.Add<BakeSprites>();
    // Inner has no sprites either, yet the duplicate is what is reported: the search for a baking
    // component above comes first.
    EXPECT_THROW(bake(root.NewChild("Inner")), BakeSpriteDuplicateComponentException);
    EXPECT_TRUE(log.Lines().empty());

    tree.GetObject().Add<SpriteDirty>();
    tree.SetSharedMaterial(std::make_shared<Material>(Shader::Solid()));
    // An extra component and a foreign material do not stop the baking; they are logged as errors
    // and the mesh is still made.
    EXPECT_FALSE(bake(root)->IsEmpty());
    EXPECT_EQ(log.Count(engine::LogChannel::Error), 4);
}

TEST_F(EffectMeshes, ALightPassesItsSettingsToTheShaderInItsVertices) {
    auto& light = world.New("Light").Add<SpriteVolumeLight>();
    light.skew = 0.5f, light.speed = 2, light.up_color = {};
    world.Step(0.1f);
    const Mesh& quad = *light.GetMeshRenderer().mesh;
    EXPECT_EQ(quad.positions[2], Vector3(1, 1));
    // The skew of 0.5 moves the two corners with v = 0 sideways, from 0 to 0.5 and from 1 to 1.5.
    // The other two stay at 0 and 1.
    EXPECT_EQ(quad.uv[0], (std::vector<Vector2>{{0.5f, 0}, {0, 1}, {1, 1}, {1.5f, 0}}));
    // The speed of 2 travels in the x of the normal.
    EXPECT_EQ(quad.normals[3], Vector3(2, 0, 1));
    EXPECT_EQ(quad.colors[0].a, 0);
    EXPECT_EQ(quad.colors[1].a, 255);
}

} // namespace
} // namespace shader_effects
