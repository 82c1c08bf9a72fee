/*
 * Turns the time left of a countdown into the text of an ordinary text view. `CountdownText` makes
 * a text model and rewrites it when the countdown reports a change. `BaseTimerView` binds that
 * model to its label, and the derived views differ just in the formatter they pick.
 */
#include "game/window_layer/labels/timer_views.h"

#include "game/game_foundation/formatting/time_formatter.h"

namespace window_layer::labels {

using engine::TimeSpan;
using game_foundation::formatting::TimeFormatter;

std::shared_ptr<TextViewModel> CountdownText(Countdown& countdown, std::function<std::string(TimeSpan)> format,
                                             engine::Subscriptions& subscriptions) {
    const auto text = std::make_shared<TextViewModel>("");
    // The handler shares ownership of the text, so the model lives on with the subscription even
    // if the caller drops it.
    const auto show = [text, format = std::move(format)](TimeSpan left) {
        text->UpdateText(format(std::max(left, TimeSpan())));
    };
    show(countdown.TimeLeftToken().Value());
    subscriptions += countdown.TimeLeftToken().Changed.Subscribe(show);
    return text;
}

void BaseTimerView::Bind(BindingsProvider& bindings) {
    // Calls back into this view, which is why it goes with the view's own subscriptions.
    const auto format = [this](TimeSpan left) { return GetTimerText(left); };
    bindings.BindInstance(time_text).ToModel(CountdownText(*ViewModel().timer_controller, format, subscriptions));
}

std::string TimerView::GetTimerText(TimeSpan time_left) const { return TimeFormatter::ToCounterTimeString(time_left); }

std::string PlumtileTimerView::GetTimerText(TimeSpan time_left) const {
    return TimeFormatter::ToPlumtileTimeString(time_left);
}

} // namespace window_layer::labels
