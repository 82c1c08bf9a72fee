/*
 * Builds the queues of commands that bring in bundles when the game starts. A subclass of
 * PacksCommand fills queue_ in Queue; the base class then runs it and turns its end into its own
 * OnCompleted or OnFailed. Packs become LoadBundleOperationCommands, and the templates come last,
 * after the bundles they are in. BundlesModuleInitialize has to set up the bundle library first,
 * because the facade has nothing to work with until then.
 */
#include "game/packs/commands/start.h"

#include "game/app/api/library_modules.h"
#include "game/app/api/project_config.h"
#include "game/app/api/server_configs.h"
#include "game/app/api/startup.h"
#include "game/app/api/versions.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/packs/api/controller.h"

namespace packs::commands {

using loading::TypeBundle;

PacksCommand::PacksCommand(engine::Container& services)
    : services_(services),
      start_(services.Get<configs::StartBundlesConfig>()),
      windows_(services.Get<configs::WindowsBundlesBundlesConfig>()),
      queue_(services.Get<game_foundation::commands::IAsyncProcessor>()) {}

void PacksCommand::Execute() {
    queue_.Stop();
    Queue();
    // Replaces the subscriptions of an earlier Execute, so that one end of the queue isn't
    // reported twice. The new ones are in place before Start, since the queue could end during
    // that call.
    ends_ = {};
    ends_ += queue_.AllCompleted.Subscribe([this] { OnCompleted(); });
    ends_ += queue_.CommandFailed.Subscribe([this](const auto&) { OnFailed(); });
    queue_.Start(0);
}

void PacksCommand::QueuePack(std::string name, std::vector<configs::BundleReference> references, TypeBundle which) {
    queue_.AddCommand(std::make_shared<LoadBundleOperationCommand>(
        services_.Get<loading::IBundlesLoadingFacade>(),
        loading::BundleParameters{.pack_name = std::move(name),
                                  .bundle_references = std::move(references),
                                  .queue_id = "Common",
                                  .type_bundles = which,
                                  .queue_type = loading::LoadQueueType::Silent}));
}

void PacksCommand::QueueCommonPacks(TypeBundle which) {
    for (const auto& pack : services_.Get<configs::BundleReferencesProvider>().GetPackBundleReferences())
        QueuePack(pack.pack_name, pack.references, which);
}

void BundlePacksLoadingCommand::Queue() {
    QueueCommonPacks(TypeBundle::All);
    QueuePack("start", start_.GetBundleReferences(), TypeBundle::All);
    std::vector<configs::BundleReference> packaged;
    // The windows are filtered here, not by the pack's type, so that repeats can be dropped from
    // what is left. Windows may share a bundle: for A, B, A the pack gets A, B.
    for (const configs::BundleReference& bundle : loading::GetInternalBundles(windows_.GetAllBundleReferences()))
        if (std::ranges::count(packaged, bundle) == 0) packaged.push_back(bundle);
    QueuePack("windows", std::move(packaged), TypeBundle::All);
    queue_.AddCommand(std::make_shared<LoadPrecacheInternalResourcesCommand>(start_.resources));
}

void BundlePacksInternalLoadingCommand::Queue() {
    QueueCommonPacks(TypeBundle::Internal);
    QueuePack("start", start_.GetBundleReferences(), TypeBundle::Internal);
    // The whole list goes in: GetGuidsFilteredByType leaves out the downloaded bundles when the
    // operation runs.
    QueuePack("windows", windows_.GetAllBundleReferences(), TypeBundle::Internal);
    queue_.AddCommand(std::make_shared<LoadPrecacheInternalResourcesCommand>(start_.resources));
}

void BundlePacksExternalLoadingCommand::Queue() {
    // Must be first in the queue: the downloads behind it wait until the list of bundles is there.
    queue_.AddCommand(std::make_shared<BundlesFetchCommand>(
        services_.Get<loading::IBundlesLoadingFacade>(), BundlesFetchCommand::List::External,
        services_.Get<game_foundation::engine_events::IEngineEventRaiser>()));
    QueueCommonPacks(TypeBundle::External);
    queue_.AddCommand(std::make_shared<LoadPrecacheExternalResourcesCommand>(start_.resources));
}

void BundlesFetchCommand::Execute() {
    // Coming back to the game asks again after one second instead of waiting out a long pause, and
    // doesn't move delays_ on. Leaving the game stops the timer.
    focus_ =
        events_.EngineApplicationFocus.Subscribe([this](bool has_focus) { has_focus ? RetryAfter(1) : retry_.Stop(); });
    Fetch();
}

// Makes one attempt. No path here fails the command: it ends with success or tries again, so a
// queue that holds it waits for as long as the list can't be had.
void BundlesFetchCommand::Fetch() {
    const bool is_internal = list_ == List::Internal;
    if (is_internal ? facade_.IsBundlesFetchedInternal() : facade_.IsBundlesFetched()) return Finish();
    fetching_ = is_internal ? facade_.InternalFetchBundles() : facade_.FetchBundles();
    // The operation may have ended already, so its state is checked before anything waits for its
    // events.
    if (fetching_->IsSuccess()) return Finish();
    const auto retry = [this] {
        RetryAfter(delays_.Current());
        delays_.MoveNext();
    };
    if (fetching_->IsFailed()) return retry();
    // Drops the handlers of the attempt before, which may still be running when a return of focus
    // starts a new one.
    ends_ = {};
    ends_ += fetching_->OnEventSuccess.Subscribe(this, &BundlesFetchCommand::Finish);
    ends_ += fetching_->OnEventFail.Subscribe(retry);
}

// The timer and the focus subscription are switched off before OnCompleted, or a later return to
// the game would start another fetch. The reset lets a new Execute begin with the first delay.
void BundlesFetchCommand::Finish() {
    retry_.Stop();
    delays_.Reset();
    focus_.End();
    OnCompleted();
}

void BundlesFetchCommand::RetryAfter(int seconds) {
    retry_.SetInterval(engine::TimeSpan::Seconds(seconds));
    retry_.Restart();
}

static engine::Task<> BundlesModuleInitialize(app::project_config::IProjectConfig& project,
                                              app::server_configs::IServerConfigsManager& configs,
                                              app::versions::IVersionManager& versions,
                                              loading::BundleResourcesController& library,
                                              loading::IBundlesLoadingFacade& facade) {
    using game_foundation::logger::ProjectLogger;
    // The services are held by reference across this wait, so they must outlive the task.
    co_await engine::NextFrame();
    if (!configs.HasConfig("bundles_config")) ProjectLogger::LogError("Not found bundles_config");
    // GetManifest takes the entry for the current version code, else the one for version 0, else
    // an empty text. The manifest, the logger and the request settings are all given before
    // Initialize.
    library.SetExternalManifest(
        configs.GetConfig<configs::BundlesDataProvider>("bundles_config").GetManifest(versions.CurrentVersionCode()));
    const auto filter = app::library_modules::FullLogIf(project.IsBundlesLogEnabled());
    library.SetLogger(ProjectLogger::GetLogger(), filter);
    library.SetRequestSettings({.bundle_manual_timeout = {30, 60, 90}, .bundle_progress_timeout = {7, 12}});
    library.Initialize();
    facade.SetLogger(ProjectLogger::GetLogger(), filter);
}

void AddEntries(engine::Container& services) {
    using namespace app::startup;
    AddEntry(services, Entry::BundlesModuleInitialize, BundlesModuleInitialize);
    AddEntry<BundlePacksLoadingCommand>(services, Entry::BundlePacksLoading);
}

} // namespace packs::commands
