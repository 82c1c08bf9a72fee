// Conditions that decide which templates a pool takes.
#pragma once

#include "engine/graphics/particles.h"
#include "library/bundles/references/references.h"
#include "library/ui_framework/pool/pool_scheme.h"

namespace ui_framework::pool {

struct LayerCondition final : IPoolCondition {
    int layer = 0;
    bool ValidateTemplate(const SceneObject& pattern, std::string_view) const override {
        return pattern.Layer() == layer;
    }
    static void Describe(auto& type) { type.Field("layer", &LayerCondition::layer); }
};

struct NamePrefixCondition final : IPoolCondition {
    std::string prefix;
    bool ValidateTemplate(const SceneObject& pattern, std::string_view) const override {
        return pattern.name.starts_with(prefix);
    }
    static void Describe(auto& type) { type.Field("prefix", &NamePrefixCondition::prefix); }
};

struct TagCondition final : IPoolCondition {
    std::string tag;
    bool ValidateTemplate(const SceneObject& pattern, std::string_view) const override { return pattern.tag == tag; }
    static void Describe(auto& type) { type.Field("tag", &TagCondition::tag); }
};

// Searches only active objects.
template <class T>
struct HasComponentInChildren : IPoolCondition {
    bool ValidateTemplate(const SceneObject& pattern, std::string_view) const override { return Has(pattern); }

private:
    // Templates belong to no world, so only the objects' own flags count.
    static bool Has(const SceneObject& object) {
        return object.IsActiveSelf() &&
               (object.Get<T>() ||
                std::ranges::any_of(object.Children(), [](const auto* child) { return Has(*child); }));
    }
};
struct HasParticleSystemInChildren final : HasComponentInChildren<engine::graphics::ParticleSystem> {};

// Takes the templates of one bundle. It works only when the GUID of the template is passed to the pool manager.
struct BundleCondition final : IPoolCondition {
    bundles::references::BundleReference bundle;
    bool ValidateTemplate(const SceneObject& pattern, std::string_view asset_guid) const override;
    static void Describe(auto& type) { type.Field("bundle", &BundleCondition::bundle); }
};

} // namespace ui_framework::pool
