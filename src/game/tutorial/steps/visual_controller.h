// Shows one visual step at a time over a window: holes in a blackout, a hand, words, and the ways to go on.
#pragma once

#include "game/game_foundation/custom_events/custom_events.h"
#include "game/tutorial/api/graph_scenarios.h"
#include "game/tutorial/views/provider.h"
#include "game/window_layer/api/window_type.h"
#include "library/ui_framework/windows/registered_elements.h"

namespace tutorial::steps {

// A "source" says what ended a step: the id of a click target, "message_box", "tap_to_continue", "skip_steps", or what
// a block has given. The bus hears it with TutorialStepRemoved.
class TutorialGraphVisualController final : public graph::ITutorialGraphVisualController {
public:
    TutorialGraphVisualController(views::TutorialGraphViewsProvider& views,
                                  ui_framework::windows::RegisteredUiElementsStorage& elements,
                                  game_foundation::custom_events::ICustomEventsManager& bus,
                                  render::IGameRenderManager& cameras)
        : views_(views), elements_(elements), bus_(bus), cameras_(cameras) {}

    // Raised before the parts with a delay are shown, even a delay of 0.
    engine::Event<> Started;
    // Raised with the source when a step was completed.
    engine::Event<const std::string&> Completed;

    bool StepInProgress() const override;
    // Whether there is a step, also one that still waits for its templates.
    bool HasStep() const { return step_ != nullptr; }

    // Ends when every part is shown or has given up. A missing element is an error in the log, and costs its part.
    engine::Task<> AddStep(window_layer::WindowType window_type, engine::Ref<engine::scene::SceneObject> parent,
                           views::TutorialVisualStepConfig config);
    void CompleteStep(std::string source);
    // Closing its window does not end a step; only these two do.
    void RemoveStep(std::string source);

private:
    class Step;

    views::TutorialGraphViewsProvider& views_;
    ui_framework::windows::RegisteredUiElementsStorage& elements_;
    game_foundation::custom_events::ICustomEventsManager& bus_;
    render::IGameRenderManager& cameras_;
    std::shared_ptr<Step> step_;
};

} // namespace tutorial::steps
