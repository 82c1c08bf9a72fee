// The window of the wheel. It turns the wheel to the prize that was drawn: clockwise, sector by sector, first faster
// and then slower, at last half a sector too far and back. Prize `i` is under the pointer when the wheel is turned by
// `i` sectors anticlockwise.
#pragma once

#include "engine/animation/curve.h"
#include "game/screens/wheel/elements.h"
#include "game/screens/wheel/face.h"

namespace screens::wheel {

class DailySpinWindowView final : public BaseSpecificUiElementView<DailySpinWindowViewModel> {
    using Self = DailySpinWindowView;

public:
    engine::ui::ControlEvent<> OnSpinStart;
    // Raised whenever another sector comes under the pointer.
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
    // Sector numbers go round: 8 of 8 is 0, and -1 is 7.
    int Wrapped(int sector) const { return (sector % SectorsCount() + SectorsCount()) % SectorsCount(); }
    void DivideWheel();
    engine::Routine Spin(int index);
    engine::Routine StepOneSector(float seconds);
    engine::Routine TurnTo(float sector, float seconds);
    void ShowSector(float sector);

    Ref<SceneObject> close_button_scene_object_;
    // The part that turns. It has the `WheelFace`.
    Ref<SceneObject> spinner_root_;
    std::shared_ptr<pictures::SceneObjectReferencesDictionary> template_references_;
    // The parents of the prizes, clockwise from the top. Missing ones are added when there are more prizes.
    std::vector<Ref<SceneObject>> rewards_parents_;
    Ref<DailySpinSpinView> free_spin_button_view_, ad_spin_button_view_, gems_spin_button_view_;
    Ref<SceneObject> free_spin_available_scene_object_, free_spin_timer_scene_object_;
    Ref<labels::CommonLocalizationParamsView> free_spin_timer_params_view_;
    // Shown instead of the buttons while the wheel turns.
    Ref<SceneObject> turning_scene_object_;
    Ref<DailySpinRewardsPanelView> rewards_panel_view_;
    Ref<controls::ToggleView> notifications_toggle_view_;

    // Seconds before the wheel moves, until it begins to slow down, and from its stop until the prize is shown.
    float start_delay_ = 0.1f, duration_time_ = 2, end_delay_ = 2;
    // Seconds for turning by one sector: at the start, at full speed, and at the end.
    float start_time_for_sector_ = 0.1f, run_time_for_sector_ = 0.05f, end_time_for_sector_ = 0.3f;
    // Whole turns that are added while the wheel slows down.
    int full_circle_count_ = 2;
    // How the time for one sector changes from start to full speed, and from full speed to the end.
    engine::animation::Curve time_curve_, stop_time_curve_;

    DynamicValueModel<bool> spin_animation_in_progress_;
    // These two keep falling below zero during a spin, so that the wheel always turns the same way round.
    int current_sector_index_ = 0;
    float last_move_end_ = 0;
    int sector_under_pointer_ = 0;
    // The part of the last frame that turning by one sector did not use up. The next sector begins with it, or the
    // wheel would stutter.
    float seconds_into_move_ = 0;
};

} // namespace screens::wheel
