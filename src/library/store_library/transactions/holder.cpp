/*
 * Keeps the transactions in memory, product by product, and writes those that are not fake to disk
 * as JSON. On the way out a list becomes text, then UTF-16 bytes, then scrambled bytes; loading
 * undoes these steps in reverse, from the copy if it is intact and otherwise from the main file.
 * The holder loads and at once saves when it is built. The storage remembers the text known to be
 * in both files, so a save without changes writes nothing.
 */
#include "library/store_library/transactions/holder.h"

#include <algorithm>

#include "engine/data/json.h"
#include "engine/data/type.h"
#include "engine/files/files.h"
#include "library/core/io/checksums.h"
#include "library/core/io/hash_utils.h"
#include "library/core/io/system_io.h"

namespace store_library {
namespace {

using core::io::Encoding;

// The form of a transaction in the file. The response code is not part of it, so
// `ConfirmStoredTransactions` has to set it again after a start. `ConvertToString` fills the
// fields by position: keep their order in step with it.
struct SavedTransaction {
    std::string id, product_id, receipt;
    // Stored as the bare number of the enum, so renumbering `TransactionState` would change the
    // meaning of existing files.
    std::int32_t state = 0;
    bool is_valid = false;
    std::int64_t purchase_date = 0;

    static void Describe(auto& type) {
        // These keys are the file format. The members may be renamed, the keys may not, or
        // existing files no longer match.
        type.Field("_id", &SavedTransaction::id);
        type.Field("_productId", &SavedTransaction::product_id);
        type.Field("_receipt", &SavedTransaction::receipt);
        type.Field("_state", &SavedTransaction::state);
        type.Field("_isValid", &SavedTransaction::is_valid);
        type.Field("_purchaseDate", &SavedTransaction::purchase_date);
    }
};

struct ProductTransactions {
    std::vector<SavedTransaction> transactions;

