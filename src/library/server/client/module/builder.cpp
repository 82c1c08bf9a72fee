/*
 * Gathers what the two builders were given and turns it into a running client. Config settings,
 * credentials and the remaining module options wait in separate holders until the build, where
 * `CreateModule` joins them into one `ModuleParameters`. `Parameters` must have been called by
 * then, since `CreateModule` dereferences `parameters_` without a check and relies on `Validation`
 * for it.
 */
#include "library/server/client/module/builder.h"

#include "engine/base/text.h"
#include "library/server/client/module/rlv_manager.h"

namespace server {

RequestParametersBuilder& RequestParametersBuilder::SetDeviceTokens(const std::vector<std::string>& tokens) {
    credentials_.device.SetDeviceTokens(tokens);
    return *this;
}

// Version and platform belong to the config, so these setters write through to the client builder,
// while ids and logins stay in `credentials_`.
RequestParametersBuilder& RequestParametersBuilder::SetAppVersion(const std::string& version) {
    client_.SetUnlessEmpty(client_.config_.app_version, version);
    return *this;
}

RequestParametersBuilder& RequestParametersBuilder::SetPlatform(const std::string& platform) {
    client_.SetUnlessEmpty(client_.config_.platform, platform);
    return *this;
}

RequestParametersBuilder& RequestParametersBuilder::SetAppVersionCode(std::int32_t code) {
    if (code > 0) client_.config_.app_version_code = code;
    return *this;
}

RlvClientBuilder& RlvClientBuilder::SetHybridServerSystem(bool is_hybrid) {
    using enum AuthorizeService::ServerSystem;
    return Set(module_.server_system, is_hybrid ? Hybrid : Plain);
}

// Made on the first call and reused afterwards, so credentials add up over several calls. It keeps
// a reference to this builder, which must therefore stay where it is.
RequestParametersBuilder& RlvClientBuilder::Parameters() {
    return parameters_ ? *parameters_ : parameters_.emplace(*this);
}

bool RlvClientBuilder::Validation() const {
    if (!parameters_)
        throw engine::StateError(std::string(module_tag) +
                                 " IRlvRequestParameters is null. Call Parameters before build.");
    // Defaults go into a copy, so `GetConfig` still shows only what was set. The result is true or
    // an exception, never false.
    Config completed = config_;
    completed.SetDefault();
    const std::vector<std::string> missing = completed.MissingFields();
    if (missing.empty()) return true;
    throw engine::NullError("[RlvClientBuilder] This parameters not exist:\n" + engine::Joined(missing, " "));
}

std::shared_ptr<IRlvManager> RlvClientBuilder::CreateModule(const core::modules::BuilderInfo& parts) {
    // The exchanges leave fresh holders behind, so settings of this client do not leak into the
    // next one.
    ModuleParameters module = std::exchange(module_, {});
    module.config = std::exchange(config_, {});
    // Needed again here, because `Validation` completed only its own copy.
    module.config.SetDefault();
    module.config.logger_filter_state = *logger_filter_;
    module.credentials = parameters_->Build();
    module.data_crypt = data_crypt_;
    module.logger = parts.logger;
    const auto client = std::make_shared<RlvManager>(std::move(module));
    client->Init();
    return client;
}

} // namespace server
