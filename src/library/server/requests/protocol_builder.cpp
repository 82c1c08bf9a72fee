/*
 * Collects the description of a backend request in a draft and turns it into a protocol. The
 * setters only fill the draft; `Build` chooses the model from it, hands that to the provider with
 * the nested key and the sign-in rule, and may then reset the builder for the next protocol.
 */
#include "library/server/requests/protocol_builder.h"

namespace server::requests {

RlvProtocolBuilder& RlvProtocolBuilder::SetTypeRequest(std::string name) {
    draft_.name = std::move(name);
    return *this;
}

RlvProtocolBuilder& RlvProtocolBuilder::SetRequestModel(TypeRequestModel kind) {
    draft_.kind = kind;
    return *this;
}

// A ready model takes precedence: the name, the kind and the parameters of the draft are then not
// used for the model.
RlvProtocolBuilder& RlvProtocolBuilder::SetRequestModel(RlvProtocols::Model ready_model) {
    draft_.ready_model = std::move(ready_model);
    return *this;
}

RlvProtocolBuilder& RlvProtocolBuilder::SetAuthorizeRequire(bool is_required) {
    draft_.sign_in = is_required ? SignIn::Required : SignIn::NotRequired;
    return *this;
}

RlvProtocolBuilder& RlvProtocolBuilder::SetNestedKeyFromResponse(std::string key) {
    draft_.nested_key = std::move(key);
    return *this;
}

RlvProtocolBuilder& RlvProtocolBuilder::AddParameter(std::string name, engine::Value value) {
    draft_.parameters.AddParameter(std::move(name), std::move(value));
    return *this;
}

RlvProtocolBuilder& RlvProtocolBuilder::AddParameter(std::string name, std::function<engine::Value()> getter) {
    draft_.parameters.AddParameter(std::move(name), std::move(getter));
    return *this;
}

RlvProtocolBuilder& RlvProtocolBuilder::AddPlatform(std::string name) {
    // The getter holds a copy of `standard_` and not the builder, which may be gone when the
    // request is built and the platform is asked for.
    return AddParameter(std::move(name), [standard = standard_] { return standard->GetPlatform(); });
}

RlvProtocolBuilder& RlvProtocolBuilder::AddDeviceId(std::string name) {
    return AddParameter(std::move(name), [standard = standard_] { return standard->GetDeviceId(); });
}

RlvProtocolBuilder& RlvProtocolBuilder::AddDeviceUid(std::string name) {
    return AddParameter(std::move(name), [standard = standard_] { return standard->GetDeviceUid(); });
}

RlvProtocolBuilder& RlvProtocolBuilder::AddAppVersion(std::string name) {
    // Read now and stored as a fixed value, unlike the getters above, which are asked when the
    // request is built.
    return AddParameter(std::move(name), standard_->GetAppVersion());
}

RlvProtocol RlvProtocolBuilder::Build() {
    RlvProtocol protocol = provider_(CreateRequestModel(), draft_.nested_key, draft_.sign_in);
    // Only after the protocol exists, since it is made from the draft. When `Build` throws, this
    // line isn't reached and the draft stays as it was.
    if (after_build_ == AfterBuild::Reset) Reset();
    return protocol;
}

RlvProtocols::Model RlvProtocolBuilder::CreateRequestModel() const {
    // An empty type is an error even when `SetTypeRequest` has given a name, because that name
    // isn't passed on to a ready model.
    if (draft_.ready_model && draft_.ready_model->Type().empty())
        throw engine::ArgumentError("[RlvProtocolBuilder] RequestModel.Type is null or empty");
    if (draft_.ready_model) return draft_.ready_model;
    if (draft_.name.empty()) throw engine::ArgumentError("[RlvProtocolBuilder] SetTypeRequest before build");

    using enum TypeRequestModel;
    const TypeRequestModel kind = draft_.kind;
    const char* const method = kind == EventGet || kind == LegacyGet ? "GET" : "POST";
    // The parameters are cloned, so a builder that isn't reset can go on adding to its draft
    // without changing this model.
    if (kind == EventPost || kind == EventGet)
        return std::make_shared<EventRequestModel>(draft_.name, draft_.parameters.Clone(), http::json_content, method);
    // Of the kinds that get here only `JsonPost` sends JSON. `LegacyGet`, for example, gives "GET"
    // with the form content type.
    const char* const content_type = kind == JsonPost ? http::json_content : http::form_content;
    return std::make_shared<http::LegacyRequestModel>(draft_.name, draft_.parameters.Clone(), content_type, method);
}

} // namespace server::requests
