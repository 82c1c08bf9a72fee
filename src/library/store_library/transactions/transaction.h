// One attempt to buy a product. It begins as a fake transaction, which waits for the store; the store's own transaction
// or a failure then takes its place, and stays until the game has consumed it.
#pragma once

#include <memory>

#include "engine/base/time.h"
#include "library/store_library/basics/state_machine.h"

namespace store_library {

// The file holds these numbers.
NAMED_ENUM(TransactionState, std::int32_t, Init, WaitingForStoreResponse, FailedByTimeout, Failed = 5, Success,
           Consumed)
NAMED_ENUM(TransactionCommand, std::int32_t, WaitForStoreResponse, HitStoreTimeout, FailPurchase, ConfirmPurchase,
           Consume)
const StateMachine<TransactionState, TransactionCommand>& TransactionStateMachine();

NAMED_ENUM(StoreServicesResponseCode, std::int32_t, Idle = 200, StoreNotDefined = 300, StoreUnknown, StoreTimeout,
           StorePurchasingUnavailable, StoreExistingPurchasePending, StoreProductUnavailable, StoreSignatureInvalid,
           StoreUserCancelled, StorePaymentDeclined, StoreDuplicateTransaction, StoreEmptyTransactionId,
           NewStoreSuccess = 400, NewStoreSuccessRestore = 409)

struct ProductTransaction {
    static constexpr std::string_view FakePrefix = "#FAKE_";

    // A transaction without an id becomes a fake one.
    static std::shared_ptr<ProductTransaction> New(std::string id, std::string product_id, std::string receipt = "",
                                                   engine::DateTime purchase_time = engine::Clock::UtcNow());

    std::string id, product_id, receipt;
    TransactionState state = TransactionState::Init;
    // The store has confirmed the purchase.
    bool is_valid = false;
    // In milliseconds since 1970.
    std::int64_t purchase_date = 0;

    // --- not in the file ---

    StoreServicesResponseCode response_code = StoreServicesResponseCode::Idle;
    // It was consumed, but the game has not saved its reward yet: the file goes on calling it a success.
    bool is_reward_unsaved = false;

    bool IsFake() const { return id.starts_with(FakePrefix); }
    bool IsPaid() const { return state == TransactionState::Success && is_valid; }
    bool IsConsumedPayment() const { return state == TransactionState::Consumed && is_valid; }
    // The store has not just delivered again what the player owns.
    bool IsNewSale() const { return IsPaid() && response_code != StoreServicesResponseCode::NewStoreSuccessRestore; }
    bool IsFailure() const {
        return (state == TransactionState::Failed || state == TransactionState::FailedByTimeout) && !is_valid;
    }
    // For the log, so without what the receipt says: that is the proof of the purchase.
    std::string ToString() const;
};

using TransactionPointer = std::shared_ptr<ProductTransaction>;
using Transactions = std::vector<TransactionPointer>;

} // namespace store_library
