// The platform's store. No money is taken: it shows the product and its price on the stand-ins' panel, and keeps every
// payment in a file of its own, from which it delivers again what was not completed and what is owned for good.
#pragma once

#include "engine/outside/purchasing.h"
#include "engine/waiting/task.h"
#include "stand_ins/common/own_files.h"

namespace stand_ins::panel {
class Panel;
}

namespace stand_ins::store {

// How a purchase ends. `Deferred` is paid after `seconds_deferred`. With `AtNextStart` the payment succeeds, but the
// game hears of it only at its next start. With `NeverAnswers` nothing happens at all.
NAMED_ENUM(StoreOutcome, int, Success, Failure, Deferred, AnswersTwice, AtNextStart, NeverAnswers)
// A payment stays `Paid` until the game has confirmed the delivery, which makes it `Completed`.
NAMED_ENUM(PaymentState, int, Deferred, Paid, Completed)

class Store final : public engine::outside::IPurchasing,
                    private engine::outside::IStoreController,
                    private engine::outside::ITransactionHistoryExtension,
                    private engine::outside::IGooglePlayStoreExtension {
public:
    using FailureReason = engine::outside::PurchaseFailureReason;
    using StoreProduct = engine::outside::StoreProduct;

    struct Behaviour {
        // Whether the panel asks the player. If not, every purchase counts as confirmed.
        bool asks_player = true;
        StoreOutcome outcome = StoreOutcome::Success;
        FailureReason failure_reason = FailureReason::PaymentDeclined;
        float seconds_to_answer = 0;
        float seconds_deferred = 10;
        // How many starts of the store, and how many requests for products, fail before one succeeds. With -1 all fail.
        int failing_starts = 0, failing_fetches = 0;
        std::string failure_text = "the stand-in was told to fail";

        static void Describe(auto& type) {
            type.Field("asks_player", &Behaviour::asks_player);
            type.Field("outcome", &Behaviour::outcome);
            type.Field("failure_reason", &Behaviour::failure_reason);
            type.Field("seconds_to_answer", &Behaviour::seconds_to_answer);
            type.Field("seconds_deferred", &Behaviour::seconds_deferred);
            type.Field("failing_starts", &Behaviour::failing_starts);
            type.Field("failing_fetches", &Behaviour::failing_fetches);
            type.Field("failure_text", &Behaviour::failure_text);
        }
    };
    Behaviour behaviour = ReadBehaviour<Behaviour>("Store");

    struct Payment {
        std::string id, sku;
        PaymentState state = PaymentState::Paid;

        static void Describe(auto& type) {
            type.Field("id", &Payment::id);
            type.Field("sku", &Payment::sku);
            type.Field("state", &Payment::state);
        }
    };
    // The payments of all runs, the oldest first.
    const std::vector<Payment>& Payments() const { return kept_->payments; }

    explicit Store(panel::Panel& panel) : panel_(panel) {}

    std::string Version() const override { return "stand-in"; }
    void Initialize(engine::outside::IStoreListener& listener,
                    engine::outside::PurchasingConfiguration configuration) override;

private:
    using ProductDefinition = engine::outside::ProductDefinition;
    using FailureDescription = engine::outside::PurchaseFailureDescription;

    struct Account {
        std::vector<Payment> payments;

        static void Describe(auto& type) { type.Field("payments", &Account::payments); }
    };

    std::vector<StoreProduct> Products() const override;
    void FetchAdditionalProducts(std::vector<ProductDefinition> products, std::function<void()> succeeded,
                                 FetchFailed failed) override;
    void InitiatePurchase(const std::string& product_id) override { Sell(product_id).Detach(); }
    std::string LastStoreSpecificPurchaseErrorCode() const override;
    std::optional<FailureDescription> LastPurchaseFailureDescription() const override { return last_failure_; }
    bool IsPurchasedProductDeferred(const StoreProduct& product) const override;

    const ProductDefinition* Definition(std::string_view sku) const;
    bool IsOwned(const Payment& payment) const;
    StoreProduct Describe(const std::string& sku, const Payment* payment = nullptr) const;
    std::optional<FailureReason> WhyNotForSale(const std::string& sku) const;

    engine::Task<> Sell(std::string sku);
    engine::Task<bool> AskPlayer(std::string sku);
    void TellOfDialog(bool is_up);
    void Fail(const std::string& sku, FailureReason reason);
    // `payment` is the position in the list of payments.
    void Deliver(std::size_t payment);
    void Defer(std::size_t payment);
    void SetState(std::size_t payment, PaymentState state);

    panel::Panel& panel_;
    Kept<Account> kept_{"Store"};
    engine::outside::IStoreListener* listener_ = nullptr;
    engine::outside::PurchasingConfiguration configuration_;
    const engine::outside::ExtensionProvider extensions_{.transaction_history = this, .google_play = this};
    std::optional<FailureDescription> last_failure_;
};

} // namespace stand_ins::store