    static void Describe(auto& type) { type.Field("_transactions", &ProductTransactions::transactions); }
};

std::string ConvertToString(const Transactions& transactions) {
    ProductTransactions saved;
    for (const TransactionPointer& each : transactions) {
        // Between consuming and the saving of the reward, the state in memory is already Consumed.
        // Writing Success instead lets a restart find the purchase paid and hand it out again.
        const TransactionState state = each->is_reward_unsaved ? TransactionState::Success : each->state;
        saved.transactions.push_back(
            {each->id, each->product_id, each->receipt, std::int32_t(state), each->is_valid, each->purchase_date});
    }
    return engine::WriteJson(engine::ToValue(saved));
}

// Throws for a text that holds no transactions.
Transactions ConvertToProductTransactions(const std::string& text) {
    const engine::Value json = engine::ReadJson(text);
    // A list that is present but empty is fine. Only a missing one throws, which sends `Load` on
    // to its next attempt.
    if (!json.As<engine::Dictionary>().Has("_transactions")) throw engine::FormatError("no list of transactions");
    Transactions transactions;
    for (const SavedTransaction& saved : engine::FromValue<ProductTransactions>(json).transactions) {
        // Earlier versions had the states 3 and 4 for a purchase that was not confirmed yet. Any other unfinished state
        // is damage, and would block the product for good.
        const auto state = TransactionState(saved.state);
        // Relies on Failed to Consumed being one unbroken range of the enum. What falls back to
        // Init is confirmed later by `ConfirmStoredTransactions`.
        const bool is_finished = state >= TransactionState::Failed && state <= TransactionState::Consumed;
        transactions.push_back(std::make_shared<ProductTransaction>(
            ProductTransaction{saved.id, saved.product_id, saved.receipt, is_finished ? state : TransactionState::Init,
                               saved.is_valid, saved.purchase_date}));
    }
    return transactions;
}

// Also brings scrambled bytes back.
std::string Scrambled(std::string bytes, bool is_crypt) {
    core::io::CryptControl(is_crypt).Crypt(bytes);
    return bytes;
}

// Takes the first free name: "x.damaged", then "x.damaged+", then "x.damaged++", so earlier
// damaged files are kept. Errors are ignored, and a failed rename leaves the file where it was.
void PutAside(const std::filesystem::path& damaged) {
    std::error_code ignored;
    std::filesystem::path aside = damaged.string() + ".damaged";
    while (std::filesystem::exists(aside, ignored)) aside += "+";
    std::filesystem::rename(damaged, aside, ignored);
}

// Looks through each pointer, so the list must hold no null; `AddTransaction` refuses those. Of
// several with the same id, the first wins.
TransactionPointer FirstWithId(const Transactions& transactions, std::string_view id) {
    const auto found = std::ranges::find(transactions, id, &ProductTransaction::id);
    return found == transactions.end() ? nullptr : *found;
}

} // namespace

// --- the file ---

std::filesystem::path TransactionStorage::Path() {
    return engine::files::DataFolder() / core::io::HashUtils::FastGuid("transaction_storage");
}

// `+=` extends the file name itself, where `/=` would begin a new path component.
std::filesystem::path TransactionStorage::PathOfCopy() { return Path() += ".copy"; }

std::string TransactionStorage::BytesOf(std::string_view text) const {
    return Scrambled(core::io::Encoded(text, Encoding::Utf16), is_crypt_);
}

std::string TransactionStorage::TextOfCopy() const {
    const auto bytes = engine::files::ReadFile(PathOfCopy());
    // Tries the current setting first, then the opposite one, so a copy survives a change of
    // `is_crypt`. The checksum tells which attempt was right.
    for (const bool is_crypt : {is_crypt_, !is_crypt_}) {
        const std::string checked = core::io::Decoded(Scrambled(bytes.value_or(""), is_crypt), Encoding::Utf16);
        if (const std::string_view text = core::io::WithoutChecksum(checked); !text.empty()) return std::string(text);
    }
    return "";
}

Transactions TransactionStorage::Load() {
    std::error_code ignored;
    if (std::string text = TextOfCopy(); !text.empty()) {
        Transactions transactions = ConvertToProductTransactions(text);
        // The text counts as being on disk only if the main file matches byte for byte under the
        // current setting. Otherwise `text_on_disk_` stays empty, and the next `Save` writes both
        // files.
        if (engine::files::ReadFile(Path()) == BytesOf(text)) text_on_disk_ = std::move(text);
        return transactions;
    }
    // A folder in its place would make every write fail.
    if (std::filesystem::exists(PathOfCopy(), ignored)) PutAside(PathOfCopy());
    // With no main file to read, remembering the text of an empty list lets the first `Save` of an
    // empty holder succeed without creating files.
    if (!std::filesystem::exists(Path(), ignored)) {
        text_on_disk_ = ConvertToString({});
        return {};
    }
    if (const auto bytes = engine::files::ReadFile(Path())) {
        if (bytes->empty()) return {};
        std::string failure;
        // The `try` is inside the loop, so a failure under the first setting leads on to the
        // second. The first failure, that of the current setting, is the one logged.
        for (const bool is_crypt : {is_crypt_, !is_crypt_}) try {
                const std::string text = core::io::Decoded(Scrambled(*bytes, is_crypt), Encoding::Utf16);
                return ConvertToProductTransactions(text);
            } catch (const std::exception& error) {
                if (failure.empty()) failure = error.what();
            }
        log_.Exception("Crypt: {0} | {1}", is_crypt_, failure);
    }
    // Must happen before returning: the constructor saves right after loading, and would overwrite
    // the unreadable file.
    PutAside(Path());
    log_.Info("An empty transaction list was created after failure.");
    return {};
}

bool TransactionStorage::Save(const Transactions& transactions) {
    std::string text = ConvertToString(transactions);
    if (text == text_on_disk_) return true;
    // Cleared before the first write, so that a failure halfway, say after the copy but before the
    // main file, makes the next `Save` write both again.
    text_on_disk_.clear();
    // If the program dies while writing the copy, the main file still holds the previous list; if
    // it dies after that, the copy holds the new one.
    for (const auto& [path, bytes] :
         {std::pair(PathOfCopy(), BytesOf(core::io::WithChecksum(text))), std::pair(Path(), BytesOf(text))})
        if (engine::files::WriteFlushedFile(path, bytes) != engine::files::Result::Done) return false;
    text_on_disk_ = std::move(text);
    return true;
}

// --- the holder ---

TransactionsHolder::TransactionsHolder(bool is_crypt, const Log& log,
                                       std::function<bool(const std::string&)> is_used_up)
    : log_(log), is_used_up_(std::move(is_used_up)), storage_(is_crypt, log) {
    // The `Save` below may already call `is_used_up_`, so whatever that function refers to must be
    // ready before the holder is built.
    for (const TransactionPointer& transaction : storage_.Load())
        ListOf(transaction->product_id).push_back(transaction);
    // Mends the file or its copy, whichever is damaged or missing.
    Save();
}

// Creates the list of a product that has none. The reference points into a vector: don't keep it
// across another call that may add a product.
Transactions& TransactionsHolder::ListOf(const std::string& product_id) {
    for (auto& [id, list] : by_product_)
        if (id == product_id) return list;
    return by_product_.emplace_back(product_id, Transactions()).second;
}

Transactions TransactionsHolder::All() const {
    Transactions all;
    for (const auto& [id, list] : by_product_) all.insert(all.end(), list.begin(), list.end());
    return all;
}

// Returns a copy of the list with shared pointers: callers may change the holder while they loop,
// yet changes to a transaction reach the holder's own.
Transactions TransactionsHolder::GetTransactionsByProductId(std::string_view product_id) const {
    for (const auto& [id, list] : by_product_)
        if (id == product_id && !id.empty()) return list;
    return {};
}

TransactionPointer TransactionsHolder::GetTransaction(std::string_view product_id, std::string_view id) const {
    return FirstWithId(GetTransactionsByProductId(product_id), id);
}

TransactionPointer TransactionsHolder::GetTransaction(std::string_view id) const { return FirstWithId(All(), id); }

void TransactionsHolder::AddTransaction(TransactionPointer transaction) {
    log_.Info("Adding transaction to storage is started...");
    if (!transaction) return log_.Error("Can't add transaction as it is null.");
    log_.Debug("{0}", transaction->ToString());
    // Duplicate ids are not checked here; `ProcessStoreTransaction` does that before it adds.
    ListOf(transaction->product_id).push_back(transaction);
    Save();
    log_.Info("Adding transaction to storage completed.");
}

TransactionPointer TransactionsHolder::RemoveOneFakeTransactionForProduct(const std::string& product_id) {
    log_.Info("Removing one fake transaction for product id {0}...", product_id);
    // Two passes over the list, so a timed-out transaction wins even if a waiting one was added
    // before it. Nothing is saved, as fake ones are not in the file.
    for (const auto state : {TransactionState::FailedByTimeout, TransactionState::WaitingForStoreResponse})
        for (const TransactionPointer& transaction : GetTransactionsByProductId(product_id)) {
            if (!transaction->IsFake() || transaction->state != state) continue;
            // `transaction` refers into the copied list, so it stays valid after this erasure and
            // can be returned.
            std::erase(ListOf(product_id), transaction);
            log_.Info("Removing one fake transaction for product id {0} complete.", product_id);
            return transaction;
        }
    log_.Info("There is no fake transaction for product id {0}. Return.", product_id);
    return nullptr;
}

void TransactionsHolder::Clear() {
    by_product_.clear();
    Save();
}

void TransactionsHolder::ForgetOldPayments() {
    Transactions used_up = All();
    std::erase_if(used_up, [this](const TransactionPointer& each) {
        // A payment whose reward is unsaved must stay, since the file still has to offer it as
        // paid.
        return !each->IsConsumedPayment() || each->is_reward_unsaved || !is_used_up_(each->product_id);
    });
    // The limit counts all products together. This return also keeps the subtraction below from
    // wrapping around.
    if (used_up.size() <= most_used_up) return;
    std::ranges::sort(used_up, {}, &ProductTransaction::purchase_date);
    // Sorted from old to new, the front holds what must go: of 305 payments, 305 - 300 = 5 remain
    // in this list, and those five oldest are erased from the holder.
    used_up.resize(used_up.size() - most_used_up);
    for (const TransactionPointer& old : used_up) std::erase(ListOf(old->product_id), old);
}

bool TransactionsHolder::Save() {
    ForgetOldPayments();
    Transactions of_store = All();
    // A fake transaction stands for a wait or a failure of this run; after a restart no time-out
    // would be running for it.
    std::erase_if(of_store, [](const TransactionPointer& transaction) { return transaction->IsFake(); });
    return storage_.Save(of_store);
}

} // namespace store_library
