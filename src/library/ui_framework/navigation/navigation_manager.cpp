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
    current = this;
}
NavigationManager::~NavigationManager() {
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

// --- starting ---

void NavigationManager::CheckCanStart(const std::string& token) const {
    if (IsOnStack(token)) throw engine::StateError("Scenario '" + token + "' is already added!");
    if (!scenarios_.contains(token)) throw engine::StateError("There is no scenario with type " + token + "!");
}

void NavigationManager::Start(const std::string& token, const ScenarioModel& model, const std::string& parent_token) {
    BaseScenario& scenario = *scenarios_.at(token);
    stack_.push_back({&scenario});
    scenario.Execute(*this, model, parent_token);
}

void NavigationManager::AddScenario(const std::string& token, ScenarioModel model) {
    CheckCanStart(token);
    // Who hears of a pause may put another scenario on top, even this one.
    const auto is_in_the_way = [](const BaseScenario* top) {
        return top && top->IsRunning() && top->State() != ScenarioState::Pause;
    };
    while (is_in_the_way(CurrentScenario())) {
        CurrentScenario()->RunPause();
        CheckCanStart(token);
    }
    const BaseScenario* const below = CurrentScenario();
    Start(token, model, below ? below->ScenarioToken() : std::string(unknown_scenario));
}

// --- ending ---

void NavigationManager::CompleteCurrentScenario(ScenarioResult result, std::string next_token,
                                                ScenarioModel next_model) {
    BaseScenario* const scenario = CurrentScenario();
    if (!scenario) return logger_->LogError(log_tag, "There is no active scenario!");
    if (!scenario->IsRunning()) return;
    const bool is_last = next_token != unknown_scenario && stack_.size() == 1;
    if (is_last && !LastScenarioCompleted.HasListeners())
        return logger_->LogError(log_tag, "nobody lets " + next_token + " take the place of the last scenario");

    scenario->AcceptCompletion();
    const auto waiting = std::make_shared<std::optional<Ending>>(
        Ending{std::move(result), std::move(next_token), std::move(next_model)});
    const auto finish = [this, scenario, waiting] {
        if (auto ending = std::exchange(*waiting, std::nullopt)) Finish(*scenario, std::move(*ending)).Detach();
    };
    // Who heard that it is ready no more may have added another.
    if (is_last && stack_.size() == 1) return LastScenarioCompleted.Raise(finish);
    finish();
}

void NavigationManager::Dismiss(BaseScenario& scenario, ScenarioResult result) {
    if (stack_.front().scenario == &scenario && !StackEmptied.HasListeners()) return;
    scenario.AcceptCompletion();
    Finish(scenario, {std::move(result)}).Detach();
}

engine::Task<> NavigationManager::Finish(BaseScenario& scenario, Ending ending) {
    co_await scenario.RunFinish();
    std::ranges::find(stack_, &scenario, &Run::scenario)->ending = std::move(ending);
    if (CurrentScenario() == &scenario) HandOn();
}

void NavigationManager::HandOn() {
    const Run run = std::move(stack_.back());
    stack_.pop_back();
    run.scenario->navigation_ = nullptr;
    if (run.scenario->model_) values::KeepForAFrame(std::exchange(run.scenario->model_, nullptr));
    const std::string& completed = run.scenario->ScenarioToken();

    if (const std::string& next = run.ending->next_token; next != unknown_scenario) {
        if (!scenarios_.contains(next))
            logger_->LogError(log_tag, "There is no scenario with type " + next + "!");
        else if (IsOnStack(next))
            logger_->LogError(log_tag, CurrentScenario()->ScenarioToken() == next ? "There is no active scenario!"
                                                                                  : "Wrong next scenario type!");
        else
            return Start(next, run.ending->next_model, completed);
    }
    if (stack_.empty()) {
        logger_->LogError(log_tag, "There is no active scenario!");
        return StackEmptied.RaiseToEach(completed);
    }
    if (stack_.back().ending) return HandOn();
    if (CurrentScenario()->IsRunning()) CurrentScenario()->RunResume({completed, run.ending->result});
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
    return std::unique_ptr<NavigationManager>(new NavigationManager(scenarios_, logger_));
}

} // namespace ui_framework::navigation
