// The base of every scenario that shows windows. It opens and closes them with their movements, and hands what the
// player does in the topmost one to its table of actions. docs/architecture.md walks through a whole window.
#pragma once

#include "game/window_layer/api/action_type.h"
#include "game/window_layer/api/open_windows.h"
#include "game/window_layer/api/scenario_type.h"
#include "game/window_layer/scenarios/action_handler.h"
#include "game/window_layer/scenarios/own_windows.h"
#include "library/ui_framework/navigation/scenario.h"

namespace window_layer {

using core::runtime::Holder;
using ui_framework::custom_objects::CustomObjectTokenArgs;
using ui_framework::custom_objects::ICustomObject;
using ui_framework::navigation::ResumeScenarioModel;
using ui_framework::navigation::ScenarioModel;
using ui_framework::navigation::ScenarioResult;
using ui_framework::navigation::ScenarioState;

// What the close buttons and the back key send.
constexpr std::string_view close_window = ui_framework::windows::window_tokens::close_window;

// How a window makes way for a modal scenario.
struct BaseWindowScenarioPauseParametersModel {
    bool is_pause = false;       // it plays its pause animation
    float delay_after_pause = 0; // seconds; with 0 the scenario comes in the next frame
};
enum class PauseAnimation { Skip, Play };

class BaseWindowScenario : public ui_framework::navigation::BaseScenario, public IBaseWindowScenario {
public:
    explicit BaseWindowScenario(ScenarioType type);

    // --- its own windows; one counts when it has come in ---
    // Empty without a window.
    std::string CurrentWindowType() const;
    bool IsWindowOpened(WindowType type) const override;
    bool IsCurrentWindowBlocked() const;
    // Null without a window.
    ui_framework::windows::WindowPointer CurrentWindowController() const { return windows_.Current(); }
    // While a window loads, comes in or goes. What the player does meanwhile is lost.
    bool IsChangingWindows() const { return windows_.IsChanging(); }

    // --- another scenario over this one; `Resume` gets its result ---
    // These throw `StateError`, and change nothing, when that one runs already.
    using BaseScenario::AddModalScenario;
    void AddModalScenario(ScenarioType type, ScenarioModel model = nullptr);
    void AddModalScenario(const std::string& token, PauseAnimation pause);
    // These add it in a later frame, unless this one has completed by then.
    void AddModalScenario(const std::string& token, ScenarioModel model, PauseAnimation pause);
    void AddModalScenario(const std::string& token, ScenarioModel model, BaseWindowScenarioPauseParametersModel pause);
    // It is not ready for the modal scenarios of others while it has a lock. Each lock needs its own removal.
    void AddModalScenariosLock(const Holder& holder);
    void RemoveModalScenariosLock(const Holder& holder);

    // Closes its windows.
    engine::Task<> Finish() override;

protected:
    // --- opening and closing ---
    // The model is a record, or a shared pointer to one. The task ends when the window has come in; a paused scenario
    // waits for its turn. When the window can't be opened, a scenario that has no other gives up; else the task fails.
    template <class ViewModel>
    engine::Task<> AddWindow(WindowType type, ViewModel model) {
        return AddWindow(engine::ToText(type), ICustomObject(std::move(model)));
    }
    // With the empty model.
    engine::Task<> AddWindow(WindowType type);
    // Without a camera it is that of the UI.
    engine::Task<> AddWindow(std::string window_token, ICustomObject model,
                             engine::Ref<engine::graphics::Camera> ui_camera = nullptr);
    // The topmost of its own.
    engine::Task<> CloseWindow() { return windows_.CloseTop(OwnWindows::Movement::Animated); }
    void CloseWindowInstantly() { windows_.CloseTop(OwnWindows::Movement::Instant).Detach(); }

    // --- for `InitActionsStorage`; handlers run only while the scenario is active ---
    void AddAction(WindowType window, UiElementActionType action, ActionHandler handler);
    void AddAction(WindowType window, std::string_view action_token, ActionHandler handler);
    // Its close buttons and the back key complete the scenario with the `ClosedResult`.
    void CompleteOnClose(WindowType window);
    void InitCommonActionsStorage() override;
    virtual void OnWindowActionDone(ui_framework::windows::WindowController& window,
                                    const CustomObjectTokenArgs& action);

    // --- ends: back to the scenario below, with a result or none, or on to the next ---
    using BaseScenario::CompleteScenario;
    void CompleteScenario(ScenarioType next, ScenarioModel next_model = nullptr);
    void CompleteScenario(ScenarioResult result, ScenarioType next, ScenarioModel next_model = nullptr);

    // --- the end of a modal that it has added itself; false when there is none of that type ---
    using BaseScenario::CompleteModalScenario;
    bool CompleteModalScenario(ScenarioType modal, ScenarioResult result = nullptr);
    bool CompleteModalScenario(ScenarioType modal, ScenarioType next, ScenarioModel next_model = nullptr);

private:
    void OnPaused() final { windows_.Block(); }
    void OnResumed() final { StartRoutine(ComeBack()); }
    void OnFinished() final;
    bool HasWindows() const final { return !windows_.IsEmpty(); }

    engine::Routine ComeBack();
    engine::Routine AddModalLater(std::string token, ScenarioModel model, float seconds);
    void AddModalOrComeBack(const std::string& token, ScenarioModel model);
    void UpdateReadiness();

    OwnWindows windows_;
    engine::Subscription window_actions_, window_changes_;
    std::vector<Holder> modal_scenarios_locks_;
    // Grows with every finish.
    int run_ = 0;
};

// For a scenario over which others put theirs, and want to know when those are over.
class ExternalControlWindowScenario : public BaseWindowScenario {
public:
    using BaseWindowScenario::BaseWindowScenario;

    // Its window may still be on its way back.
    engine::Event<const ResumeScenarioModel&> Resumed;
    // As `AddModalScenario`, in all its forms.
    void AddModalScenarioExternal(auto&&... request) { AddModalScenario(std::forward<decltype(request)>(request)...); }

    void Resume(const ResumeScenarioModel& model) override;
};

} // namespace window_layer
