// Configs that the server publishes together in one ZIP file. They stand beside the families and replace none.
#pragma once

#include "library/remote_configs/archives/steps.h"

namespace remote_configs {

// The configs of one archive. Its constructor asks the server for a newer version.
class ArchivedConfigsController {
public:
    ArchivedConfigsController(std::shared_ptr<Archive> archive, std::shared_ptr<IConfigServer> server);

    // Whether the server, when last asked, had no newer version or could not be reached.
    bool IsReady() const { return updater_->GetState().IsReady(); }
    // Raised each time when the server has no newer version or could not be reached.
    engine::Event<> Updated;
    void BeginUpdating() { updater_->BeginUpdating(); }

    // The names of the configs; empty before `Updated` is first raised.
    const std::vector<std::string>& Configs() const { return names_; }
    // Null, with a log line, when there is no such config.
    std::shared_ptr<IConfigProvider> Get(const std::string& name);

private:
    void OnDefinedRequiresUpdate(bool requires_update);
    void OnStateUpdated();
    void SetConfigsFromFinishStep(const std::vector<ConfigCopy>& unpacked);
    void SetConfigNamesFromCache();

    const std::shared_ptr<Archive> archive_;
    const std::shared_ptr<LoadConfigsFromLocalArchive> unpacking_;
    const std::unique_ptr<IContentUpdater> updater_;
    std::vector<std::string> names_;
    std::map<std::string, std::shared_ptr<IConfigProvider>> loaded_;
    bool has_names_ = false;
    engine::Subscriptions subscriptions_;
};
using IArchivedConfigs = ArchivedConfigsController;

class ArchivedConfigsProvider {
public:
    ArchivedConfigsProvider(std::shared_ptr<const GeneralConfigParameters> parameters,
                            std::shared_ptr<IConfigServer> server)
        : parameters_(std::move(parameters)), server_(std::move(server)) {}

    // The archive is made when it is first asked for.
    IArchivedConfigs& Get(const std::string& archive_name);

private:
    const std::shared_ptr<const GeneralConfigParameters> parameters_;
    const std::shared_ptr<IConfigServer> server_;
    std::map<std::string, std::unique_ptr<IArchivedConfigs>> archives_;
};

} // namespace remote_configs
