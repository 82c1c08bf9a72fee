// What is kept in the player's profile. A feature takes its place there in the door of its room,
//
//     services.Add<ChestsManager>().As<IChestsManager>().As<core::serialize::IMementoController>();
//
// and is then loaded at the start, saved in the frame after each change, and loaded again when another device has
// played further. At the start it is run before it gets its config; later it is stopped, set and run with it. Its
// name in the profile is one of `SaveUtils` (game_foundation/saving/save_utils.h).
#pragma once

#include "engine/base/event.h"
#include "engine/waiting/task.h"

namespace core::serialize {
class IMementoController;
}

namespace app::saving {

// For features that must not go on before their data is safe, such as the shop after a payment.
class ISaveProgress {
public:
    virtual ~ISaveProgress() = default;

    // Ends when the feature's changes so far are on the disk, and with them all others of the same frame.
    virtual engine::Task<> WhenOnDisk(core::serialize::IMementoController& feature) = 0;
    // Ends when the server has them too, so that no other device's profile takes the place of this one unseen. It takes
    // some seconds, and lasts as long as the server can't be reached.
    virtual engine::Task<> WhenOnServer(core::serialize::IMementoController& feature) = 0;
    // For a player who waits for that: after failures, the next try may be minutes away.
    virtual void SendSoon() = 0;

    // Whether the disk does not take the latest changes, as when it is full. A slow one takes them a little later.
    virtual bool IsRefusedByDisk() const = 0;

    // Whether the profile belongs to an account, and not to whoever logs in first.
    virtual bool HasAccount() const = 0;
    // False while the server's profile may be about to replace this one, as after every sign-in.
    virtual bool IsSettled() const = 0;
    // Whether every change of every feature is on the disk, and the server has it.
    virtual bool IsAllSafe() const = 0;
};

// The owner of a transaction. Transactions are told apart by the address of their owner.
class ITransactionHolder {
public:
    virtual ~ITransactionHolder() = default;
};

// While any transaction is open nothing is saved, so that the profile never holds half of a sequence of changes.
class ITransactionsStorage {
public:
    virtual ~ITransactionsStorage() = default;

    // When the first one opens, and when the last one closes.
    engine::Event<bool> StateChanged;
    virtual bool TransactionIsActive() const = 0;
    virtual bool HasTransaction(const ITransactionHolder* holder) const = 0;
    // A transaction that is started twice is open once, and one stop closes it.
    virtual void StartTransaction(const ITransactionHolder* holder) = 0;
    virtual void StopTransaction(const ITransactionHolder* holder) = 0;
};

} // namespace app::saving
