// Reports what happens in the level by name, so that the template can play a sound for it.
#pragma once

#include "engine/ui/control_event.h"
#include "game/screens/puzzle/boosters/level_boosters.h"
#include "game/screens/puzzle/level.h"

namespace screens::puzzle {

// One tap can cause several of these. Of all in the same frame only the last in this list is reported.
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

    // Raised with the name of a `Move` or of a booster, or with "GroupCompleted".
    engine::ui::ControlEvent<std::string> happened_;
    Move move_ = Move::None;
};

} // namespace screens::puzzle
