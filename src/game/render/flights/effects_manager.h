// Plays the effects that fly over windows, with the templates that the content lists for them.
#pragma once

#include "game/app/api/deferred_animations.h"
#include "game/render/api/dynamic_effects.h"
#include "game/render/api/render_manager.h"
#include "library/bundles/references/references.h"
#include "library/ui_framework/windows/registered_elements.h"
#include "library/ui_framework/windows/ui_config.h"
#include "library/ui_framework/windows/windows_provider.h"

namespace render {

// The templates of one effect. A particle flight loads both and needs a `MoveParticlesComponent`
// on the first. A trail loads only `object_reference`, which needs a `MoveParticleTrailComponent`.
struct UiParticlesDataModel {
    // Compared with the controller's `EffectId`. For a flight to a currency's panel it is the
    // panel's id, such as "profile.coins".
    std::string id;
    // The root of `object_reference` has a `Mover`, that of `amount_reference` an `AmountComponent`.
    bundles::references::SceneObjectReference object_reference, amount_reference;

    // Data refers to the fields by these names, so renaming one here means changing the assets as
    // well.
    static void Describe(auto& type) {
        type.Field("id", &UiParticlesDataModel::id);
        type.Field("object_reference", &UiParticlesDataModel::object_reference);
        type.Field("amount_reference", &UiParticlesDataModel::amount_reference);
    }
};

// The list of all effects that can be played. Controllers keep a pointer to a model across their
// waits, so the list must not change while an effect plays.
struct UiParticlesDataProvider final : engine::Asset {
    std::vector<UiParticlesDataModel> particles_data_models;

    // Null for an unknown id.
    const UiParticlesDataModel* GetUiParticlesDataModel(std::string_view id) const;

    const engine::Type* DescribedType() const override { return &engine::TypeOf<UiParticlesDataProvider>(); }
    static void Describe(auto& type) {
        type.Field("particles_data_models", &UiParticlesDataProvider::particles_data_models);
    }
};

// Keeps only references, so the provider, the config and the cameras have to outlive it.
class UiParticlesFactory {
public:
    UiParticlesFactory(ui_framework::windows::IWindowsProvider& windows,
                       ui_framework::windows::UiScriptableConfigProvider& config, IGameRenderManager& cameras)
        : windows_(windows), config_(config), cameras_(cameras) {}

    // Makes a canvas like that of the window, which takes no touches. The caller has to destroy it.
    engine::Task<engine::Ref<engine::scene::SceneObject>> CreateUiEffectsParentForWindow(std::string window_token,
                                                                                         int sorting_order);

private:
    ui_framework::windows::IWindowsProvider& windows_;
    const ui_framework::windows::UiScriptableConfigProvider& config_;
    IGameRenderManager& cameras_;
};

// What a controller needs in order to play. `Play` takes it by reference and uses it after its
// waits, so it must exist until the effect has ended.
struct DynamicEffectsContext {
    ui_framework::windows::RegisteredUiElementsStorage& registered_elements;
    UiParticlesFactory& factory;
    const UiParticlesDataProvider& data;
};

// Keeps no list of running effects: each call of `PlayEffect` is a coroutine of its own, and
// several may run at once. Of two effects with the same id, the first to end already invokes the
// deferred actions of that id.
class DynamicEffectsManager final : public IDynamicEffectsManager {
public:
    DynamicEffectsManager(ui_framework::windows::RegisteredUiElementsStorage& registered_elements,
                          UiParticlesFactory& factory, UiParticlesDataProvider& data,
                          app::deferred_animations::IDeferredAnimationsManager& counters)
        : context_{registered_elements, factory, data}, counters_(counters) {}

    engine::Task<> PlayEffect(std::shared_ptr<IDynamicEffectController> controller) override;

private:
    // A member, not a local of `PlayEffect`, so one context serves all effects. The manager has to
    // outlive them.
    const DynamicEffectsContext context_;
    // Holds back changes, such as a counter's new number, until the effect with their id has
    // ended.
    app::deferred_animations::IDeferredAnimationsManager& counters_;
};

} // namespace render
