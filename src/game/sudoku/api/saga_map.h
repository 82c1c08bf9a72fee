// The level map: the campaign as a walk through the grove, which lies under the main menu. Levels count from 0.
#pragma once

#include "engine/base/event.h"
#include "engine/waiting/task.h"

namespace sudoku::level_map {

class ISagaMapController {
public:
    virtual ~ISagaMapController() = default;

    // Raised with the index of the level, even if that is locked. The listener decides what happens.
    engine::Event<int> LevelButtonClicked;

    // The task ends when the selected level is in the middle of the screen.
    virtual engine::Task<> Show() = 0;
    virtual void Hide() = 0;
    // Destroys the map with all its locations. Later calls do nothing.
    virtual void Destroy() = 0;

    // The map takes no touches while any blocker is held. Blocking twice with the same blocker counts once.
    virtual void Block(const void* blocker) = 0;
    virtual void Unblock(const void* blocker) = 0;
    virtual void ClearBlockers() = 0;
};

struct SagaMapDataProvider;

class ISagaMapModuleFacade {
public:
    virtual ~ISagaMapModuleFacade() = default;

    virtual void Initialize(SagaMapDataProvider config) = 0;
    // Builds the map on the first call. Every call also adjusts the location camera to the map. Throws `StateError`
    // when the map can't be built; the next call tries again.
    virtual engine::Task<std::shared_ptr<ISagaMapController>> GetOrCreateSagaMapController() = 0;
    virtual void DestroySagaMapController() = 0;
};

} // namespace sudoku::level_map
