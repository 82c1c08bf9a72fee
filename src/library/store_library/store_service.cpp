/*
 * Drives the library with a state machine fed by the platform store's events. A command picks the
 * next state, entering that state does its work, and the store's answer brings the next command; a
 * failure leads through a pause to another try, without a limit. An answer with products updates
 * them first, then the state, the stored transactions and the backend pipeline. A purchase starts
 * at a product's trigger, becomes a transaction, goes to the store, and comes back to the
 * processor as processed, deferred or failed.
 */
#include "library/store_library/store_service.h"

#include "engine/waiting/waits.h"
#include "library/server/client/manager.h"
#include "library/server/http/connectivity/observers.h"

namespace store_library {

static constexpr int ReInitFetchPause = 3;

static const auto& StoreServiceStateMachine() {
    using enum StoreServiceState;
    using enum StoreServiceCommand;
    // Each row is a state, a command and the state that follows. Rows that lead back to their own
    // state accept a command without any work on entry: a second FailInit during OnWaitReInit
    // starts no second timer, and a DoInit from a timer that ends after a late success leaves
    // Operational alone.
    static const StateMachine<StoreServiceState, StoreServiceCommand> machine{{
        {Idle, DoInit, OnInit},
        {OnInit, CompleteInitOrFetch, Operational},
        {OnInit, FailInit, InitFailed},
        {InitFailed, WaitNextReInit, OnWaitReInit},
        {OnWaitReInit, FailInit, OnWaitReInit},
        {OnWaitReInit, DoInit, OnInit},
        {OnWaitReInit, CompleteInitOrFetch, Operational},
        {OnFetch, CompleteInitOrFetch, Operational},
        {OnFetch, FailFetch, FetchFailed},
        {FetchFailed, WaitNextReFetch, OnWaitReFetch},
        {OnWaitReFetch, FailFetch, OnWaitReFetch},
        {OnWaitReFetch, DoFetch, OnFetch},
        {Operational, DoFetch, OnFetch},
        {Operational, CompleteInitOrFetch, Operational},
        {Operational, DoInit, Operational},
    }};
    return machine;
}

// The body only logs and subscribes. The store is started later, on entering OnInit, so the
// listeners are in place before its first answer.
StoreService::StoreService(ModuleParameters parameters)
    : parameters_(std::move(parameters)),
      pipeline_(
          server_info_, products_, server_notifier_, consume_service_,
          [this] { return parameters_.server_manager->NetworkObserver().IsServer(); }, log_) {
    log_.Info("Store Services module version {0}", module_version);
    subscriptions_ +=
        parameters_.product_provider->ProductModelsChanged.Subscribe(this, &StoreService::OnProductModelsChanged);
    subscriptions_ += products_updater_.ProductsUpdated.Subscribe(this, &StoreService::OnProductsUpdated);
    subscriptions_ += pipeline_.NewStorePipelineFinished.Subscribe([this] { NewStorePipelineFinished.RaiseToEach(); });
    ListenToStore();
}

void StoreService::ListenToStore() {
    // Listeners get the reason before the command is applied, so State() still gives them the
    // state in which the failure came.
    subscriptions_ += store_.InitFailed.Subscribe([this](const std::string& error) {
        log_.Info("Store Services initialize failed with reason '{0}'.", error);
        InitFailed.RaiseToEach(error);
        UpdateState(StoreServiceCommand::FailInit);
    });
    subscriptions_ += store_.FetchFailed.Subscribe([this](const std::string& error) {
        log_.Info("Store Services fetch failed with reason '{0}'.", error);
        FetchFailed.RaiseToEach(error);
        UpdateState(StoreServiceCommand::FailFetch);
    });
    subscriptions_ += store_.StoreProductsUpdated.Subscribe(this, &StoreService::OnStoreProductsUpdated);
    subscriptions_ += store_.DialogChanged.Subscribe(&processor_, &TransactionsProcessor::SetIsDialogUp);
    subscriptions_ += store_.PurchaseProcessed.Subscribe([this](const TransactionPointer& transaction) {
        log_.Debug("Purchase success: product: '{0}', transaction id: {1}", transaction->product_id, transaction->id);
        processor_.ProcessStoreTransaction(transaction);
    });
    subscriptions_ += store_.PurchaseDeferred.Subscribe([this](const std::string& product_id) {
        log_.Debug("Notifying {0} that it is in deferred state", product_id);
        // An id without a product skips this step only; the processor is told of the deferral in
        // either case.
        if (Product* const product = GetProduct(product_id)) product->UpdateDeferredPurchase();
        processor_.ProcessStoreDeferral(product_id);
    });
    subscriptions_ += store_.PurchaseFailed.Subscribe([this](const PurchaseFailedArgs& failure) {
        log_.Debug("Purchase failed: product '{0}', reason: {1}", failure.id, failure.reason);
        log_.Debug("Store specific error code: {0}", failure.error_code);
        log_.Debug("Detailed error message: {0}", failure.failure_description);
        processor_.ProcessStoreTransactionFailure(failure.id, failure.reason);
    });
    subscriptions_ +=
        store_.RestoreFinished.Subscribe([this](bool is_restored) { RestoreFinished.RaiseToEach(is_restored); });
}

// --- starting and fetching ---

void StoreService::Init() {
    // No row of the table leads back to Idle, so each call after the first ends in the warning
    // below.
    if (state_ == StoreServiceState::Idle) return UpdateState(StoreServiceCommand::DoInit);
    log_.Warn("Module is at state {0}. You can only init from {1} state.", state_, StoreServiceState::Idle);
}

void StoreService::OnProductModelsChanged() {
    log_.Info("Product models changed. Proceed to Fetch.");
    // Outside Operational nothing is fetched from here. A change during the pause before a retry
    // is still picked up, because OnInit and OnFetch ask the provider for its list again.
    if (state_ == StoreServiceState::Operational) return UpdateState(StoreServiceCommand::DoFetch);
    log_.Warn("Module is at state {0}. You can fetch only from {1} state.", state_, StoreServiceState::Operational);
}

void StoreService::UpdateState(StoreServiceCommand command) {
    const StoreServiceState before = state_;
    try {
        state_ = StoreServiceStateMachine().GetNext(state_, command);
    } catch (const engine::ArgumentError& refusal) {
        log_.Error("{0}", refusal.what());
    }
    // A refused command and a row that leads back to its own state both leave the state as it was,
    // so neither raises StateChanged nor repeats the work on entry.
    if (state_ != before) OnStateEntered(state_);
}

// May call UpdateState again before it returns. A failed start runs OnInit, InitFailed,
// OnWaitReInit, then three seconds later OnInit again, and StateChanged reports each of them.
void StoreService::OnStateEntered(StoreServiceState state) {
    log_.Info("Store Services state is {0}.", state);
    StateChanged.RaiseToEach(state);
    switch (state) {
        case StoreServiceState::OnInit:
            log_.Info("Store Services Init call.");
            // The products have to exist before the updater can connect them. On a retry these two
            // calls return at once, while the save and the store's start are repeated.
            products_.Init();
            products_updater_.Init();
            holder_.Save();
            return store_.Init(parameters_.product_provider->ProductModels());
        case StoreServiceState::InitFailed:
            return UpdateState(StoreServiceCommand::WaitNextReInit);
        case StoreServiceState::OnWaitReInit:
            log_.Info("Retrying init in {0} secs...", ReInitFetchPause);
            // The pause runs on its own, so entering the state returns at once and the store's
            // events can still arrive meanwhile.
            return UpdateStateAfterPause(StoreServiceCommand::DoInit).Detach();
        case StoreServiceState::OnFetch:
            log_.Info("Store Services Fetch call.");
            return store_.FetchProducts(parameters_.product_provider->ProductModels());
        case StoreServiceState::FetchFailed:
            return UpdateState(StoreServiceCommand::WaitNextReFetch);
        case StoreServiceState::OnWaitReFetch:
            log_.Info("Retrying fetch in {0} secs...", ReInitFetchPause);
            return UpdateStateAfterPause(StoreServiceCommand::DoFetch).Detach();
        case StoreServiceState::Idle:
        case StoreServiceState::Operational:
            return;
    }
}

engine::Task<> StoreService::UpdateStateAfterPause(StoreServiceCommand command) {
    co_await engine::RealSeconds(ReInitFetchPause);
    // The command meets whatever state holds after the pause, not the one in which the pause
    // began; the table decides whether it still has an effect.
    UpdateState(command);
}

void StoreService::OnStoreProductsUpdated(const std::vector<StoreProductModel>& store_products) {
    log_.Info("Store products updated successfully (init or fetch).");
    log_.Debug("Showing available items...");
    for (const StoreProductModel& sold : store_products)
        log_.Debug(
            "Id: {0}\nType: {1}\nAvailable to purchase: {2}\nLocalized title: {3}\nLocalized description: {4}\n"
            "ISO currency code: {5}\nLocalized price string: {6}\nLocalized price: {7}\nTransaction ID: {8}\n"
            "Has receipt: {9}",
            sold.definition.id, sold.definition.type, sold.available_to_purchase, sold.title, sold.description,
            sold.currency_code, sold.price_text, sold.price, sold.transaction_id, !sold.receipt.empty());
    // Comes first because it makes the missing products and, through OnProductsUpdated, subscribes
    // to their triggers. By the time StateChanged announces Operational, the products carry the
    // store's data. The stored transactions and the pipeline follow, and they run for an answer
    // that comes during Operational too.
    products_updater_.UpdateProducts(store_products);
    UpdateState(StoreServiceCommand::CompleteInitOrFetch);
    processor_.ConfirmStoredTransactions();
    pipeline_.Run();
}

void StoreService::OnProductsUpdated() {
    // The old subscriptions end first. Otherwise a product that has been through two fetches would
    // have two, and one trigger would start its purchase twice. Going through the whole list again
    // also takes in products that this answer has added.
    purchase_triggers_.EndAll();
    for (Product* const product : GetAllProducts())
        purchase_triggers_ +=
            product->StateInfo().PurchaseTriggered.Subscribe(this, &StoreService::OnPurchaseTriggered);
    ProductsFetched.RaiseToEach();
}

// Reads the provider's list and not the storage, so it does not depend on Init.
void StoreService::WriteAmazonSandboxJson() const {
    GenerateSandboxJson(*parameters_.purchasing, parameters_.product_provider->ProductModels(),
                        parameters_.amazon_sandbox_json_provider.get());
}

// --- buying ---

void StoreService::OnPurchaseTriggered(const std::string& product_id) {
    // The product is not checked for null: the id comes from the trigger of a product that the
    // storage holds.
    log_.Info("StoreService purchase triggered: productId {0} type {1}", product_id, GetProduct(product_id)->Type());
    // The transaction is created before the store is asked, so that even an immediate answer finds
    // it.
    processor_.CreateTransaction(product_id);
    store_.InitiatePurchase(product_id);
}

} // namespace store_library
