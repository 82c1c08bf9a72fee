// What may be taken without paying, a few times, and again after a pause. A price whose type is the id of a free
// product is paid with one of its units.
#pragma once

#include "engine/base/event.h"
#include "engine/base/time.h"
#include "library/core/serialize/memento.h"
#include "library/core/serialize/saved_record.h"

namespace shop {

struct FreeProductDataModel : core::serialize::SavedRecord<FreeProductDataModel> {
    std::string product_id;
    // How many units may be taken before the pause.
    std::int32_t limit = 0;
    // The pause, in seconds.
    std::int32_t cooldown = 0;

    static void Keys(auto& key, auto& model) {
        key("product_id", model.product_id);
        key("limit", model.limit);
        key("cooldown", model.cooldown);
    }
};

class IFreeProductController {
public:
    virtual ~IFreeProductController() = default;

    // Raised when a unit was taken, or when all have come back.
    engine::Event<> Changed;

    virtual const FreeProductDataModel& DataModel() const = 0;
    virtual std::int32_t FreeProductCountLeft() const = 0;
    bool HasFreeProduct() const { return FreeProductCountLeft() > 0; }
    // How long until the units come back; zero while one is left.
    virtual engine::TimeSpan GetTimeToNextFreeProduct() const = 0;
    virtual void FreeProductReceived() = 0;
};

class IFreeProductsModuleFacade : public core::serialize::IMementoController {
public:
    // In the config's order; none until the store has started.
    virtual const std::vector<std::shared_ptr<IFreeProductController>>& FreeProductControllers() const = 0;
    // Null for an id that the config does not have.
    virtual IFreeProductController* GetFreeProductController(std::string_view product_id) const = 0;
};

} // namespace shop
