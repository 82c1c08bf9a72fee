/*
 * Chooses where the random player touches the screen, and plays the touches through the engine's
 * input. AnyTarget settles on a board cell, a level on the map, a control or a bare point. The
 * deeds note what they do, then press and release with frames run in between, so that the game can
 * react. Explore chooses differently: it counts its visits and goes where it has been least.
 */
#include <fmt/format.h>

#include "engine/graphics/screen.h"
#include "engine/ui/control.h"
#include "game/render/api/render_manager.h"
#include "game/sudoku/api/board.h"
#include "game/sudoku/api/campaign.h"
#include "game/sudoku/board/board.h"
#include "game/window_layer/api/open_windows.h"
#include "tests/game/played_level.h"
#include "tests/game/screens/random_play/random_player.h"

namespace screens {

using engine::Vector2;
using engine::input::Input;
using sudoku::campaign::ICampaignGameModeFacade;

// A control is reachable when the graphic found at its place has this very control as its parent.
// One that is covered by a window, or by another control inside it, fails this test.
std::vector<RandomPlayer::Target> RandomPlayer::Controls(Reach reach) {
    std::vector<Target> targets;
    for (const auto* const root : game_.World().Roots()) {
        if (!root->IsActive()) continue;
        for (const auto* const control : root->FindAll<engine::ui::Control>()) {
            const auto& object = control->GetObject();
            const Vector2 place = game_.PlaceOf(object);
            const auto* const hit = game_.World().Part<engine::ui::Pointer>().FindGraphic(place);
            if (reach == Reach::Any || (hit && hit->GetObject().FindInParents<engine::ui::Control>() == control))
                targets.push_back({object.name, place});
        }
    }
    return targets;
}

// Cells and map levels are aimed at only while this camera is on; otherwise the choice falls on
// something else.
bool RandomPlayer::SeesBehindTheWindows() {
    return game_.Get<render::IGameRenderManager>().LocationCamera().IsActiveAndEnabled();
}

RandomPlayer::Target RandomPlayer::AnyTarget() {
    if (OneIn(BoardTakesTaps(game_) ? 3 : 12)) return AnyCell();
    if (OneIn(4) && SeesBehindTheWindows()) {
        // With a MaxLevelIndex of 9 the names run from Level7 to Level11, so levels around the
        // newest one are tried. If none is found, the choice goes on to the controls.
        const int next = game_.Get<ICampaignGameModeFacade>().MaxLevelIndex() + 1;
        if (const auto* const level = game_.Find("SagaMap/Level" + engine::ToText(next + 1 - Below(5))))
            return {level->name, game_.PlaceOf(*level)};
    }
    // Now and then also those that are covered or on their way.
    const std::vector<Target> controls = Controls(OneIn(5) ? Reach::Any : Reach::Reachable);
    // The list is tested for emptiness first, since there is nothing to draw from an empty one.
    return controls.empty() || OneIn(12) ? Anywhere() : chance_.GetRandomItem(controls);
}

RandomPlayer::Target RandomPlayer::AnyCell() {
    // LevelOnScreen is asked for its board only when a level is in sight.
    if (!watch_->Sight() || !SeesBehindTheWindows()) return Anywhere();
    return Cell(Below(LevelOnScreen(game_).Board().CellsCount()));
}

RandomPlayer::Target RandomPlayer::Cell(int index) {
    return {"cell " + engine::ToText(index), PlaceOfCell(game_, index)};
}

RandomPlayer::Target RandomPlayer::Anywhere() {
    const auto& screen = game_.World().Part<engine::graphics::Screen>();
    const Vector2 place{float(Below(screen.Width())), float(Below(screen.Height()))};
    return {fmt::format("{} {}", place.x, place.y), place};
}

void RandomPlayer::Tap(const Target& target) {
    Note("taps " + target.name);
    Input& input = game_.World().Part<Input>();
    input.Press(target.place);
    // This may be no frame at all, and then press and release fall into the same frame.
    RunFrames(Below(6));
    input.Release();
    RunFrames(2);
}

void RandomPlayer::TapRepeatedly() {
    // The target is chosen once, so later taps hit the same place even if a window has opened
    // there meanwhile.
    const Target target = AnyTarget();
    for (int taps = 2 + Below(5); taps > 0; --taps) Tap(target);
}

void RandomPlayer::TapWithTwoFingers() {
    const Target first = AnyTarget(), second = AnyTarget();
    Note("taps " + first.name + " and " + second.name);
    Input& input = game_.World().Part<Input>();
    input.Press(first.place, 0);
    RunFrames(Below(3));
    input.Press(second.place, 1);
    RunFrames(1 + Below(4));
    // Either finger may be the first to go: 1 - sooner is always the other one.
    const int sooner = Below(2);
    input.Release(sooner);
    RunFrames(Below(2));
    input.Release(1 - sooner);
    RunFrames(2);
}

void RandomPlayer::HoldMeanwhile() {
    // Fingers 0 and 1 belong to TapWithTwoFingers, so this one stays apart from them.
    constexpr int finger = 2;
    const Target target = AnyTarget();
    Note("holds " + target.name);
    Input& input = game_.World().Part<Input>();
    input.Press(target.place, finger);
    RunFrames(1 + Below(4));
    (this->*chance_.GetRandomItem<Deed>({&RandomPlayer::TapOnce, &RandomPlayer::PressBack, &RandomPlayer::Leave}))();
    RunFrames(Below(60));
    if (OneIn(3)) input.Move(Anywhere().place, finger);
    RunFrames(1);
    Note("lets go");
    OneIn(5) ? input.Cancel(finger) : input.Release(finger);
    RunFrames(2);
}

void RandomPlayer::Drag() {
    const Target from = OneIn(2) ? AnyTarget() : AnyCell(), to = Anywhere();
    Note("drags from " + from.name + " to " + to.name);
    game_.Drag(from.place, to.place, chance_.GetRange(0.03f, 0.5f));
}

void RandomPlayer::PressBack() {
    Note("presses back");
    game_.Playtest::PressBack();
}

void RandomPlayer::Explore() {
    for (int taps = 5 + Below(20); taps > 0 && !game_.World().IsQuitting() && !HasFailed(); --taps) {
        game_.Run(0.4f);
        const std::string window = PlaceInGame();
        std::vector<Target> controls = chance_.GetRandomizedList(Controls(Reach::Reachable));
        // The empty target stands for the back button, which is counted under the window's name
        // alone.
        controls.push_back({});
        // A target not yet visited counts as 0. The smallest count wins, and as the first of
        // equals is taken, the shuffle above decides between ties.
        const Target target =
            std::ranges::min(controls, {}, [&](const Target& one) { return explored_[window + one.name]; });
        ++explored_[window + target.name];
        target.name.empty() ? PressBack() : Tap(target);
    }
}

// The same window under a panel gets its own counts.
std::string RandomPlayer::PlaceInGame() {
    return game_.Get<window_layer::IOpenWindows>().CurrentWindowToken() +
           (game_.Sees("StandInPanel") ? " under a panel/" : "/");
}

} // namespace screens
