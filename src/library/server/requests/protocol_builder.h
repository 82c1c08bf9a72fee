// Describes a protocol step by step:
//
//     builder.SetTypeRequest("get_gift").SetAuthorizeRequire(true).AddPlatform().AddParameter("day", 3).Build();
#pragma once

#include "library/server/requests/protocols.h"
#include "library/server/requests/session.h"

namespace server::requests {

class RlvProtocolBuilder {
public:
    // An event, or a request to the path of its name whose parameters are texts: as a form or as JSON.
    enum class TypeRequestModel { EventPost, EventGet, LegacyPost, LegacyGet, JsonPost };
    enum class AfterBuild { Keep, Reset };
    // One of the factories of `RlvProtocols` that take a nested key.
    using Provider = RlvProtocol (*)(RlvProtocols::Model request, std::string nested_key, SignIn sign_in);

    // The standard parameters must live as long as the protocols.
    RlvProtocolBuilder(const IStandardParameters& standard, Provider provider, AfterBuild after_build)
        : standard_(&standard), provider_(provider), after_build_(after_build) {}

    RlvProtocolBuilder& SetTypeRequest(std::string name);
    RlvProtocolBuilder& SetTypeRequest(RlvTypeRequest name) { return SetTypeRequest(engine::ToText(name)); }
    // EventPost unless it is set.
    RlvProtocolBuilder& SetRequestModel(TypeRequestModel kind);
    // Wins over name, kind and parameters.
    RlvProtocolBuilder& SetRequestModel(RlvProtocols::Model ready_model);
    RlvProtocolBuilder& SetAuthorizeRequire(bool is_required = true);
    RlvProtocolBuilder& SetNestedKeyFromResponse(std::string key);

    // A name that is there keeps its place. A getter is asked whenever the request is built.
    RlvProtocolBuilder& AddParameter(std::string name, engine::Value value);
    RlvProtocolBuilder& AddParameter(std::string name, std::function<engine::Value()> getter);
    RlvProtocolBuilder& AddPlatform(std::string name = "platform");
    RlvProtocolBuilder& AddDistributePlatform(std::string name = "platform") { return AddPlatform(std::move(name)); }
    RlvProtocolBuilder& AddDeviceId(std::string name = "device_id");
    RlvProtocolBuilder& AddDeviceUid(std::string name = "device_id");
    RlvProtocolBuilder& AddAppVersion(std::string name = "app_version");

    // Later changes do not reach it. Throws `ArgumentError` when the request has no name.
    RlvProtocol Build();
    void Reset() { draft_ = {}; }

private:
    struct Draft {
        std::string name, nested_key;
        TypeRequestModel kind = TypeRequestModel::EventPost;
        RlvProtocols::Model ready_model;
        SignIn sign_in = SignIn::NotRequired;
        core::modules::CacheParametersTemplate parameters;
    };
    RlvProtocols::Model CreateRequestModel() const;

    const IStandardParameters* standard_;
    Provider provider_;
    AfterBuild after_build_;
    Draft draft_;
};

} // namespace server::requests
