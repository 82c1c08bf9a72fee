// The three looks of a cell: notes, a number on its own colour, a number on the colour of its box. Each lies on an
// object of its own, and only one is shown.
#pragma once

#include "engine/animation/clip_player.h"
#include "engine/graphics/renderer.h"
#include "game/sudoku/board/cell_state.h"
#include "game/sudoku/level_data/module_config.h"

namespace sudoku::board {

class SudokuPuzzleCellStateView : public engine::scene::Component {
public:
    using Clip = std::shared_ptr<engine::animation::Clip>;
    using Looks = level_data::SudokuGameModuleDataProvider;

    Clip wrong_clip, success_clip, hinted_clip;

    // `background` is the colour of its box.
    virtual void Draw(const CellState& cell, engine::Color background, const Looks& looks) = 0;
    // In place of one that is playing. Ends with it.
    engine::Task<> PlayAnimation(Clip clip);

    static void Describe(auto& type) {
        using View = SudokuPuzzleCellStateView;
        type.Field("background", &View::background_);
        type.Field("numbers", &View::numbers_);
        type.Field("player", &View::player_);
        type.Field("wrong_clip", &View::wrong_clip);
        type.Field("success_clip", &View::success_clip);
        type.Field("hinted_clip", &View::hinted_clip);
    }

protected:
    void DrawBackground(engine::Color color);
    void DrawNumber(const CellState& cell, const Looks& looks);

    std::vector<engine::Ref<engine::graphics::TextRenderer>> numbers_;

private:
    engine::Ref<engine::graphics::SpriteRenderer> background_;
    engine::Ref<engine::animation::ClipPlayer> player_;
};

// Has a text for each number that can be noted.
class MultipleNumbersSudokuPuzzleCellStateView final : public SudokuPuzzleCellStateView {
public:
    void Draw(const CellState& cell, engine::Color background, const Looks& looks) override;
};

class SudokuPuzzleCellColoredStateView final : public SudokuPuzzleCellStateView {
public:
    void Draw(const CellState& cell, engine::Color background, const Looks& looks) override;
};

class SudokuPuzzleCellMonochromeStateView final : public SudokuPuzzleCellStateView {
public:
    void Draw(const CellState& cell, engine::Color background, const Looks& looks) override;

    static void Describe(auto& type) {
        type.template Base<SudokuPuzzleCellStateView>();
        type.Field("highlight", &SudokuPuzzleCellMonochromeStateView::highlight_);
    }

private:
    engine::Ref<engine::scene::SceneObject> highlight_;
};

} // namespace sudoku::board
