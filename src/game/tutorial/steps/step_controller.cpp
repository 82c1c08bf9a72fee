/*
 * Runs the graph of one step at a time and records the ids of completed steps in a list, which is
 * all that goes into the save. PlayScenarioRequest starts a run, and its end leads to
 * HandleCompleted; steps completed or stopped by hand go through BreakOff instead, which stops the
 * graph first. Both paths meet in EndScenario, which clears the run, the current id and the back
 * button's blocker together. That has to happen before listeners hear of the end, because they may
 * start the next step at once.
 */
#include "game/tutorial/steps/step_controller.h"

#include "engine/base/first_with.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/game_foundation/saving/save_utils.h"
#include "game/tutorial/steps/visual_controller.h"

namespace tutorial::steps {

using core::serialize::IDataRepository;
using game_foundation::logger::ProjectLogger;

// --- the completed steps ---

static constexpr std::string_view completed_steps_key = "completed_steps";

void TutorialGraphDataRepositoryStorage::SaveCompletedStep(std::string id) {
    completed_steps_.push_back(std::move(id));
    Changed.Raise();
}

// Changed is raised even when the id was not found. From the list A, B, A, removing A leaves B, A,
// so A still counts as completed.
void TutorialGraphDataRepositoryStorage::RemoveCompletedStep(std::string_view id) {
    if (const auto first = std::ranges::find(completed_steps_, id); first != completed_steps_.end())
        completed_steps_.erase(first);
    Changed.Raise();
}

void TutorialGraphDataRepositoryStorage::Serialize(IDataRepository& repository) const {
    repository.Put(completed_steps_key, completed_steps_);
}

bool TutorialGraphDataRepositoryStorage::DeSerialize(const IDataRepository& repository) {
    // Replaces the whole list without raising Changed. The controller's cached completed flag is
    // not refreshed here either; its Run does that after loading.
    completed_steps_ = repository.Get(completed_steps_key, std::vector<std::string>());
    return true;
}

// --- the step that plays ---

TutorialGraphScenarioController::TutorialGraphScenarioController(
    TutorialGraphConfig& config, TutorialGraphDataRepositoryStorage& storage, graph::RunGraphCommandFactory& runs,
    game_foundation::custom_events::ICustomEventsManager& bus,
    engine::Later<game_foundation::expressions::IExpressionsEvaluator> evaluator, graph::AllScenariosConfig& scenarios,
    TutorialGraphVisualController& visuals, window_layer::IDeviceBackButtonController& back_button,
    app::saving::ITransactionsStorage& transactions, TutorialGraphTransactionHolder& transaction)
    : config_(config),
      storage_(storage),
      runs_(runs),
      bus_(bus),
      evaluator_(evaluator),
      scenarios_(scenarios),
      visuals_(visuals),
      back_button_(back_button),
      transactions_(transactions),
      transaction_(transaction) {}

// All the refusals come before the first side effect, so a refused request leaves no blocker on
// the back button and raises no event.
bool TutorialGraphScenarioController::PlayScenarioRequest(const std::shared_ptr<graph::GraphConfig>& step) {
    if (!step || !step->graph_data) {
        ProjectLogger::LogError("[ScenarioController::PlayScenarioRequest] step == null.");
        return false;
    }
    if (run_ || (IsStepCompleted(step->id) && !step->is_repeatable)) return false;

    back_button_.AddBlocker(this);
    // Listeners hear this before the run exists: HasActiveScenario is still false, and the id
    // comes to them only as the argument.
    ScenarioStarted.Raise(step->id);
    // The local pointer keeps the run alive through Execute, even if the step ends during it and
    // `run_` is cleared.
    const auto run = run_ = runs_.Create(step->graph_data);
    current_id_ = step->id;
    // Subscribed before Execute, or an end that comes during it would go unnoticed.
    run_end_ = run->Completed.Subscribe(this, &TutorialGraphScenarioController::HandleCompleted);
    run->Execute();
    return true;
}

void TutorialGraphScenarioController::HandleCompleted() {
    const std::string id = EndScenario();
    storage_.SaveCompletedStep(id);
    // Counted before the listeners are called: they may start the next step, which may even end.
    const int count = int(storage_.CompletedSteps().size());
    // Refreshed before the listeners are called, so that IsTutorialCompleted is already right for
    // them when this was the last step.
    UpdateIsTutorialCompleted();
    ScenarioCompleted.RaiseToEach(id);
    try {
        // The count is the length of the list, with repeats: after A, B and A again it is 3,
        // though only two steps were played.
        bus_.ThrowEvent(graph::CustomEventTriggerType::TutorialStepCompleted, {{"step", count}, {"step_name", id}});
    } catch (...) {
        // An error from the bus stops here, so that MementoChanged is still raised.
        engine::LogCurrentException("steps.TutorialGraphScenarioController");
    }
    MementoChanged.Raise(*this);
}

std::string TutorialGraphScenarioController::EndScenario() {
    // Without this, a graph that runs on after CompleteScenarioRequest could complete its step a
    // second time when it ends.
    run_end_ = {};
    run_ = nullptr;
    back_button_.RemoveBlocker(this);
    if (transactions_.HasTransaction(&transaction_)) {
        // With the lock held, nothing would be saved any more.
        ProjectLogger::LogError("The tutorial step " + current_id_ + " has ended with the save lock held");
        transactions_.StopTransaction(&transaction_);
    }
    return std::exchange(current_id_, {});
}

void TutorialGraphScenarioController::CompleteScenarioRequest() {
    // The graph may go on to its end when the visual step is removed, and the next scenario may start.
    const auto run = run_;
    RemoveVisualStep();
    // If run A ended during the removal, it was already handled, and `run_` is null or the next
    // run B. The comparison then keeps A from being counted twice, and B from being completed in
    // its place.
    if (run && run == run_) HandleCompleted();
}

void TutorialGraphScenarioController::TryStopCurrentScenario() {
    if (const auto stopped = BreakOff()) ScenarioStopped.Raise(*stopped);
}

std::optional<std::string> TutorialGraphScenarioController::BreakOff() {
    // The graph is stopped first: it would go on when its visual step is removed, and show the next one.
    std::optional<std::string> id;
    if (run_) {
        run_->Stop();
        id = EndScenario();
    }
    // Done with or without a run, so a visual step that stands alone goes too.
    RemoveVisualStep();
    return id;
}

void TutorialGraphScenarioController::RemoveVisualStep() {
    // The check avoids the error that RemoveStep logs when there is nothing to remove. HasStep
    // also covers a step that is still waiting for its templates.
    if (visuals_.HasStep()) visuals_.RemoveStep("");
}

// --- all steps ---

std::vector<std::string> TutorialGraphScenarioController::AllStepIds() const {
    std::vector<std::string> ids;
    for (const auto& step : config_.all_steps)
        if (step) ids.push_back(step->id);
    return ids;
}

// Adds an entry even for a step that is already completed. Another step that plays meanwhile is
// left alone.
void TutorialGraphScenarioController::CompleteStep(const std::string& step_id) {
    const std::string id = step_id; // it may be `current_id_` itself
    const auto stopped = id == current_id_ ? BreakOff() : std::nullopt;
    storage_.SaveCompletedStep(id);
    TellChange();
    // Raised last: a listener that starts the next step finds this one already saved as completed.
    if (stopped) ScenarioStopped.Raise(*stopped);
}

void TutorialGraphScenarioController::CompleteTutorial() {
    const auto stopped = BreakOff();
    // One entry per configured step, completed before or not, and a single MementoChanged for all
    // of them.
    for (const std::string& id : AllStepIds()) storage_.SaveCompletedStep(id);
    TellChange();
    if (stopped) ScenarioStopped.Raise(*stopped);
}

void TutorialGraphScenarioController::ResetStep(const std::string& step_id) {
    storage_.RemoveCompletedStep(step_id);
    TellChange();
}

void TutorialGraphScenarioController::ResetTutorial() {
    for (const std::string& id : AllStepIds()) ResetStep(id);
}

bool TutorialGraphScenarioController::IsStepCanStart(std::string_view step_id) const {
    // This holds for repeatable steps too: PlayScenarioRequest would accept one again, but it is
    // not reported here.
    if (IsStepCompleted(step_id)) return false;
    return std::ranges::any_of(scenarios_.GetConfig(Type()).GetGroupByScenarioStepId(step_id).execute_descriptions,
                               [&](const auto& one) { return evaluator_->Evaluate<bool>(one.condition); });
}

// One entry decides. Once an entry for `current` is found, no other is tried, even if none of its
// steps can start.
std::optional<ScenarioType> TutorialGraphScenarioController::CheckNavigationOverride(ScenarioType current) const {
    const auto* const first = engine::FirstWith(config_.overridable_navigation_steps_configs,
                                                &OverridableNavigationTutorialGraphStepsConfig::from, current);
    if (!first) return std::nullopt;
    const bool is_due = std::ranges::any_of(first->steps, [&](const std::string& id) { return IsStepCanStart(id); });
    return is_due ? std::optional(first->to) : std::nullopt;
}

// --- saving ---

void TutorialGraphScenarioController::UpdateIsTutorialCompleted() {
    // A cached result, to be refreshed after each change of the list. With no steps configured it
    // is true.
    is_tutorial_completed_ = std::ranges::all_of(AllStepIds(), [&](const auto& id) { return IsStepCompleted(id); });
}

void TutorialGraphScenarioController::TellChange() {
    UpdateIsTutorialCompleted();
    MementoChanged.Raise(*this);
}

std::string TutorialGraphScenarioController::MementoName() const {
    return game_foundation::saving::SaveUtils::TutorialGraphScenarioControllerSaveKey;
}

// Built anew on each call from the completed steps alone, so a step that is playing is not resumed
// after loading.
IDataRepository TutorialGraphScenarioController::GetMemento() {
    IDataRepository memento;
    storage_.Serialize(memento);
    return memento;
}

} // namespace tutorial::steps
