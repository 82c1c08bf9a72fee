#include "game/shop/prices/iap_price.h"

#include <algorithm>

#include "engine/base/numbers.h"
#include "engine/device/device.h"
#include "engine/waiting/waits.h"
#include "game/economy/api/reward_names.h"

namespace shop {

using store_library::ProductTransaction;
using store_library::PurchaseState;

// The waiting window comes in meanwhile.
static constexpr float seconds_before_store_is_asked = 1.0f, seconds_before_initiated = 1.1f;

// After any other failure the payment may still come.
static bool IsFinalRefusal(store_library::StoreServicesResponseCode code) {
    using enum store_library::StoreServicesResponseCode;
    return code == StoreUserCancelled || code == StorePaymentDeclined;
}

IapPriceController::IapPriceController(InAppProductWithMetaModel product, IGrantedTransactions& granted)
    : BasePriceController(PriceTypeOf(product.product.purchase_id)), product_(std::move(product)), granted_(granted) {
    SetCanCompletePurchase(false);
    changes_ += product_.store_item.MetaInfo().Changed.Subscribe([this] { AvailabilityChanged.Raise(); });
    changes_ += product_.store_item.TransactionsChanged.Subscribe(this, &IapPriceController::LeaveToOthers);
    changes_ += product_.store_item.StateInfo().Changed.Subscribe(this, &IapPriceController::FollowPurchaseState);
    changes_ += product_.store_item.InfoChanged.Subscribe([this](store_library::ProductChangeType change) {
        is_deferred_ |= change == store_library::ProductChangeType::DeferredPurchase;
    });
    changes_ += granted_.Loaded.Subscribe(this, &IapPriceController::FollowProfile);
    AdoptEarlierPayments();
    FollowPurchaseState();
    ParkWhatIsOwed();
}

std::string IapPriceController::GetCustomString(std::string_view key) const {
    if (key == StoreNamesHelper::SkuKey) return product_.product.sku;
    if (key == StoreNamesHelper::StorePriceKey) return engine::ToText(product_.NumericPrice());
    if (key == StoreNamesHelper::StoreCurrencyKey) return product_.CurrencyCode();
    return "";
}

double IapPriceController::GetCustomNumber(std::string_view key) const {
    if (key == StoreNamesHelper::StorePriceKey) return product_.NumericPrice();
    if (key == StoreNamesHelper::PurchaseResultKey)
        return failure_ == Failure::Store || failure_ == Failure::Timeout || failure_ == Failure::Deferred;
    if (key == StoreNamesHelper::PurchaseTimeoutKey) return failure_ == Failure::Timeout;
    if (key == StoreNamesHelper::PurchaseDeferredKey) return failure_ == Failure::Deferred;
    if (key == StoreNamesHelper::NetworkResultKey) return failure_ == Failure::Network;
    if (key == StoreNamesHelper::ServerResultKey) return failure_ == Failure::Unfinished;
    return 0;
}

// --- beginning ---

// The player waits for an answer, so even an attempt that never reaches the store is reported at once.
void IapPriceController::InitiatePurchase(Meta meta) {
    SetCanCompletePurchase(true);
    failure_ = State() != PurchaseStates::WaitStart ? Failure::Unfinished
               : IsReadyForPurchase()               ? Failure::None
                                                    : Failure::Store;
    if (!RewardsMeta()) SetRewardsMeta(meta);
    BasePriceController::InitiatePurchase(std::move(meta));
}

void IapPriceController::InitiatePurchaseInternal() {
    if (engine::device::NetworkReachability() != engine::device::Reachability::None)
        return (asking_ = AskStore()).Start();
    failure_ = Failure::Network;
    Fail("Please check your internet connection");
}

engine::Routine IapPriceController::AskStore() {
    co_await engine::Seconds(seconds_before_store_is_asked);
    const std::string& id = product_.product.purchase_id;
    const int begun = granted_.BegunPurchases(id);
    is_deferred_ = false;
    // When more have timed out than the player has begun, some of them are another player's.
    has_other_timed_out_ |= timed_out_ > begun && granted_.HasOtherBegun(id);
    timed_out_ = std::min(timed_out_, begun);
    is_listed_ = timed_out_ == begun;
    if (is_listed_) granted_.SetBegunPurchases(id, begun + 1);
    product_.store_item.InitiatePurchase();
}

engine::Task<> IapPriceController::TellOfInitiation() {
    co_await engine::Seconds(seconds_before_initiated);
    Initiated.Raise();
}

// --- the store's answer ---

void IapPriceController::FollowPurchaseState() {
    store_library::Product& item = product_.store_item;
    switch (item.StateInfo().PurchaseState()) {
        case PurchaseState::Purchasing:
            is_waiting_for_store_ = true;
            if (State() != PurchaseStates::InProgress) Enter(PurchaseStates::InProgress);
            break;
        case PurchaseState::PurchaseSucceed:
            LeaveToOthers();
            // The last run was killed between saving the reward and consuming.
            if (UngrantedTransactions().empty()) return item.Consume(granted_.WhenSaved());
            StopWaitingForStore(Failure::None);
            Succeed();
            break;
        case PurchaseState::PurchaseFailed: {
            const auto failed = item.LastFailedTransaction();
            using Code = store_library::StoreServicesResponseCode;
            const Code code = failed ? failed->response_code : Code::StoreUnknown;
            const bool is_refused = IsFinalRefusal(code);
            // If a payment still comes, it is rather that for an earlier order, which may be another player's.
            const bool is_earlier_open = code == Code::StoreExistingPurchasePending
                                             ? !is_deferred_
                                             : code != Code::StoreTimeout && has_other_timed_out_;
            // The order that has failed may be another player's, too.
            if ((is_refused || is_earlier_open) && std::exchange(is_listed_, false))
                ForgetLatestBegun();
            else if (is_refused)
                EndBegunPurchases(1);
            if (code == Code::StoreTimeout) ++timed_out_;
            StopWaitingForStore(code == Code::StoreTimeout                   ? Failure::Timeout
                                : code == Code::StoreExistingPurchasePending ? Failure::Deferred
                                                                             : Failure::Store);
            Enter(PurchaseStates::Ready, PurchaseResults::Failed);
            break;
        }
        case PurchaseState::Idle:
        case PurchaseState::PurchaseWasNotFinished:
            // The store has answered with a transaction that was granted long ago. No time-out would end this wait.
            if (!std::exchange(is_waiting_for_store_, false) || State() != PurchaseStates::InProgress) break;
            failure_ = Failure::Unfinished;
            Fail();
            break;
    }
}

// The answer may be that to an earlier purchase, and come before the store was asked for this one. The player is shown
// an outcome all the same, and must not be asked for money after that.
void IapPriceController::StopWaitingForStore(Failure failure) {
    asking_ = {};
    is_waiting_for_store_ = false;
    failure_ = failure;
}

// --- what the profile lacks ---

void IapPriceController::EndBegunPurchases(int count) {
    const std::string& id = product_.product.purchase_id;
    const int begun = granted_.BegunPurchases(id);
    granted_.SetBegunPurchases(id, std::max(begun - count, 0));
    EndTimedOut(begun);
}

void IapPriceController::ForgetLatestBegun() {
    const std::string& id = product_.product.purchase_id;
    const int begun = granted_.BegunPurchases(id);
    granted_.ForgetLatestBegun(id);
    EndTimedOut(begun);
}

// The store may have answered one that has timed out. If more had timed out than the player had begun, some of them are
// another player's, and still open.
void IapPriceController::EndTimedOut(int begun_before) {
    if (timed_out_ <= begun_before)
        timed_out_ = std::min(timed_out_, granted_.BegunPurchases(product_.product.purchase_id));
}

void IapPriceController::LeaveToOthers() {
    if (!IsConsumable()) return;
    const std::string& id = product_.product.purchase_id;
    int own = granted_.BegunPurchases(id);
    for (const auto& transaction : UngrantedTransactions())
        // One that was just consumed may have been left to him in a profile that was replaced before it was saved.
        if ((transaction->IsPaid() || transaction->is_reward_unsaved) && --own < 0)
            granted_.LeaveToWhoeverBegan(id, transaction->id);
}

// A payer's profile without ids most likely has its consumables. What is owned for good can be granted twice.
void IapPriceController::AdoptEarlierPayments() {
    if (!granted_.AreEarlierIdsUnknown() || !IsConsumable()) return;
    for (const auto& transaction : UngrantedTransactions())
        if (transaction->IsConsumedPayment()) granted_.AddGranted({.transaction_id = transaction->id});
}

void IapPriceController::FollowProfile() {
    LeaveToOthers();
    AdoptEarlierPayments();
    if (State() == PurchaseStates::InProgress && !is_waiting_for_store_) {
        // The store would ask this player to pay for what another wants.
        StopWaitingForStore(Failure::Store);
        Fail();
    } else if (Result() == PurchaseResults::Succeed && UngrantedTransactions().empty()) {
        ConsumeResult();
    } else {
        ParkWhatIsOwed();
    }
}

// A purchase that is under way grants it with its own payment, or comes here when it has failed.
void IapPriceController::ParkWhatIsOwed() {
    if (State() != PurchaseStates::WaitStart || is_waiting_for_store_ || UngrantedTransactions().empty()) return;
    // The reason for which it was bought has gone with the profile.
    if (!RewardsMeta())
        SetRewardsMeta({economy::rewards::RewardModificationReason::Shop, product_.product.purchase_id,
                        economy::rewards::RewardsMetaConst::StoreRewardType});
    SetCanCompletePurchase(false);
    Succeed();
}

store_library::Transactions IapPriceController::UngrantedTransactions() const {
    store_library::Transactions valid = product_.store_item.ValidTransactions();
    std::erase_if(valid, [this](const auto& transaction) {
        return granted_.IsGranted(transaction->id) || (IsConsumable() && granted_.IsGrantedToOther(transaction->id));
    });
    return valid;
}

// --- finishing ---

void IapPriceController::OnRewardsGranted(const economy::rewards::RewardsModel& rewards) {
    const store_library::Transactions granted_now = UngrantedTransactions();
    granted_payments_ = std::int32_t(granted_now.size());
    new_sales_ = std::int32_t(std::ranges::count_if(granted_now, &ProductTransaction::IsNewSale));
    EndBegunPurchases(granted_payments_);
    for (const auto& transaction : granted_now)
        granted_.AddGranted({.rewards = IsConsumable() ? rewards : economy::rewards::RewardsModel(),
                             .meta = RewardsMeta().value_or(Meta::Empty()),
                             .transaction_id = transaction->id});
}

void IapPriceController::ConsumeResult() {
    SetCanCompletePurchase(false);
    if (State() != PurchaseStates::Ready) return;
    // Buying a product whose payment still waits to be granted fails, and must not use that payment up.
    if (std::ranges::none_of(UngrantedTransactions(), &ProductTransaction::IsPaid))
        product_.store_item.Consume(granted_.WhenSaved());
    Enter(PurchaseStates::WaitStart);
    ParkWhatIsOwed();
}

} // namespace shop
