// Labels that show the time left of a countdown.
#pragma once

#include "game/game_foundation/timers/timers.h"
#include "game/window_layer/held.h"
#include "game/window_layer/labels/text_views.h"

namespace window_layer::labels {

using Countdown = game_foundation::timers::ITimerControllerReadOnly;

// A text that follows the countdown for as long as `subscriptions` live. A negative time left is shown as zero.
std::shared_ptr<TextViewModel> CountdownText(Countdown& countdown, std::function<std::string(engine::TimeSpan)> format,
                                             engine::Subscriptions& subscriptions);

struct TimerViewModel final : IViewModelMarkup {
    explicit TimerViewModel(Held<Countdown> timer_controller) : timer_controller(std::move(timer_controller)) {}
    const Held<Countdown> timer_controller;
};

class BaseTimerView : public BaseSpecificUiElementView<TimerViewModel> {
public:
    Ref<UiTextView> time_text;

    void Bind(BindingsProvider& bindings) override;

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("time_text", &BaseTimerView::time_text);
    }

protected:
    virtual std::string GetTimerText(engine::TimeSpan time_left) const = 0;
};

// Shows times as "05:09" and "1h 05m".
class TimerView final : public BaseTimerView {
    std::string GetTimerText(engine::TimeSpan time_left) const override;
};

// Shows times as "05m:09s" and "01h:05m:09s".
class PlumtileTimerView final : public BaseTimerView {
    std::string GetTimerText(engine::TimeSpan time_left) const override;
};

} // namespace window_layer::labels
