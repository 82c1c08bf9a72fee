// The three looks of a cell: notes, a number on a colour of its own, and a number on the colour of its box. Each has a
// scene object of its own, and only one of these is active.
#pragma once

#include "engine/animation/clip_player.h"
#include "engine/graphics/renderer.h"
#include "game/sudoku/board/cell_state.h"
#include "game/sudoku/level_data/module_config.h"

namespace sudoku::board {

// Its object also needs a `SpriteRenderer` for the background and a `ClipPlayer` with the clips "wrong", "success" and
// "hinted".
class SudokuPuzzleCellStateView : public engine::scene::Component {
public:
    using Looks = level_data::SudokuGameModuleDataProvider;

    // `background` is the colour of the box to which the cell belongs.
    virtual void Draw(const CellState& cell, bool is_selected, engine::Color background, const Looks& looks) = 0;
    // Stops the animation that is playing. The task ends with the new one.
    engine::Task<> PlayAnimation(std::string clip);

    static void Describe(auto& type) {
        type.Field("numbers", &SudokuPuzzleCellStateView::numbers_);
        type.Field("own_sign", &SudokuPuzzleCellStateView::own_sign_);
        type.Field("hint_sign", &SudokuPuzzleCellStateView::hint_sign_);
    }

protected:
    void DrawBackground(engine::Color color);
    void DrawNumber(const CellState& cell, bool is_selected, const Looks& looks);
    static engine::Color TextColor(const CellState& cell, bool is_selected, const Looks& looks);

    std::vector<engine::Ref<engine::graphics::TextRenderer>> numbers_;
    // `own_sign_` marks numbers that the player may change, `hint_sign_` those that a booster placed.
    engine::Ref<engine::scene::SceneObject> own_sign_, hint_sign_;
};

// Shows notes. Its template has one text for each number that can be noted.
class MultipleNumbersSudokuPuzzleCellStateView final : public SudokuPuzzleCellStateView {
public:
    void Draw(const CellState& cell, bool is_selected, engine::Color background, const Looks& looks) override;

    static void Describe(auto& type) {
        type.template Base<SudokuPuzzleCellStateView>();
        type.Field("two_digit_plate", &MultipleNumbersSudokuPuzzleCellStateView::two_digit_plate_);
    }

private:
    // A plate under the note 10, so that its two digits are not read together with the notes beside it.
    engine::Ref<engine::scene::SceneObject> two_digit_plate_;
};

class SudokuPuzzleCellColoredStateView final : public SudokuPuzzleCellStateView {
public:
    void Draw(const CellState& cell, bool is_selected, engine::Color background, const Looks& looks) override;

    static void Describe(auto& type) {
        type.template Base<SudokuPuzzleCellStateView>();
        type.Field("rim", &SudokuPuzzleCellColoredStateView::rim_);
    }

private:
    // A rim in the colour of the box around the colour of the number.
    engine::Ref<engine::graphics::SpriteRenderer> rim_;
};

class SudokuPuzzleCellMonochromeStateView final : public SudokuPuzzleCellStateView {
public:
    void Draw(const CellState& cell, bool is_selected, engine::Color background, const Looks& looks) override;

    static void Describe(auto& type) {
        type.template Base<SudokuPuzzleCellStateView>();
        type.Field("highlight", &SudokuPuzzleCellMonochromeStateView::highlight_);
    }

private:
    engine::Ref<engine::scene::SceneObject> highlight_;
};

} // namespace sudoku::board
