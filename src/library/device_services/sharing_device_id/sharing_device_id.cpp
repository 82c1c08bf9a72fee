/*
 * Keeps the list of shared ids in the storage and refreshes it from the provider. A start runs the
 * provider, whose completion event leads to TakeAnswer: ids are merged into the stored list and
 * the module succeeds, while a failure or a missing answer leads to TryAgain, where a timer starts
 * the load anew. Ids can be added or removed meanwhile, but readers get the list only after a
 * success.
 */
#include "library/device_services/sharing_device_id/sharing_device_id.h"

#include "library/core/serialize/json.h"

namespace device_services::sharing_device_id {

using core::serialize::EngineJsonConverter;

constexpr const char* save_key = "SharingDeviceId::SharedData";
// Only the third failure is logged as an error, so that a long outage makes one report.
constexpr int count_try_receive_before_log_error = 3;

ISharingDeviceId::ISharingDeviceId(std::shared_ptr<Provider> provider, std::shared_ptr<core::io::IDataStorage> storage,
                                   Logger logger)
    : provider_(std::move(provider)),
      storage_(std::move(storage)),
      logger_(std::move(logger)),
      answers_(provider_->OnEventComplete.Subscribe(this, &ISharingDeviceId::TakeAnswer)) {
    // When no list can be read, the empty one is written at once.
    if (auto stored = EngineJsonConverter::TryFromJson<SharedData>(storage_->Load(save_key)))
        stored_ = std::move(*stored);
    else
        Save();
}

void ISharingDeviceId::OnLoadData() {
    provider_->Dispose();
    provider_->Start();
}

void ISharingDeviceId::OnStopLoadData() {
    reload_.Stop();
    provider_->Stop();
}

void ISharingDeviceId::TakeAnswer() {
    if (provider_->IsFailed()) return TryAgain(core::runtime::ToText(provider_->GetReason()));
    const SharedIds ids = provider_->GetData();
    if (!ids) return TryAgain("Loaded shared data is null");
    bool is_any_new = false;
    // `|=` calls `Add` for every id, even once a new one is found; `||` would skip the rest.
    for (const std::string& id : *ids) is_any_new |= stored_.Add(id);
    if (is_any_new) Save();
    TaskSuccess();
}

void ISharingDeviceId::TryAgain(const std::string& reason) {
    // A handler of the event may stop or restart this module. The run number then differs, and a
    // timer set here would disturb the newer state.
    const int run = RunNumber();
    OnFailAttempt.RaiseToEach(reason);
    if (run != RunNumber()) return;

    const int seconds = delay_.Current();
    delay_.MoveNext();
    reload_.SetInterval(engine::TimeSpan::Seconds(seconds));
    reload_.Restart();

    const bool is_error = ++failures_ == count_try_receive_before_log_error;
    core::logging::LogBuilder line(is_error ? core::logging::IsError(logger_.get(), this)
                                            : core::logging::IsInfo(logger_.get(), this));
    line.AddNode("Load SharedData failed.").AddNode("error", reason);
    if (!is_error) line.AddNode("Reload through " + engine::ToText(seconds) + " seconds.");
    line.Build();
}

void ISharingDeviceId::AddUidFromCache(const std::string& uid) {
    if (stored_.Add(uid)) SaveAndTell();
}

void ISharingDeviceId::RemoveUidFromCache(const std::string& uid) {
    if (stored_.Remove(uid)) SaveAndTell();
}

void ISharingDeviceId::Save() { storage_->Save(save_key, EngineJsonConverter::ToJson(stored_)); }

void ISharingDeviceId::SaveAndTell() {
    Save();
    // Before the success there is nothing to tell: `GetSharedIds` still gives no list, and will
    // include the change later.
    if (IsSuccess()) OnChangeData.RaiseToEach();
}

} // namespace device_services::sharing_device_id
