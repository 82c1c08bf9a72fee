#include "library/analytics_clients/ulvo/module/builder.h"

#include "engine/data/json.h"
#include "library/analytics_clients/ulvo/umd.h"

namespace ulvo {

UlvoClientBuilder& UlvoClientBuilder::SetResources(engine::assets::Assets& resources) {
    options_.resources = &resources;
    const auto settings = options_.PackagedText(UMDSettings::resource);
    return settings ? SetSettings(engine::FromValue<UMDSettings>(engine::ReadJson(*settings))) : *this;
}

bool UlvoClientBuilder::Validation() const {
    const std::string tag = Consts::ModuleTag;
    if (config_.app_id.empty()) throw engine::ArgumentError(tag + " AppId is null or empty");
    if (config_.app_version.empty()) throw engine::ArgumentError(tag + " AppVersion is null or empty");
    return true;
}

std::shared_ptr<IUlvoClient> UlvoClientBuilder::CreateModule(const core::modules::BuilderInfo& parts) {
    options_.config = config_;
    return UMD::InitInstance(options_, parts.logger);
}

} // namespace ulvo
