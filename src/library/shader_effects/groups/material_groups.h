// While a group is enabled, everything of one kind on and below its object is drawn with one material.
#pragma once

#include "engine/ui/graphic.h"
#include "library/shader_effects/shared/helpers.h"

namespace shader_effects {

template <class Drawn>
class GroupsBase : public Component {
public:
    MaterialPointer new_material;
    std::vector<Ref<Drawn>> ignored_objects;

    // Objects that are inactive now, or are added later, keep their own material.
    void Enabled() {
        if (!new_material || !switched_.empty()) return;
        for (Drawn* const drawn : FindSwitchedOn<Drawn>(GetObject()))
            if (std::ranges::count(ignored_objects, Ref<Drawn>(drawn)) == 0)
                switched_.emplace_back(drawn, Exchange(*drawn, new_material));
    }
    void Disabled() {
        for (const auto& [drawn, own] : std::exchange(switched_, {}))
            if (drawn) Exchange(*drawn, own);
    }

    void OnEnable() override { Enabled(); }
    void OnDisable() override { Disabled(); }

    static void Describe(auto& type) {
        type.Field("new_material", &GroupsBase::new_material);
        type.Field("ignored_objects", &GroupsBase::ignored_objects);
    }

private:
    static MaterialPointer Exchange(Renderer& renderer, MaterialPointer material) {
        MaterialPointer own = renderer.SharedMaterial();
        renderer.SetSharedMaterial(std::move(material));
        return own;
    }
    static MaterialPointer Exchange(engine::ui::Graphic& graphic, MaterialPointer material) {
        MaterialPointer own = graphic.Material();
        graphic.SetMaterial(std::move(material));
        return own;
    }

    std::vector<std::pair<Ref<Drawn>, MaterialPointer>> switched_;
};

struct GraphicGroup final : GroupsBase<engine::ui::Graphic> {};
struct RendererMaterialGroup final : GroupsBase<Renderer> {};
struct SpriteRendererGroup final : GroupsBase<SpriteRenderer> {};

} // namespace shader_effects
