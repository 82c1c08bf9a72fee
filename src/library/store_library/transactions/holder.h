// All transactions, and the file in which those of the store outlive the program.
#pragma once

#include <filesystem>

#include "library/store_library/basics/log.h"
#include "library/store_library/transactions/transaction.h"

namespace store_library {

// Written on the main thread and flushed: the store is told to forget a purchase as soon as `Save` has returned.
class TransactionStorage {
public:
    TransactionStorage(bool is_crypt, const Log& log)
        : is_crypt_(is_crypt), log_(log.Tagged("Transactions converter")) {}

    static std::filesystem::path Path();
    // A file that can't be read, whether scrambled or plain, is put aside as "<name>.damaged".
    Transactions Load();
    // True when the transactions are on the disk. A file that says so already is not written again.
    bool Save(const Transactions& transactions);

private:
    const bool is_crypt_;
    Log log_;
    std::string text_on_disk_;
};

class TransactionsHolder {
public:
    // Reads the transactions from the file.
    TransactionsHolder(bool is_crypt, const Log& log);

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

    // True when the store's transactions are on the disk as they are now.
    bool Save();

private:
    Transactions& ListOf(const std::string& product_id);

    Log log_;
    TransactionStorage storage_;
    std::vector<std::pair<std::string, Transactions>> by_product_;
};

} // namespace store_library
