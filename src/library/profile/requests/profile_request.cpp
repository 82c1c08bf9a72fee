#include "library/profile/requests/profile_request.h"

#include "library/core/tasks/invoke_safe.h"

namespace profile {

using core::logging::IsException;

static constexpr float seconds_between_reads = 1;
// After so many reads without a document, the server's document counts as lost, and the device's takes its place.
// Without this limit such a player would never be synchronised again.
static constexpr int reads_to_believe_a_loss = 3;

static bool NamesWriter(const ProfileGameDataModel& model) {
    const std::string writer = model.profile_game_data_hash.value_or("");
    return !writer.empty() && writer != "default";
}

// Whether the answer tells anything about the document. If a refused read were taken for an empty document, the device
// would overwrite the real one.
static bool IsRead(const ServerAnswer& answer) {
    const ProfileGameDataModel model(answer.body);
    const ProfileOperationsResult counts = CheckOperations(model);
    if (answer.kind != ServerAnswer::Kind::Answered || !model.is_valid || counts.count_refused > counts.count_not_exist)
        return false;
    // An answer that names a writer but has no result tells nothing either.
    return counts.count_operations > 0 || !NamesWriter(model);
}

// Whether the answer lacks a document that should be there. Only when nobody has written yet may a document be missing.
static bool LacksDocument(const ProfileGameDataModel& model) {
    if (!model.operations || model.operations->empty()) return true;
    const auto* const document = model.operations->front().value.If<Dictionary>();
    return NamesWriter(model) && (!document || document->empty());
}

engine::Task<ServerAnswer> ProfileRequest::RunAsync() {
    if (awaited_) return awaited_->Task();
    const engine::Task<ServerAnswer> answer = awaited_.emplace().Task();
    sending_ = Send(operations_);
    sending_.Start();
    return answer;
}

void ProfileRequest::Stop() {
    if (!IsRun()) return;
    sending_ = {};
    if (abort_) abort_();
    Finish({ServerAnswer::Kind::Cancelled});
}

engine::Routine ProfileRequest::Send(Operations operations) {
    if (!HasOnlyReads(operations)) co_await storage_.OnDiskOrRefused();
    ServerAnswer answer;
    try {
        const IProfileServer::Exchange exchange = server_.SendOperations(operations);
        abort_ = exchange.abort;
        answer = co_await exchange.answer;
    } catch (...) {
        IsException(logger_, this).Log(std::current_exception());
    }
    Finish(answer);
}

// Those who waited may send again, or destroy this request.
void ProfileRequest::Finish(const ServerAnswer& answer) {
    abort_ = nullptr;
    const auto listeners = Complete.PresentAudience();
    std::exchange(awaited_, std::nullopt)->TrySet(answer);
    core::tasks::InvokeSafe(listeners, answer);
}

engine::Task<ProfileLoadTaskArgs> ProfileRequest::LoadData() {
    if (!reading_ || reading_->IsDone()) reading_ = ReadDocument();
    return *reading_;
}

engine::Task<ProfileLoadTaskArgs> ProfileRequest::ReadDocument() try {
    SetData({ProfileOperation::GetAllProfileOperation()});
    ServerAnswer answer;
    for (int losses = 0;;) {
        answer = co_await RunAsync();
        if (IsRead(answer) &&
            (!LacksDocument(ProfileGameDataModel(answer.body)) || ++losses == reads_to_believe_a_loss))
            break;
        co_await engine::RealSeconds(seconds_between_reads);
    }

    ProfileLoadTaskArgs loaded{ProfileGameDataModel(answer.body)};
    core::logging::LogBuilder log(core::logging::IsTrace(logger_, this));
    log.AddNode("Receive response");
    if (const auto& results = loaded.model.operations; results && !results->empty()) {
        const Value& document = results->front().value;
        if (document.IsDictionary()) loaded.data = document.As<Dictionary>();
        log.AddNode("IsBadOperations", document.IsNull());
    } else {
        log.AddNode("EmptyOperations");
    }
    log.Build();
    co_return loaded;
} catch (...) {
    IsException(logger_, this, "LoadData").Log(std::current_exception());
    throw;
}

} // namespace profile
