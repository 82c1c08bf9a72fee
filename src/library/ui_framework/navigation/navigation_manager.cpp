#include "library/ui_framework/navigation/navigation_manager.h"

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
    for (BaseScenario* const scenario : active_)
        if (scenario->navigation_ == this) scenario->navigation_ = nullptr;
    if (current == this) current = nullptr;
}
NavigationManager& NavigationManager::Current() {
    if (!current)
        throw engine::StateError("NavigationManager is not initialized. Use NavigationManagerBuilder for initialize");
    return *current;
}

bool NavigationManager::IsActive(std::string_view token) const {
    return std::ranges::find(active_, token, &BaseScenario::ScenarioToken) != active_.end();
}

void NavigationManager::Refuse(const std::string& reason) const {
    logger_->LogError(log_tag,
                      reason + (CurrentScenario() ? " " + CurrentScenario()->ScenarioToken() + " stays paused." : ""));
    throw engine::StateError(reason);
}

void NavigationManager::Start(const std::string& token, const ScenarioModel& model, const std::string& parent_token) {
    const auto found = scenarios_.find(token);
    if (found == scenarios_.end()) Refuse("There is no scenario with type " + token + "!");
    BaseScenario& scenario = *found->second;
    if (!std::exchange(scenario.is_initialized_, true)) {
        scenario.InitCommonActionsStorage();
        scenario.InitActionsStorage();
    }
    active_.push_back(&scenario);
    scenario.Execute(*this, model, parent_token);
}

void NavigationManager::AddScenario(const std::string& token, ScenarioModel model) {
    BaseScenario* const below = CurrentScenario();
    if (below) below->Pause();
    if (IsActive(token)) Refuse("Scenario '" + token + "' is already added!");
    Start(token, model, below ? below->ScenarioToken() : std::string(unknown_scenario));
}

void NavigationManager::CompleteCurrentScenario(ScenarioResult result, std::string next_token,
                                                ScenarioModel next_model) {
    const auto complete = [=, this] { Complete(result, next_token, next_model).Detach(); };
    if (next_token == unknown_scenario || active_.size() != 1) return complete();
    if (!LastScenarioCompleted.HasListeners())
        logger_->LogError(log_tag, "nobody lets " + next_token + " take the place of the last scenario");
    LastScenarioCompleted.Raise(complete);
}

engine::Task<> NavigationManager::Complete(ScenarioResult result, std::string next_token, ScenarioModel next_model) {
    if (!CurrentScenario()) Refuse("There is no active scenario!");
    const std::string completed = CurrentScenario()->ScenarioToken();
    if (std::exchange(finishing_, CurrentScenario()) == CurrentScenario())
        logger_->LogError(log_tag, completed + " completes again before it has finished: the one below goes with it");
    co_await CurrentScenario()->Finish();
    finishing_ = nullptr;
    if (!CurrentScenario()) Refuse("There is no active scenario!");
    active_.back()->navigation_ = nullptr;
    active_.pop_back();

    if (next_token != unknown_scenario) {
        if (IsActive(next_token))
            Refuse(CurrentScenario()->ScenarioToken() == next_token ? "There is no active scenario!"
                                                                    : "Wrong next scenario type!");
        Start(next_token, next_model, completed);
    } else {
        if (!CurrentScenario()) Refuse("There is no active scenario!");
        CurrentScenario()->Resume({completed, std::move(result)});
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
    return std::unique_ptr<NavigationManager>(new NavigationManager(scenarios_, logger_));
}

} // namespace ui_framework::navigation
