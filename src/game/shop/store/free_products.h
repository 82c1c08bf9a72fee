#pragma once

#include "game/game_foundation/clock/clock.h"
#include "game/game_foundation/engine_events/engine_events.h"
#include "game/shop/api/free_products.h"

namespace shop {

// The config "free_products_config".
struct FreeProductsModuleDataProvider : core::serialize::SavedRecord<FreeProductsModuleDataProvider> {
    std::vector<FreeProductDataModel> free_products;

    static void Keys(auto& key, auto& model) { key("free_products", model.free_products); }
};

struct FreeProductUserDataModel : core::serialize::SavedRecord<FreeProductUserDataModel> {
    std::string product_id;
    // The units that were taken since they last came back.
    std::int32_t products_received_count = 0;
    // When the units come back, in the local time of the game's clock.
    engine::DateTime restore_date_time;

    static void Keys(auto& key, auto& model) {
        key("product_id", model.product_id);
        key("products_received_count", model.products_received_count);
        key("restore_date_time", model.restore_date_time);
    }
};

// Rows of products that the config no longer has stay as they are.
struct FreeProductsModuleUserDataProvider : core::serialize::SavedRecord<FreeProductsModuleUserDataProvider> {
    std::vector<FreeProductUserDataModel> data;

    // Adds the row when there is none. Good until the next call, or the next load.
    FreeProductUserDataModel& GetFreeProductUserDataModel(const std::string& product_id);
    static void Keys(auto& key, auto& model) { key("data", model.data); }
};

class FreeProductsModuleFacade final : public IFreeProductsModuleFacade {
public:
    FreeProductsModuleFacade(game_foundation::engine_events::IEngineEventRaiser& frames,
                             game_foundation::clock::ITimeProvider& clock)
        : frames_(frames), clock_(clock) {}

    // Only the first call counts.
    void Initialize(const FreeProductsModuleDataProvider& config);
    const std::vector<std::shared_ptr<IFreeProductController>>& FreeProductControllers() const override {
        return controllers_;
    }
    IFreeProductController* GetFreeProductController(std::string_view product_id) const override;

    std::string MementoName() const override;
    core::serialize::IDataRepository GetMemento() override { return core::serialize::DataRepository::Of(saved_); }
    void SetMemento(const core::serialize::IDataRepository& memento) override { saved_.DeSerialize(memento); }
    // Also called after another profile was loaded.
    void Run() override;
    void Stop() override {}

private:
    class FreeProductController;

    game_foundation::engine_events::IEngineEventRaiser& frames_;
    game_foundation::clock::ITimeProvider& clock_;
    FreeProductsModuleUserDataProvider saved_;
    std::vector<std::shared_ptr<IFreeProductController>> controllers_;
};

} // namespace shop
