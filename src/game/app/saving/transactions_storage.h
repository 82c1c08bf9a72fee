/*
 * Tracks which holders have an open transaction and raises StateChanged only when the first opens
 * or the last closes. Each holder counts once, so a repeated start needs a single stop.
 */
#pragma once

#include <set>

#include "game/app/api/saving.h"
#include "game/game_foundation/logger/project_logger.h"

namespace app::saving {

class TransactionsStorage final : public ITransactionsStorage {
public:
    bool TransactionIsActive() const override { return !open_.empty(); }
    bool HasTransaction(const ITransactionHolder* holder) const override { return open_.contains(holder); }

    void StartTransaction(const ITransactionHolder* holder) override {
        if (!holder)
            return game_foundation::logger::ProjectLogger::LogError("TRANSACTIONS: You try to start NULL transaction.");
        // For starts of A, B and A again, only the first raises true: B makes the size 2, and the
        // second A is not inserted.
        if (open_.insert(holder).second && open_.size() == 1) StateChanged.Raise(true);
    }
    void StopTransaction(const ITransactionHolder* holder) override {
        if (!holder)
            return game_foundation::logger::ProjectLogger::LogError(
                "TRANSACTIONS: You try to stop transaction with NULL key.");
        if (open_.erase(holder) > 0 && open_.empty()) StateChanged.Raise(false);
    }

private:
    // Pointers serve as keys and are not owned or dereferenced here.
    std::set<const ITransactionHolder*> open_;
};

} // namespace app::saving
