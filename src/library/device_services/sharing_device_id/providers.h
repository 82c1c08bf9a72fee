// Where the shared device ids come from, by platform. Every provider is held by shared pointer.
#pragma once

#include "engine/outside/device_id_plugins.h"
#include "library/core/logging/logging.h"
#include "library/core/runtime/timers.h"
#include "library/core/tasks/data_source.h"
#include "library/device_services/sharing_device_id/shared_data.h"

namespace device_services::sharing_device_id {

using Logger = std::shared_ptr<core::logging::ILogging>;
// The application's own id.
using OwnId = std::function<std::string()>;

class Provider : public core::tasks::TemplateDataSource<SharedIds> {
public:
    SharedIds GetData() const final { return ids_; }

protected:
    void Succeed(std::vector<std::string> ids);

private:
    void OnStopLoadData() final {}
    void OnClear() final { ids_.reset(); }

    SharedIds ids_;
};

// The present and former ids of all the maker's applications on the device. Fails when there are none.
class AndroidSharingDeviceIdProvider final : public Provider {
public:
    AndroidSharingDeviceIdProvider(engine::outside::IAndroidDeviceIdPlugin& plugin, Logger logger);

private:
    void OnLoadData() override;
    void HandleSuccessCallback(const std::string& json);
    void OnLogMessageReceived(const std::string& json);
    void HandleFailure(const std::string& reason) { TaskFail(reason); }

    engine::outside::IAndroidDeviceIdPlugin& plugin_;
    const Logger logger_;
};

// The ids that the maker's applications share in their app group; after a failure, only this application's own id.
class IosSharingDeviceIdProvider final : public Provider {
public:
    IosSharingDeviceIdProvider(engine::outside::IIosDeviceIdPlugin& plugin, std::string app_group_id, OwnId own_id,
                               Logger logger)
        : plugin_(plugin),
          app_group_id_(std::move(app_group_id)),
          own_id_(std::move(own_id)),
          logger_(std::move(logger)) {}

private:
    void OnLoadData() override;
    std::vector<std::string> ReadTokens(const std::string& own_id);
    void LogGroup();

    engine::outside::IIosDeviceIdPlugin& plugin_;
    const std::string app_group_id_;
    const OwnId own_id_;
    const Logger logger_;
};

// The own id, as soon as there is one.
class DefaultProvider final : public Provider {
public:
    enum class FirstLook { AtOnce, AfterPause };
    // The pause between two looks is 3 seconds unless it is above 0.
    DefaultProvider(OwnId own_id, float pause_in_seconds, FirstLook first_look);

private:
    void OnLoadData() override { first_look_ == FirstLook::AtOnce ? Check() : pause_.Restart(); }
    void Check();

    const OwnId own_id_;
    const FirstLook first_look_;
    core::runtime::TimerOnFrameLogic pause_;
};

} // namespace device_services::sharing_device_id
