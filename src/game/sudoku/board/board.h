// The board of a level: its cells, the groups in which a number may stand once, and its puzzle.
#pragma once

#include "engine/ui/canvas.h"
#include "game/game_foundation/models/holders.h"
#include "game/game_foundation/random/random.h"
#include "game/sudoku/board/cell.h"
#include "game/sudoku/board/placement.h"
#include "game/sudoku/shapes/shapes.h"

namespace engine::scene {
class Template;
}
namespace sudoku::level_data {
class SudokuGameLevelDataModel;
class SudokuPrefilledLevelsDataProvider;
} // namespace sudoku::level_data

namespace sudoku::board {

using CellsGroup = std::vector<SudokuPuzzleCellView*>;

// Makes its cells from its shape when its object first becomes active. A board serves one level after another.
class SudokuGameLevelView final : public engine::scene::Component {
public:
    // What puzzle comes, and how it looks. The looks must outlive the board.
    void Initialize(std::shared_ptr<const level_data::SudokuGameLevelDataModel> level,
                    const level_data::SudokuPrefilledLevelsDataProvider& puzzles,
                    const level_data::SudokuGameModuleDataProvider& looks);
    bool HasGameLevelData() const { return level_ != nullptr; }
    const level_data::SudokuGameLevelDataModel& GameLevelData() const { return *level_; }
    // Makes the camera show as many columns as a player can still touch. On tablets these are all.
    void ShowOn(engine::graphics::Camera& camera);
    // After `ShowOn`.
    SudokuGameLevelTransformView& GridView() const { return *GetObject().Get<SudokuGameLevelTransformView>(); }
    // Slides a board that is larger than the screen until the player sees the cell.
    void BringIntoView(const SudokuPuzzleCellView& cell) const;

    // --- its parts ---
    shapes::SudokuLevelGridType GridType() const { return shape_->grid_type; }
    shapes::SudokuLevelGridOverlapType GridOverlapType() const { return shape_->overlap_type; }
    // Cells in a group, and the highest number.
    int GroupSize() const { return shape_->group_size; }
    // From the top left to the bottom right corner. The position of a cell is its index everywhere.
    const CellsGroup& Cells() const { return cells_; }
    // Rows, columns and boxes of every grid.
    const std::vector<CellsGroup>& CellsGroups() const { return groups_; }
    // The boxes alone.
    const std::vector<CellsGroup>& ChessGroups() const { return boxes_; }
    // Ascending positions in `CellsGroups`.
    const std::vector<int>& GroupsOf(const SudokuPuzzleCellView& cell) const {
        return shape_->cells[cell.Index()].groups;
    }

    // --- the puzzle ---
    // A new one: a ready-made puzzle of the level's type that was not used since `Initialize`, until all were; or one
    // made up when the type has none.
    void GenerateCells();
    void SetPuzzle(std::string_view layout); // see shapes/layout_text.h
    // Other cells that hold the number and share a group with this one. Notes don't count.
    CellsGroup ConflictingCells(const SudokuPuzzleCellView& cell, int number) const;
    bool CanSetNumberInCell(const SudokuPuzzleCellView& cell, int number) const {
        return ConflictingCells(cell, number).empty();
    }
    void ForceComplete();

    // For debugging: the same ready-made puzzle comes every time; the first one when there are not so many.
    static inline bool SpecificLayoutMode = false;
    static inline int SpecificLayoutIndex = 0;
    // Another puzzle every time, unless it is given a seed.
    game_foundation::random::RandomProvider random;

    // --- what its cells tell ---
    Event<SudokuPuzzleCellView&, int> CellNumberSet, CellNumberReset;
    Event<SudokuPuzzleCellView&> CellStateChanged, CellClicked;

    // --- no input while anybody blocks it ---
    void Block(const core::runtime::Holder& holder);
    void Unblock(const core::runtime::Holder& holder);
    void ClearBlockers();
    bool IsBlocked() const { return blockers_.IsHeld(); }

    // --- its record: a list of those of its cells ---
    std::string Serialize() const;
    // False, with a log line and an unchanged board, when the record does not fit. How cells are highlighted and muted
    // stays as it is.
    bool DeSerialize(std::string_view record);

    void Awake() override;
    static void Describe(auto& type) {
        type.Field("grid_type", &SudokuGameLevelView::grid_type_);
        type.Field("grid_overlap_type", &SudokuGameLevelView::grid_overlap_type_);
        type.Field("cell", &SudokuGameLevelView::cell_);
        type.Field("grid", &SudokuGameLevelView::grid_);
        type.Field("outline", &SudokuGameLevelView::outline_);
        type.Field("box_line", &SudokuGameLevelView::box_line_);
        type.Field("grid_colors", &SudokuGameLevelView::grid_colors_);
        type.Field("shared_cell_color", &SudokuGameLevelView::shared_cell_color_);
        type.Field("background", &SudokuGameLevelView::background_);
        type.Field("block_overlay", &SudokuGameLevelView::block_overlay_);
    }

private:
    friend SudokuGameLevelView& BuildBoard(engine::scene::World&, shapes::SudokuLevelGridType,
                                           shapes::SudokuLevelGridOverlapType);
    SudokuPuzzleCellView& NewCell(const shapes::Cell& place);
    // The ground, box lines and outline of the grid that begins in this column and row.
    void DrawGrid(float first_cell, engine::Color color);
    // Copies the template and enlarges its pictures by the area, which is in columns and rows. Null without a template.
    SceneObject* Lay(const std::shared_ptr<engine::scene::Template>& pattern, const engine::Rectangle& area);
    Vector2 PlaceOf(Vector2 column_and_row) const;
    void ChooseGivenCells();

    shapes::SudokuLevelGridType grid_type_ = shapes::SudokuLevelGridType::Grid4;
    shapes::SudokuLevelGridOverlapType grid_overlap_type_ = shapes::SudokuLevelGridOverlapType::None;
    std::shared_ptr<engine::scene::Template> cell_; // without it cells have no looks
    std::shared_ptr<engine::scene::Template> grid_; // lies under the cells of a grid
    std::shared_ptr<engine::scene::Template> outline_, box_line_;
    std::vector<engine::Color> grid_colors_;        // of each grid's outline and box lines
    engine::Color shared_cell_color_;               // the background of cells that belong to two grids
    Ref<engine::ui::Canvas> background_;            // stays behind it wherever it is dragged
    Ref<engine::scene::SceneObject> block_overlay_; // shown while input is blocked

    const shapes::BoardShape* shape_ = nullptr;
    CellsGroup cells_;
    std::vector<CellsGroup> groups_, boxes_;
    engine::Subscriptions subscriptions_;
    game_foundation::models::Holders blockers_;

    std::shared_ptr<const level_data::SudokuGameLevelDataModel> level_;
    std::vector<std::string> layouts_, unused_layouts_;
};

} // namespace sudoku::board
