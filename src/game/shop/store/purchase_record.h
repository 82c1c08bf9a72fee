// What the profile keeps of the player's purchases, under the name "StoreFacade".
#pragma once

#include "game/app/api/saving.h"
#include "game/shop/prices/iap_price.h"
#include "library/core/serialize/memento.h"
#include "library/core/serialize/saved_record.h"

namespace shop {

struct PurchasedProductModel : core::serialize::SavedRecord<PurchasedProductModel> {
    // The id of the shop's product.
    std::string purchase_id;
    std::int32_t price_in_cents = 0;

    static void Keys(auto& key, auto& model) {
        key("purchase_id", model.purchase_id);
        key("price_in_cents", model.price_in_cents);
    }
};

struct StoreUserDataModel : core::serialize::SavedRecord<StoreUserDataModel> {
    std::vector<PurchasedProductModel> purchased_products;
    bool is_payer = false;

    static void Keys(auto& key, auto& model) {
        key("is_payer", model.is_payer);
        key("purchased_products", model.purchased_products);
    }
};

class PurchaseRecord final : public core::serialize::IMementoController, public IGrantedTransactions {
public:
    explicit PurchaseRecord(app::saving::ISaveProgress& saves) : saves_(saves) {}

    // Failed purchases leave no trace.
    void Add(const PurchaseDoneArgs& purchase);
    bool IsPayer() const { return saved_.user_data.is_payer; }
    std::int32_t TotalPurchasesInCents() const;
    std::int32_t AveragePurchasesInCents() const;

    bool IsGranted(std::string_view transaction_id) const override;
    void AddGranted(std::string transaction_id) override;
    engine::Task<> WhenSaved() override { return saves_.WhenOnDisk(*this); }
    bool AreEarlierIdsUnknown() const override { return are_earlier_ids_unknown_; }

    std::string MementoName() const override;
    core::serialize::IDataRepository GetMemento() override { return core::serialize::DataRepository::Of(saved_); }
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    void Run() override { Loaded.Raise(); }
    void Stop() override {}

private:
    struct Saved : core::serialize::SavedRecord<Saved> {
        StoreUserDataModel user_data;
        std::vector<std::string> granted_transactions;

        static void Keys(auto& key, auto& model) {
            key("store_user_data", model.user_data);
            key("granted_transactions", model.granted_transactions);
        }
    };

    app::saving::ISaveProgress& saves_;
    Saved saved_;
    bool are_earlier_ids_unknown_ = false;
};

} // namespace shop
