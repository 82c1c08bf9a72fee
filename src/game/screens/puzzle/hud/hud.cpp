#include "game/screens/puzzle/hud/hud.h"

namespace screens::puzzle {

void GameWindowHudColoredCellsButtonView::Bind(BindingsProvider& bindings) {
    auto& colored = ViewModel().level->ColoredCells();
    bindings.BindInstance(content_colored_).ToState(colored);
    bindings.BindInstance(content_monochrome_).ToState([&colored] { return !colored.Value(); }).UpdateWhen(colored);
}

void GameWindowHudView::Bind(BindingsProvider& bindings) {
    bindings.BindInstance(hud_view_).ToModel(ViewModel().currencies);
    bindings.BindInstance(button_colored_cells_).ToModel(ViewModel().colored_cells_button);
    bindings.BindInstance(timer_view_).ToModel(ViewModel().timer);
}

void GameWindowHudView::OnStartActive() {
    const std::optional<int> number = ViewModel().level_number;
    title_->SetTerm(number ? "Puzzle/Level" : "Puzzle/Daily");
    if (number) title_->SetValue("number", engine::ToText(*number));
}

} // namespace screens::puzzle
