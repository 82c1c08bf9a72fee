// The boosters of a level, and which of them the game points at.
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
    // False while it runs again for free.
    virtual bool NeedToPurchase() const = 0;
    // Its effect stays on after its run.
    virtual Observable<bool>& IsActive() = 0;
};

// The cell check is one of these, too.
class ICellCheckBoosterController {
public:
    virtual ~ICellCheckBoosterController() = default;

    // It found no wrong number.
    virtual Observable<bool>& NoWrongCellsNotificationShowToken() = 0;
};

class ISudokuGameBoostersController {
public:
    virtual ~ISudokuGameBoostersController() = default;

    // Ends when the board has changed. Does nothing while another one runs: pay after asking `IsBoosterRunning`.
    virtual engine::Task<> RunBooster(BoosterType type) = 0;
    virtual Observable<bool>& IsBoosterRunning() = 0;
    virtual bool NeedToPurchaseBooster(BoosterType type) const = 0;
    // Running it would do nothing, as when no cell is left for the quick pick to mark: take no payment then.
    virtual bool IsBoosterUseless(BoosterType type) const = 0;
    // Null when the level has none of this type.
    virtual ISudokuGameBoosterController* TryGetBoosterController(BoosterType type) = 0;
    // Ends all effects. A restarted level gets other boosters.
    virtual void Clear() = 0;
};

// Points at a booster when the player makes no progress.
class ISudokuGameBoosterNotificationsController {
public:
    virtual ~ISudokuGameBoosterNotificationsController() = default;

    // The last one that was pointed at.
    virtual Observable<BoosterType>& ActiveBoosterNotification() = 0;
    virtual void Start() = 0;
    virtual void Clear() = 0;
};

} // namespace sudoku::boosters
