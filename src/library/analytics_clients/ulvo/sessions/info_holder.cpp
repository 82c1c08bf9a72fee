/*
 * Keeps the start and end events of a session in memory, with a copy in the storage that the next
 * run loads. The renewing methods create an event and save it at once. The last sign of life is
 * stored separately, and `UpdateSessionEnd` takes the time of the end from it.
 */
#include "library/analytics_clients/ulvo/sessions/info_holder.h"

#include "engine/data/json.h"

namespace ulvo {

static constexpr const char *start_name = "SessionStart", *end_name = "SessionEnd";

// The first-session flag and both events are read by their initializers in the class, so
// `storage_` must stay declared before them.
UMDSessionInfoHolder::UMDSessionInfoHolder(const UMDOptions& options, const UMDInternalOptions& internal_options,
                                           UMDEventFactory& factory, UMDStorage& storage,
                                           const server::http::IWebObserver& internet)
    : options_(options),
      internal_options_(internal_options),
      factory_(factory),
      storage_(storage),
      internet_(internet) {}

std::uint32_t UMDSessionInfoHolder::GetSessionId() {
    // An id of 0 counts as none, so after `SetSessionId(0)` the next call picks a new one.
    if (storage_.GetUint(UMDConstant::SessionId) == 0) SetSessionId(UMDTools::SecondsFromUnixEra());
    return storage_.GetUint(UMDConstant::SessionId);
}

server::http::NetworkState UMDSessionInfoHolder::NetworkState() const {
    return server::http::NetworkState(storage_.GetUint(UMDConstant::NetworkState));
}

void UMDSessionInfoHolder::SaveTickInfo(std::uint64_t time, server::http::NetworkState state) {
    storage_.SaveUlong(UMDConstant::SessionTick, time);
    storage_.SaveUint(UMDConstant::NetworkState, std::uint32_t(state));
}

void UMDSessionInfoHolder::RenewSessionStart() {
    start_ = Renew(UMDConstant::SessionStartProperties, start_name, options_.start_session_parameters);
}

void UMDSessionInfoHolder::RenewSessionEnd() {
    end_ = Renew(UMDConstant::SessionEndProperties, end_name, options_.end_session_parameters);
}

// Changes only the event in memory; the storage keeps what `RenewSessionEnd` wrote.
void UMDSessionInfoHolder::UpdateSessionEnd(const engine::Dictionary& parameters) {
    if (end_)
        end_->UpdateParameters(&parameters);
    else
        end_ = factory_.Create(internal_options_.session_id, end_name, &parameters);
    // Must run before `ClearTickInfo`, or the end gets the time 0.
    end_->UpdateEventTime(Tick());
}

void UMDSessionInfoHolder::ClearSessionEnd() {
    // Both copies have to go, or the next run would load this end again.
    end_.reset();
    storage_.SaveString(UMDConstant::SessionEndProperties, "");
}

std::optional<UMDEvent> UMDSessionInfoHolder::Load(const char* key) const {
    try {
        return UMDEvent::FromJson(storage_.GetString(key));
    } catch (const engine::Error&) {
        return std::nullopt;
    }
}

UMDEvent UMDSessionInfoHolder::Renew(const char* key, const char* name, const Parameters& configured) {
    // Configured parameters are shared, not copied, so the network state is written into the
    // options' own dictionary and replaces the value from the last time.
    const Parameters parameters = configured ? configured : std::make_shared<engine::Dictionary>();
    (*parameters)["network_state"] = engine::ToText(internet_.State());
    UMDEvent event = factory_.Create(internal_options_.session_id, name, parameters.get());
    storage_.SaveString(key, engine::WriteJson(engine::ToValue(event), {.indent = 4}));
    return event;
}

} // namespace ulvo
