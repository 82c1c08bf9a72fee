// All transactions, and the file in which those of the store outlive the program.
#pragma once

#include <filesystem>

#include "library/store_library/basics/log.h"
#include "library/store_library/transactions/transaction.h"

namespace store_library {

// Written on the main thread and flushed: the store is told to forget a purchase as soon as `Save` has returned. A
// second copy with a checksum lies beside the file, and is written first: while it is intact, it holds the latest.
class TransactionStorage {
public:
    TransactionStorage(bool is_crypt, const Log& log)
        : is_crypt_(is_crypt), log_(log.Tagged("Transactions converter")) {}

    static std::filesystem::path Path();
    static std::filesystem::path PathOfCopy();
    // Without an intact copy, a file that can't be read, whether scrambled or plain, is put aside as "<name>.damaged".
    Transactions Load();
    // True when the transactions are on the disk, twice. Files that say so already are not written again.
    bool Save(const Transactions& transactions);

private:
    // Empty when the copy is missing or damaged.
    std::string TextOfCopy() const;
    std::string BytesOf(std::string_view text) const;

    const bool is_crypt_;
    Log log_;
    // Empty when one of the two files has to be written anew.
    std::string text_on_disk_;
};

class TransactionsHolder {
public:
    // So many payments for things that are used up are remembered after they were consumed, the newest ones.
    static constexpr std::size_t most_used_up = 300;

    // Reads the transactions from the file. `is_used_up` tells whether what a product brings is used up; false for a
    // product that is not known yet.
    TransactionsHolder(bool is_crypt, const Log& log, std::function<bool(const std::string& product_id)> is_used_up);

    // Product by product, each in the order in which they were added.
    Transactions All() const;
    Transactions GetTransactionsByProductId(std::string_view product_id) const;
    // Null when there is none.
    TransactionPointer GetTransaction(std::string_view product_id, std::string_view id) const;
    TransactionPointer GetTransaction(std::string_view id) const;

    void AddTransaction(TransactionPointer transaction);
    // Answers the removed transaction: one that has timed out, or else the one that has waited longest. Null when the
    // product has no fake transaction.
    TransactionPointer RemoveOneFakeTransactionForProduct(const std::string& product_id);
    void Clear();

    // Forgets what is too old. True when the store's transactions are on the disk as they are now.
    bool Save();

private:
    void ForgetOldPayments();
    Transactions& ListOf(const std::string& product_id);

    Log log_;
    const std::function<bool(const std::string&)> is_used_up_;
    TransactionStorage storage_;
    std::vector<std::pair<std::string, Transactions>> by_product_;
};

} // namespace store_library
