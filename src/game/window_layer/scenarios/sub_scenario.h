// A sub-scenario runs one part of a scenario's window, such as a tab of the shop. It opens no windows or scenarios
// itself: it asks its host, the window's scenario, through call-backs. Without a host the requests do nothing.
#pragma once

#include "game/window_layer/scenarios/window_scenario.h"
#include "library/ui_framework/bindings/bindable_view.h"

namespace window_layer {

struct BaseSubScenarioModel : ui_framework::navigation::IScenarioModelMarkup {
    BaseSubScenarioModel(bool is_visible, ScenarioType parent_scenario_type)
        : is_visible(is_visible), parent_scenario_type(parent_scenario_type) {}
    bool is_visible;
    ScenarioType parent_scenario_type;
};

struct SubScenarioVisibilityChangedEventArgs {
    SubScenarioType sub_scenario_type = SubScenarioType::Undefined;
    std::shared_ptr<BaseSubScenarioModel> sub_scenario_model;
    bool is_visible = false;
};

class BaseSubScenario {
    using ActionsStorage = ui_framework::navigation::ActionsStorage;

public:
    explicit BaseSubScenario(SubScenarioType type) : type_(type) {}
    virtual ~BaseSubScenario() = default;
    BaseSubScenario(const BaseSubScenario&) = delete;

    SubScenarioType Type() const { return type_; }
    std::shared_ptr<BaseSubScenarioModel> sub_scenario_model;

    // --- requests to the host ---
    engine::Event<SubScenarioType, const ScenarioResult&, const std::string&, const ScenarioModel&>
        CompleteScenarioCallback;
    engine::Event<SubScenarioType, const std::string&, const ScenarioModel&> AddModalScenarioCallback;
    engine::Event<const std::string&, const ICustomObject&> AddWindowCallback;
    std::function<engine::Task<>()> CloseWindowCallback;
    engine::Event<> BlockWindowCallback, UnblockWindowCallback;
    engine::Event<const ScenarioResult&> CompleteSubScenarioCallback;

    // --- called by the host ---
    // Lets the sub-scenario add its handlers to the host's table of actions, under the token of the host's window.
    void InitActionsStorage(ActionsStorage& host_actions, const std::string& window_name) {
        actions_ = &host_actions;
        InitActionsStorage(window_name);
    }
    // Returns the view model for this part of the window.
    virtual engine::Task<std::shared_ptr<ui_framework::bindings::IViewModelMarkup>> OnExecute(ScenarioModel model) = 0;
    virtual void Resume(const ResumeScenarioModel& model) {}
    virtual void Finish() = 0;

protected:
    virtual void InitActionsStorage(const std::string& window_name) = 0;
    ActionsStorage& Actions() { return *actions_; }

    void AddModalScenario(ScenarioType type, const ScenarioModel& model = nullptr) const {
        AddModalScenarioCallback.Raise(type_, engine::ToText(type), model);
    }
    void CompleteScenario(ScenarioType next, const ScenarioModel& model = nullptr) const {
        CompleteScenarioCallback.Raise(type_, nullptr, engine::ToText(next), model);
    }
    virtual void OnCompleteSubScenarioCallback(const ScenarioResult& result) {
        CompleteSubScenarioCallback.Raise(result);
    }

    template <class ViewModel>
    void AddWindow(WindowType type, ViewModel model) const {
        AddWindowCallback.Raise(engine::ToText(type), ICustomObject(std::move(model)));
    }
    engine::Task<> CloseWindow() const { return CloseWindowCallback ? CloseWindowCallback() : engine::Task<>(); }
    void BlockWindow() const { BlockWindowCallback.Raise(); }
    void UnblockWindow() const { UnblockWindowCallback.Raise(); }
    void OnWindowBlocked() const { BlockWindow(); }
    void OnWindowUnblocked() const { UnblockWindow(); }

private:
    const SubScenarioType type_;
    ActionsStorage own_actions_;
    ActionsStorage* actions_ = &own_actions_;
};
using ISubScenario = BaseSubScenario;

} // namespace window_layer
