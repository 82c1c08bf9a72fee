// The operations that the server has not accepted yet, in four stored queues. They leave in the order in which they
// came: no older value is ever sent after a newer one.
#pragma once

#include <array>

#include "engine/base/event.h"
#include "library/profile/operations/profile_operation.h"
#include "library/profile/storage/profile_storage.h"

namespace profile {

// From the oldest to the newest. `Send` is the request in flight, or the one to send again; `Pend` is the next one;
// `NoValid` takes what comes while nothing is in flight, and `Dirty` what comes meanwhile.
NAMED_ENUM(TypeOperations, std::int32_t, Send, Pend, NoValid, Dirty)

// One of the queues. It is optimized and stored after every change.
class OperationsControl {
public:
    OperationsControl(ProfileStorage& storage, std::string key) : storage_(storage), key_(std::move(key)) {}

    const Operations& GetOperations() const { return operations_; }
    bool IsEmpty() const { return operations_.empty(); }

    void Load();
    std::string LoadAsString() const { return storage_.Load(key_, "[]"); }
    void AddOperations(const Operations& operations);
    // Moves all operations of the other queue to the end of this one.
    void TakeOperations(OperationsControl& other);
    void ClearOperations();

    static Operations Deserialize(std::string_view text);

private:
    std::string Serialize();

    ProfileStorage& storage_;
    std::string key_;
    Operations operations_;
    // The JSON of each operation; an empty string until the operation is first stored.
    std::vector<std::string> texts_;
};

class ProfileDiffData {
public:
    ProfileDiffData(ProfileStorage& storage, core::logging::ILogging* logger);

    // Reads the stored queues. Only the first call counts.
    void Load();

    bool IsExistDiffData() const;
    const Operations& GetOperations(TypeOperations type) const { return queues_[std::size_t(type)].GetOperations(); }
    const Operations& GetSendingOperations() const { return GetOperations(TypeOperations::Send); }
    // The operations of all queues, the oldest first.
    Operations GetAllOperations() const;
    // Whether any queue holds an operation that replaces or removes the whole value under exactly this key.
    bool IsExistFullSetOperationInWaitOperations(std::string_view key) const;
    static bool IsExistFullSetOperation(std::string_view key, const Operations& operations);

    void AddOperations(const Operations& operations);
    void AddOperations(TypeOperations type, const Operations& operations);
    // Fills `Send`, unless that has not been answered yet.
    void PrepareDataToSend();
    // To be called when the server has accepted the operations in `Send`.
    void ApplySendData();
    void Clear();

    engine::Event<TypeOperations> OnOperationsChange;

private:
    OperationsControl& Queue(TypeOperations type) { return queues_[std::size_t(type)]; }
    bool Holds(TypeOperations type) const { return !GetOperations(type).empty(); }
    void MoveOperations(TypeOperations source, TypeOperations destination);

    ProfileStorage& storage_;
    core::logging::ILogging* logger_;
    std::array<OperationsControl, 4> queues_;
    bool is_loaded_ = false;
};

} // namespace profile
