// Asks the player whether to begin a download.
#pragma once

#include "game/window_layer/scenarios/window_scenario.h"
#include "game/window_layer/views/bound_view.h"

namespace screens::content_loading {

using namespace window_layer;

// Also the view model of the window.
struct BundlesDownloadNeededScenarioModel {
    // LoadBundlesScenario copies this from its own model, so the question and the download follow
    // the same rule.
    bool can_be_skipped = true;
};

enum class DownloadNeededResultType { Download, Cancel };
struct BundlesDownloadNeededWindowScenarioResult {
    // Cancel by default, because ClosedResult returns this struct without filling it in.
    DownloadNeededResultType result_type = DownloadNeededResultType::Cancel;
};

// Hands its model unchanged to the window as the view model, so a field added to the model reaches
// the view without further code.
class BundlesDownloadNeededWindowScenario final : public BaseWindowScenario {
public:
    BundlesDownloadNeededWindowScenario() : BaseWindowScenario(ScenarioType::BundlesDownloadNeeded) {}

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;
    ScenarioResult ClosedResult() const override { return BundlesDownloadNeededWindowScenarioResult{}; }
};

class BundlesDownloadNeededWindowView final : public BaseSpecificUiElementView<BundlesDownloadNeededScenarioModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("close_button", &BundlesDownloadNeededWindowView::close_button_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    // The object that is switched on or off as a whole in Bind.
    Ref<SceneObject> close_button_;
};

} // namespace screens::content_loading
