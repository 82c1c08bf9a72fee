/*
 * Carries out the blocks that drive windows, scenarios, interface elements, features and locks.
 * AddUiCommands hands the functions to the factory, which picks one by the kind of block in its
 * first parameter and fills the other parameters from the services. Opening and closing a window
 * are routines that wait for an event of the linker; the other commands finish within the call. A
 * BlockError thrown here ends the block with the status Fail, while a plain return means Success.
 */
#include "game/tutorial/blocks/ui_blocks.h"

#include "game/game_foundation/features_activator/features.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/render/api/render_manager.h"
#include "game/tutorial/steps/step_controller.h"
#include "game/window_layer/api/back_button.h"
#include "game/window_layer/api/open_windows.h"
#include "game/window_layer/api/window_system.h"
#include "game/window_layer/views/bound_view.h"
#include "library/ui_framework/navigation/navigation_manager.h"
#include "library/ui_framework/windows/windows_manager.h"

namespace tutorial::blocks {
namespace {

using namespace ui_framework::windows;
using engine::Routine;
using game_foundation::features_activator::IFeaturesActivator;
using graph::BlockError;
using ui_framework::navigation::NavigationManager;
using window_layer::IBindingsWindowsLinker;

// --- windows and scenarios ---

WindowPointer WindowOnTop(WindowType expected) {
    WindowPointer window = WindowsManager::Current().GetCurrentWindowController();
    // Having no window at all counts as a mismatch too, so callers get a window that is not null
    // and has the expected token.
    if (!window || window->WindowToken() != engine::ToText(expected))
        throw BlockError("Current window is not: " + engine::ToText(expected));
    return window;
}

// The event is raised for windows of other types as well, so the token decides which one completes
// the wait. The caller must keep the returned subscription for as long as it waits.
engine::Subscription CompleteFor(WindowType type, engine::Event<WindowController&>& event, engine::Completion<> done) {
    return event.Subscribe([token = engine::ToText(type), done](WindowController& window) mutable {
        if (window.WindowToken() == token) done.TrySet();
    });
}

// Passes on only failure: a window that loads well leaves the completion open, because loaded is
// not yet shown. The parameters are taken by value, as this task is detached and may outlive the
// routine that started it.
engine::Task<> FailUnlessOpened(engine::Task<WindowPointer> loading, engine::Completion<> shown) {
    try {
        // Thrown into the handler just below, so a null window and a failed load reach the waiting
        // routine in the same way.
        if (!co_await loading) throw BlockError("The window can't be opened");
    } catch (...) {
        shown.TryFail(std::current_exception());
    }
}

Routine OpenWindowBlockCommand(const OpenWindowBlock& block, render::IGameRenderManager& cameras,
                               IBindingsWindowsLinker& linker) {
    const engine::Completion<> shown;
    // Subscribed before the load starts, since a window shown during that call would otherwise be
    // missed and the wait would not end. The variable is not read again, but it holds the
    // subscription until the routine ends.
    const auto windows = CompleteFor(block.window_type, linker.WindowShown, shown);
    const ICustomObject model(window_layer::EmptyUiElementViewModel::Empty());
    FailUnlessOpened(WindowsManager::Current().LoadWindow(engine::ToText(block.window_type), model, cameras.UiCamera()),
                     shown)
        .Detach();
    // Ends when the window is shown, or rethrows what FailUnlessOpened has caught, which makes the
    // block fail.
    co_await shown.Task();
}

Routine CloseWindowBlockCommand(const CloseWindowBlock& block, IBindingsWindowsLinker& linker,
                                window_layer::IOpenWindows& open_windows) {
    // Checked before anything is subscribed or closed: with another window on top the block fails
    // at once and does not wait.
    const WindowPointer window = WindowOnTop(block.window_type);
    const engine::Completion<> closed;
    // Listens before the close is asked for, because the window may be closed before that call
    // returns.
    const auto windows = CompleteFor(block.window_type, linker.WindowClosed, closed);
    const auto* const scenario = open_windows.CurrentScenario();
    // A window that belongs to the current scenario is sent the close action. One opened outside
    // of it, as OpenWindowBlock does, is closed through the manager.
    if (scenario && scenario->IsWindowOpened(block.window_type))
        window->DoAction(window_tokens::close_window);
    else
        WindowsManager::Current().CloseCurrentWindow();
    co_await closed.Task();
}

void DoActionWindowBlockCommand(const DoActionWindowBlock& block) {
    WindowOnTop(block.window_type)
        ->DoAction(engine::ToText(block.action_type), ICustomObject(game_foundation::models::Params(block.args)));
}

void AddModalScenarioBlockCommand(const AddModalScenarioBlock& block) {
    NavigationManager::Current().AddScenario(engine::ToText(block.scenario_type));
}

void CompleteCurrentScenarioBlockCommand(const CompleteCurrentScenarioBlock& block) {
    NavigationManager& navigation = NavigationManager::Current();
    // Unknown, the default of the field, stands for no next scenario; its text must not be passed
    // on as a scenario name.
    if (block.next_scenario_type == ScenarioType::Unknown) return navigation.CompleteCurrentScenario(nullptr);
    navigation.CompleteCurrentScenario(nullptr, engine::ToText(block.next_scenario_type));
}

// --- elements and features ---

std::string ElementName(const auto& block) {
    return block.element_id + " in window type: " + engine::ToText(block.window_type);
}

void SetUiElementActiveBlockCommand(const SetUiElementActiveBlock& block, RegisteredUiElementsStorage& elements) {
    auto* const element = elements.TryGetElement(engine::ToText(block.window_type), block.element_id);
    // A missing element fails the block here, unlike in SetUiElementInteractableBlockCommand.
    if (!element) throw BlockError("Invalid element: " + ElementName(block));
    element->GetObject().SetActive(block.is_active);
}

void SetUiElementInteractableBlockCommand(const SetUiElementInteractableBlock& block,
                                          RegisteredUiElementsStorage& elements) {
    auto* const element = elements.TryGetElement(engine::ToText(block.window_type), block.element_id);
    // Only a warning: the command returns normally, so the block succeeds and the graph goes on.
    // An element that is found but can't be clicked does fail the block, below.
    if (!element) return game_foundation::logger::ProjectLogger::LogWarning("Invalid element: " + ElementName(block));
    auto* const clickable = dynamic_cast<RegisteredClickableUiElement*>(element);
    if (!clickable) throw BlockError("Element: " + ElementName(block) + " not clickable");
    clickable->SetInteractable(block.is_interactable);
}

void ChangeFeatureActivityStateBlockCommand(const ChangeFeatureActivityStateBlock& block,
                                            IFeaturesActivator& features) {
    using enum game_foundation::features_activator::FeatureState;
    // With is_active true the feature goes to Final, with false to Start; no state between them
    // can be chosen.
    features.ChangeFeatureState(block.is_active ? Final : Start, block.feature_name);
}

void ChangeFeatureElementsActivityStateBlockCommand(const ChangeFeatureElementsActivityStateBlock& block,
                                                    IFeaturesActivator& features) {
    features.ChangeFeatureElementsState(block.is_active, block.feature_name, block.feature_elements);
}

// --- locks ---

void SetBackButtonLockBlockCommand(const SetBackButtonLockBlock& block,
                                   window_layer::IDeviceBackButtonController& back_button,
                                   window_layer::IDeviceBackButtonLocker& locker) {
    // The locker service is the key of the lock, not the block, so a later block with is_locked
    // false can remove what an earlier one has added.
    block.is_locked ? back_button.AddBlocker(&locker) : back_button.RemoveBlocker(&locker);
}

void UpdateCurrentWindowLockStateBlockCommand(const UpdateCurrentWindowLockStateBlock& block) {
    // One fixed holder name for all blocks of this kind, so that Unblock matches a Block made by
    // another block.
    constexpr auto holder = "tutorial";
    // The window is whichever is on top now, with no check of its type. A lock must therefore be
    // released while the same window is on top again.
    const WindowPointer window = WindowsManager::Current().GetCurrentWindowController();
    if (!window) throw BlockError("current window compositeController is null");
    block.lock ? window->Block(holder) : window->Unblock(holder);
}

void ChangeTransactionStateBlockCommand(const ChangeTransactionStateBlock& block,
                                        app::saving::ITransactionsStorage& transactions,
                                        steps::TutorialGraphTransactionHolder& holder) {
    // As with the back button, the shared holder is the key, which lets one block start the
    // transaction and another stop it.
    block.transaction_is_active ? transactions.StartTransaction(&holder) : transactions.StopTransaction(&holder);
}

} // namespace

// Lists fourteen kinds, while AddUiCommands has twelve commands. A new kind of block belongs in
// both lists.
void RegisterUiBlocks(engine::TypeList& types) {
    types.Add<OpenWindowBlock, CloseWindowBlock, DoActionWindowBlock, AddModalScenarioBlock,
              CompleteCurrentScenarioBlock, SetUiElementActiveBlock, SetUiElementInteractableBlock,
              ChangeFeatureActivityStateBlock, ChangeFeatureElementsActivityStateBlock, SetBackButtonLockBlock,
              UpdateCurrentWindowLockStateBlock, ChangeTransactionStateBlock, SetTouchesControllerActiveBlock,
              SetSelfActingScenariosEnabledStateBlock>();
}

// Each kind of block may be added once; a second command for it throws ArgumentError.
void AddUiCommands(graph::GraphCommandsFactory& commands) {
    commands.Add(OpenWindowBlockCommand, CloseWindowBlockCommand, DoActionWindowBlockCommand,
                 AddModalScenarioBlockCommand, CompleteCurrentScenarioBlockCommand, SetUiElementActiveBlockCommand,
                 SetUiElementInteractableBlockCommand, ChangeFeatureActivityStateBlockCommand,
                 ChangeFeatureElementsActivityStateBlockCommand, SetBackButtonLockBlockCommand,
                 UpdateCurrentWindowLockStateBlockCommand, ChangeTransactionStateBlockCommand);
}

} // namespace tutorial::blocks
