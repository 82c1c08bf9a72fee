// Stands in for the level map until it is built: there is none.
#pragma once

#include "game/sudoku/api/saga_map.h"

struct sudoku::level_map::SagaMapDataProvider {};

namespace not_yet {

class LevelMap final : public sudoku::level_map::ISagaMapModuleFacade {
public:
    void Initialize(sudoku::level_map::SagaMapDataProvider) override {}
    engine::Task<std::shared_ptr<sudoku::level_map::ISagaMapController>> GetOrCreateSagaMapController() override {
        co_return nullptr;
    }
    void DestroySagaMapController() override {}
};

} // namespace not_yet
