// The level map: the campaign as a walk through the grove, which lies under the main menu. Levels count from 0.
#pragma once

#include "engine/base/event.h"
#include "engine/waiting/task.h"

namespace sudoku::level_map {

class ISagaMapController {
public:
    virtual ~ISagaMapController() = default;

    // Also for a level that is not open yet: who listens decides.
    engine::Event<int> LevelButtonClicked;

    // Ends when the selected level is in the middle of the screen.
    virtual engine::Task<> Show() = 0;
    virtual void Hide() = 0;
    // With all its locations. Whatever is asked of it afterwards does nothing.
    virtual void Destroy() = 0;

    // It takes no touches while anybody blocks it. The same blocker twice counts once.
    virtual void Block(const void* blocker) = 0;
    virtual void Unblock(const void* blocker) = 0;
    virtual void ClearBlockers() = 0;
};

struct SagaMapDataProvider;

class ISagaMapModuleFacade {
public:
    virtual ~ISagaMapModuleFacade() = default;

    virtual void Initialize(SagaMapDataProvider config) = 0;
    // Builds the map the first time, and sizes the location camera for it every time. Throws `StateError` when the map
    // can't be built; the next call tries again.
    virtual engine::Task<std::shared_ptr<ISagaMapController>> GetOrCreateSagaMapController() = 0;
    virtual void DestroySagaMapController() = 0;
};

} // namespace sudoku::level_map
