/*
 * Sells the products and tells the game of it through its listener. `Initialize` must come first:
 * it sets the listener and the products, and delivers again what the file still holds. A purchase
 * runs through `Sell`, which may ask the player, writes the payment to the file and then ends in
 * `Fail`, `Defer` or `Deliver`. A payment is known by its position in the list, which stays valid
 * because the list only grows, save for an entry that is taken back at once when it could not be
 * saved.
 */
#include "stand_ins/store/store.h"

#include <fmt/format.h>

#include <algorithm>
#include <random>

#include "engine/waiting/waits.h"
#include "stand_ins/common/answer_later.h"
#include "stand_ins/panel/panel.h"

namespace stand_ins::store {
namespace {

using engine::outside::InitializationFailureReason;

struct Listing {
    std::string_view sku;
    int cents;
    std::string_view title;
    // The title in the player's language, for the panel.
    std::string_view term;
};

// A store is asked for SKUs and has its own prices. These equal "base_price_in_cents" of "in_app_config".
constexpr Listing price_list[]{
    {"numbergrove_offer_starter", 199, "Welcome box", "Products/Starter"},
    {"numbergrove_offer_boosters", 299, "Solver's basket", "Products/Boosters"},
    {"numbergrove_no_ads", 399, "No ads", "Products/NoAds"},
    {"numbergrove_gems_small", 99, "A few gems", "Products/GemsSmall"},
    {"numbergrove_gems_medium", 499, "Handful of gems", "Products/GemsMedium"},
    {"numbergrove_gems_large", 999, "Bowl of gems", "Products/GemsLarge"},
};

// An unlisted SKU costs 99 cents and is its own title. The result then points into `sku`, so it
// must not outlive that text.
Listing ListingOf(std::string_view sku) {
    const auto listed = std::ranges::find(price_list, sku, &Listing::sku);
    return listed != std::end(price_list) ? *listed : Listing{sku, 99, sku, sku};
}

// Random, so that it is new to the game even after the store's file was deleted.
std::string NewPaymentId() {
    std::random_device random;
    return fmt::format("stand-in.{:08x}{:08x}", random(), random());
}

// Counts down in the behaviour itself: 2 gives two failures and then success, while -1 never
// reaches 0 and fails for good.
bool TakeOneFailure(int& failures_left) {
    if (failures_left == 0) return false;
    if (failures_left > 0) --failures_left;
    return true;
}

} // namespace

// --- the catalogue ---

void Store::Initialize(engine::outside::IStoreListener& listener,
                       engine::outside::PurchasingConfiguration configuration) {
    listener_ = &listener;
    configuration_ = std::move(configuration);
    AnswerLater([this] {
        if (TakeOneFailure(behaviour.failing_starts))
            return listener_->OnInitializeFailed(InitializationFailureReason::PurchasingUnavailable,
                                                 behaviour.failure_text);
        listener_->OnInitialized(this, &extensions_);
        // The count is taken before the loop, as the game may buy something while it is told of a
        // payment; `Sell` sees to that one itself.
        for (std::size_t place = 0, count = Payments().size(); place < count; ++place) {
            const Payment& payment = Payments()[place];
            if (!Definition(payment.sku)) continue;
            // A deferred payment starts its waiting anew, as the timer ended with the last run. A
            // completed consumable matches neither case, so the game does not get it twice.
            if (payment.state == PaymentState::Deferred)
                Defer(place);
            else if (payment.state == PaymentState::Paid || IsOwned(payment))
                Deliver(place);
        }
    });
}

void Store::FetchAdditionalProducts(std::vector<ProductDefinition> products, std::function<void()> succeeded,
                                    FetchFailed failed) {
    AnswerLater([=, this] {
        if (TakeOneFailure(behaviour.failing_fetches))
            return failed(InitializationFailureReason::PurchasingUnavailable, behaviour.failure_text);
        for (const ProductDefinition& product : products)
            if (!Definition(product.id)) configuration_.products.push_back(product);
        succeeded();
    });
}

// The pointer leads into the list of products, so it must be used before `FetchAdditionalProducts`
// can add to that list.
auto Store::Definition(std::string_view sku) const -> const ProductDefinition* {
    const auto found = std::ranges::find(configuration_.products, sku, &ProductDefinition::id);
    return found == configuration_.products.end() ? nullptr : &*found;
}

bool Store::IsOwned(const Payment& payment) const {
    const ProductDefinition* const product = Definition(payment.sku);
    return product && product->type != engine::outside::ProductType::Consumable &&
           payment.state != PaymentState::Deferred;
}

auto Store::Describe(const std::string& sku, const Payment* payment) const -> StoreProduct {
    const ProductDefinition* const definition = Definition(sku);
    const Listing listing = ListingOf(sku);
    // For 299 cents the text is "$2.99" and the price 2.99; the cents always take two digits, so 5
    // of them become "05".
    return {.definition = definition ? *definition : ProductDefinition{sku},
            .available_to_purchase = definition != nullptr,
            .title = std::string(listing.title),
            .description = std::string(listing.title) + " for Number Grove",
            .currency_code = "USD",
            .price_text = fmt::format("${}.{:02}", listing.cents / 100, listing.cents % 100),
            .price = listing.cents / 100.0,
            .transaction_id = payment ? payment->id : "",
            .receipt = payment ? "No money was taken for " + sku : ""};
}

auto Store::Products() const -> std::vector<StoreProduct> {
    std::vector<StoreProduct> products;
    for (const ProductDefinition& product : configuration_.products) {
        // An owned product carries the id and receipt of its payment. A consumable never does, as
        // `IsOwned` is false for it.
        const auto owned = std::ranges::find_if(
            Payments(), [&](const Payment& payment) { return payment.sku == product.id && IsOwned(payment); });
        products.push_back(Describe(product.id, owned == Payments().end() ? nullptr : &*owned));
    }
    return products;
}

// --- selling ---

auto Store::WhyNotForSale(const std::string& sku) const -> std::optional<FailureReason> {
    if (!Definition(sku)) return FailureReason::ProductUnavailable;
    for (const Payment& payment : Payments()) {
        if (payment.sku != sku) continue;
        // This holds for consumables too, but one that is already paid can be bought again.
        if (payment.state == PaymentState::Deferred) return FailureReason::ExistingPurchasePending;
        if (IsOwned(payment)) return FailureReason::DuplicateTransaction;
    }
    return std::nullopt;
}

engine::Task<bool> Store::AskPlayer(std::string sku) {
    panel::Page page{.service = "StandInStore/Name",
                     .title = std::string(ListingOf(sku).term),
                     .text = "StandInStore/NoMoneyIsTaken"};
    page.rows = {{.title = "StandInStore/Price", .aside = Describe(sku).price_text}};
    page.buttons = {{"Cancel", "StandIns/Cancel"}, {"Buy", "StandInStore/Buy", panel::Role::Main}};
    page.on_shown = [this] { TellOfDialog(true); };
    const panel::Answer answer = co_await panel_.Show(std::move(page));
    TellOfDialog(false);
    co_return answer.button == "Buy";
}

void Store::TellOfDialog(bool is_up) {
    if (configuration_.on_dialog) configuration_.on_dialog(is_up);
}

engine::Task<> Store::Sell(std::string sku) {
    // A copy, so that a new outcome set while the dialog or the delay lasts does not change how
    // this purchase ends.
    const Behaviour told = behaviour;
    const bool is_cancelled = told.asks_player && !WhyNotForSale(sku) && !co_await AskPlayer(sku);
    if (!is_cancelled && told.outcome == StoreOutcome::NeverAnswers) co_return;

    // Checked again, since the payments may have changed while the dialog was up. A cancelled
    // purchase is answered even with `NeverAnswers`.
    std::optional<FailureReason> refusal = is_cancelled ? FailureReason::UserCancelled : WhyNotForSale(sku);
    if (!refusal && told.outcome == StoreOutcome::Failure) refusal = told.failure_reason;
    // The position that the new payment will get: with three in the list it is 3.
    const std::size_t payment = Payments().size();
    if (!refusal) {
        const bool is_deferred = told.outcome == StoreOutcome::Deferred;
        kept_->payments.push_back({NewPaymentId(), sku, is_deferred ? PaymentState::Deferred : PaymentState::Paid});
        // Saved before the game hears of it, so a payment outlasts a program that ends during the
        // wait, and is delivered at the next start. If saving fails, the entry goes and the
        // purchase is refused.
        if (!kept_.Save()) {
            kept_->payments.pop_back();
            refusal = FailureReason::Unknown;
        }
    }

    co_await engine::RealSeconds(told.seconds_to_answer);
    if (refusal) co_return Fail(sku, *refusal);
    if (told.outcome == StoreOutcome::Deferred) co_return Defer(payment);
    if (told.outcome != StoreOutcome::AtNextStart) Deliver(payment);
    // With 2 seconds to answer, the game hears after about 2 and again after about 4, both times
    // with the same transaction id.
    if (told.outcome == StoreOutcome::AnswersTwice)
        AnswerLater([this, payment] { Deliver(payment); }, told.seconds_to_answer);
}

void Store::Fail(const std::string& sku, FailureReason reason) {
    // Set before the call, so that the game can ask for the reason from inside it.
    last_failure_ = {reason, "The stand-in store answers " + engine::ToText(reason)};
    listener_->OnPurchaseFailed(Describe(sku), *last_failure_);
}

void Store::Deliver(std::size_t place) {
    // A copy, because a purchase made inside `ProcessPurchase` may grow the list and move its
    // entries.
    const Payment payment = Payments()[place];
    const auto answer = listener_->ProcessPurchase(Describe(payment.sku, &payment));
    // Any other answer leaves the payment `Paid`, to be delivered again at the next start.
    // Confirming a deferred one does not complete it, as it is still to be paid.
    if (answer == engine::outside::PurchaseProcessingResult::Complete && payment.state == PaymentState::Paid)
        SetState(place, PaymentState::Completed);
}

void Store::Defer(std::size_t place) {
    const Payment payment = Payments()[place];
    if (configuration_.on_deferred_purchase) configuration_.on_deferred_purchase(Describe(payment.sku, &payment));
    // The game is handed the purchase while it is still `Deferred`, which
    // `IsPurchasedProductDeferred` tells it, and once more when it is `Paid`.
    Deliver(place);
    const auto pay = [this, place] {
        SetState(place, PaymentState::Paid);
        Deliver(place);
    };
    AnswerLater(pay, behaviour.seconds_deferred);
}

void Store::SetState(std::size_t place, PaymentState state) {
    kept_->payments[place].state = state;
    kept_.Save();
}

bool Store::IsPurchasedProductDeferred(const StoreProduct& product) const {
    const auto payment = std::ranges::find(Payments(), product.transaction_id, &Payment::id);
    return payment != Payments().end() && payment->state == PaymentState::Deferred;
}

std::string Store::LastStoreSpecificPurchaseErrorCode() const {
    return engine::ToText(last_failure_ ? last_failure_->reason : FailureReason::Unknown);
}

} // namespace stand_ins::store
