#include "game/sudoku/board/cell_views.h"

namespace sudoku::board {

using level_data::SudokuGameCellSymbolColorType;

engine::Task<> SudokuPuzzleCellStateView::PlayAnimation(std::string clip) {
    const engine::Ref player(GetObject().Get<engine::animation::ClipPlayer>());
    if (!player) co_return;
    if (player->IsPlaying()) {
        player->Stop();
        co_await engine::NextFrame();
        if (!player) co_return;
    }
    player->Play(clip);
    while (player && player->IsPlaying()) co_await engine::NextFrame();
}

void SudokuPuzzleCellStateView::DrawBackground(engine::Color color) {
    if (auto* const background = GetObject().Get<engine::graphics::SpriteRenderer>()) background->color = color;
}

void SudokuPuzzleCellStateView::DrawNumber(const CellState& cell, bool is_selected, const Looks& looks) {
    if (numbers_.empty()) return;
    const int number = cell.Numbers()[0];
    numbers_[0]->text = number == 0 ? "" : looks.ToCellNumberString(number);
    numbers_[0]->color = TextColor(cell, is_selected, looks);
    if (own_sign_) own_sign_->SetActive(!cell.is_prefilled && !cell.is_muted && number > 0);
    if (hint_sign_) hint_sign_->SetActive(cell.is_hinted && number > 0);
}

engine::Color SudokuPuzzleCellStateView::TextColor(const CellState& cell, bool is_selected, const Looks& looks) {
    using enum SudokuGameCellSymbolColorType;
    return looks.SymbolColor(cell.is_colored ? Looks::ColorMode::Colored : Looks::ColorMode::Monochrome,
                             is_selected           ? Selected
                             : cell.is_draft       ? Note
                             : cell.is_highlighted ? Highlighted
                             : cell.is_muted       ? Muted
                             : cell.is_prefilled   ? Default
                                                   : Own);
}

void MultipleNumbersSudokuPuzzleCellStateView::Draw(const CellState& cell, bool is_selected, engine::Color background,
                                                    const Looks& looks) {
    DrawBackground(background);
    if (numbers_.empty()) return;
    const std::size_t count = cell.notes.size();
    if (count > numbers_.size()) throw engine::StateError("a cell has more notes than texts for them");
    for (std::size_t i = 0; i < numbers_.size(); ++i) numbers_[i]->GetObject().SetActive(i < count);
    if (two_digit_plate_) two_digit_plate_->SetActive(false);
    if (count == 0) return;
    const auto& places = looks.GetCellNumbersAlignmentData(int(count)).positions;
    for (std::size_t i = 0; i < count; ++i) {
        numbers_[i]->text = looks.ToCellNumberString(cell.notes[i]);
        numbers_[i]->color = TextColor(cell, is_selected, looks);
        numbers_[i]->GetObject().SetLocalPosition(places[i]);
        // Notes with two digits are narrowed to the width of the others.
        const bool has_two_digits = numbers_[i]->text.size() > 1;
        numbers_[i]->GetObject().SetLocalScale(has_two_digits ? engine::Vector3(0.7f, 0.85f, 1)
                                                              : engine::Vector3(1, 1, 1));
        if (!has_two_digits || !two_digit_plate_) continue;
        two_digit_plate_->SetLocalPosition(places[i]);
        two_digit_plate_->SetActive(true);
    }
}

void SudokuPuzzleCellColoredStateView::Draw(const CellState& cell, bool is_selected, engine::Color background,
                                            const Looks& looks) {
    const int number = cell.is_muted ? 0 : cell.colored_number;
    DrawBackground(looks.NumberColor(number).value_or(background));
    if (rim_) rim_->color = background;
    DrawNumber(cell, is_selected, looks);
}

void SudokuPuzzleCellMonochromeStateView::Draw(const CellState& cell, bool is_selected, engine::Color background,
                                               const Looks& looks) {
    DrawBackground(background);
    DrawNumber(cell, is_selected, looks);
    if (highlight_) highlight_->SetActive(cell.is_highlighted);
}

} // namespace sudoku::board
