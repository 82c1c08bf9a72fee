/*
 * Moves operations through four queues, each held in memory and in the storage. New ones enter
 * `NoValid`, or `Dirty` while `Send` or `Dirty` holds something; `PrepareDataToSend` fills `Send`,
 * and `ApplySendData` empties it and turns `NoValid` into the next batch, `Pend`. Newer operations
 * are appended behind older ones, so that folding within a queue lets the newest win. `Load` has
 * to come before the first change, since a change overwrites the stored text with what is in
 * memory.
 */
#include "library/profile/operations/profile_diff_data.h"

#include "library/core/serialize/json.h"
#include "library/profile/operations/optimizer.h"
#include "library/profile/storage/save_keys.h"

namespace profile {

using core::logging::IsTrace;
using core::logging::LogBuilder;
using enum TypeOperations;

// `GetAllOperations` joins the queues in this order, so it must run from the oldest to the newest.
static constexpr TypeOperations all_queues[]{Send, Pend, NoValid, Dirty};

// --- one queue ---

void OperationsControl::Load() { std::ranges::move(Deserialize(LoadAsString()), std::back_inserter(operations_)); }

void OperationsControl::AddOperations(const Operations& operations) {
    const std::size_t folded = operations_.size();
    operations_.insert(operations_.end(), operations.begin(), operations.end());
    // `texts_` runs parallel to `operations_`: new entries start empty, and the same marks thin
    // out both. `Load` doesn't fill it, so this also catches up for loaded operations.
    texts_.resize(operations_.size());
    const Marks is_dropped = Superfluous(operations_, folded);
    EraseMarked(operations_, is_dropped);
    EraseMarked(texts_, is_dropped);
    storage_.Save(key_, Serialize());
}

void OperationsControl::TakeOperations(OperationsControl& other) {
    const ProfileStorage::Change change(storage_);
    if (IsEmpty()) {
        // An empty queue takes over the lists and the stored text as they are, without folding or
        // writing JSON again. The text must be read before `ClearOperations` overwrites it with
        // "[]".
        operations_.swap(other.operations_);
        texts_.swap(other.texts_);
        storage_.Save(key_, other.LoadAsString());
    } else {
        AddOperations(other.operations_);
    }
    other.ClearOperations();
}

void OperationsControl::ClearOperations() {
    operations_.clear();
    texts_.clear();
    storage_.Save(key_, "[]");
}

// An operation that can't be written as JSON is left out.
std::string OperationsControl::Serialize() {
    // Two brackets, and a comma for each text, one more than needed: texts of 10 and 12 characters
    // give 2 + 11 + 13 = 26 for a list of 25.
    std::size_t length = 2;
    for (std::size_t i = 0; i < operations_.size(); ++i) {
        if (texts_[i].empty()) texts_[i] = operations_[i].Serialize();
        if (texts_[i].empty())
            engine::LogException("profile.OperationsControl", "[OperationsControl][Serialize] " + operations_[i].key);
        length += texts_[i].size() + 1;
    }
    std::string list = "[";
    list.reserve(length);
    for (const std::string& text : texts_)
        if (!text.empty()) list.append(list.size() > 1 ? "," : "").append(text);
    list += ']';
    return list;
}

Operations OperationsControl::Deserialize(std::string_view text) {
    const Value list = core::serialize::JsonConverter::FromJson(text);
    Operations operations;
    // Text that holds no list gives no operations.
    if (list.IsList())
        for (const Value& item : list.As<List>()) operations.push_back(ProfileOperation::FromValue(item));
    return operations;
}

// --- all four queues ---

ProfileDiffData::ProfileDiffData(ProfileStorage& storage, core::logging::ILogging* logger)
    : storage_(storage),
      logger_(logger),
      queues_{{{storage, save_keys::sending_operations},
               {storage, save_keys::pending_operations},
               {storage, save_keys::no_valid_operations},
               {storage, save_keys::dirty_operations}}} {}

void ProfileDiffData::Load() {
    // The flag is set before the events, so a listener that calls `Load` again can't append the
    // stored operations twice.
    if (std::exchange(is_loaded_, true)) return;
    for (OperationsControl& queue : queues_) queue.Load();
    for (const TypeOperations type : all_queues) OnOperationsChange.RaiseSafely(type);
}

bool ProfileDiffData::IsExistDiffData() const { return !std::ranges::all_of(queues_, &OperationsControl::IsEmpty); }

Operations ProfileDiffData::GetAllOperations() const {
    Operations all;
    for (const TypeOperations type : all_queues) std::ranges::copy(GetOperations(type), std::back_inserter(all));
    return all;
}

bool ProfileDiffData::IsExistFullSetOperationInWaitOperations(std::string_view key) const {
    return std::ranges::any_of(all_queues,
                               [&](auto type) { return IsExistFullSetOperation(key, GetOperations(type)); });
}

bool ProfileDiffData::IsExistFullSetOperation(std::string_view key, const Operations& operations) {
    return std::ranges::any_of(operations,
                               [&](const auto& operation) { return operation.key == key && operation.IsFullSet(); });
}

// Operations that are still in `Dirty` after an answer are older than the new ones, and must be sent before them.
void ProfileDiffData::AddOperations(const Operations& operations) {
    AddOperations(Holds(Send) || Holds(Dirty) ? Dirty : NoValid, operations);
}

void ProfileDiffData::AddOperations(TypeOperations type, const Operations& operations) {
    LogBuilder(IsTrace(logger_, this))
        .AddNode("Add Operations")
        .AddNode("Type", type)
        .AddNode("ExistOperations", !operations.empty())
        .Build();
    if (operations.empty()) return;
    Queue(type).AddOperations(operations);
    OnOperationsChange.RaiseSafely(type);
}

void ProfileDiffData::PrepareDataToSend() {
    if (Holds(Send)) return;
    const ProfileStorage::Change change(storage_);
    // With A in `Pend`, B in `NoValid` and C in `Dirty`, A is sent and `NoValid` becomes B, C.
    // With `Pend` empty, B is sent and `NoValid` holds just C.
    MoveOperations(Holds(Pend) ? Pend : Holds(NoValid) ? NoValid : Dirty, Send);
    MoveOperations(Dirty, NoValid);
}

void ProfileDiffData::ApplySendData() {
    const ProfileStorage::Change change(storage_);
    if (Holds(Send)) {
        Queue(Send).ClearOperations();
        OnOperationsChange.RaiseSafely(Send);
    }
    // `Dirty` stays where it is until the next `PrepareDataToSend`, which puts it behind this
    // batch.
    MoveOperations(NoValid, Pend);
}

void ProfileDiffData::Clear() {
    const ProfileStorage::Change change(storage_);
    // Noted before the clearing, after which `Holds` would be false. The events come last, so the
    // first listener already finds all queues empty.
    std::vector<TypeOperations> cleared;
    std::ranges::copy_if(all_queues, std::back_inserter(cleared), [this](TypeOperations type) { return Holds(type); });
    for (const TypeOperations type : cleared) Queue(type).ClearOperations();
    for (const TypeOperations type : cleared) OnOperationsChange.RaiseSafely(type);
}

void ProfileDiffData::MoveOperations(TypeOperations source, TypeOperations destination) {
    LogBuilder(IsTrace(logger_, this))
        .AddNode("Move Operations")
        .AddNode("sourceType", source)
        .AddNode("destType", destination)
        .AddNode("SourceOperations", GetOperations(source).size())
        .AddNode("DestinationOperations", GetOperations(destination).size())
        .Build();
    // An empty source causes no write and no event. Otherwise both queues have their new content
    // before either event is raised.
    if (!Holds(source)) return;
    Queue(destination).TakeOperations(Queue(source));
    OnOperationsChange.RaiseSafely(source);
    OnOperationsChange.RaiseSafely(destination);
}

} // namespace profile
