/*
 * Holds the table of allowed state changes, and creates and describes transactions. The updater
 * looks up each command in this table, and a pair that is not listed is refused.
 */
#include "library/store_library/transactions/transaction.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/base/guid.h"
#include "library/core/runtime/texts.h"

namespace store_library {

const StateMachine<TransactionState, TransactionCommand>& TransactionStateMachine() {
    using enum TransactionState;
    using enum TransactionCommand;
    // Consumed has no way out. WaitingForStoreResponse leads only to the time-out, because an
    // answer of the store replaces the waiting transaction instead of moving it.
    static const StateMachine<TransactionState, TransactionCommand> machine{{
        {Init, WaitForStoreResponse, WaitingForStoreResponse},
        {Init, ConfirmPurchase, Success},
        {Init, FailPurchase, Failed},
        {WaitingForStoreResponse, HitStoreTimeout, FailedByTimeout},
        {FailedByTimeout, Consume, Consumed},
        {Failed, Consume, Consumed},
        {Success, Consume, Consumed},
    }};
    return machine;
}

TransactionPointer ProductTransaction::New(std::string id, std::string product_id, std::string receipt,
                                           engine::DateTime purchase_time) {
    // An empty id yields a fake one, unique through its GUID. The date is kept in whole
    // milliseconds: 1.5 seconds become 1500.
    return std::make_shared<ProductTransaction>(
        ProductTransaction{.id = id.empty() ? std::string(FakePrefix) + engine::NewGuid() : std::move(id),
                           .product_id = std::move(product_id),
                           .receipt = std::move(receipt),
                           .purchase_date = std::llround(purchase_time.UnixSeconds() * 1000)});
}

std::string ProductTransaction::ToString() const {
    // Gives only the length of the receipt, so its contents stay out of the log.
    return fmt::format(
        "Transaction id: {}\nProduct id: {}\nReceipt: {} bytes\nState: {}\nIs valid? {}\n"
        "Purchase date: {}\n",
        id, product_id, receipt.size(), engine::ToText(state), core::runtime::ToText(is_valid), purchase_date);
}

} // namespace store_library
