/*
 * Merges the sprites below an object into a single mesh, so that one renderer can draw them all.
 * At its start, `BakeSprites` has the tool functions check the hierarchy, collect the sprite
 * renderers, sort them and add their shapes to one mesh in the root's space. It then puts the mesh
 * and a new material on its own object and destroys the children. That order matters: the sprites
 * are read while the children exist, and the children go only after the mesh is in place.
 */
#include "library/shader_effects/meshes/baker.h"

#include "engine/base/log.h"
#include "library/shader_effects/shared/helpers.h"
#include "library/shader_effects/shared/shaders.h"

namespace shader_effects {

using engine::LogError;
using engine::scene::Inactive;

constexpr std::string_view log_sender = "shader_effects.SpriteMeshBaker";

void SpriteMeshBaker::AddSprite(const SpritePointer& sprite, const Matrix& placement, Color color) {
    if (sprite) mesh_.Add(GenerateMeshFromSprite(*sprite, color), placement);
}

// The texture coordinates are copied unchanged, so they fit only the texture that the sprite was
// cut from. The whole mesh is drawn with one main texture, so its sprites have to share it. The
// renderer's colour goes into the vertices, as the sprites no longer have materials or renderers
// of their own.
Mesh SpriteMeshBaker::GenerateMeshFromSprite(const Sprite& sprite, Color color) {
    const Mesh& shape = sprite.shape;
    return {.positions = shape.positions,
            .colors = std::vector(shape.positions.size(), ToBytes(color)),
            .uv = {shape.uv[0]},
            .indices = shape.indices};
}

namespace SpriteMeshBakerTool {

// Broken preconditions throw before anything is baked. The two affiliation checks only log, and
// baking goes on.
std::shared_ptr<Mesh> BakeAllSpriteInChildren(const SceneObject* root, const Texture* affiliation_atlas, int options) {
    if (!root) throw SpriteMeshBakerException("Root SceneObject is null");
    if (!affiliation_atlas) throw SpriteMeshBakerException("Affiliation atlas is null");
    // `BakeSprites` destroys only the children afterwards, so a sprite on the root itself would
    // stay beside the mesh.
    if (root->Get<Renderer>())
        throw SpriteMeshBakerException("Object \"" + root->name + "\" must not contains any Renderer component.");
    if (const SceneObject* const baked = GetParentWithDuplicate(*root))
        throw BakeSpriteDuplicateComponentException("Parent object " + baked->name +
                                                    " already has the BakeSprite component");
    if (!CheckBehaviourAffiliation(*root))
        LogError(log_sender, "Some objects have custom FrameHost components. This may disturb the logic");
    if (!CheckAffiliationMaterial(*root, options))
        LogError(log_sender, "Some objects have custom Material for render.");
    return Bake(GetRenderers(*root, options), *root, options);
}

SceneObject* GetParentWithDuplicate(const SceneObject& root) {
    // The search starts at the parent, so that the root's own `BakeSprites` is not taken for a
    // duplicate.
    const BakeSprites* const above = root.Parent() ? root.Parent()->FindInParents<BakeSprites>() : nullptr;
    return above ? &above->GetObject() : nullptr;
}

std::vector<SpriteRenderer*> GetRenderers(const SceneObject& root, int options) {
    auto renderers = root.FindAll<SpriteRenderer>(options & IncludeInactive ? Inactive::Include : Inactive::Skip);
    if (options & OnlyStatic)
        std::erase_if(renderers, [](const auto* found) { return found->GetObject().tag != "Static"; });
    return renderers;
}

// Stops at the first component that is neither `BakeSprites` nor a type of the engine. Such a
// component would be destroyed along with its child object.
bool CheckBehaviourAffiliation(const SceneObject& root) {
    for (const Component* const component : root.FindAll<Component>()) {
        const std::type_info& type = *component->GetType().id;
        if (type == typeid(BakeSprites) || engine::NameOf(type).starts_with("engine::")) continue;
        LogError(log_sender, "Object <color=red>" + component->GetObject().name + "</color> has FrameHost component");
        return false;
    }
    return true;
}

bool CheckAffiliationMaterial(const SceneObject& root, int options) {
    // The same options as for baking are used, so only sprites that will be baked are looked at.
    // Those without a material pass.
    for (const SpriteRenderer* const renderer : GetRenderers(root, options)) {
        if (!renderer->SharedMaterial() || renderer->SharedMaterial()->shader->name == ShaderNames::SpriteDefault)
            continue;
        LogError(log_sender, "Object " + renderer->GetObject().name + " has custom shader for render");
        return false;
    }
    return true;
}

// Compares layer, order, depth and sibling index in turn; a criterion that is switched off counts
// as 0 for both and decides nothing. Z is negated so that larger values come first: 5 and 1 become
// -5 and -1, and the sprite at 5 is drawn beneath the one at 1.
std::partial_ordering RenderComparison(const Renderer& x, const Renderer& y, int options) {
    const auto rank = [options](const Renderer& renderer) {
        const SceneObject& object = renderer.GetObject();
        return std::tuple(options & SortByLayer ? renderer.sorting_layer : 0,
                          options & SortBySortingOrder ? renderer.sorting_order : 0,
                          options & SortByZ ? -object.Position().z : 0,
                          options & SortBySiblingIndex ? object.SiblingIndex() : 0);
    };
    return rank(x) <=> rank(y);
}

std::shared_ptr<Mesh> Bake(const std::vector<SpriteRenderer*>& renderers, const SceneObject& root, int options) {
    if (renderers.empty()) throw SpriteMeshBakerException("SpriteRenderer list is null or empty");
    // Sprites that compare equal keep their order.
    const auto is_before = [options](auto* x, auto* y) { return RenderComparison(*x, *y, options) < 0; };
    const std::multiset<SpriteRenderer*, decltype(is_before)> sorted(renderers.begin(), renderers.end(), is_before);
    const Matrix to_root = root.ToWorld().Inverse();
    SpriteMeshBaker baker;
    // Triangles of one mesh are drawn in the order of their indices, so the order of adding
    // replaces the sorting of the separate renderers.
    for (const SpriteRenderer* const renderer : sorted) {
        const Matrix flip = Matrix::Placed({}, {}, {renderer->flip_x ? -1.f : 1.f, renderer->flip_y ? -1.f : 1.f, 1});
        // The matrices apply from right to left: flip around the sprite's origin, then to the
        // world, then into the root's space. With `flip_x`, a point at x = 1 in a child placed at
        // x = 3 ends at 2. The mesh therefore follows the root when it moves.
        baker.AddSprite(renderer->sprite, to_root * renderer->GetObject().ToWorld() * flip, renderer->color);
    }
    return baker.Bake();
}

} // namespace SpriteMeshBakerTool

// --- BakeSprites ---

void BakeSprites::Start() {
    using namespace SpriteMeshBakerTool;
    try {
        const Texture* const atlas = affiliation_sprite ? affiliation_sprite->Picture().get() : nullptr;
        // A mesh that is already set is used as it is, and the sprites are not read.
        if (!baked_mesh) baked_mesh = BakeAllSpriteInChildren(&GetObject(), atlas, SpriteSorting);
    } catch (const BakeSpriteDuplicateComponentException& error) {
        // The baker above includes these sprites in its own mesh, so they must stay.
        return engine::LogWarning(log_sender, error.what());
    }
    // This throws without an affiliation sprite, which leaves the children in place.
    ApplyBakedMesh();
    DestroyChilds();
}

void BakeSprites::ApplyBakedMesh() {
    if (!affiliation_sprite)
        throw SpriteMeshBakerException(
            "Affiliation sprite is null. Check Affiliation Atlas in the BakeSprites component");
    const auto material = std::make_shared<Material>(FindShader(*this, ShaderNames::SpriteMeshBake));
    material->values.Set("_MainTex", PlacedTexture{affiliation_sprite->Picture()});
    if (alpha_texture) {
        material->values.Set("_AlphaTex", PlacedTexture{alpha_texture});
        material->keywords.push_back("ETC1_EXTERNAL_ALPHA");
    }
    auto& renderer = GetObject().GetOrAdd<MeshRenderer>();
    renderer.mesh = baked_mesh;
    // The whole mesh has one place among other renderers; the orders of the single sprites count
    // only within it.
    renderer.sorting_order = sorting_order;
    renderer.SetSharedMaterial(material);
}

// The loop relies on `Destroy` taking the child out of the list at once; otherwise it would not
// end.
void BakeSprites::DestroyChilds() {
    while (!GetObject().Children().empty()) GetObject().Children().back()->Destroy();
}

} // namespace shader_effects
