/*
 * Drives transactions through the state table, from the start of a purchase to its consumption. A
 * purchase begins as a fake transaction with a time-out; the store's answer removes it and adds a
 * real transaction or a failed one. State changes pass through the updater, which asks the table,
 * saves, and tells the product's listener and the subscribers of the event. The manager reads the
 * same shared transactions from the holder and boils them down to one purchase state or to the
 * latest match.
 */
#include "library/store_library/transactions/processing.h"

#include <algorithm>

#include "engine/waiting/waits.h"

namespace store_library {

namespace {

// Waits for so many seconds of real time. Those in which the store's own dialog is up do not count.
class SecondsWithoutDialog final : public engine::Wait {
public:
    SecondsWithoutDialog(int seconds, const bool& is_dialog_up) : left_(float(seconds)), is_dialog_up_(is_dialog_up) {}

private:
    // Subtracts the real time of each frame, or nothing while the dialog is up: a wait of 30
    // seconds with the dialog open for 10 of them ends after about 40. The flag is held by
    // reference to notice changes during the wait, so it must outlive it.
    bool IsDue(const engine::FrameTime& time) override { return (left_ -= is_dialog_up_ ? 0 : time.real) <= 0; }
    float left_;
    const bool& is_dialog_up_;
};

} // namespace

// The table decides. A refused command leaves the state alone and returns false, which callers use
// to skip saving and notifying.
static bool Move(ProductTransaction& transaction, TransactionCommand command) {
    const auto next = TransactionStateMachine().TryGetNext(transaction.state, command);
    if (next) transaction.state = *next;
    return next.has_value();
}

// Leaves out Consumed, so it has to be asked before a transaction is consumed.
static bool IsRealAndFinished(const ProductTransaction& transaction) {
    return !transaction.IsFake() &&
           (transaction.state == TransactionState::Success || transaction.state == TransactionState::Failed);
}

// --- the updater ---

void TransactionUpdater::UpdateTransactionState(TransactionPointer transaction, TransactionCommand command,
                                                std::optional<Outcome> outcome) {
    // The outcome is applied only after the move has succeeded, so a refused command can't
    // overwrite an earlier result. The pointer is held by value, which keeps the transaction alive
    // even if a listener removes it from the holder.
    if (!transaction || !Move(*transaction, command)) return;
    if (outcome) {
        transaction->is_valid = outcome->is_valid;
        transaction->response_code = outcome->code;
    }
    // Saved before anyone is told, so listeners react after the write has been tried. Fake
    // transactions are not in the file and need none.
    if (!transaction->IsFake()) holder_.Save();
    notifier_.Notify(transaction->product_id);
    StateChanged.RaiseToEach(*transaction);
}

void TransactionUpdater::UpdateTransactionsState(const std::string& product_id, const Transactions& transactions,
                                                 TransactionCommand command) {
    bool is_changed = false;
    // `StateChanged` is raised inside the loop, before the common save; the product's listener is
    // told after it. Transactions that refuse the command are passed over.
    for (const TransactionPointer& transaction : transactions) {
        if (!Move(*transaction, command)) continue;
        is_changed = true;
        StateChanged.RaiseToEach(*transaction);
    }
    if (!is_changed) return;
    holder_.Save();
    notifier_.Notify(product_id);
}

// --- the processor ---

void TransactionsProcessor::CreateTransaction(const std::string& product_id) {
    log_.Info("Adding fake transaction for {0}.", product_id);
    // The empty id makes `New` invent one with the fake prefix. The same id is the key in
    // `timeouts_`, by which `RemoveOneFakeTransaction` finds the time-out again.
    const TransactionPointer fake = ProductTransaction::New("", product_id);
    holder_.AddTransaction(fake);
    log_.Info("Adding fake transaction for {0} to storage completed.", product_id);
    (timeouts_[fake->id] = WaitForStoreTimeout(fake)).Start();
    // Only from this state does the table accept `HitStoreTimeout`. The update also tells the
    // listener that the product is now purchasing.
    updater_.UpdateTransactionState(fake, TransactionCommand::WaitForStoreResponse);
}

// The pointer is taken by value because the coroutine outlives the call that started it.
engine::Routine TransactionsProcessor::WaitForStoreTimeout(TransactionPointer transaction) {
    co_await SecondsWithoutDialog(store_timeout_, is_dialog_up_);
    timeouts_.erase(transaction->id);
    updater_.UpdateTransactionState(transaction, TransactionCommand::HitStoreTimeout,
                                    {{false, StoreServicesResponseCode::StoreTimeout}});
}

void TransactionsProcessor::RemoveOneFakeTransaction(const std::string& product_id) {
    // Does nothing when no fake transaction exists, as when the store delivers a purchase that was
    // not begun in this run.
    if (const TransactionPointer fake = holder_.RemoveOneFakeTransactionForProduct(product_id))
        timeouts_.erase(fake->id);
}

void TransactionsProcessor::ProcessStoreTransaction(const TransactionPointer& transaction) {
    if (!transaction) return;
    const std::string &id = transaction->id, &product_id = transaction->product_id;
    log_.Info("Adding transaction {0} for {1}...", id, product_id);
    // The recorded transaction keeps its state, even if it is already consumed. Removing the fake
    // one tells nobody, so the listener has to be notified here.
    if (holder_.GetTransaction(product_id, id)) {
        log_.Info("There is transaction '{0}' in the storage. No updates for this one.", id);
        RemoveOneFakeTransaction(product_id);
        return notifier_.Notify(product_id);
    }
    log_.Info("There is no transaction '{0}' in the storage. Adding this new one.", id);
    // The fake one goes first: if it were still waiting when `Confirm` notifies the listener,
    // `GetPurchaseState` would answer Purchasing.
    RemoveOneFakeTransaction(product_id);
    // This saves the transaction as Init. If the program ends before the next step,
    // `ConfirmStoredTransactions` can complete it in a later run.
    holder_.AddTransaction(transaction);
    log_.Info("Adding transaction {0} for {1} to storage completed.", id, product_id);
    Confirm(transaction);
}

StoreServicesResponseCode TransactionsProcessor::SuccessOf(const ProductTransaction& transaction) const {
    const auto code = restores_.IsTransactionRestored(transaction.product_id)
                          ? StoreServicesResponseCode::NewStoreSuccessRestore
                          : StoreServicesResponseCode::NewStoreSuccess;
    log_.Debug("Checking if transaction was restored, new response code is {0}.", code);
    return code;
}

void TransactionsProcessor::Confirm(const TransactionPointer& transaction) {
    updater_.UpdateTransactionState(transaction, TransactionCommand::ConfirmPurchase,
                                    {{true, SuccessOf(*transaction)}});
}

void TransactionsProcessor::ConfirmStoredTransactions(std::optional<std::string_view> product_id) {
    // Loops over a copy, as confirming calls listeners that may change the holder. A paid
    // transaction from the file only gets its response code back, without a save or a
    // notification.
    for (const TransactionPointer& each : product_id ? holder_.GetTransactionsByProductId(*product_id) : holder_.All())
        if (!each->IsFake() && each->state == TransactionState::Init)
            Confirm(each);
        else if (each->IsPaid() && each->response_code == StoreServicesResponseCode::Idle)
            each->response_code = SuccessOf(*each); // the file does not hold it
}

void TransactionsProcessor::ProcessStoreTransactionFailure(const std::string& product_id,
                                                           StoreServicesResponseCode code) {
    RemoveOneFakeTransaction(product_id);
    // The waiting transaction can't be failed itself, since the table accepts `FailPurchase` only
    // from Init. A fresh one takes its place.
    const TransactionPointer failure = ProductTransaction::New("", product_id);
    holder_.AddTransaction(failure);
    updater_.UpdateTransactionState(failure, TransactionCommand::FailPurchase, {{false, code}});
}

void TransactionsProcessor::ProcessStoreDeferral(const std::string& product_id) {
    const auto is_waiting = [](const auto& each) { return each->state == TransactionState::WaitingForStoreResponse; };
    // Without a waiting transaction nobody expects an answer, so no failure is recorded. One that
    // has already timed out does not count as waiting.
    if (std::ranges::any_of(holder_.GetTransactionsByProductId(product_id), is_waiting))
        ProcessStoreTransactionFailure(product_id, StoreServicesResponseCode::StoreExistingPurchasePending);
}

void TransactionsProcessor::ConsumeAllTransactions(const std::string& product_id, engine::Task<> rewards_saved) {
    log_.Info("Consuming all transaction for {0}...", product_id);
    Transactions open = holder_.GetTransactionsByProductId(product_id);
    if (open.empty()) {
        log_.Info("Nothing to consume for {0}.", product_id);
        return notifier_.Notify(product_id);
    }
    // Asked before the update below, which turns Success and Failed into Consumed and would leave
    // nothing to find.
    if (std::ranges::any_of(open, [](const TransactionPointer& each) { return IsRealAndFinished(*each); }))
        restores_.ResetPurchaseMark(product_id);

    // Transactions that are still waiting stay in the list, but the table refuses to consume them,
    // so they remain open.
    std::erase_if(open, [](const TransactionPointer& each) { return each->state == TransactionState::Consumed; });
    Transactions paid;
    for (const TransactionPointer& each : open) {
        log_.Info("Have non-consumed transaction {0} for {1} with state {2} - consuming.", each->id, product_id,
                  each->state);
        if (!each->IsPaid()) continue;
        // Must be set before the update, whose save then writes these as Success rather than
        // Consumed.
        each->is_reward_unsaved = true;
        paid.push_back(each);
    }
    updater_.UpdateTransactionsState(product_id, open, TransactionCommand::Consume);
    // Detached, so the caller does not wait for the rewards. In memory the transactions are
    // consumed from here on.
    SaveAsConsumed(std::move(paid), std::move(rewards_saved)).Detach();
}

// The parameters are held by value, so they live as long as the coroutine. `paid` shares its
// objects with the holder: clearing the flags here is what makes the final save write Consumed.
engine::Task<> TransactionsProcessor::SaveAsConsumed(Transactions paid, engine::Task<> rewards_saved) {
    co_await rewards_saved;
    for (const TransactionPointer& each : paid) each->is_reward_unsaved = false;
    holder_.Save();
}

// --- the manager ---

PurchaseState TransactionsManager::GetPurchaseState(const std::string& product_id) const {
    log_.Debug("Getting purchase state for {0}...", product_id);
    // Gathers flags over the whole list before deciding, so the order of transactions has no
    // influence: a success next to a waiting one gives Purchasing. Init counts as waiting until it
    // is confirmed.
    bool is_waiting = false, is_paid = false, has_failed = false;
    for (const TransactionPointer& each : holder_.GetTransactionsByProductId(product_id)) {
        log_.Debug("See transaction {0} for product {1} with status {2}. IsValid? -> {3} | response code is {4}",
                   each->id, product_id, each->state, each->is_valid, each->response_code);
        is_waiting |= each->state == TransactionState::Init || each->state == TransactionState::WaitingForStoreResponse;
        is_paid |= each->IsPaid();
        has_failed |= each->IsFailure();
    }
    const PurchaseState state = is_waiting   ? PurchaseState::Purchasing
                                : is_paid    ? PurchaseState::PurchaseSucceed
                                : has_failed ? PurchaseState::PurchaseFailed
                                             : PurchaseState::Idle;
    log_.Debug("Purchase state for {0} is {1}.", product_id, state);
    return state;
}

TransactionPointer TransactionsManager::Latest(std::string_view product_id,
                                               bool (*matches)(const ProductTransaction&)) const {
    // Only a strictly later date replaces the candidate: with matches dated 100, 300 and 300, the
    // second is returned. `matches` is a plain function pointer, so its lambdas can't capture
    // anything.
    TransactionPointer latest;
    for (const TransactionPointer& each : holder_.GetTransactionsByProductId(product_id))
        if (matches(*each) && (!latest || each->purchase_date > latest->purchase_date)) latest = each;
    return latest;
}

TransactionPointer TransactionsManager::GetLastFinishedValidTransaction(std::string_view product_id) const {
    return Latest(product_id, [](const ProductTransaction& each) { return each.IsPaid(); });
}

TransactionPointer TransactionsManager::GetLastConsumedValidTransaction(std::string_view product_id) const {
    return Latest(product_id, [](const ProductTransaction& each) { return each.IsConsumedPayment(); });
}

TransactionPointer TransactionsManager::GetLastFailedTransaction(std::string_view product_id) const {
    return Latest(product_id, [](const ProductTransaction& each) { return each.IsFailure(); });
}

// Consumed transactions do not count here, nor do fake ones.
TransactionPointer TransactionsManager::GetLastRealFinishedTransaction(std::string_view product_id) const {
    return Latest(product_id, IsRealAndFinished);
}

} // namespace store_library
