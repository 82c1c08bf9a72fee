#include "library/remote_configs/configs/config_controller.h"

#include "library/remote_configs/loading/remote_family.h"

namespace remote_configs {

using core::logging::TypeLog;

void ConfigController::Init(const ConfigsInfo& info) {
    if (IsReady() || info.config_name != name_) return;
    const bool is_local_first = info.type_priority_load == TypePriorityLoad::Local;
    if (const auto data = info.CreateDataProvider(assets_); data && data->IsExist()) {
        if (is_local_first) SetMergeType(MergeType::OnlyLocal);
        SetLocalData(data);
    }
    if (info.remote_load_async && !is_local_first) UpdateConfigFromRemote().Detach();
}

std::shared_ptr<IConfigProvider> ConfigController::GetConfig() {
    const auto provider = provider_;
    UpdateConfig();
    return provider;
}

void ConfigController::UpdateConfig() {
    if (!is_dirty_ || (IsReady() && !update_in_memory_)) return;
    TryLoadFromCache();
    Merge();
}

void ConfigController::Merge() {
    const auto kept = shared_from_this();
    ConfigCopy merged;
    if (local_ || remote_)
        merged = {HybridConfigInfo(local_.info, remote_.info),
                  std::make_shared<HybridConfigData>(local_.data, remote_.data, merge_type_)};
    // Cleared before `Changed` is raised, whose listeners may read the config again or bring another copy.
    is_dirty_ = false;
    provider_->Set(std::move(merged));
    LogAt(TypeLog::Trace, "UpdateConfig")
        .LogFormat("({0}) isReady({1}) mergeType({2}) info({3})", name_, IsReady(), merge_type_, provider_->Info());
}

void ConfigController::TryLoadFromCache() {
    if (remote_ || is_rejected_ || !IsExistRemoteCache()) return;
    try {
        remote_ = family_->FromCache(name_);
    } catch (...) {
        LogAt(TypeLog::Exception, "TryLoadFromCache")
            .LogFormat("config({0}) not load from cache. {1}", name_, std::current_exception());
    }
}

void ConfigController::SetMergeType(MergeType type) {
    if (engine::EnumerationOf<MergeType>().NameOf(int(type)).empty())
        throw engine::ArgumentError("MergeType." + engine::ToText(type));
    merge_type_ = type;
}

void ConfigController::Replace(ConfigCopy& copy, ConfigCopy newer) {
    copy = std::move(newer);
    is_dirty_ = true;
    if (auto_update_) UpdateConfig();
}

void ConfigController::SetLocalData(const ConfigDataProvider::Pointer& data) {
    if (data && data != local_.data && data->IsExist()) Replace(local_, {{ConfigLoadType::FromLocal, name_}, data});
}

void ConfigController::ClearLocalData() {
    if (local_) Replace(local_, {});
}

engine::Task<std::shared_ptr<IConfigProvider>> ConfigController::UpdateConfigFromRemote() {
    if (loading_.IsDone()) loading_ = Load();
    return loading_;
}

engine::Task<std::shared_ptr<IConfigProvider>> ConfigController::Load() {
    const auto kept = shared_from_this();
    if (family_) Replace(remote_, co_await family_->FromServerOrCache(name_));
    co_return GetConfig();
}

bool ConfigController::IsExistRemoteCache() const { return family_ && family_->Cache().IsValidCache(name_); }

void ConfigController::ClearRemoteCache() {
    if (!IsExistRemoteCache()) return;
    family_->Cache().RemoveConfig(name_);
    Replace(remote_, {});
}

bool ConfigController::RejectRemote() {
    if (!family_ || !remote_) return false;
    is_rejected_ = true;
    remote_ = family_->TakeBack(name_);
    Merge();
    return true;
}

} // namespace remote_configs
