#include "game/screens/puzzle/hud/timer.h"

#include "game/game_foundation/formatting/time_formatter.h"

namespace screens::puzzle {

using engine::TimeSpan;

void GameWindowTimerView::OnStartActive() {
    OnTimerFinished();
    is_alarmed_ = false;
    timer_slider_->SetRange(0, 1);
    timer_slider_->GetObject().SetActive(ViewModel().timer_moves_backward);
    UpdateTimerView();

    auto& timer = ViewModel().level->TimerController();
    subscriptions += timer.TimeLeftToken().ModelChanged.Subscribe(this, &GameWindowTimerView::HandleTimerChanged);
    subscriptions += timer.Started.Subscribe([this] {
        if (std::exchange(is_alarmed_, false)) OnTimerFinished();
        UpdateTimerView();
    });
    subscriptions += timer.Expired.Subscribe([this] {
        is_alarmed_ = false;
        OnTimerFinished();
    });
    subscriptions += timer.Stopped.Subscribe(this, &GameWindowTimerView::OnTimerFinished);
    subscriptions += timer.Paused.Subscribe([this] {
        if (is_alarmed_) OnTimerFinished();
    });
    subscriptions += timer.Resumed.Subscribe([this] {
        if (is_alarmed_) OnAlarm();
    });
}

void GameWindowTimerView::HandleTimerChanged() {
    UpdateTimerView();
    const TimeSpan left = ViewModel().level->TimerController().TimeToPlay();
    if (left > TimeSpan() && left <= TimeSpan::Seconds(10) && !std::exchange(is_alarmed_, true)) OnAlarm();
}

void GameWindowTimerView::UpdateTimerView() {
    auto& timer = ViewModel().level->TimerController();
    const TimeSpan total = timer.TotalTime(), left = std::max(TimeSpan(), timer.TimeToPlay());
    const bool moves_backward = ViewModel().timer_moves_backward;
    if (moves_backward)
        timer_slider_->SetValue(total > TimeSpan() ? float(left.TotalSeconds() / total.TotalSeconds()) : 1);
    text_time_left_->SetText(
        game_foundation::formatting::TimeFormatter::ToCounterTimeString(moves_backward ? left : total - left));
}

} // namespace screens::puzzle
