// Every id under which one of the maker's applications has ever known this device, so that the backend recognises it in
// all of them. The module asks its provider until that answers, and succeeds then.
#pragma once

#include "library/core/io/data_storage.h"
#include "library/core/tasks/handlers.h"
#include "library/device_services/sharing_device_id/providers.h"

namespace device_services::sharing_device_id {

class ISharingDeviceId final : public core::tasks::TemplateDataSource<SharedIds> {
public:
    ISharingDeviceId(std::shared_ptr<Provider> provider, std::shared_ptr<core::io::IDataStorage> storage,
                     Logger logger);

    SharedIds GetSharedIds() const { return IsSuccess() ? SharedIds(stored_.uids) : std::nullopt; }
    SharedIds GetData() const override { return GetSharedIds(); }

    void AddUidFromCache(const std::string& uid);
    void RemoveUidFromCache(const std::string& uid);
    // An id was added or removed after the module had succeeded.
    engine::Event<> OnChangeData;
    // The provider has failed for this reason, and will be asked again.
    engine::Event<const std::string&> OnFailAttempt;

private:
    void OnLoadData() override;
    void OnStopLoadData() override;
    void OnClear() override { OnStopLoadData(); }

    void TakeAnswer();
    void TryAgain(const std::string& reason);
    void Save();
    void SaveAndTell();

    const std::shared_ptr<Provider> provider_;
    const std::shared_ptr<core::io::IDataStorage> storage_;
    const Logger logger_;
    SharedData stored_;
    int failures_ = 0;
    core::tasks::DelayIterator delay_;
    core::runtime::TimerOnFrameLogic reload_{{}, [this] { OnLoadData(); }};
    const engine::Subscription answers_;
};

} // namespace device_services::sharing_device_id
