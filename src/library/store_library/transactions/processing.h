// Moves transactions through their life, and tells from them what state a product's purchase is in.
#pragma once

#include <map>

#include "engine/base/event.h"
#include "engine/waiting/task.h"
#include "library/store_library/transactions/holder.h"

namespace store_library {

// No transaction of ours leads to `PurchaseWasNotFinished`.
NAMED_ENUM(PurchaseState, std::int32_t, Idle, Purchasing, PurchaseFailed, PurchaseSucceed, PurchaseWasNotFinished)

class IProductTransactionListener {
public:
    virtual ~IProductTransactionListener() = default;
    virtual void UpdatePurchaseState() = 0;
};

// One listener for each product.
class TransactionUpdatesNotifier {
public:
    void Subscribe(const std::string& product_id, IProductTransactionListener& listener) {
        listeners_[product_id] = &listener;
    }
    void Unsubscribe(const std::string& product_id) { listeners_.erase(product_id); }
    void Notify(const std::string& product_id) const {
        if (const auto found = listeners_.find(product_id); found != listeners_.end())
            found->second->UpdatePurchaseState();
    }

private:
    std::map<std::string, IProductTransactionListener*> listeners_;
};

class IRestoreTrackingService {
public:
    virtual ~IRestoreTrackingService() = default;
    // The store delivers it although the player has not just bought it here.
    virtual bool IsTransactionRestored(const std::string& sku) const = 0;
    virtual void ResetPurchaseMark(const std::string& sku) = 0;
};

// Every change of a transaction's state: saves it, then tells the product. A command that the table refuses changes
// nothing and tells nobody.
class TransactionUpdater {
public:
    TransactionUpdater(TransactionsHolder& holder, TransactionUpdatesNotifier& notifier)
        : holder_(holder), notifier_(notifier) {}

    engine::Event<const ProductTransaction&> StateChanged;

    struct Outcome {
        bool is_valid;
        StoreServicesResponseCode code;
    };
    void UpdateTransactionState(TransactionPointer transaction, TransactionCommand command,
                                std::optional<Outcome> outcome = std::nullopt);
    // The same for several transactions of one product: saves and notifies only once.
    void UpdateTransactionsState(const std::string& product_id, const Transactions& transactions,
                                 TransactionCommand command);

private:
    TransactionsHolder& holder_;
    TransactionUpdatesNotifier& notifier_;
};

class TransactionsProcessor {
public:
    TransactionsProcessor(TransactionsHolder& holder, TransactionUpdatesNotifier& notifier, TransactionUpdater& updater,
                          IRestoreTrackingService& restores, Log log, int store_timeout_in_seconds)
        : holder_(holder),
          notifier_(notifier),
          updater_(updater),
          restores_(restores),
          log_(std::move(log)),
          store_timeout_(store_timeout_in_seconds) {}

    // Records that a purchase begins. The purchase fails when the store does not answer within the time-out.
    void CreateTransaction(const std::string& product_id);
    // While the store's own dialog is up, the player decides: no time-out runs.
    void SetIsDialogUp(bool is_up) { is_dialog_up_ = is_up; }
    // Records and confirms what the store has delivered. A transaction that was recorded before is not recorded again.
    void ProcessStoreTransaction(const TransactionPointer& transaction);
    void ProcessStoreTransactionFailure(const std::string& product_id, StoreServicesResponseCode code);
    // The store has taken an order that is paid for later. Whoever waits for it gets the same answer as one who orders
    // it again: a purchase is pending.
    void ProcessStoreDeferral(const std::string& product_id);
    // Confirms the transactions that an earlier run of the program has recorded but not confirmed: those of one
    // product, or all.
    void ConfirmStoredTransactions(std::optional<std::string_view> product_id = std::nullopt);
    // The game has taken all finished transactions of the product. The file says so only once `rewards_saved` has
    // ended, so a program that is killed before that finds them paid and unconsumed again.
    void ConsumeAllTransactions(const std::string& product_id, engine::Task<> rewards_saved);

private:
    void Confirm(const TransactionPointer& transaction);
    StoreServicesResponseCode SuccessOf(const ProductTransaction& transaction) const;
    void RemoveOneFakeTransaction(const std::string& product_id);
    engine::Routine WaitForStoreTimeout(TransactionPointer transaction);
    engine::Task<> SaveAsConsumed(Transactions paid, engine::Task<> rewards_saved);

    TransactionsHolder& holder_;
    TransactionUpdatesNotifier& notifier_;
    TransactionUpdater& updater_;
    IRestoreTrackingService& restores_;
    Log log_;
    const int store_timeout_;
    bool is_dialog_up_ = false;
    // The time-outs that are running, by the ids of their fake transactions.
    std::map<std::string, engine::Routine> timeouts_;
};

// Answers the products' questions about their transactions.
class TransactionsManager {
public:
    TransactionsManager(TransactionsHolder& holder, TransactionsProcessor& processor, Log log)
        : holder_(holder), processor_(processor), log_(std::move(log)) {}

    Transactions GetTransactionsByProductId(std::string_view id) const {
        return holder_.GetTransactionsByProductId(id);
    }
    // A transaction that waits hides a success, and a success hides a failure.
    PurchaseState GetPurchaseState(const std::string& product_id) const;

    // --- by the date of the purchase; null when there is none ---

    TransactionPointer GetLastFinishedValidTransaction(std::string_view product_id) const;
    TransactionPointer GetLastConsumedValidTransaction(std::string_view product_id) const;
    TransactionPointer GetLastFailedTransaction(std::string_view product_id) const;
    TransactionPointer GetLastRealFinishedTransaction(std::string_view product_id) const;

    void ConsumeAllTransactions(const std::string& product_id, engine::Task<> rewards_saved) {
        processor_.ConsumeAllTransactions(product_id, std::move(rewards_saved));
    }
    void RevalidateNotFinishedTransactions(std::string_view product_id) {
        processor_.ConfirmStoredTransactions(product_id);
    }

private:
    TransactionPointer Latest(std::string_view product_id, bool (*matches)(const ProductTransaction&)) const;

    TransactionsHolder& holder_;
    TransactionsProcessor& processor_;
    Log log_;
};

} // namespace store_library
