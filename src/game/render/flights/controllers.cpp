/*
 * Plays the two kinds of flying effect as coroutines. Each finds its model by the effect's id,
 * gets a canvas over the window, copies the loaded templates onto it and waits for their mover.
 * Whatever is copied belongs to that canvas, so deleting it is the only clean-up. An error on the
 * way is logged and goes no further.
 */
#include "game/game_foundation/logger/project_logger.h"
#include "game/packs/api/loading.h"
#include "game/render/flights/effects_manager.h"
#include "game/render/flights/movers.h"
#include "library/bundles/references/loading.h"
#include "library/ui_framework/pool/pool_manager.h"

namespace render {

using namespace engine;
using bundles::references::LoadRequired;
using game_foundation::logger::ProjectLogger;
using scene::SceneObject;

namespace {

constexpr int canvas_order = 100;
// A window waits for its flights, so particles that never run out must not hold it for ever.
constexpr float longest_flight_seconds = 10;

const UiParticlesDataModel* FindModel(const DynamicEffectsContext& context, const std::string& effect_id) {
    const UiParticlesDataModel* const model = context.data.GetUiParticlesDataModel(effect_id);
    if (!model) ProjectLogger::LogError("UiParticlesDataProvider does not contain effect with id " + effect_id);
    return model;
}

// Makes the canvas, lets `play` use it, and destroys it however that ends.
Task<> OnEffectCanvas(const DynamicEffectsContext& context, std::string window_token,
                      std::function<Task<>(Ref<SceneObject>)> play) {
    // Declared outside the `try`, so that it can be deleted after a failure too. It stays empty if
    // making the canvas fails.
    Ref<SceneObject> canvas;
    try {
        canvas = co_await context.factory.CreateUiEffectsParentForWindow(window_token, canvas_order);
        co_await play(canvas);
    } catch (...) {
        // Not thrown on, so `DynamicEffectsManager::PlayEffect` still runs the deferred actions of
        // an effect that failed.
        LogCurrentException("render.DynamicEffects");
    }
    if (canvas) ui_framework::pool::PoolManager::Current().Delete(*canvas);
}

// Copies the template under the canvas and returns the component asked for. Throwing without
// deleting the copy is enough, since `OnEffectCanvas` catches the error and deletes the canvas.
template <class Component>
Component& Place(const scene::Template& pattern, SceneObject& canvas, Vector3 position) {
    SceneObject* const copy = canvas.GetWorld().Copy(pattern, &canvas);
    Component* const component = copy ? copy->Get<Component>() : nullptr;
    if (!component) throw StateError("template " + pattern.name + " has no " + NameOf(typeid(Component)));
    copy->SetPosition(position);
    return *component;
}

// Starts the mover, and waits until it has arrived, was stopped, cancelled or destroyed, or takes too long.
Task<> Move(std::string effect_id, Ref<Mover> mover, Vector3 target,
            std::shared_ptr<packs::loading::ICancelToken> cancel_token = nullptr) {
    const scene::World& world = mover->GetWorld();
    // The limit includes the mover's own delay: with a `move_delay` of 3 seconds, 7 are left for
    // the flight.
    const float deadline = world.Time() + longest_flight_seconds;
    mover->Play(target);
    // The mover is tested first in every pass, because it may have gone with its window during the
    // wait. A null token never cancels.
    while (mover && mover->IsPlaying() && !(cancel_token && cancel_token->Cancel())) {
        if (world.Time() > deadline) co_return ProjectLogger::LogError("The effect " + effect_id + " does not end");
        co_await EndOfFrame();
    }
}

} // namespace

Task<> UiParticlesFlightDynamicEffectController::Play(const DynamicEffectsContext& context) {
    // Looks the element up anew at each call. A pointer from before a wait could point to an
    // element that is gone.
    const auto find = [&](const std::string& id) {
        return context.registered_elements.TryGetElement(window_token_, id);
    };
    // Both ends are checked before anything is loaded, so a missing one costs no canvas.
    for (const std::string& id : {from_element_id_, to_element_id_})
        if (!find(id)) co_return ProjectLogger::LogError("Can not find registered ui element with id " + id);
    const UiParticlesDataModel* const model = FindModel(context, effect_id_);
    if (!model) co_return;

    // The lambda is a coroutine that uses `model` and `context` by reference, so it has to be
    // awaited here, while this frame still exists.
    co_await OnEffectCanvas(context, window_token_, [&](Ref<SceneObject> canvas) -> Task<> {
        auto loading_effect = LoadRequired(model->object_reference),
             loading_amount = LoadRequired(model->amount_reference);
        const auto effect = co_await loading_effect;
        const auto amount = co_await loading_amount;
        // The window may have closed meanwhile.
        const auto *const from = find(from_element_id_), *const to = find(to_element_id_);
        if (!effect || !amount || !canvas || !from || !to) co_return;

        // Read once. If the panel moves during the flight, the particles still go to its old
        // place.
        const Vector3 start = from->GetObject().Position(), target = to->GetObject().Position();
        // Asks for the base class, so the template may steer its particles by speed or by curve.
        const Ref<Mover> mover = Place<MoveParticlesComponent>(*effect, *canvas, start);
        Place<AmountComponent>(*amount, *canvas, start).SetAmount(amount_);
        co_await Move(effect_id_, mover, target);
    });
}

Task<> UiParticleTrailEffectController::Play(const DynamicEffectsContext& context) {
    const UiParticlesDataModel* const model = FindModel(context, effect_id_);
    if (!model) co_return;

    co_await OnEffectCanvas(context, window_token_, [&](Ref<SceneObject> canvas) -> Task<> {
        const auto effect = co_await LoadRequired(model->object_reference);
        if (!effect || !canvas) co_return;
        co_await Move(effect_id_, Place<MoveParticleTrailComponent>(*effect, *canvas, from_), to_, cancel_token_);
    });
}

} // namespace render
