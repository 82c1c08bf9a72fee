// Makes one mesh of many sprites that never move. They must share an atlas and the default sprite material.
#pragma once

#include "library/shader_effects/shared/vocabulary.h"

namespace shader_effects {

struct SpriteMeshBakerException : engine::Error {
    using Error::Error;
};
struct BakeSpriteDuplicateComponentException : SpriteMeshBakerException {
    using SpriteMeshBakerException::SpriteMeshBakerException;
};

class SpriteMeshBaker {
public:
    void AddSprite(const SpritePointer& sprite, const Matrix& placement, Color color);
    std::shared_ptr<Mesh> Bake() const { return std::make_shared<Mesh>(mesh_); }
    static Mesh GenerateMeshFromSprite(const Sprite& sprite, Color color);

private:
    Mesh mesh_;
};

namespace SpriteMeshBakerTool {

enum Options {
    OnlyStatic = 2, // objects with the tag "Static"
    IncludeInactive = 4,
    SortBySortingOrder = 8,
    SortByZ = 16,
    SortByLayer = 32,
    SortBySiblingIndex = 64,
    SpriteSorting = SortBySortingOrder | SortByZ | SortByLayer | SortBySiblingIndex
};

// A mesh in the root's coordinates. Throws `SpriteMeshBakerException` for what can't be baked; what would look or
// behave differently afterwards is logged, and baked all the same.
std::shared_ptr<Mesh> BakeAllSpriteInChildren(const SceneObject* root, const Texture* affiliation_atlas, int options);

// --- the steps of baking ---
// The nearest ancestor of the root that has a baker of its own; null when none has.
SceneObject* GetParentWithDuplicate(const SceneObject& root);
std::vector<SpriteRenderer*> GetRenderers(const SceneObject& root, int options);
bool CheckBehaviourAffiliation(const SceneObject& root);
bool CheckAffiliationMaterial(const SceneObject& root, int options);
// The order of drawing: the lesser renderer is drawn first.
std::partial_ordering RenderComparison(const Renderer& x, const Renderer& y, int options);
std::shared_ptr<Mesh> Bake(const std::vector<SpriteRenderer*>& renderers, const SceneObject& root, int options);

} // namespace SpriteMeshBakerTool

// When it starts, it replaces all objects below its own with one mesh.
class BakeSprites final : public Component {
public:
    // Any sprite from the atlas of the sprites that are baked.
    SpritePointer affiliation_sprite;
    // The alpha for an atlas that has none, such as a compressed one. It is read from the red channel.
    std::shared_ptr<Texture> alpha_texture;
    int sorting_order = 0;
    // When code sets this mesh, it is shown and nothing is baked.
    std::shared_ptr<Mesh> baked_mesh;

    void ApplyBakedMesh();
    void DestroyChilds();

    void Start() override;

    static void Describe(auto& type) {
        type.Field("affiliation_sprite", &BakeSprites::affiliation_sprite);
        type.Field("alpha_texture", &BakeSprites::alpha_texture);
        type.Field("sorting_order", &BakeSprites::sorting_order);
    }
};

} // namespace shader_effects
