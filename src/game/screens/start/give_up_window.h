// Asks before Play drops the saved level.
#pragma once

#include "game/window_layer/api/action_type.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace screens::start {

using namespace window_layer;

// The default keeps the saved level, so an answer has to set the flag on purpose to drop it.
struct GiveUpPuzzleWindowScenarioResult {
    bool gives_up = false;
};

class GiveUpPuzzleWindowScenario final : public BaseWindowScenario {
public:
    GiveUpPuzzleWindowScenario() : BaseWindowScenario(ScenarioType::GiveUpPuzzle) {}

private:
    void InitActionsStorage() override {
        CompleteOnClose(WindowType::GiveUpPuzzle);
        // This only reports the answer. The start window clears the saved level when it resumes
        // with it.
        AddAction(WindowType::GiveUpPuzzle, UiElementActionType::OkButton,
                  [this] { CompleteScenario(GiveUpPuzzleWindowScenarioResult{.gives_up = true}); });
    }
    engine::Routine OnExecute() override { co_await AddWindow(WindowType::GiveUpPuzzle); }
    // Closing also gives an answer of this type, by which the start window knows that it must
    // forget the tap on Play.
    ScenarioResult ClosedResult() const override { return GiveUpPuzzleWindowScenarioResult{}; }
};

} // namespace screens::start
