// Asks the player, then downloads and loads a pack of content while a window shows the progress. A pack that is on the
// device already is loaded without any window.
#pragma once

#include "engine/texts/localized_text.h"
#include "game/app/api/library_modules.h"
#include "game/packs/api/loading.h"
#include "game/screens/api/load_bundles.h"
#include "game/window_layer/bars/slider_view.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace screens::content_loading {

using namespace window_layer;

struct LoadBundlesWindowViewModel {
    // In KiB.
    HeldValue<float> downloaded_size, total_size_for_download;
    // Wraps the same progress value that the loader is given, so the bar needs no copying of
    // numbers.
    std::shared_ptr<bars::UiSliderViewModel> progress_bar;
};

class LoadBundlesScenario final : public BaseWindowScenario {
    using References = std::vector<bundles::references::BundleReference>;

public:
    LoadBundlesScenario(packs::loading::IBundlesLoadingFacade& loading,
                        app::library_modules::IMasterModuleController& modules)
        : BaseWindowScenario(ScenarioType::LoadBundles), loading_(loading), modules_(modules) {}

    // Ignores windows unrelated to the download; starting the routine for them would begin a
    // second download beside the running one.
    void Resume(const ResumeScenarioModel& model) override;
    engine::Task<> Finish() override;

private:
    engine::Routine OnExecute() override;
    // Closing from outside the download's own steps counts as not loaded, since result is false by
    // default.
    ScenarioResult ClosedResult() const override { return LoadBundlesScenarioResult{}; }

    // Can be started repeatedly. It ends by opening another window when the connection or the
    // download fails, and otherwise goes on to LoadBundles.
    engine::Routine DownloadBundles();
    engine::Routine LoadBundles();
    // Serves both the download and the load; only the references differ between the two calls.
    packs::loading::BundleParameters ParametersFor(References references) const;
    bool IsConnected() const;
    void ReportLostConnection();
    void Complete(LoadBundlesScenarioResult result);

    packs::loading::IBundlesLoadingFacade& loading_;
    app::library_modules::IMasterModuleController& modules_;
    // Filled in OnExecute and not shortened afterwards, so a retry passes the whole list again,
    // even when only the loading has failed.
    References bundles_to_download_;
    packs::loading::ProgressParameters progress_;
    // Empty until Complete has run, which sets "ended early" apart from "completed with false".
    std::optional<LoadBundlesScenarioResult> result_;
};

class LoadBundlesWindowView final : public BaseSpecificUiElementView<LoadBundlesWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("ui_slider_view", &LoadBundlesWindowView::ui_slider_view_);
        type.Field("downloaded_label_params", &LoadBundlesWindowView::downloaded_label_params_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnStartActive() override;

    Ref<bars::UiSliderView> ui_slider_view_;
    // One text with two gaps, "PERCENT" and "TOTAL", which are filled separately.
    Ref<engine::texts::LocalizedText> downloaded_label_params_;
};

} // namespace screens::content_loading
