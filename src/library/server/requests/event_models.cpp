/*
 * Writes the body of an event request and puts it into the "event" parameter. `ApplyTo` serves
 * both models, as `GetEventString` is virtual: the simple one writes only the type, the other adds
 * its parameters.
 */
#include "library/server/requests/event_models.h"

#include "engine/base/text.h"
#include "library/server/requests/protocols.h"

namespace server::requests {

void EmptyEventRequestModel::ApplyTo(http::RequestHttpDataBuilder& builder) {
    builder.SetProtocol(RlvProtocols::Event).SetMethod(method_).AddRequestHeader("content-type", content_type_);
    builder.AddRequestParameter("event", GetEventString());
}

std::string EmptyEventRequestModel::RequestType() const {
    // "time" becomes "in.time", while "IN.time" stays. A name shorter than two letters gets the
    // prefix too.
    return engine::EqualIgnoringCase(name_.substr(0, 2), "in") ? name_ : "in." + name_;
}

std::string EmptyEventRequestModel::GetEventString() { return R"({"type":")" + RequestType() + R"("})"; }

EventRequestModel& EventRequestModel::AddParameter(std::string name, engine::Value value) {
    parameters_.AddParameter(std::move(name), std::move(value));
    return *this;
}

EventRequestModel& EventRequestModel::AddParameter(std::string name, std::function<engine::Value()> getter) {
    parameters_.AddParameter(std::move(name), std::move(getter));
    return *this;
}

std::string EventRequestModel::GetEventString() {
    // Cleared before the getters are asked, so a `SetDirty` during the build still marks the next
    // one.
    is_dirty_ = false;
    if (parameters_.Count() == 0) return EmptyEventRequestModel::GetEventString();
    // Replaces a parameter named "type" that a caller has added. On later builds it overwrites its
    // own entry.
    parameters_.AddParameter("type", RequestType());
    const engine::Value event = parameters_.GetDictionary(core::modules::CacheParametersTemplate::Which::All);
    return core::serialize::JsonConverter::ToJson(event);
}

} // namespace server::requests
