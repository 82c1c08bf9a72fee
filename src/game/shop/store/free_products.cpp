/*
 * Hands out a limited number of units of each free product and brings them all back after a pause.
 * The limit and the pause come from the config, while the count and the end of the pause live in
 * the facade's saved rows, which the controllers look up by product id. Taking the last unit notes
 * when the pause ends and starts a check once a second, which clears the count when that moment
 * has come. `Initialize` makes the controllers, and `Run` must follow a loaded profile so that
 * their checks fit the new rows.
 */
#include "game/shop/store/free_products.h"

#include <algorithm>

#include "game/game_foundation/clock/moment_ahead.h"
#include "game/game_foundation/saving/save_utils.h"

namespace shop {

FreeProductUserDataModel& FreeProductsModuleUserDataProvider::GetFreeProductUserDataModel(const std::string& id) {
    const auto row = std::ranges::find(data, id, &FreeProductUserDataModel::product_id);
    return row != data.end() ? *row : data.emplace_back(FreeProductUserDataModel{.product_id = id});
}

class FreeProductsModuleFacade::FreeProductController final : public IFreeProductController {
public:
    FreeProductController(FreeProductsModuleFacade& facade, FreeProductDataModel model)
        : facade_(facade), model_(std::move(model)) {
        // The profile may have been loaded with no units left, so the check has to start here as
        // well.
        WaitIfUsedUp();
    }

    const FreeProductDataModel& DataModel() const override { return model_; }
    // Falls below zero when a new config lowers the limit under the saved count: a limit of 3 with
    // 5 taken gives -2.
    std::int32_t FreeProductCountLeft() const override { return model_.limit - Row().products_received_count; }

    // Zero means that units are there or that the pause is over and the next check will bring them
    // back.
    engine::TimeSpan GetTimeToNextFreeProduct() const override {
        if (HasFreeProduct()) return {};
        return std::max(Row().restore_date_time - facade_.clock_.GetNowDateTime(), engine::TimeSpan());
    }

    void FreeProductReceived() override {
        if (!HasFreeProduct()) return;
        ++Row().products_received_count;
        // Only the unit that uses up the limit sets the moment. With a limit of 3 and a cooldown
        // of 3600, the first two leave it alone and the third sets it one hour from now.
        if (!HasFreeProduct()) Row().restore_date_time = EndOfPause();
        WaitIfUsedUp();
        SaveAndTell();
    }

    void WaitIfUsedUp() {
        tick_ = HasFreeProduct()
                    ? engine::Subscription()
                    : facade_.frames_.OneSecondPassed.Subscribe(this, &FreeProductController::RestoreIfDue);
    }

private:
    // Looked up at every use, as a profile from another device replaces all rows.
    FreeProductUserDataModel& Row() const { return facade_.saved_.GetFreeProductUserDataModel(model_.product_id); }
    // Of one that begins now.
    engine::DateTime EndOfPause() const {
        return facade_.clock_.GetNowDateTime() + engine::TimeSpan::Seconds(model_.cooldown);
    }

    void RestoreIfDue() {
        // Nobody waits for more than one pause from now.
        if (!HasFreeProduct() && game_foundation::clock::RepairMomentAhead(Row().restore_date_time, EndOfPause()))
            return SaveAndTell();
        if (HasFreeProduct() || GetTimeToNextFreeProduct() > engine::TimeSpan()) return;
        // Ended before anyone is told: a listener may take the unit at once and so start a new
        // check, which ending it afterwards would cancel.
        tick_.End();
        Row().products_received_count = 0;
        SaveAndTell();
    }

    void SaveAndTell() {
        facade_.MementoChanged.Raise(facade_);
        Changed.Raise();
    }

    FreeProductsModuleFacade& facade_;
    const FreeProductDataModel model_;
    engine::Subscription tick_;
};

void FreeProductsModuleFacade::Initialize(const FreeProductsModuleDataProvider& config) {
    if (!controllers_.empty()) return;
    for (const FreeProductDataModel& model : config.free_products)
        controllers_.push_back(std::make_shared<FreeProductController>(*this, model));
}

IFreeProductController* FreeProductsModuleFacade::GetFreeProductController(std::string_view product_id) const {
    for (const auto& controller : controllers_)
        if (controller->DataModel().product_id == product_id) return controller.get();
    return nullptr;
}

std::string FreeProductsModuleFacade::MementoName() const {
    return game_foundation::saving::SaveUtils::FreeProductsSaveKey;
}

void FreeProductsModuleFacade::Run() {
    for (const auto& controller : controllers_) {
        // The cast holds because `Initialize` alone fills the list, and only with this type.
        static_cast<FreeProductController&>(*controller).WaitIfUsedUp();
        controller->Changed.Raise();
    }
}

} // namespace shop
