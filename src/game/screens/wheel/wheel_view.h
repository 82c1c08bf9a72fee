// Turns the wheel to the prize that was drawn. It goes clockwise, a sector at a time: faster, then slower, half a
// sector too far and back. Turned by `i` sectors anticlockwise from its rest, it has prize `i` under the pointer.
#pragma once

#include "engine/animation/curve.h"
#include "game/screens/wheel/elements.h"
#include "game/screens/wheel/face.h"

namespace screens::wheel {

class DailySpinWindowView final : public BaseSpecificUiElementView<DailySpinWindowViewModel> {
    using Self = DailySpinWindowView;

public:
    engine::ui::ControlEvent<> OnSpinStart;
    // The pointer has come to another sector.
    engine::ui::ControlEvent<> OnSectorPassed;
    engine::ui::ControlEvent<> OnSpinStop;

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("close_button_scene_object", &Self::close_button_scene_object_);
        type.Field("spinner_root", &Self::spinner_root_);
        type.Field("template_references", &Self::template_references_);
        type.Field("rewards_parents", &Self::rewards_parents_);
        type.Field("free_spin_button_view", &Self::free_spin_button_view_);
        type.Field("ad_spin_button_view", &Self::ad_spin_button_view_);
        type.Field("gems_spin_button_view", &Self::gems_spin_button_view_);
        type.Field("free_spin_available_scene_object", &Self::free_spin_available_scene_object_);
        type.Field("free_spin_timer_scene_object", &Self::free_spin_timer_scene_object_);
        type.Field("free_spin_timer_params_view", &Self::free_spin_timer_params_view_);
        type.Field("turning_scene_object", &Self::turning_scene_object_);
        type.Field("rewards_panel_view", &Self::rewards_panel_view_);
        type.Field("notifications_toggle_view", &Self::notifications_toggle_view_);
        type.Field("start_delay", &Self::start_delay_);
        type.Field("duration_time", &Self::duration_time_);
        type.Field("end_delay", &Self::end_delay_);
        type.Field("start_time_for_sector", &Self::start_time_for_sector_);
        type.Field("run_time_for_sector", &Self::run_time_for_sector_);
        type.Field("end_time_for_sector", &Self::end_time_for_sector_);
        type.Field("full_circle_count", &Self::full_circle_count_);
        type.Field("time_curve", &Self::time_curve_);
        type.Field("stop_time_curve", &Self::stop_time_curve_);
        type.Field("on_spin_start", &Self::OnSpinStart);
        type.Field("on_sector_passed", &Self::OnSectorPassed);
        type.Field("on_spin_stop", &Self::OnSpinStop);
    }

private:
    void OnModelResolve() override { spin_animation_in_progress_.SetValue(false); }
    void Bind(BindingsProvider& bindings) override;
    void OnStartActive() override;

    int SectorsCount() const { return int(ViewModel().rewards.size()); }
    float SectorDegrees() const { return 360 / float(SectorsCount()); }
    // The number, below the count of sectors, that is so many sectors from the first.
    int Wrapped(int sector) const { return (sector % SectorsCount() + SectorsCount()) % SectorsCount(); }
    void DivideWheel();
    engine::Routine Spin(int index);
    engine::Routine StepOneSector(float seconds);
    engine::Routine TurnTo(float sector, float seconds);
    void ShowSector(float sector);

    Ref<SceneObject> close_button_scene_object_;
    // It has the `WheelFace`.
    Ref<SceneObject> spinner_root_;
    std::shared_ptr<pictures::SceneObjectReferencesDictionary> template_references_;
    // Clockwise from the top. A wheel with more prizes adds its own.
    std::vector<Ref<SceneObject>> rewards_parents_;
    Ref<DailySpinSpinView> free_spin_button_view_, ad_spin_button_view_, gems_spin_button_view_;
    Ref<SceneObject> free_spin_available_scene_object_, free_spin_timer_scene_object_;
    Ref<labels::CommonLocalizationParamsView> free_spin_timer_params_view_;
    // In the place of the buttons while the wheel turns.
    Ref<SceneObject> turning_scene_object_;
    Ref<DailySpinRewardsPanelView> rewards_panel_view_;
    Ref<controls::ToggleView> notifications_toggle_view_;

    // Seconds: before it moves, until it begins to slow down, and from its stop to the prize.
    float start_delay_ = 0.1f, duration_time_ = 2, end_delay_ = 2;
    // Seconds for one sector: at first, at full speed, and at the very end.
    float start_time_for_sector_ = 0.1f, run_time_for_sector_ = 0.05f, end_time_for_sector_ = 0.3f;
    // Whole turns while it slows down.
    int full_circle_count_ = 2;
    // From the first of those times to the second, and from the second to the third.
    engine::animation::Curve time_curve_, stop_time_curve_;

    DynamicValueModel<bool> spin_animation_in_progress_;
    // During a turn these two go on below zero, so that a move never has to choose its way round.
    int current_sector_index_ = 0;
    float last_move_end_ = 0;
    int sector_under_pointer_ = 0;
    // What the last frame of a move had left over. The next move begins with it, or the wheel would stutter.
    float seconds_into_move_ = 0;
};

} // namespace screens::wheel
