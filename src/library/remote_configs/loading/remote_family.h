// Gets the configs of one family: from the server, and from the device when the server has nothing newer or is silent.
#pragma once

#include "library/remote_configs/loading/batcher.h"
#include "library/remote_configs/loading/cache.h"
#include "library/remote_configs/loading/config_server.h"

namespace remote_configs {

// To be held by a shared pointer.
class RemoteFamily : public std::enable_shared_from_this<RemoteFamily> {
public:
    RemoteFamily(TypeConfig type, std::shared_ptr<const GeneralConfigParameters> parameters,
                 std::shared_ptr<core::io::IDataStorage> storage, std::shared_ptr<IConfigServer> server);

    TypeConfig Type() const { return type_; }
    ConfigsCacheFacade& Cache() { return cache_; }

    // Returns an empty copy when neither the server nor the cache has the config. The task never fails.
    engine::Task<ConfigCopy> FromServerOrCache(std::string name);
    ConfigCopy FromCache(const std::string& name) { return CreateFromCache(name, Confirmed::No); }
    // Drops the copy that the server sent last, puts the one before it back into the cache, and returns that. Returns
    // an empty copy when there was none before, or when the server has sent none in this run.
    ConfigCopy TakeBack(const std::string& name);
    // Makes a copy of what the server has sent, without storing it in the cache.
    ConfigCopy CreateFromModel(const RemoteConfigModel& model) const;

    engine::Event<const LoadStatusArgs&> Answered;

private:
    using Batch = ConfigRequestsButcher::Batch;
    enum class Confirmed { No, Yes };

    // --- requests and their answers ---
    void Request(const Batch& batch);
    engine::Task<> HandleAnswer(Batch batch, engine::Task<IConfigServer::Answer> request);
    engine::Task<> Download(ConfigRequestData config, RemoteConfigModel file);
    ConfigResult CheckAbTest(const RemoteConfigModel& model);
    void TellStatus(LoadStatusArgs status);

    // --- copies ---
    ConfigCopy CreateNewAndSaveToCache(const RemoteConfigModel& model);
    void SaveToCache(const ConfigsCacheFacade::Entry& entry);
    ConfigCopy CreateFromCache(const std::string& name, Confirmed confirmed);
    ConfigCopy CopyOf(const ConfigsCacheFacade::Entry& entry, ConfigLoadType from) const;

    const TypeConfig type_;
    const std::shared_ptr<const GeneralConfigParameters> parameters_;
    const std::shared_ptr<IConfigServer> server_;
    ConfigsCacheFacade cache_;
    ConfigRequestsButcher batcher_;
    // What the cache held of each config before the server's last answer.
    std::map<std::string, std::optional<ConfigsCacheFacade::Entry>> displaced_;
};

} // namespace remote_configs
