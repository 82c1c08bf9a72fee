// Tells the player that there is no connection. May offer another try, after a few seconds.
#pragma once

#include "engine/texts/localized_text.h"
#include "engine/ui/text.h"
#include "game/game_foundation/clock/clock.h"
#include "game/screens/api/connection_lost.h"
#include "game/window_layer/scenarios/window_scenario.h"
#include "game/window_layer/views/bound_view.h"
#include "library/shader_effects/fills/sector_fill.h"

namespace screens::system {

using namespace window_layer;

// Extends the scenario's own model with the countdown, so the views read the window's type, its
// state and the seconds from one object. It is held by shared_ptr because the countdown routine
// writes to it while the views listen.
struct ConnectionLostWindowViewModel final : IViewModelMarkup, ConnectionLostWindowScenarioModel {
    // Copies the scenario's model into the base, so later changes to either do not reach the
    // other.
    explicit ConnectionLostWindowViewModel(ConnectionLostWindowScenarioModel model)
        : ConnectionLostWindowScenarioModel(model) {}

    // Seconds until Retry is available.
    static constexpr float time_out_total = 5;
    // Starts at the full wait and falls to 0, never below. Its ratio to time_out_total also fills
    // the progress image: 2.5 of 5 seconds gives 0.5.
    DynamicValueModel<float> timeout{time_out_total};
};

// Opens the window and runs its countdown, whatever state the model asks for. It ends with Retry
// when that button is clicked.
class ConnectionLostWindowScenario final : public BaseWindowScenario {
public:
    explicit ConnectionLostWindowScenario(game_foundation::clock::ITimeProvider& clock)
        : BaseWindowScenario(ScenarioType::ConnectionLost), clock_(clock) {}

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;
    // The result for a window that is closed without a retry.
    ScenarioResult ClosedResult() const override { return ConnectionLostWindowScenarioResult{}; }
    // Takes the pointer by value, so the coroutine keeps the model alive across the frames it
    // waits for.
    engine::Routine CountDown(std::shared_ptr<ConnectionLostWindowViewModel> model);

    // Not owned; the clock must outlive this scenario and its countdown.
    game_foundation::clock::ITimeProvider& clock_;
};

// The texts and buttons for one `ConnectionLostWindowType`.
class ConnectionLostWindowContentView final : public BaseSpecificUiElementView<ConnectionLostWindowViewModel> {
public:
    static void Describe(auto& type) {
        using Self = ConnectionLostWindowContentView;
        type.template Base<BoundView>();
        type.Field("retry_objects", &Self::retry_objects_);
        type.Field("ok_objects", &Self::ok_objects_);
        type.Field("retry_active_object", &Self::retry_active_object_);
        type.Field("retry_inactive_object", &Self::retry_inactive_object_);
        type.Field("retry_params", &Self::retry_params_);
        type.Field("text_retry_time", &Self::text_retry_time_);
        type.Field("retry_progress_image", &Self::retry_progress_image_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnStartActive() override;
    void ShowCountdown(float timeout);

    // The first two are chosen once by the state type, the last two follow the countdown.
    // ShowCountdown uses the active and inactive objects without a test, so a template must
    // provide both.
    Ref<SceneObject> retry_objects_, ok_objects_, retry_active_object_, retry_inactive_object_;
    // The seconds are shown in the first of the two texts that the template has. All three may be missing.
    Ref<engine::texts::LocalizedText> retry_params_;
    Ref<engine::ui::Text> text_retry_time_;
    Ref<shader_effects::SectorFillAmount> retry_progress_image_;
};

// Holds one content for each type of window that it knows. Bind gives them the same model and
// turns on the one that matches.
class ConnectionLostWindowView final : public BaseSpecificUiElementView<ConnectionLostWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("content_purchase", &ConnectionLostWindowView::content_purchase_);
        type.Field("content_advertisement", &ConnectionLostWindowView::content_advertisement_);
        type.Field("content_bundles", &ConnectionLostWindowView::content_bundles_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    Ref<ConnectionLostWindowContentView> content_purchase_, content_advertisement_, content_bundles_;
};

} // namespace screens::system
