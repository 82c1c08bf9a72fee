#include "game/screens/puzzle/tutorial/tutorial_panel.h"

#include <fmt/format.h>

#include "game/game_foundation/logger/project_logger.h"
#include "game/screens/puzzle/placement/between_cameras.h"

namespace screens::puzzle {

using game_foundation::logger::ProjectLogger;

// --- over a cell ---

void GameWindowTutorialCellView::Run(const std::string& id, LevelPointer level, int cell_index,
                                     render::IGameRenderManager& cameras) {
    if (!level || id.empty())
        return ProjectLogger::LogError(fmt::format(
            "[GameWindowTutorialCellView] Cannot run : cellView is null or id is empty. CellView: {}, Id: {}",
            cell_index, id));
    registered_button_element->id = id;
    level_ = std::move(level);
    cell_index_ = cell_index;
    cameras_ = &cameras;
    GetObject().SetActive(true);
    LateUpdate(0);
    clicks_ = button_->onClick.Subscribe([this] { level_->Board().ExternalClick(cell_index_); });
}

void GameWindowTutorialCellView::LateUpdate(float) {
    if (!level_) return;
    const engine::Rectangle cell =
        SeenBy(cameras_->UiCamera(), cameras_->LocationCamera(), level_->Board().CellBounds(cell_index_));
    resizable_transform_->SetSize(cell.Size() * OwnUnitsPerWorldUnit(GetObject()));
    GetObject().SetPosition({cell.Centre(), GetObject().Position().z});
}

void GameWindowTutorialCellView::Stop() {
    clicks_ = {};
    level_ = nullptr;
    cameras_ = nullptr;
    GetObject().SetActive(false);
}

// --- all of them ---

void GameWindowTutorialPanelView::Add(const std::string& id, int cell_index) {
    SceneObject& object = *GetWorld().Copy(*tutorial_cell_view_template_, tutorial_cell_views_parent_.Get());
    object.name = id;
    auto& cell_view = *object.Get<GameWindowTutorialCellView>();
    cell_view.Run(id, ViewModel().level, cell_index, Infrastructure().game_render_manager);
    cell_views_.push_back(cell_view);
    RegisterCustomElement(WindowType::Game, cell_view.registered_button_element);
}

void GameWindowTutorialPanelView::Remove(GameWindowTutorialCellView& cell_view) {
    std::erase(cell_views_, Ref(cell_view));
    UnregisterCustomElement(WindowType::Game, cell_view.registered_button_element);
    cell_view.Stop();
    cell_view.GetObject().Destroy();
}

GameWindowTutorialCellView* GameWindowTutorialPanelView::Find(int cell_index) const {
    const auto found = std::ranges::find(cell_views_, cell_index, [](const auto& view) { return view->CellIndex(); });
    return found == cell_views_.end() ? nullptr : found->Get();
}

GameWindowTutorialCellView* GameWindowTutorialPanelView::Find(const std::string& id) const {
    const auto found = std::ranges::find(cell_views_, id, [](const auto& view) { return view->CellId(); });
    return found == cell_views_.end() ? nullptr : found->Get();
}

void GameWindowTutorialPanelView::OnStopActive() {
    ViewModel().panel.instance = nullptr;
    for (const auto& cell_view : std::exchange(cell_views_, {}))
        if (cell_view) Remove(*cell_view);
}

// --- what the tutorial asks for ---

static bool Refuse(std::string_view why) {
    ProjectLogger::LogError(fmt::format("[GameWindowTutorialPanelView] {}", why));
    return false;
}

sudoku::board::IBoardOnScreen& GameWindowTutorialPanel::Board() const { return instance->ViewModel().level->Board(); }

bool GameWindowTutorialPanel::CheckInstance() const {
    if (!instance) return Refuse("Cannot register cell view : Instance is not set");
    if (instance->ViewModel().level->State() != SudokuGameLevelStateType::InProgress)
        return Refuse("Cannot register cell view : SudokuGameLevelController is not ready");
    return true;
}

bool GameWindowTutorialPanel::CheckRegistrationConditions(int cell_index) const {
    if (!CheckInstance()) return false;
    if (cell_index < 0 || cell_index >= Board().CellsCount())
        return Refuse(fmt::format("Cannot register cell view : Cell index {} is out of bounds", cell_index));
    return true;
}

void GameWindowTutorialPanel::RegisterTutorialCellView(int cell_index) {
    if (CheckRegistrationConditions(cell_index) && !instance->Find(cell_index))
        instance->Add(fmt::format("Tutorial_Cell_View_{}", cell_index), cell_index);
}

void GameWindowTutorialPanel::RegisterRandomFilledCellView(const std::string& tutorial_cell_id, CellsRange range) {
    if (!CheckInstance()) return;
    if (range.first < 0 || range.end >= Board().CellsCount()) {
        Refuse(fmt::format("Cannot register random filled cell view : Range is out of bounds. Range: ({}, {})",
                           range.first, range.end));
        return;
    }
    // A listener to a new element may close the window.
    for (int index = range.first; index < range.end && instance; ++index)
        if (const CellContent cell = Board().Cell(index); cell.IsFilled() && !cell.is_draft)
            instance->Add(tutorial_cell_id, index);
}

void GameWindowTutorialPanel::UnregisterTutorialCellView(int cell_index) {
    if (!CheckRegistrationConditions(cell_index)) return;
    if (auto* const cell_view = instance->Find(cell_index)) instance->Remove(*cell_view);
}

void GameWindowTutorialPanel::UnregisterTutorialCellView(const std::string& tutorial_cell_id) {
    if (!CheckInstance()) return;
    if (auto* const cell_view = instance->Find(tutorial_cell_id))
        instance->Remove(*cell_view);
    else
        Refuse("Cannot unregister cell view : Cell with id " + tutorial_cell_id + " not found");
}

} // namespace screens::puzzle
