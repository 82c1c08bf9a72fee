/*
 * Fills the time-expired window from its view model. The window view passes each offer to the view
 * of its button, and the button writes its own texts when it becomes active. Progress is written
 * once at that point, while the gem count is written again on each change.
 */
#include "game/screens/time_expired/time_expired_views.h"

namespace screens::time_expired {

namespace {

void ShowAddedTime(engine::texts::LocalizedText& text, int seconds) {
    // 120 seconds become "2" with the minutes term, while 90 stay "90" with the seconds term. Zero
    // counts as whole minutes.
    const bool are_whole_minutes = seconds % 60 == 0;
    text.SetTerm(are_whole_minutes ? "TimeExpired/Minutes" : "TimeExpired/Seconds");
    text.SetValue("count", engine::ToText(are_whole_minutes ? seconds / 60 : seconds));
}

} // namespace

void TimerExpiredWindowButtonAdView::OnStartActive() { ShowAddedTime(*text_time_for_ad_, ViewModel().additional_time); }

void TimerExpiredWindowButtonGemsView::OnStartActive() {
    ShowAddedTime(*text_time_for_gems_, ViewModel().additional_time);
    gems_cost_->SetText(engine::ToText(ViewModel().gems_cost));
}

void TimerExpiredWindowView::Bind(BindingsProvider& bindings) {
    bindings.BindInstance(button_time_for_ad_).ToModel(ViewModel().ad_offer);
    bindings.BindInstance(button_time_for_gems_).ToModel(ViewModel().gems_offer);
}

void TimerExpiredWindowView::OnStartActive() {
    const float progress = ViewModel().level_progress;
    // Halves go to the even neighbour.
    localization_param_progress_->SetValue("PERSENT_COUNT", engine::ToText(int(std::nearbyint(progress * 100))));
    slider_progress_->SetRange(0, 1);
    slider_progress_->SetValue(progress);
    ShowGems();
    // The direct call above fills the label at the start, without waiting for a first change.
    subscriptions += ViewModel().gems_count.ModelChanged.Subscribe(this, &TimerExpiredWindowView::ShowGems);
}

void TimerExpiredWindowView::ShowGems() { text_gems_count_->SetText(engine::ToText(ViewModel().gems_count.Value())); }

} // namespace screens::time_expired
