// Invisible buttons over cells of the board, at which the tutorial can point. See api/tutorial_cells.h.
#pragma once

#include "engine/ui/rect_transform.h"
#include "game/render/api/render_manager.h"
#include "game/screens/api/tutorial_cells.h"
#include "game/screens/puzzle/level.h"

namespace screens::puzzle {

// The invisible button over one cell. It follows the cell when the board moves.
class GameWindowTutorialCellView final : public engine::scene::Component {
public:
    Ref<ui_framework::windows::RegisteredButtonElement> registered_button_element;

    void Run(const std::string& id, LevelPointer level, int cell_index, render::IGameRenderManager& cameras);
    void Stop();
    const std::string& CellId() const { return registered_button_element->id; }
    int CellIndex() const { return cell_index_; }

    void LateUpdate(float) override;

    static void Describe(auto& type) {
        type.Field("resizable_transform", &GameWindowTutorialCellView::resizable_transform_);
        type.Field("registered_button_element", &GameWindowTutorialCellView::registered_button_element);
        type.Field("button", &GameWindowTutorialCellView::button_);
    }

private:
    Ref<engine::ui::RectTransform> resizable_transform_;
    Ref<Button> button_;

    // Set between `Run` and `Stop`.
    LevelPointer level_;
    render::IGameRenderManager* cameras_ = nullptr;
    engine::Subscription clicks_;
    int cell_index_ = -1;
};

class GameWindowTutorialPanelView;

// Checks the requests of the tutorial, and passes them on to the panel in the open window.
class GameWindowTutorialPanel final : public IGameWindowTutorialPanel {
public:
    Ref<GameWindowTutorialPanelView> instance;

    void RegisterTutorialCellView(int cell_index) override;
    void RegisterRandomFilledCellView(const std::string& tutorial_cell_id, CellsRange range) override;
    void UnregisterTutorialCellView(int cell_index) override;
    void UnregisterTutorialCellView(const std::string& tutorial_cell_id) override;

private:
    bool CheckInstance() const;
    bool CheckRegistrationConditions(int cell_index) const;
    sudoku::board::IBoardOnScreen& Board() const;
};

struct GameWindowTutorialPanelViewModel final : IViewModelMarkup {
    GameWindowTutorialPanelViewModel(LevelPointer level, GameWindowTutorialPanel& panel)
        : level(std::move(level)), panel(panel) {}

    const LevelPointer level;
    GameWindowTutorialPanel& panel;
};

class GameWindowTutorialPanelView final : public BaseSpecificUiElementView<GameWindowTutorialPanelViewModel> {
public:
    void Add(const std::string& id, int cell_index);
    void Remove(GameWindowTutorialCellView& cell_view);
    // These return the first match, or null.
    GameWindowTutorialCellView* Find(int cell_index) const;
    GameWindowTutorialCellView* Find(const std::string& id) const;

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("tutorial_cell_views_parent", &GameWindowTutorialPanelView::tutorial_cell_views_parent_);
        type.Field("tutorial_cell_view_template", &GameWindowTutorialPanelView::tutorial_cell_view_template_);
    }

private:
    void OnStartActive() override { ViewModel().panel.instance = this; }
    void OnStopActive() override;

    Ref<SceneObject> tutorial_cell_views_parent_;
    ui_framework::bindings::TemplatePointer tutorial_cell_view_template_;
    std::vector<Ref<GameWindowTutorialCellView>> cell_views_;
};

} // namespace screens::puzzle
