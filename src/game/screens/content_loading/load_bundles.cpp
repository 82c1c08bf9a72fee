/*
 * Brings a pack onto the device and into memory. OnExecute works out what has to be downloaded. If
 * that is nothing, it loads at once; otherwise it opens the progress window, puts the question on
 * top and ends. From then on Resume drives the work: each answer, lost connection or error comes
 * back there, and either starts DownloadBundles again or gives up. Complete stores the result,
 * which Finish passes to the callback.
 */
#include "game/screens/content_loading/load_bundles.h"

#include <fmt/format.h>

#include "game/game_foundation/logger/project_logger.h"
#include "game/screens/api/connection_lost.h"
#include "game/screens/content_loading/download_needed.h"
#include "library/server/http/connectivity/observers.h"

namespace screens::content_loading {

using namespace bundles::references;
using engine::Routine;

static void Log(const std::string& message) {
    game_foundation::logger::ProjectLogger::Log("[LoadBundlesScenario] " + message);
}

// Joins the ids for the log: "a" and "b" become "a | b", and an empty list gives an empty text.
static std::string Guids(const std::vector<BundleReference>& references) {
    std::string text;
    for (const BundleReference& reference : references) text += (text.empty() ? "" : " | ") + reference.Guid();
    return text;
}

Routine LoadBundlesScenario::OnExecute() {
    // Without this, Finish could report the result of an earlier run.
    result_.reset();
    const auto& model = Model<LoadBundlesScenarioModel>();
    // A copy, since the next step removes entries and LoadBundles still needs the model's full
    // list.
    bundles_to_download_ = model.bundles_to_load.references;
    // What is on the device can be told only from the server's list.
    std::erase_if(bundles_to_download_, [this](const BundleReference& bundle) {
        // With the list, a bundle is dropped only if its dependencies are cached too. Without it,
        // every external bundle counts as still to be downloaded.
        return loading_.IsBundlesFetched() ? IsCached(bundle, Dependencies::Included) : !IsExternal(bundle);
    });
    const auto zero = [] { return std::make_shared<DynamicValueModel<float>>(); };
    // New values for each run, shared by the window's view model and the parameters for the
    // loader.
    progress_ = {zero(), zero(), zero()};
    Log("Bundles to load: " + Guids(model.bundles_to_load.references));
    Log("Bundles to download: " + Guids(bundles_to_download_));

    if (bundles_to_download_.empty()) co_return co_await LoadBundles();
    co_await AddWindow(WindowType::LoadBundles,
                       LoadBundlesWindowViewModel{progress_.downloaded_size, progress_.total_size_for_download,
                                                  std::make_shared<bars::UiSliderViewModel>(progress_.progress)});
    AddModalScenario(ScenarioType::BundlesDownloadNeeded, BundlesDownloadNeededScenarioModel{model.can_be_skipped});
}

Routine LoadBundlesScenario::DownloadBundles() {
    // The list is empty here when a pack that needed no download failed to load and is tried
    // again.
    if (!bundles_to_download_.empty()) {
        if (!IsConnected()) co_return ReportLostConnection();
        const std::string error = co_await loading_.PreLoadBundles(ParametersFor(bundles_to_download_));
        if (!error.empty()) {
            Log("Bundles downloading error: " + error);
            // The same failure leads to different windows: with a connection to the error window,
            // without one to a window that offers a retry.
            co_return IsConnected() ? AddModalScenario(ScenarioType::LoadBundlesError) : ReportLostConnection();
        }
        Log("Bundles downloading complete");
    }
    co_await LoadBundles();
}

Routine LoadBundlesScenario::LoadBundles() {
    // Loads the whole pack, including the bundles that were on the device before.
    const std::string error =
        co_await loading_.LoadBundles(ParametersFor(Model<LoadBundlesScenarioModel>().bundles_to_load.references));
    if (error.empty()) co_return Complete({.result = true});
    Log("Bundles loading error: " + error);
    AddModalScenario(ScenarioType::LoadBundlesError);
}

void LoadBundlesScenario::Resume(const ResumeScenarioModel& model) {
    BaseWindowScenario::Resume(model);
    const auto* const question = model.Result<BundlesDownloadNeededWindowScenarioResult>();
    const auto* const connection = model.Result<ConnectionLostWindowScenarioResult>();
    // A window that has nothing to do with the download has not interrupted it.
    if (!question && !connection && !model.IsFrom(ScenarioType::LoadBundlesError)) return;

    const bool is_wanted = (question && question->result_type == DownloadNeededResultType::Download) ||
                           (connection && connection->type == ConnectionLostWindowResultType::Retry);
    // The error window brings neither result, so is_wanted is false after it. A pack that can be
    // skipped then completes with false, and one that can't starts over, as it also does after a
    // refused retry.
    if (is_wanted || !Model<LoadBundlesScenarioModel>().can_be_skipped)
        StartRoutine(DownloadBundles());
    else
        Complete({.result = false});
}

engine::Task<> LoadBundlesScenario::Finish() {
    co_await BaseWindowScenario::Finish();
    // Runs after the base class has finished. If the scenario ended without Complete, result_ is
    // still empty and the callback gets none.
    if (const auto* const model = TryGetModel<LoadBundlesScenarioModel>(); model && model->on_complete)
        model->on_complete(result_);
}

packs::loading::BundleParameters LoadBundlesScenario::ParametersFor(References references) const {
    return {.progress_parameters = progress_,
            .pack_name = Model<LoadBundlesScenarioModel>().bundles_to_load.pack_name,
            .bundle_references = std::move(references),
            .queue_type = packs::loading::LoadQueueType::Force};
}

bool LoadBundlesScenario::IsConnected() const {
    // A missing observer counts as no connection.
    auto* const network = app::library_modules::NetworkObserver(modules_);
    return network && network->IsNetwork() && network->IsInternet();
}

void LoadBundlesScenario::ReportLostConnection() {
    AddModalScenario(
        ScenarioType::ConnectionLost,
        ConnectionLostWindowScenarioModel{ConnectionLostStateType::WithRetry, ConnectionLostWindowType::Bundles});
}

void LoadBundlesScenario::Complete(LoadBundlesScenarioResult result) {
    // Set before the scenario completes, because Finish reads it afterwards.
    result_ = result;
    CompleteScenario(result);
}

void LoadBundlesWindowView::Bind(BindingsProvider& bindings) {
    bindings.BindInstance(ui_slider_view_).ToModel(ViewModel().progress_bar);
}

void LoadBundlesWindowView::OnStartActive() {
    // Shows the current value first, as the subscription reports only later changes. The lambda
    // keeps just the pointer to the gap's name, so pass string literals. The gap "PERCENT" takes
    // the downloaded size and no percentage: 1536.5 becomes "1536.50".
    const auto follow = [this](const char* gap, IDynamicValueModelReadonly<float>& size) {
        const auto show = [this, gap](float value) {
            downloaded_label_params_->SetValue(gap, fmt::format("{:.2f}", value));
        };
        show(size.Value());
        subscriptions += size.Changed.Subscribe(show);
    };
    follow("PERCENT", *ViewModel().downloaded_size);
    follow("TOTAL", *ViewModel().total_size_for_download);
}

} // namespace screens::content_loading
