// Blocks that drive windows, scenarios and features, and hold locks.
#pragma once

#include "engine/base/room.h"
#include "game/tutorial/graph/commands.h"
#include "game/window_layer/api/action_type.h"
#include "game/window_layer/api/scenario_type.h"
#include "game/window_layer/api/window_type.h"

namespace tutorial::blocks {

using window_layer::ScenarioType;
using window_layer::UiElementActionType;
using window_layer::WindowType;

// --- windows and scenarios ---

// Opens a window outside of any scenario, with the empty model, and waits until it is shown.
struct OpenWindowBlock final : graph::ScriptableBlock {
    WindowType window_type = WindowType::Undefined;
    static void Describe(auto& type) { type.Field("window_type", &OpenWindowBlock::window_type); }
};

// Closes the window on top, as its close button would, and waits until it is closed.
struct CloseWindowBlock final : graph::ScriptableBlock {
    WindowType window_type = WindowType::Undefined;
    static void Describe(auto& type) { type.Field("window_type", &CloseWindowBlock::window_type); }
};

// Sends an action to the window on top, as if the player had pressed its control. The action's data are the arguments,
// as `Params`.
struct DoActionWindowBlock final : graph::ScriptableBlock {
    WindowType window_type = WindowType::Undefined;
    UiElementActionType action_type = UiElementActionType::Unknown;
    std::vector<graph::BlockParam> args;
    static void Describe(auto& type) {
        type.Field("window_type", &DoActionWindowBlock::window_type);
        type.Field("action_type", &DoActionWindowBlock::action_type);
        type.Field("args", &DoActionWindowBlock::args);
    }
};

// Opens a modal scenario. It gets no model, whatever the arguments are.
struct AddModalScenarioBlock final : graph::ScriptableBlock {
    ScenarioType scenario_type = ScenarioType::Unknown;
    std::vector<graph::BlockParam> args;
    static void Describe(auto& type) {
        type.Field("scenario_type", &AddModalScenarioBlock::scenario_type);
        type.Field("args", &AddModalScenarioBlock::args);
    }
};

// Completes the scenario on top. The next scenario gets no model; when there is no next one, the scenario below goes
// on.
struct CompleteCurrentScenarioBlock final : graph::ScriptableBlock {
    ScenarioType next_scenario_type = ScenarioType::Unknown;
    std::vector<graph::BlockParam> args;
    static void Describe(auto& type) {
        type.Field("next_scenario_type", &CompleteCurrentScenarioBlock::next_scenario_type);
        type.Field("args", &CompleteCurrentScenarioBlock::args);
    }
};

// --- elements and features ---

struct SetUiElementActiveBlock final : graph::ScriptableBlock {
    WindowType window_type = WindowType::Undefined;
    std::string element_id;
    bool is_active = false;
    static void Describe(auto& type) {
        type.Field("window_type", &SetUiElementActiveBlock::window_type);
        type.Field("element_id", &SetUiElementActiveBlock::element_id);
        type.Field("is_active", &SetUiElementActiveBlock::is_active);
    }
};

struct SetUiElementInteractableBlock final : graph::ScriptableBlock {
    WindowType window_type = WindowType::Undefined;
    std::string element_id;
    bool is_interactable = false;
    static void Describe(auto& type) {
        type.Field("window_type", &SetUiElementInteractableBlock::window_type);
        type.Field("element_id", &SetUiElementInteractableBlock::element_id);
        type.Field("is_interactable", &SetUiElementInteractableBlock::is_interactable);
    }
};

// Switches a feature to its final state, or back to its start state.
struct ChangeFeatureActivityStateBlock final : graph::ScriptableBlock {
    std::string feature_name;
    bool is_active = false;
    static void Describe(auto& type) {
        type.Field("feature_name", &ChangeFeatureActivityStateBlock::feature_name);
        type.Field("is_active", &ChangeFeatureActivityStateBlock::is_active);
    }
};

struct ChangeFeatureElementsActivityStateBlock final : graph::ScriptableBlock {
    std::string feature_name;
    std::vector<std::string> feature_elements;
    bool is_active = false;
    static void Describe(auto& type) {
        type.Field("feature_name", &ChangeFeatureElementsActivityStateBlock::feature_name);
        type.Field("feature_elements", &ChangeFeatureElementsActivityStateBlock::feature_elements);
        type.Field("is_active", &ChangeFeatureElementsActivityStateBlock::is_active);
    }
};

// --- locks: any block of a kind opens what another has locked ---

struct SetBackButtonLockBlock final : graph::ScriptableBlock {
    bool is_locked = false;
    static void Describe(auto& type) { type.Field("is_locked", &SetBackButtonLockBlock::is_locked); }
};

struct UpdateCurrentWindowLockStateBlock final : graph::ScriptableBlock {
    bool lock = false;
    static void Describe(auto& type) { type.Field("lock", &UpdateCurrentWindowLockStateBlock::lock); }
};

// Nothing is saved while the transaction is active.
struct ChangeTransactionStateBlock final : graph::ScriptableBlock {
    bool transaction_is_active = false;
    static void Describe(auto& type) {
        type.Field("transaction_is_active", &ChangeTransactionStateBlock::transaction_is_active);
    }
};

// --- these two have no command, and fail ---

struct SetTouchesControllerActiveBlock final : graph::ScriptableBlock {
    bool active = false;
    static void Describe(auto& type) { type.Field("active", &SetTouchesControllerActiveBlock::active); }
};

struct SetSelfActingScenariosEnabledStateBlock final : graph::ScriptableBlock {
    bool enabled = false;
    static void Describe(auto& type) { type.Field("enabled", &SetSelfActingScenariosEnabledStateBlock::enabled); }
};

void RegisterUiBlocks(engine::TypeList& types);
void AddUiCommands(graph::GraphCommandsFactory& commands);

} // namespace tutorial::blocks
