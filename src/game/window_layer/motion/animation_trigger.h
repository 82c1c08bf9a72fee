/*
 * Lets a view model drive an animator by name. The model carries an event of strings, and the view
 * subscribes to it when it becomes active and passes each string on as a trigger.
 */
#pragma once

#include "engine/animation/animator.h"
#include "game/game_foundation/models/dynamic_event.h"
#include "game/window_layer/held.h"
#include "game/window_layer/views/bound_view.h"

namespace window_layer::motion {

// Whoever raises the event needs to know neither the view nor its animator, just the names.
struct AnimationTriggerViewModel final : IViewModelMarkup {
    using Trigger = game_foundation::models::IDynamicEventReadonly<std::string>;
    explicit AnimationTriggerViewModel(Held<Trigger> trigger) : trigger(std::move(trigger)) {}
    const Held<Trigger> trigger;
};

// Sets a trigger of its animator whenever the model's event names one.
class AnimationTriggerView final : public BaseSpecificUiElementView<AnimationTriggerViewModel> {
public:
    // The strings that the event carries have to be names of this animator's triggers.
    Ref<engine::animation::Animator> animator;

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("animator", &AnimationTriggerView::animator);
    }

private:
    void OnStartActive() override {
        subscriptions +=
            ViewModel().trigger->Event.Subscribe([this](const std::string& name) { animator->SetTrigger(name); });
    }
};

} // namespace window_layer::motion
