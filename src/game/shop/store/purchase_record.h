// What the profile keeps of the player's purchases, under the name "StoreFacade".
#pragma once

#include <algorithm>

#include "engine/files/preferences.h"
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

struct GrantToOther : core::serialize::SavedRecord<GrantToOther> {
    std::string transaction_id;
    std::string player;

    static void Keys(auto& key, auto& model) {
        key("transaction_id", model.transaction_id);
        key("player", model.player);
    }
};

struct BegunPurchase : core::serialize::SavedRecord<BegunPurchase> {
    std::string purchase_id;
    // Empty for the player whose profile this is.
    std::string player;
    // Only the store of the device where it was begun will confirm it.
    std::string device;

    bool operator==(const BegunPurchase&) const = default;
    static void Keys(auto& key, auto& model) {
        key("purchase_id", model.purchase_id);
        key("player", model.player);
        key("device", model.device);
    }
};

struct SavedPurchases : core::serialize::SavedRecord<SavedPurchases> {
    using Payment = economy::ungiven_rewards::UngivenRewardUserDataModel;
    // The first is more than one device sells before the next one hears of it.
    static constexpr std::size_t most_latest_payments = 30, most_grants_to_others = 300;

    StoreUserDataModel user_data;
    // The store's transactions whose rewards this profile holds.
    std::vector<std::string> granted_transactions;
    // Those that belong to other players who have used the same device.
    std::vector<GrantToOther> grants_to_others;
    // What a store was asked for and has neither sold nor refused. A product that was asked for again after a time-out
    // is there twice.
    std::vector<BegunPurchase> begun_purchases;
    // The latest of those that this profile holds, with their rewards, for a profile that may replace it.
    std::vector<Payment> latest_payments;
    // It was paid for before transactions were listed, and nothing has been listed since but what was carried over.
    bool has_only_carried_transactions = false;

    bool IsGranted(std::string_view id) const { return std::ranges::count(granted_transactions, id) > 0; }
    bool IsGrantedToOther(std::string_view id) const {
        return std::ranges::count(grants_to_others, id, &GrantToOther::transaction_id) > 0;
    }
    // Forgets the oldest of the latest payments when there are too many.
    void Add(Payment payment);
    bool AreEarlierIdsUnknown() const {
        return user_data.is_payer && (granted_transactions.empty() || has_only_carried_transactions);
    }

    static void Keys(auto& key, auto& model) {
        key("store_user_data", model.user_data);
        key("granted_transactions", model.granted_transactions);
        key("grants_to_others", model.grants_to_others);
        key("begun_purchases", model.begun_purchases);
        key("latest_payments", model.latest_payments);
        key("has_only_carried_transactions", model.has_only_carried_transactions);
    }
};

class PurchaseRecord final : public core::serialize::IMementoController, public IGrantedTransactions {
public:
    PurchaseRecord(app::saving::ISaveProgress& saves, engine::files::Preferences& preferences)
        : saves_(saves), preferences_(preferences) {}

    // Failed purchases leave no trace.
    void Add(const PurchaseDoneArgs& purchase);
    bool IsPayer() const { return saved_.user_data.is_payer; }
    std::int32_t TotalPurchasesInCents() const;
    std::int32_t AveragePurchasesInCents() const;

    bool IsGranted(std::string_view transaction_id) const override { return saved_.IsGranted(transaction_id); }
    bool IsGrantedToOther(std::string_view transaction_id) const override {
        return saved_.IsGrantedToOther(transaction_id);
    }
    void AddGranted(SavedPurchases::Payment payment) override;
    int BegunPurchases(const std::string& purchase_id) override;
    void SetBegunPurchases(const std::string& purchase_id, int count) override;
    bool HasOtherBegun(const std::string& purchase_id) override {
        return FirstOfOthers(purchase_id) != saved_.begun_purchases.end();
    }
    void ForgetLatestBegun(const std::string& purchase_id) override;
    void LeaveToWhoeverBegan(const std::string& purchase_id, const std::string& transaction_id) override;
    engine::Task<> WhenSaved() override { return saves_.WhenOnDisk(*this); }
    bool AreEarlierIdsUnknown() const override { return are_earlier_ids_unknown_; }

    std::string MementoName() const override;
    core::serialize::IDataRepository GetMemento() override { return core::serialize::DataRepository::Of(saved_); }
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    void Run() override { Loaded.Raise(); }
    void Stop() override {}

private:
    // The player's own purchase, begun on this device.
    BegunPurchase OwnPurchase(const std::string& purchase_id);
    // The first that another player has begun on this device.
    std::vector<BegunPurchase>::iterator FirstOfOthers(const std::string& purchase_id);

    app::saving::ISaveProgress& saves_;
    engine::files::Preferences& preferences_;
    SavedPurchases saved_;
    bool are_earlier_ids_unknown_ = false;
};

} // namespace shop
