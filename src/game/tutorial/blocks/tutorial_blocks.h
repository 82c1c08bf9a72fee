// Blocks that teach: they give boosters, mark cells, and show steps and characters.
#pragma once

#include "engine/base/room.h"
#include "game/economy/api/boosters.h"
#include "game/tutorial/graph/commands.h"
#include "game/tutorial/views/configs.h"
#include "game/window_layer/api/window_type.h"

namespace tutorial::blocks {

using economy::boosters::BoosterType;
using window_layer::WindowType;

NAMED_ENUM(TutorialStepCompletionState, std::int32_t, Uncompleted, Completed)

struct AddBoosterBlock final : graph::ScriptableBlock {
    BoosterType booster_type = BoosterType::None;
    int boosters_count = 1;
    bool add_only_if_zero = false;
    static void Describe(auto& type) {
        type.Field("booster_type", &AddBoosterBlock::booster_type);
        type.Field("boosters_count", &AddBoosterBlock::boosters_count);
        type.Field("add_only_if_zero", &AddBoosterBlock::add_only_if_zero);
    }
};

// Makes cells of the board elements that a step can point at, "Tutorial_Cell_View_7", or takes that back.
struct HighlightCellViewBlock final : graph::ScriptableBlock {
    bool is_highlighted = false;
    // Marks all filled cells of a range under one id in place of the listed ones. That is done once for each listed
    // cell.
    bool random_filled_cell = false;
    std::vector<int> cell_indexes;
    std::string random_cell_id;
    engine::Vector2 random_cell_range;
    static void Describe(auto& type) {
        type.Field("is_highlighted", &HighlightCellViewBlock::is_highlighted);
        type.Field("random_filled_cell", &HighlightCellViewBlock::random_filled_cell);
        type.Field("cell_indexes", &HighlightCellViewBlock::cell_indexes);
        type.Field("random_cell_id", &HighlightCellViewBlock::random_cell_id);
        type.Field("random_cell_range", &HighlightCellViewBlock::random_cell_range);
    }
};

// The change is saved when the next step completes.
struct SetTutorialStepCompletionStateBlock final : graph::ScriptableBlock {
    std::string step_id;
    TutorialStepCompletionState target_state = TutorialStepCompletionState::Uncompleted;
    static void Describe(auto& type) {
        type.Field("step_id", &SetTutorialStepCompletionStateBlock::step_id);
        type.Field("target_state", &SetTutorialStepCompletionStateBlock::target_state);
    }
};

// --- visual steps ---

// Does not wait: the event TutorialStepRemoved tells when the step is over. Fails when the window is not on top, or
// another step is shown.
struct AddTutorialVisualStepBlock final : graph::ScriptableBlock {
    WindowType window_type = WindowType::Undefined;
    views::TutorialVisualStepConfig step_config;
    static void Describe(auto& type) {
        type.Field("window_type", &AddTutorialVisualStepBlock::window_type);
        type.Field("step_config", &AddTutorialVisualStepBlock::step_config);
    }
};

struct RemoveTutorialVisualStepBlock final : graph::ScriptableBlock {
    std::string source;
    static void Describe(auto& type) { type.Field("source", &RemoveTutorialVisualStepBlock::source); }
};

struct CompleteTutorialVisualStepBlock final : graph::ScriptableBlock {
    std::string source;
    static void Describe(auto& type) { type.Field("source", &CompleteTutorialVisualStepBlock::source); }
};

// --- characters; these wait for the animation ---

struct AddTutorialCharacterBlock final : graph::ScriptableBlock {
    views::TutorialCharacterConfig config;
    static void Describe(auto& type) { type.Field("config", &AddTutorialCharacterBlock::config); }
};

struct AddTutorialCharacterBubbleBlock final : graph::ScriptableBlock {
    views::TutorialCharacterBubbleConfig config;
    static void Describe(auto& type) { type.Field("config", &AddTutorialCharacterBubbleBlock::config); }
};

struct RemoveTutorialCharacterBlock final : graph::ScriptableBlock {
    std::string character_id;
    bool wait_remove_completed = true;
    static void Describe(auto& type) {
        type.Field("character_id", &RemoveTutorialCharacterBlock::character_id);
        type.Field("wait_remove_completed", &RemoveTutorialCharacterBlock::wait_remove_completed);
    }
};

struct RemoveTutorialCharacterBubbleBlock final : graph::ScriptableBlock {
    std::string character_id;
    static void Describe(auto& type) { type.Field("character_id", &RemoveTutorialCharacterBubbleBlock::character_id); }
};

void RegisterTutorialBlocks(engine::TypeList& types);
void AddTutorialCommands(graph::GraphCommandsFactory& commands);

} // namespace tutorial::blocks
