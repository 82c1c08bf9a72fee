// The base of every scenario that shows windows. It opens and closes them with their animations, and calls the handlers
// for what the player does in the topmost one. docs/architecture.md explains a whole window step by step.
#pragma once

#include "game/window_layer/api/open_windows.h"
#include "game/window_layer/api/scenario_type.h"
#include "game/window_layer/scenarios/action_handler.h"
#include "game/window_layer/scenarios/own_windows.h"
#include "library/ui_framework/navigation/scenario.h"

namespace window_layer {

// Who names an action includes api/action_type.h, so that a new one rebuilds nobody else.
enum class UiElementActionType : std::int32_t;

using core::runtime::Holder;
using ui_framework::custom_objects::CustomObjectTokenArgs;
using ui_framework::custom_objects::ICustomObject;
using ui_framework::navigation::ResumeScenarioModel;
using ui_framework::navigation::ScenarioModel;
using ui_framework::navigation::ScenarioResult;
using ui_framework::navigation::ScenarioState;

// The action that close buttons and the back key send.
constexpr std::string_view close_window = ui_framework::windows::window_tokens::close_window;

// What a scenario's window does before a modal scenario covers it.
struct BaseWindowScenarioPauseParametersModel {
    bool is_pause = false;       // play the window's pause animation
    float delay_after_pause = 0; // seconds; with 0 the modal scenario is added in the next frame
};
enum class PauseAnimation { Skip, Play };

class BaseWindowScenario : public ui_framework::navigation::BaseScenario, public IBaseWindowScenario {
public:
    explicit BaseWindowScenario(ScenarioType type);

    // --- the windows that this scenario has opened; one counts from the end of its opening animation ---
    // Empty while the scenario has no window.
    std::string CurrentWindowType() const;
    bool IsWindowOpened(WindowType type) const override;
    bool IsCurrentWindowBlocked() const;
    // Null while the scenario has no window.
    ui_framework::windows::WindowPointer CurrentWindowController() const { return windows_.Current(); }
    // Whether a window is loading, opening or closing. Actions of the player are dropped meanwhile.
    bool IsChangingWindows() const { return windows_.IsChanging(); }

    // --- adding a modal scenario, which covers this one until it completes; `Resume` then gets its result ---
    // These throw `StateError`, and change nothing, when the modal scenario is running already.
    using BaseScenario::AddModalScenario;
    void AddModalScenario(ScenarioType type, ScenarioModel model = nullptr);
    void AddModalScenario(const std::string& token, PauseAnimation pause);
    // These add it in a later frame, unless this scenario has completed by then.
    void AddModalScenario(const std::string& token, ScenarioModel model, PauseAnimation pause);
    void AddModalScenario(const std::string& token, ScenarioModel model, BaseWindowScenarioPauseParametersModel pause);
    // While there is a lock, no popup from the queue opens over this scenario. Each lock needs its own removal.
    void AddModalScenariosLock(const Holder& holder);
    void RemoveModalScenariosLock(const Holder& holder);

    // Closes the scenario's windows.
    engine::Task<> Finish() override;

protected:
    // --- opening and closing windows ---
    // `model` is a struct, or a `shared_ptr` to one. The task ends after the window's opening animation. A paused
    // scenario waits until it is resumed. When the window can't be opened, a scenario without any other window ends; in
    // any other the task fails.
    template <class ViewModel>
    engine::Task<> AddWindow(WindowType type, ViewModel model) {
        return AddWindow(engine::ToText(type), ICustomObject(std::move(model)));
    }
    // For a window without a view model.
    engine::Task<> AddWindow(WindowType type);
    // `ui_camera` may be left out, for the one that draws the UI.
    engine::Task<> AddWindow(std::string window_token, ICustomObject model,
                             engine::Ref<engine::graphics::Camera> ui_camera = nullptr);
    // Closes the topmost window of this scenario.
    engine::Task<> CloseWindow() { return windows_.CloseTop(OwnWindows::Movement::Animated); }
    void CloseWindowInstantly() { windows_.CloseTop(OwnWindows::Movement::Instant).Detach(); }

    // --- to be called in `InitActionsStorage`; handlers run only while the scenario is active ---
    void AddAction(WindowType window, UiElementActionType action, ActionHandler handler);
    void AddAction(WindowType window, std::string_view action_token, ActionHandler handler);
    // The window's close buttons and the back key will complete the scenario with its `ClosedResult`.
    void CompleteOnClose(WindowType window);
    void InitCommonActionsStorage() override;
    virtual void OnWindowActionDone(ui_framework::windows::WindowController& window,
                                    const CustomObjectTokenArgs& action);

    // --- completing this scenario: back to the one below, with or without a result, or on to the scenario `next` ---
    using BaseScenario::CompleteScenario;
    void CompleteScenario(ScenarioType next, ScenarioModel next_model = nullptr);
    void CompleteScenario(ScenarioResult result, ScenarioType next, ScenarioModel next_model = nullptr);

    // --- completing a modal scenario that this one has added; false when none of that type is running ---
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
    // The number of times that the scenario has finished. A task that outlives its run notices it by this.
    int run_ = 0;
};

// A scenario to which code outside of it can add modal scenarios, and hear when they have completed.
class ExternalControlWindowScenario : public BaseWindowScenario {
public:
    using BaseWindowScenario::BaseWindowScenario;

    // Raised at the beginning of the resume: the window's animation may still run.
    engine::Event<const ResumeScenarioModel&> Resumed;
    // Takes the same arguments as any form of `AddModalScenario`.
    void AddModalScenarioExternal(auto&&... request) { AddModalScenario(std::forward<decltype(request)>(request)...); }

    void Resume(const ResumeScenarioModel& model) override;
};

} // namespace window_layer
