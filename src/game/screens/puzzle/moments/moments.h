// Tells its template by name what happens in the level, for the template to answer with sounds.
#pragma once

#include "engine/ui/control_event.h"
#include "game/screens/puzzle/boosters/level_boosters.h"
#include "game/screens/puzzle/level.h"

namespace screens::puzzle {

// One tap changes several things: of those in one frame only the last in this order is told.
NAMED_ENUM(Move, int, None, Chosen, Erased, NoteSet, NumberSet, Refused, Undone)

struct LevelMomentsViewModel final : IViewModelMarkup {
    LevelMomentsViewModel(LevelPointer level, std::shared_ptr<LevelBoosters> boosters)
        : level(std::move(level)), boosters(std::move(boosters)) {}

    const LevelPointer level;
    const std::shared_ptr<LevelBoosters> boosters;
};

class LevelMomentsView final : public BaseSpecificUiElementView<LevelMomentsViewModel> {
    using Self = LevelMomentsView;

public:
    void Update(float seconds) override;

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("happened", &Self::happened_);
    }

private:
    void OnStartActive() override;
    void OnStopActive() override { move_ = Move::None; }
    void HandleGridChanged(const sudoku::level::GridChangedEventArgs& change);
    void Notice(Move move) { move_ = std::max(move_, move); }

    // With the name of a move or of a booster, or "GroupCompleted".
    engine::ui::ControlEvent<std::string> happened_;
    Move move_ = Move::None;
};

} // namespace screens::puzzle
