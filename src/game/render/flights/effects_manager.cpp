/*
 * Runs an effect from its start to its end, and builds the canvas that it is drawn on.
 * `PlayEffect` waits for the flight, then invokes the deferred actions of that id, then raises
 * `EffectDone`. That order lets a counter change only after its coins have landed, and before the
 * listeners hear of it.
 */
#include "game/render/flights/effects_manager.h"

#include "engine/base/first_with.h"
#include "engine/base/text.h"

namespace render {

using namespace engine;

const UiParticlesDataModel* UiParticlesDataProvider::GetUiParticlesDataModel(std::string_view id) const {
    return FirstWith(particles_data_models, &UiParticlesDataModel::id, id);
}

Task<Ref<scene::SceneObject>> UiParticlesFactory::CreateUiEffectsParentForWindow(std::string window_token,
                                                                                 int sorting_order) {
    const auto pattern = co_await windows_.GetCanvasByWindowType(window_token);
    // Ends in the log, as `OnEffectCanvas` catches it.
    if (!pattern) throw NullError("there is no canvas for the window " + window_token);
    ui::Canvas& canvas = ui_framework::windows::CreateCanvas(*pattern, config_.window_canvas_config, sorting_order, 0,
                                                             cameras_.UiCamera());
    // The canvas comes from a pool, and may have shown the tutorial before, in a higher layer.
    canvas.sorting_layer = 0;
    scene::SceneObject& object = canvas.GetObject();
    if (auto* const touches = object.Get<ui::GraphicRaycaster>()) object.Remove(*touches);
    object.name = "UiParticlesEffectCanvas";
    co_return Ref(object);
}

Task<> DynamicEffectsManager::PlayEffect(std::shared_ptr<IDynamicEffectController> controller) {
    co_await controller->Play(context_);
    // The shared pointer is held by this coroutine, so the controller and its id are still there
    // after the wait.
    counters_.InvokeDeferredActions(controller->EffectId());
    EffectDone.Raise(controller->EffectId());
}

std::string UiRegisteredElementsNamesHelper::HudProfileItem(game_foundation::user_data::UserProfileItemType type) {
    // A type whose text is "Coins" gives "profile.coins".
    return "profile." + Lowered(ToText(type));
}

} // namespace render
