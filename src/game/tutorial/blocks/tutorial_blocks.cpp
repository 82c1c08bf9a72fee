/*
 * Carries out the blocks with which a tutorial acts on the game: it gives boosters, highlights
 * cells, records steps, and shows visual steps and characters. The commands hold no state and pass
 * the settings of their block to a service. Visual steps and characters are attached to the scene
 * object of the current window, so one should be open by then. Without a window a visual step
 * throws, whereas a character is left out with a warning.
 */
#include "game/tutorial/blocks/tutorial_blocks.h"

#include "game/economy/api/reward_names.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/screens/api/tutorial_cells.h"
#include "game/tutorial/steps/characters_controller.h"
#include "game/tutorial/steps/step_controller.h"
#include "game/tutorial/steps/visual_controller.h"
#include "library/ui_framework/windows/windows_manager.h"

namespace tutorial::blocks {
namespace {

using engine::Routine;
using steps::TutorialGraphCharactersVisualController;
using steps::TutorialGraphVisualController;
using ui_framework::windows::WindowsManager;

// Serves both as the error of the visual step and as the warning for characters.
constexpr auto no_window = "Current window compositeController is null";

void AddBoosterBlockCommand(const AddBoosterBlock& block, economy::boosters::IBoosterStorageFacade& boosters) {
    // With 2 boosters in store and a count of 3, the flag leaves the player with 2. Without the
    // flag 3 are added whatever the amount.
    if (block.add_only_if_zero && boosters.GetAmount(block.booster_type) > 0) return;
    boosters.Add(block.booster_type, block.boosters_count,
                 {.reason = economy::rewards::RewardModificationReason::Tutorial,
                  .description = economy::rewards::RewardsMetaConst::FreeBoosterDescription(block.booster_type)});
}

// Registers cells with the panel or takes them back, as `is_highlighted` says. A random cell is
// known by `random_cell_id` instead of an index, so a later block with the same id can take it
// back without knowing which cell was chosen.
void HighlightCellViewBlockCommand(const HighlightCellViewBlock& block, screens::IGameWindowTutorialPanel& panel) {
    const screens::CellsRange range{int(block.random_cell_range.x), int(block.random_cell_range.y)};
    // The list drives the random cell too: it needs an entry for the panel to be called, though
    // the value of the entry is not used then.
    for (const int index : block.cell_indexes) {
        if (block.is_highlighted && block.random_filled_cell)
            panel.RegisterRandomFilledCellView(block.random_cell_id, range);
        else if (block.is_highlighted)
            panel.RegisterTutorialCellView(index);
        else if (block.random_filled_cell)
            panel.UnregisterTutorialCellView(block.random_cell_id);
        else
            panel.UnregisterTutorialCellView(index);
    }
}

void SetTutorialStepCompletionStateBlockCommand(const SetTutorialStepCompletionStateBlock& block,
                                                steps::TutorialGraphDataRepositoryStorage& storage) {
    if (block.target_state == TutorialStepCompletionState::Completed) return storage.SaveCompletedStep(block.step_id);
    if (block.target_state == TutorialStepCompletionState::Uncompleted)
        return storage.RemoveCompletedStep(block.step_id);
    // Any other state is a mistake in the graph's data and is reported instead of passed over.
    throw graph::BlockError("Invalid completion state: " + engine::ToText(block.target_state));
}

// --- visual steps ---

graph::NodeExecuteCompletionStatus AddTutorialVisualStepBlockCommand(const AddTutorialVisualStepBlock& block,
                                                                     TutorialGraphVisualController& visuals) {
    using enum graph::NodeExecuteCompletionStatus;
    // The step is built for one type of window, so both the absence of a window and a window of
    // another type end the block with an error before anything is added.
    const auto window = WindowsManager::Current().GetCurrentWindowController();
    if (!window) throw graph::BlockError(no_window);
    // The token is compared with the text form of the enum value, so the two have to be spelled
    // alike.
    if (window->WindowToken() != engine::ToText(block.window_type))
        throw graph::BlockError("Current window compositeController type is not: " + engine::ToText(block.window_type));

    // Has to be read before the step is added. Afterwards `HasStep` could not tell an earlier step
    // from the new one.
    const bool is_refused = visuals.HasStep();
    // The task is detached, so the node does not wait for the step to end.
    visuals.AddStep(block.window_type, window->Model().window_scene_object, block.step_config).Detach();
    // Success needs both: no step before the call and one after it. If another step was already
    // there, the block fails although `HasStep` is true.
    return !is_refused && visuals.HasStep() ? Success : Fail;
}

void RemoveTutorialVisualStepBlockCommand(const RemoveTutorialVisualStepBlock& block,
                                          TutorialGraphVisualController& visuals) {
    visuals.RemoveStep(block.source);
}

void CompleteTutorialVisualStepBlockCommand(const CompleteTutorialVisualStepBlock& block,
                                            TutorialGraphVisualController& visuals) {
    visuals.CompleteStep(block.source);
}

// --- characters ---

// Null, with a warning, when no window is open.
engine::Ref<engine::scene::SceneObject> StageForCharacters() {
    if (const auto window = WindowsManager::Current().GetCurrentWindowController())
        return window->Model().window_scene_object;
    // Only a warning, so that the graph carries on without the character.
    game_foundation::logger::ProjectLogger::LogWarning(no_window);
    return nullptr;
}

Routine AddTutorialCharacterBlockCommand(const AddTutorialCharacterBlock& block,
                                         TutorialGraphCharactersVisualController& characters) {
    // Ends when the task of the view does, or at once without a stage.
    if (const auto stage = StageForCharacters()) co_await characters.AddCharacterView(block.config, stage);
}

Routine AddTutorialCharacterBubbleBlockCommand(const AddTutorialCharacterBubbleBlock& block,
                                               TutorialGraphCharactersVisualController& characters) {
    // The bubble follows the same rule as the character: no stage, no bubble and no wait.
    if (const auto stage = StageForCharacters()) co_await characters.AddCharacterBubbleView(block.config, stage);
}

Routine RemoveTutorialCharacterBlockCommand(const RemoveTutorialCharacterBlock& block,
                                            TutorialGraphCharactersVisualController& characters) {
    // The removal is requested in either case. The flag decides only whether the routine waits for
    // it.
    const engine::Task<> removal = characters.RemoveCharacterView(block.character_id);
    if (block.wait_remove_completed) co_await removal;
}

// Removing goes by the id of the character and needs no stage, so it does not depend on the
// current window. Unlike the removal of a character, this one is always awaited.
Routine RemoveTutorialCharacterBubbleBlockCommand(const RemoveTutorialCharacterBubbleBlock& block,
                                                  TutorialGraphCharactersVisualController& characters) {
    co_await characters.RemoveCharacterBubbleView(block.character_id);
}

} // namespace

// Each of these ten blocks has its command in the list of `AddTutorialCommands`. A new block has
// to be added to both.
void RegisterTutorialBlocks(engine::TypeList& types) {
    types.Add<AddBoosterBlock, HighlightCellViewBlock, SetTutorialStepCompletionStateBlock, AddTutorialVisualStepBlock,
              RemoveTutorialVisualStepBlock, CompleteTutorialVisualStepBlock, AddTutorialCharacterBlock,
              AddTutorialCharacterBubbleBlock, RemoveTutorialCharacterBlock, RemoveTutorialCharacterBubbleBlock>();
}

void AddTutorialCommands(graph::GraphCommandsFactory& commands) {
    commands.Add(AddBoosterBlockCommand, HighlightCellViewBlockCommand, SetTutorialStepCompletionStateBlockCommand,
                 AddTutorialVisualStepBlockCommand, RemoveTutorialVisualStepBlockCommand,
                 CompleteTutorialVisualStepBlockCommand, AddTutorialCharacterBlockCommand,
                 AddTutorialCharacterBubbleBlockCommand, RemoveTutorialCharacterBlockCommand,
                 RemoveTutorialCharacterBubbleBlockCommand);
}

} // namespace tutorial::blocks
