// The views of the window "TimerExpired": how much of the level is filled in, the player's gems, and the two offers of
// more time.
#pragma once

#include "engine/texts/localized_text.h"
#include "engine/ui/text.h"
#include "game/window_layer/views/bound_view.h"

namespace screens::time_expired {

using namespace window_layer;

// The amount of time is const, so a changed offer needs a new model.
struct TimerExpiredWindowButtonAdViewModel final : IViewModelMarkup {
    explicit TimerExpiredWindowButtonAdViewModel(int seconds) : additional_time(seconds) {}
    // In seconds. The button shows 180 as 3 minutes, but 100 as 100 seconds.
    const int additional_time;
};

struct TimerExpiredWindowButtonGemsViewModel final : IViewModelMarkup {
    TimerExpiredWindowButtonGemsViewModel(int seconds, int gems_cost)
        : additional_time(seconds), gems_cost(gems_cost) {}
    // The price is a plain number that the button writes when it becomes active. Unlike
    // gems_count, it can't report a change while the window is open.
    const int additional_time, gems_cost;
};

// The reference member has no default, so gems_count must be given when the model is created, and
// the model can't be assigned afterwards.
struct TimerExpiredWindowViewModel {
    // Used twice: as a whole percentage in the text and unrounded for the slider. 0.625 gives 62
    // in the text, as 62.5 goes to the even side.
    float level_progress = 0; // 0 to 1
    // Null when no advertisement is ready.
    std::shared_ptr<TimerExpiredWindowButtonAdViewModel> ad_offer;
    std::shared_ptr<TimerExpiredWindowButtonGemsViewModel> gems_offer;
    // Not owned: the value must live as long as the window that listens to it.
    IDynamicValueModelReadonly<int>& gems_count;
};

class TimerExpiredWindowButtonAdView final : public BaseSpecificUiElementView<TimerExpiredWindowButtonAdViewModel> {
public:
    // The field names are strings of their own, so renaming a member leaves the registered name as
    // it was.
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("text_time_for_ad", &TimerExpiredWindowButtonAdView::text_time_for_ad_);
    }

private:
    void OnStartActive() override;

    Ref<engine::texts::LocalizedText> text_time_for_ad_;
};

class TimerExpiredWindowButtonGemsView final : public BaseSpecificUiElementView<TimerExpiredWindowButtonGemsViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("text_time_for_gems", &TimerExpiredWindowButtonGemsView::text_time_for_gems_);
        type.Field("gems_cost", &TimerExpiredWindowButtonGemsView::gems_cost_);
    }

private:
    void OnStartActive() override;

    Ref<engine::texts::LocalizedText> text_time_for_gems_;
    Ref<engine::ui::Text> gems_cost_;
};

// Shows the progress and the gems itself. Each offer goes to a child view that has its own model,
// so the buttons need nothing from the window's model.
class TimerExpiredWindowView final : public BaseSpecificUiElementView<TimerExpiredWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("text_gems_count", &TimerExpiredWindowView::text_gems_count_);
        type.Field("localization_param_progress", &TimerExpiredWindowView::localization_param_progress_);
        type.Field("slider_progress", &TimerExpiredWindowView::slider_progress_);
        type.Field("button_time_for_ad", &TimerExpiredWindowView::button_time_for_ad_);
        type.Field("button_time_for_gems", &TimerExpiredWindowView::button_time_for_gems_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnStartActive() override;
    // Reads the current count from the model, so it serves both for the first display and as the
    // handler of changes.
    void ShowGems();

    Ref<engine::ui::Text> text_gems_count_;
    Ref<engine::texts::LocalizedText> localization_param_progress_;
    Ref<engine::ui::Slider> slider_progress_;
    Ref<TimerExpiredWindowButtonAdView> button_time_for_ad_;
    Ref<TimerExpiredWindowButtonGemsView> button_time_for_gems_;
};

} // namespace screens::time_expired
