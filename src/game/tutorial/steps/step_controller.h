// Plays the tutorial's steps, its lessons, one at a time, and keeps in the profile which are completed.
#pragma once

#include "game/app/api/saving.h"
#include "game/tutorial/graph/launcher.h"
#include "game/tutorial/graph/runner.h"
#include "game/window_layer/api/back_button.h"
#include "game/window_layer/api/scenario_type.h"
#include "library/core/serialize/memento.h"

namespace tutorial::steps {

using window_layer::ScenarioType;

class TutorialGraphVisualController;

// While one of the steps can start, the way to one scenario may lead to another.
struct OverridableNavigationTutorialGraphStepsConfig {
    std::string description;
    ScenarioType from = ScenarioType::Unknown, to = ScenarioType::Unknown;
    std::vector<std::string> steps;

    static void Describe(auto& type) {
        using Self = OverridableNavigationTutorialGraphStepsConfig;
        type.Field("description", &Self::description);
        type.Field("from", &Self::from);
        type.Field("to", &Self::to);
        type.Field("steps", &Self::steps);
    }
};

struct TutorialGraphConfig final : engine::Asset {
    std::vector<std::shared_ptr<graph::GraphConfig>> all_steps;
    std::vector<OverridableNavigationTutorialGraphStepsConfig> overridable_navigation_steps_configs;

    static void Describe(auto& type) {
        type.Field("all_steps", &TutorialGraphConfig::all_steps);
        type.Field("overridable_navigation_steps_configs", &TutorialGraphConfig::overridable_navigation_steps_configs);
    }
};

// A list and no set: a step that was completed twice stands in it twice.
class TutorialGraphDataRepositoryStorage {
public:
    engine::Event<> Changed;
    const std::vector<std::string>& CompletedSteps() const { return completed_steps_; }
    bool IsStepCompleted(std::string_view id) const { return std::ranges::count(completed_steps_, id) > 0; }
    void SaveCompletedStep(std::string id);
    // Removes the first entry of the step.
    void RemoveCompletedStep(std::string_view id);

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);

private:
    std::vector<std::string> completed_steps_;
};

// The tutorial's key to the save lock.
struct TutorialGraphTransactionHolder final : app::saving::ITransactionHolder {};

// The back button is blocked while a step plays.
class TutorialGraphScenarioController final : public graph::ITutorialGraphScenarioController,
                                              public graph::IGraphScenarioPlayer,
                                              public core::serialize::IMementoController {
public:
    TutorialGraphScenarioController(TutorialGraphConfig& config, TutorialGraphDataRepositoryStorage& storage,
                                    graph::RunGraphCommandFactory& runs,
                                    game_foundation::custom_events::ICustomEventsManager& bus,
                                    engine::Later<game_foundation::expressions::IExpressionsEvaluator> evaluator,
                                    graph::AllScenariosConfig& scenarios, TutorialGraphVisualController& visuals,
                                    window_layer::IDeviceBackButtonController& back_button,
                                    app::saving::ITransactionsStorage& transactions,
                                    TutorialGraphTransactionHolder& transaction);

    // --- the step that plays ---
    graph::GraphScenarioType Type() const override { return graph::GraphScenarioType::Tutorial; }
    IGraphScenarioController& Controller() override { return *this; }
    bool HasActiveScenario() const override { return run_ != nullptr; }
    // Empty while no step plays.
    const std::string& CurrentScenarioId() const { return current_id_; }
    // Refuses while a step plays, and a completed step that is not repeatable.
    bool PlayScenarioRequest(const std::shared_ptr<graph::GraphConfig>& step) override;
    // The step counts as completed, and its graph runs on.
    void CompleteScenarioRequest();
    // Stops the step that plays, without saving it as completed.
    void TryStopCurrentScenario();

    // --- all steps ---
    std::vector<std::string> AllStepIds() const;
    bool IsTutorialCompleted() const { return is_tutorial_completed_; }
    bool IsStepCompleted(std::string_view step_id) const override { return storage_.IsStepCompleted(step_id); }
    // These stop a step that they complete.
    void CompleteStep(const std::string& step_id);
    void CompleteTutorial();
    // These take back one completion of a step, and stop none.
    void ResetStep(const std::string& step_id);
    void ResetTutorial();

    // Whether it is not completed and a condition of its group holds; an empty one does not. Throws `KeyError` for a
    // step that no group starts.
    bool IsStepCanStart(std::string_view step_id) const;
    std::optional<ScenarioType> CheckNavigationOverride(ScenarioType current) const override;

    std::string MementoName() const override;
    core::serialize::IDataRepository GetMemento() override;
    void SetMemento(const core::serialize::IDataRepository& memento) override { storage_.DeSerialize(memento); }
    void Run() override { UpdateIsTutorialCompleted(); }
    void Stop() override {}

private:
    void HandleCompleted();
    // Releases all that the step held, and returns its id.
    std::string EndScenario();
    // Returns the id of the step that played. `ScenarioStopped` is left to the caller, as it starts the next step.
    std::optional<std::string> BreakOff();
    void RemoveVisualStep();
    void UpdateIsTutorialCompleted();
    void TellChange();

    TutorialGraphConfig& config_;
    TutorialGraphDataRepositoryStorage& storage_;
    graph::RunGraphCommandFactory& runs_;
    game_foundation::custom_events::ICustomEventsManager& bus_;
    engine::Later<game_foundation::expressions::IExpressionsEvaluator> evaluator_;
    graph::AllScenariosConfig& scenarios_;
    TutorialGraphVisualController& visuals_;
    window_layer::IDeviceBackButtonController& back_button_;
    app::saving::ITransactionsStorage& transactions_;
    TutorialGraphTransactionHolder& transaction_;

    std::shared_ptr<graph::RunGraphCommand> run_;
    std::string current_id_;
    engine::Subscription run_end_;
    bool is_tutorial_completed_ = false;
};

} // namespace tutorial::steps
