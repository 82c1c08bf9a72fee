// The boosters that a player can use in a level, and the hints that point at them.
#pragma once

#include "game/economy/api/boosters.h"
#include "game/sudoku/api/level.h"

namespace sudoku::boosters {

using economy::boosters::BoosterType;
using level::Observable;

class ISudokuGameBoosterController {
public:
    virtual ~ISudokuGameBoosterController() = default;

    virtual economy::boosters::BoosterType BoosterType() const = 0;
    // Whether the next run costs a booster. Pressing the button of an active booster again is free.
    virtual bool NeedToPurchase() const = 0;
    // Whether the booster's effect is still visible, such as a marked cell.
    virtual Observable<bool>& IsActive() = 0;
};

// What the cell check offers besides `ISudokuGameBoosterController`.
class ICellCheckBoosterController {
public:
    virtual ~ICellCheckBoosterController() = default;

    // True while the player is told that there is no wrong number.
    virtual Observable<bool>& NoWrongCellsNotificationShowToken() = 0;
};

class ISudokuGameBoostersController {
public:
    virtual ~ISudokuGameBoostersController() = default;

    // The task ends when the board has changed. Nothing happens while another booster runs, so ask `IsBoosterRunning`
    // before taking the payment.
    virtual engine::Task<> RunBooster(BoosterType type) = 0;
    virtual Observable<bool>& IsBoosterRunning() = 0;
    virtual bool NeedToPurchaseBooster(BoosterType type) const = 0;
    // Whether running the booster would change nothing, as when no empty cell is left for the quick pick to mark. Take
    // no payment then.
    virtual bool IsBoosterUseless(BoosterType type) const = 0;
    // Null when the level has no booster of this type.
    virtual ISudokuGameBoosterController* TryGetBoosterController(BoosterType type) = 0;
    // Ends the effects of all boosters. A restarted level gets new boosters.
    virtual void Clear() = 0;
};

// Suggests a booster to a player who makes no progress.
class ISudokuGameBoosterNotificationsController {
public:
    virtual ~ISudokuGameBoosterNotificationsController() = default;

    // The booster that was suggested last; `None` before the first suggestion.
    virtual Observable<BoosterType>& ActiveBoosterNotification() = 0;
    virtual void Start() = 0;
    virtual void Clear() = 0;
};

} // namespace sudoku::boosters
