/*
 * Keeps the running scenarios in a vector whose back is the active one, and moves control between
 * them. A start pauses the top, pushes a run and executes it. A completion is stored as a due
 * ending until its run is on top, and becomes the run's ending once the scenario has finished.
 * Then the run is popped, and either its successor starts or the scenario below gets the result
 * and resumes. Scenarios and listeners may change the stack during a call, so runs are looked up
 * again afterwards.
 */
#include "library/ui_framework/navigation/navigation_manager.h"

#include "library/ui_framework/values/keep_for_a_frame.h"

namespace ui_framework::navigation {

static constexpr std::string_view log_tag = "NavigationManager";
static NavigationManager* current = nullptr;

NavigationManager::NavigationManager(const std::vector<BaseScenario*>& scenarios,
                                     std::shared_ptr<logger::ILogger> logger)
    : logger_(std::move(logger)) {
    if (scenarios.empty()) throw engine::ArgumentError("windowScenarios: there are none");
    for (BaseScenario* const scenario : scenarios)
        if (!scenarios_.emplace(scenario->ScenarioToken(), scenario).second)
            throw engine::KeyError("there are two scenarios " + scenario->ScenarioToken());
    // Comes after the checks, so a constructor that throws leaves the previous manager current.
    current = this;
}
NavigationManager::~NavigationManager() {
    // A scenario may have been started by a newer manager since, and that link must stay.
    for (const Run& run : stack_)
        if (run.scenario->navigation_ == this) run.scenario->navigation_ = nullptr;
    if (current == this) current = nullptr;
}
NavigationManager& NavigationManager::Current() {
    if (!current)
        throw engine::StateError("NavigationManager is not initialized. Use NavigationManagerBuilder for initialize");
    return *current;
}

bool NavigationManager::IsOnStack(std::string_view token) const {
    return std::ranges::any_of(stack_, [&](const Run& run) { return run.scenario->ScenarioToken() == token; });
}

// Also finds a scenario that took the place of such a modal, since `StartNextOf` passes the opener
// on.
BaseScenario* NavigationManager::FindModal(const BaseScenario& opener, std::string_view token) const {
    const auto found = std::ranges::find_if(
        stack_, [&](const Run& run) { return run.opener == &opener && run.scenario->ScenarioToken() == token; });
    return found == stack_.end() ? nullptr : found->scenario;
}

// --- starting ---

void NavigationManager::CheckCanStart(const std::string& token) const {
    if (IsOnStack(token)) throw engine::StateError("Scenario '" + token + "' is already added!");
    if (!scenarios_.contains(token)) throw engine::StateError("There is no scenario with type " + token + "!");
}

// Expects a known token that isn't on the stack. Both callers check this.
void NavigationManager::Start(const std::string& token, const ScenarioModel& model, const std::string& parent_token,
                              const BaseScenario* opener) {
    BaseScenario& scenario = *scenarios_.at(token);
    // Pushed before `Execute`, because code that runs in there must already find this scenario on
    // top.
    stack_.push_back({&scenario, opener});
    scenario.Execute(*this, model, parent_token);
}

void NavigationManager::AddScenario(const std::string& token, ScenarioModel model) {
    Add(token, std::move(model), nullptr);
}

void NavigationManager::Add(const std::string& token, ScenarioModel model, const BaseScenario* opener) {
    // Checked before the pause, so that a refused start leaves the current scenario as it was.
    CheckCanStart(token);
    // A listener of the pause may put another scenario on top, even the one that is being added.
    const auto is_in_the_way = [](const BaseScenario* top) {
        return top && top->IsRunning() && top->State() != ScenarioState::Pause;
    };
    // If A is on top and a listener adds B while A pauses, the second round pauses B, and the new
    // scenario starts over B.
    while (is_in_the_way(CurrentScenario())) {
        CurrentScenario()->RunPause();
        CheckCanStart(token);
    }
    const BaseScenario* const below = CurrentScenario();
    Start(token, model, below ? below->ScenarioToken() : std::string(unknown_scenario), opener);
}

// --- ending ---

void NavigationManager::CompleteCurrentScenario(ScenarioResult result, std::string next_token,
                                                ScenarioModel next_model) {
    if (stack_.empty()) return logger_->LogError(log_tag, "There is no active scenario!");
    CurrentScenario()->CompleteScenario(std::move(result), next_token, std::move(next_model));
}

void NavigationManager::Complete(BaseScenario& scenario, Ending ending) {
    const bool is_lowest = stack_.front().scenario == &scenario;
    // Only a listener can trigger the finish in this case, so without one the completion is
    // refused before anything has changed.
    if (is_lowest && ending.next_token != unknown_scenario && !LastScenarioCompleted.HasListeners())
        return logger_->LogError(log_tag, "nobody lets " + ending.next_token + " take the place of the last scenario");

    std::ranges::find(stack_, &scenario, &Run::scenario)->due_ending = std::move(ending);
    // The event that is raised here may lead a listener to add another scenario.
    scenario.AcceptCompletion();
    FinishTopIfDue();
}

void NavigationManager::FinishTopIfDue() {
    if (stack_.empty() || !stack_.back().due_ending) return;
    // Taking the ending out of the run keeps a later call from beginning it twice. Copies of
    // `finish` share the optional, and the first call empties it, so a listener may call the
    // function repeatedly and the scenario still finishes once.
    const auto waiting = std::make_shared<std::optional<Ending>>(std::exchange(stack_.back().due_ending, std::nullopt));
    const auto finish = [this, scenario = CurrentScenario(), waiting] {
        if (auto ending = std::exchange(*waiting, std::nullopt)) Finish(*scenario, std::move(*ending)).Detach();
    };
    const bool is_last = (*waiting)->next_token != unknown_scenario && stack_.size() == 1;
    is_last ? LastScenarioCompleted.Raise(finish) : finish();
}

void NavigationManager::Dismiss(BaseScenario& scenario, ScenarioResult result) {
    // Nobody would start another scenario on the empty stack, so the lowest one stays even though
    // it failed.
    if (stack_.front().scenario == &scenario && !StackEmptied.HasListeners()) return;
    scenario.AcceptCompletion();
    ScenarioGaveUp.RaiseToEach(scenario.ScenarioToken());
    Finish(scenario, {std::move(result)}).Detach();
}

engine::Task<> NavigationManager::Finish(BaseScenario& scenario, Ending ending) {
    co_await scenario.RunFinish();
    // The stack may have changed during the wait, so the run is searched for again. If it is
    // covered now, its ending waits until `HandOn` gets down to it.
    std::ranges::find(stack_, &scenario, &Run::scenario)->ending = std::move(ending);
    if (CurrentScenario() == &scenario) HandOn();
}

// Example: A, B and C lie on the stack, B has finished under C without a successor, and now C
// ends. C is popped, the recursion pops B, and then A resumes.
void NavigationManager::HandOn() {
    const Run ended = TakeTop();
    if (StartNextOf(ended)) return;
    if (stack_.empty()) {
        logger_->LogError(log_tag, "There is no active scenario!");
        return StackEmptied.RaiseToEach(ended.scenario->ScenarioToken());
    }
    PassResultDown(ended);
    // The scenario below may have completed while it was covered.
    if (stack_.back().ending)
        HandOn();
    else if (stack_.back().due_ending)
        FinishTopIfDue();
    else
        ResumeTop();
}

NavigationManager::Run NavigationManager::TakeTop() {
    Run run = std::move(stack_.back());
    stack_.pop_back();
    run.scenario->navigation_ = nullptr;
    if (run.scenario->model_) values::KeepForAFrame(std::exchange(run.scenario->model_, nullptr));
    return run;
}

// The ended run is already off the stack, so a scenario may name itself as the next one. The
// successor inherits the opener, which thus gets the result of the last scenario in the chain.
bool NavigationManager::StartNextOf(const Run& ended) {
    const std::string& next = ended.ending->next_token;
    if (next == unknown_scenario) return false;
    const auto refuse = [this](const std::string& reason) {
        logger_->LogError(log_tag, reason);
        return false;
    };
    if (!scenarios_.contains(next)) return refuse("There is no scenario with type " + next + "!");
    if (IsOnStack(next))
        return refuse(CurrentScenario()->ScenarioToken() == next ? "There is no active scenario!"
                                                                 : "Wrong next scenario type!");
    Start(next, ended.ending->next_model, ended.scenario->ScenarioToken(), ended.opener);
    return true;
}

// The result goes to the scenario that opened the modal. If another one lies between the two, that only learns which
// scenario has ended.
void NavigationManager::PassResultDown(const Run& ended) {
    const std::string& token = ended.scenario->ScenarioToken();
    const ScenarioResult& result = ended.ending->result;
    const auto opener = std::ranges::find(stack_, ended.opener, &Run::scenario);
    if (opener != stack_.end()) opener->answers.push_back({token, result});
    auto& answers_below = stack_.back().answers;
    // The top needs at least one answer, as `ResumeTop` resumes it once for each. If A opened C
    // over B, A's list gets C's result and B's gets C's token with null. If B opened C, its list
    // is already filled. Without an opener, B gets the result itself.
    if (answers_below.empty()) answers_below.push_back({token, ended.opener ? nullptr : result});
}

void NavigationManager::ResumeTop() {
    // The top is read anew in each round, because the resumed scenario may complete or be covered.
    // Answers that are left then wait in its run.
    while (!stack_.empty() && !stack_.back().answers.empty() && CurrentScenario()->IsRunning()) {
        auto& answers = stack_.back().answers;
        // Moved out before the call, which may change the list or the whole stack.
        const ResumeScenarioModel answer = std::move(answers.front());
        answers.erase(answers.begin());
        CurrentScenario()->RunResume(answer);
    }
}

// --- NavigationManagerBuilder ---

NavigationManagerBuilder& NavigationManagerBuilder::WithScenarios(std::vector<BaseScenario*> scenarios) {
    scenarios_ = std::move(scenarios);
    return *this;
}
NavigationManagerBuilder& NavigationManagerBuilder::WithEngineLogger() {
    logger_ = std::make_shared<logger::EngineLogger>();
    return *this;
}
std::unique_ptr<NavigationManager> NavigationManagerBuilder::Build() const {
    // `std::make_unique` can't reach the private constructor, but this class is a friend.
    return std::unique_ptr<NavigationManager>(new NavigationManager(scenarios_, logger_));
}

} // namespace ui_framework::navigation
