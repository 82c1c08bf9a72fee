// The debug menu's page that completes lessons and takes them back.
#pragma once

#include "game/debug_menu/api/blocks.h"
#include "game/debug_menu/api/debug_menu.h"
#include "game/game_foundation/features_activator/features.h"
#include "game/tutorial/steps/step_controller.h"

namespace tutorial::steps {

// Draws the whole page again on each call from the controller's current state, and turns presses
// into calls on it. It keeps nothing but references, so the objects behind them have to outlive
// the page. The buttons for the whole tutorial release the save lock before they change anything,
// while those of a single step go straight to the controller.
class TutorialDebugMenu final : public debug_menu::BaseDebugMenu {
public:
    TutorialDebugMenu(debug_menu::IDebugMenuHolder& holder, TutorialGraphScenarioController& tutorial,
                      TutorialGraphTransactionHolder& transaction, app::saving::ITransactionsStorage& transactions,
                      game_foundation::features_activator::IFeaturesActivator& features)
        : BaseDebugMenu(holder, "Tutorial"),
          tutorial_(tutorial),
          transaction_(transaction),
          transactions_(transactions),
          features_(features) {}

    void Draw() override {
        if (tutorial_.IsTutorialCompleted()) gui::DrawLabelField("Tutorial completed");
        if (gui::DrawButton("Reset all steps")) {
            // The lock goes first: nothing is saved while it is held, and the reset has to reach
            // the profile.
            transactions_.StopTransaction(&transaction_);
            tutorial_.ResetTutorial();
        }
        if (gui::DrawButton("Complete tutorial and finalize features state")) {
            transactions_.StopTransaction(&transaction_);
            tutorial_.CompleteTutorial();
            // Comes last, when all the steps already count as completed.
            features_.ApplyFinalState();
        }
        gui::Space(20);
        debug_menu::DrawFact("Current step", tutorial_.HasActiveScenario() ? tutorial_.CurrentScenarioId() : "None");
        gui::Space(20);
        // The ids are a copy, so a press can change the completed steps in mid-loop.
        for (const std::string& id : tutorial_.AllStepIds()) DrawStep(id);
    }

private:
    void DrawStep(const std::string& id) {
        // A step that was completed twice still reads as completed after one press of "Reset", and
        // needs a second.
        const bool is_completed = tutorial_.IsStepCompleted(id);
        gui::Space(10);
        debug_menu::DrawFact("Step Id", id);
        debug_menu::DrawFact("Completed", is_completed);
        if (gui::DrawButton(is_completed ? "Reset" : "Complete", 200))
            is_completed ? tutorial_.ResetStep(id) : tutorial_.CompleteStep(id);
    }

    TutorialGraphScenarioController& tutorial_;
    TutorialGraphTransactionHolder& transaction_;
    app::saving::ITransactionsStorage& transactions_;
    game_foundation::features_activator::IFeaturesActivator& features_;
};

} // namespace tutorial::steps
