/*
 * Writes a number into a label, either at once or through a tween that sends its steps to the same
 * `Write`. The component and the view share this: `ShowCount` is for an immediate number,
 * `CountTo` for a running one. `current_count_` is the number last written, and the tween reads it
 * through its getter.
 */
#include "game/window_layer/labels/text_counter.h"

#include "engine/base/text.h"

namespace window_layer::labels {

void TextCounter::ShowCount(int count) {
    // A running count would end on its own number.
    for (const auto& running : std::exchange(counts_, {})) running.Kill();
    Write(count);
}

void TextCounter::Write(int count) {
    current_count_ = count;
    if (counter_text) counter_text->SetText(engine::Replaced(text_format, "{0}", engine::ToText(count)));
}

std::optional<engine::animation::Tween> TextCounter::CountTo(engine::Object& owner, int count) {
    // `current_count_` is the number on its way, not the target. A call with 7 while a count from
    // 5 to 10 shows 7 kills that count and stays at 7.
    if (count == current_count_) {
        ShowCount(count);
        return std::nullopt;
    }
    const auto tween = engine::animation::Change(
        &owner, [this] { return current_count_; }, [this](int now) { Write(now); }, count, animation_duration);
    tween.After(animation_delay).With(animation_ease);
    // Tweens that no longer run are dropped here, or the list would grow with each new count.
    std::erase_if(counts_, [](const auto& earlier) { return !earlier.IsRunning(); });
    counts_.push_back(tween);
    return ignore_global_time_scale ? tween.InRealTime() : tween;
}

void AnimatedTextCounter::SetCount(int count, Counting counting) {
    if (counting == Counting::AtOnce) {
        ShowCount(count);
        CounterUpdated.Raise(count);
    } else if (const auto tween = CountTo(*this, count)) {
        tween->OnEnd([this, count] { CounterUpdated.Raise(count); });
    }
}

void AnimatedTextCounterView::OnStartActive() {
    ShowCount(ViewModel().CounterValueToken().Value());
    subscriptions += ViewModel().CounterValueToken().Changed.Subscribe([this](int count) { CountTo(*this, count); });
}

} // namespace window_layer::labels
