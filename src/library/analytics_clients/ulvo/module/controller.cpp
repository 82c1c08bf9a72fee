#include "library/analytics_clients/ulvo/module/controller.h"

#include "library/analytics_clients/ulvo/feeds/external_events.h"

namespace ulvo {

using namespace core::modules;

std::vector<ParameterInfo> UlvoClientController::GetDependenciesParameters() const {
    constexpr auto optional = TypeParameter::Optional;
    return {{keys::ulvo_app_id, optional},
            keys::project_uid,
            keys::application_version,
            keys::server_platform,
            keys::static_device_id,
            {keys::rlv_device_uid, optional},
            {keys::appsflyer_id, optional},
            {keys::push_token, optional},
            keys::is_release,
            keys::system_info};
}

std::vector<ParameterKey> UlvoClientController::GetAvailableParameters() const { return {keys::ulvo_send_method}; }

void UlvoClientController::OnInitModule(UlvoClientBuilder& builder) {
    DynamicParametersObserver& shared = Observer();
    builder.SetAppId(shared.GetParameter(keys::ulvo_app_id, shared.GetParameter(keys::project_uid)))
        .SetAppVersion(shared.GetParameter(keys::application_version))
        .SetPlatform(shared.GetParameter(keys::server_platform))
        .SetStaticDeviceId(shared.GetParameter(keys::static_device_id))
        .SetObserverDataListener(std::make_shared<ObserverDataListener>(shared))
        .SetSystemInfo(shared.GetParameter(keys::system_info));
    if (const auto resources = shared.GetParameter<engine::assets::Assets>()) builder.SetResources(*resources);
    if (shared.IsExistParameter(keys::is_release))
        builder.SetServerType(shared.GetParameter(keys::is_release) ? ServerType::Live : ServerType::Test);
}

engine::Task<std::shared_ptr<IUlvoClient>> UlvoClientController::BuildModule(UlvoClientBuilder& builder) {
    auto client = builder.Build();
    appsflyer_.emplace(Observer(), *builder.GetOptions().preferences);
    return client;
}

void UlvoClientController::OnPostInitModule(IUlvoClient&) {
    // `appsflyer_` subscribes before `OnNotify` does, so that it knows a new id when `OnNotify` reads it.
    appsflyer_->Run();
    ActivateModule();
    changes_ = Observer().AddListener(
        [this](TypeAction action, const std::string& key, const Value&) { OnNotify(action, key); });
    // A weak pointer: the client itself holds the last published value, which may be this function.
    const std::weak_ptr<IUlvoClient> module = GetModule();
    Observer().SetParameter(keys::ulvo_send_method, [module](const std::string& name, const Dictionary& parameters) {
        if (const auto client = module.lock()) client->LogEvent(name, parameters);
    });
}

bool UlvoClientController::ActivateModule() {
    const auto client = GetModule();
    const std::string device = Observer().GetParameter(keys::rlv_device_uid);
    const std::string user = Observer().GetParameter(keys::rlv_user_id);
    if (!client || device.empty() || user.empty() || appsflyer_->AppsFlyerId.empty()) return false;
    client->UpdateAppsFlyerId(appsflyer_->AppsFlyerId);
    client->UpdateUserUid(user);
    client->SetSharingDeviceId(device);
    return true;
}

void UlvoClientController::OnNotify(TypeAction action, const std::string& key) {
    const bool is_id =
        key == keys::rlv_user_id.name || key == keys::appsflyer_id.name || key == keys::rlv_device_uid.name;
    if (is_id && action != TypeAction::Remove) ActivateModule();
}

} // namespace ulvo
