// Paying with money. Every transaction of the store is granted exactly once, wherever the program is killed:
//
//  1. The library has it on the disk before the store is told "complete".
//  2. Its id goes into the profile in the same write as its reward.
//  3. The library's file calls it consumed only after that write. One whose id is in the profile grants nothing.
//  4. One whose id is not in the profile is owed, even if it was consumed: its reward went with a replaced profile.
//  5. A consumable belongs to the player who was granted it, or who has begun to buy it, also when another one then
//     uses his device. What is owned for good belongs to the store's account, and goes to each of them.
#pragma once

#include "game/economy/api/ungiven_rewards.h"
#include "game/shop/api/store_names.h"
#include "game/shop/in_apps/in_app_manager.h"
#include "game/shop/prices/price_controller.h"

namespace shop {

// The ids of the store's transactions whose rewards the profile holds.
class IGrantedTransactions {
public:
    virtual ~IGrantedTransactions() = default;

    virtual bool IsGranted(std::string_view transaction_id) const = 0;
    // It belongs to another player who has used this device too.
    virtual bool IsGrantedToOther(std::string_view transaction_id) const = 0;
    // Without rewards when these are unknown, or when the store itself brings them to the player's other devices.
    virtual void AddGranted(economy::ungiven_rewards::UngivenRewardUserDataModel payment) = 0;
    // How often the player has asked the store of this device for a product without an answer. It may come days later.
    virtual int BegunPurchases(const std::string& purchase_id) = 0;
    virtual void SetBegunPurchases(const std::string& purchase_id, int count) = 0;
    // Whether the store of this device has still to answer another player.
    virtual bool HasOtherBegun(const std::string& purchase_id) = 0;
    // The latest purchase on this device no longer counts as begun, even if its player has given way to another.
    virtual void ForgetLatestBegun(const std::string& purchase_id) = 0;
    // From now on the transaction belongs to the other player who has begun such a purchase on this device. Changes
    // nothing when there is none.
    virtual void LeaveToWhoeverBegan(const std::string& purchase_id, const std::string& transaction_id) = 0;
    // Ends when all that were added are on the disk.
    virtual engine::Task<> WhenSaved() = 0;

    // The profile was loaded as a payer's and without any id: it is older than the list, or the list was damaged.
    virtual bool AreEarlierIdsUnknown() const = 0;
    // Raised after a profile was loaded, also one that another device has played further with.
    engine::Event<> Loaded;
};

// A payment that the player began in this run is finished as soon as the store answers. Any other waits among the
// uncompleted purchases, as `CanCompletePurchase` is false for it.
class IapPriceController final : public BasePriceController {
public:
    IapPriceController(InAppProductWithMetaModel product, IGrantedTransactions& granted);
    static std::string PriceTypeOf(const std::string& purchase_id) { return "iap." + purchase_id; }

    std::string Type() const override { return StoreNamesHelper::HardPurchaseType; }
    std::string CurrencyName() const override { return "cents"; }
    std::int32_t Price() const override { return product_.product.base_price_in_cents; }
    std::string GetPriceString() const override { return product_.PriceString(); }
    std::string GetCustomString(std::string_view key) const override;
    double GetCustomNumber(std::string_view key) const override;
    bool IsReadyForPurchase() const override { return product_.IsReady(); }
    bool IsEnoughResourcesForPurchase() const override { return true; }

    void InitiatePurchase(Meta meta) override;
    // One for each transaction that was paid and not granted yet.
    std::int32_t RewardsCount() const override { return std::int32_t(UngrantedTransactions().size()); }
    void OnRewardsGranted(const economy::rewards::RewardsModel& rewards) override;
    void ConsumeResult() override;
    // How many payments the last grant was for, and how many of them have brought new money: the others were restored,
    // or made up for what a replaced profile had taken with it.
    std::int32_t GrantedPayments() const { return granted_payments_; }
    std::int32_t NewSales() const { return new_sales_; }

private:
    enum class Failure { None, Store, Timeout, Deferred, Network, Unfinished };

    void InitiatePurchaseInternal() override;
    void OnInitiated() override { TellOfInitiation().Detach(); }
    engine::Routine AskStore();
    engine::Task<> TellOfInitiation();

    void FollowPurchaseState();
    void StopWaitingForStore(Failure failure);

    void EndBegunPurchases(int count);
    void ForgetLatestBegun();
    void EndTimedOut(int begun_before);
    void LeaveToOthers();
    void AdoptEarlierPayments();
    void FollowProfile();
    void ParkWhatIsOwed();
    bool IsConsumable() const { return product_.store_item.Type() == store_library::ProductType::Consumable; }
    store_library::Transactions UngrantedTransactions() const;

    const InAppProductWithMetaModel product_;
    IGrantedTransactions& granted_;
    engine::Routine asking_;
    bool is_waiting_for_store_ = false;
    // How many purchases of this run the store has answered neither in time nor since. It may still do so, hence each
    // counts beside the next. One that was cut off with the program does not: most likely nobody has paid for it.
    int timed_out_ = 0;
    // The store has taken the last order, which is to be paid for later.
    bool is_deferred_ = false;
    // Whether the last order was added to those that are begun, as it does not take the place of one.
    bool is_listed_ = false;
    // An order of another player has timed out in this run. It is likelier to be paid for than one that has failed.
    bool has_other_timed_out_ = false;
    std::int32_t granted_payments_ = 0, new_sales_ = 0;
    Failure failure_ = Failure::None;
    engine::Subscriptions changes_;
};

} // namespace shop
