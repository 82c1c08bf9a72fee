// Shows the level's time, and warns when it is nearly over.
#pragma once

#include "engine/data/calls.h"
#include "engine/ui/text.h"
#include "game/screens/puzzle/level.h"

namespace screens::puzzle {

struct GameWindowTimerViewModel final : IViewModelMarkup {
    explicit GameWindowTimerViewModel(LevelPointer level) : level(std::move(level)) {}

    const LevelPointer level;
    // True shows the time that is left, false the time that was spent.
    bool timer_moves_backward = true;
};

class GameWindowTimerView final : public BaseSpecificUiElementView<GameWindowTimerViewModel> {
public:
    // These start and end the warning, which also ends while the level is paused.
    void OnAlarm() { alarm_.Invoke(); }
    void OnTimerFinished() { timer_finished_.Invoke(); }

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("timer_slider", &GameWindowTimerView::timer_slider_);
        type.Field("text_time_left", &GameWindowTimerView::text_time_left_);
        type.Field("alarm", &GameWindowTimerView::alarm_);
        type.Field("timer_finished", &GameWindowTimerView::timer_finished_);
        type.Operation("OnAlarm", &GameWindowTimerView::OnAlarm);
        type.Operation("OnTimerFinished", &GameWindowTimerView::OnTimerFinished);
    }

private:
    void OnStartActive() override;
    void HandleTimerChanged();
    void UpdateTimerView();

    Ref<engine::ui::Slider> timer_slider_;
    Ref<engine::ui::Text> text_time_left_;
    engine::Calls alarm_, timer_finished_;
    bool is_alarmed_ = false;
};

} // namespace screens::puzzle
