/*
 * Ties the window's controls to a few boolean tokens and runs the spin as nested coroutines. Bind
 * fills the sectors; OnStartActive sets the wheel upright and subscribes to the drawn prize, whose
 * place in `rewards` goes to Spin. Spin then moves by StepOneSector and TurnTo, which spreads a
 * move over frames, while ShowSector sets the angle and raises OnSectorPassed. The moves hand on
 * `last_move_end_` and `seconds_into_move_`, which Spin sets at its start, so they have to run one
 * after another inside it.
 */
#include "game/screens/wheel/wheel_view.h"

#include "game/window_layer/api/action_type.h"

namespace screens::wheel {

using engine::Routine;

void DailySpinWindowView::Bind(BindingsProvider& bindings) {
    DailySpinWindowViewModel& model = ViewModel();
    // Has to come before the loop, which takes `rewards_parents_[i]` for every reward: DivideWheel
    // makes sure that there are enough parents.
    DivideWheel();
    for (std::size_t i = 0; i < model.rewards.size(); ++i)
        bindings
            .BindReference<DailySpinRewardView>(
                template_references_->GetReferenceOrDefault(model.rewards[i]->reward_id))
            .ToModel(model.rewards[i])
            .ToHierarchy(rewards_parents_[i])
            .DestroyOnClear();

    auto& free = model.free_spin_view_model->is_available_token;
    auto& ad = model.ad_spin_view_model->is_available_token;
    auto& panel = model.rewards_panel_view_model->is_reward_visible_token;
    auto& turning = spin_animation_in_progress_;
    // A local, so the lambdas below hold a copy of it, as they are needed after Bind has returned.
    // The tokens are references to objects that live outside this function.
    const auto is_at_rest = [&] { return !turning.Value() && !panel.Value(); };

    bindings.BindInstance(free_spin_button_view_)
        .ToModel(model.free_spin_view_model)
        .ToState([&] { return free.Value() && !turning.Value(); })
        .UpdateWhen(free, turning);
    bindings.BindInstance(ad_spin_button_view_)
        .ToModel(model.ad_spin_view_model)
        .ToState([&, is_at_rest] { return ad.Value() && !free.Value() && is_at_rest(); })
        .UpdateWhen(ad, free, turning, panel);
    // At rest, a free spin hides this button and the one for the ad. Without a free spin this one
    // shows, next to the ad button if an ad is available, or else next to the timer.
    bindings.BindInstance(gems_spin_button_view_)
        .ToModel(model.gems_spin_view_model)
        .ToState([&, is_at_rest] { return !free.Value() && is_at_rest(); })
        .UpdateWhen(free, turning, panel);
    bindings.BindInstance(free_spin_available_scene_object_).ToState(free);
    bindings.BindInstance(free_spin_timer_scene_object_)
        .ToState([&, is_at_rest] { return !free.Value() && !ad.Value() && is_at_rest(); })
        .UpdateWhen(free, ad, turning, panel);
    bindings.BindInstance(free_spin_timer_params_view_).ToModel(model.free_spin_timer_view_model);
    bindings.BindInstance(turning_scene_object_).ToState(turning);
    bindings.BindInstance(rewards_panel_view_).ToModel(model.rewards_panel_view_model).ToState(panel);
    bindings.BindInstance(notifications_toggle_view_)
        .ToModel(model.notifications_toggle_view_model)
        .ToState(is_at_rest)
        .UpdateWhen(turning, panel);
    bindings.BindInstance(close_button_scene_object_).ToState(is_at_rest).UpdateWhen(turning, panel);
}

void DailySpinWindowView::DivideWheel() {
    WheelFace& face = spinner_root_->GetOrAdd<WheelFace>();
    face.SetSectorsCount(SectorsCount());
    for (int sector = 0; sector < SectorsCount(); ++sector) {
        // Both the loop and the list grow by one, so this catches each missing parent: with 6
        // parents and 8 rewards, sectors 6 and 7 get new ones. A later Bind finds them in the list
        // and adds none.
        if (sector == std::ssize(rewards_parents_)) {
            SceneObject& parent = spinner_root_->NewChild("Sector" + std::to_string(sector));
            parent.Add<engine::ui::RectTransform>().SetSize({});
            rewards_parents_.emplace_back(parent);
        }
        face.PutOnSector(*rewards_parents_[sector], sector);
    }
}

void DailySpinWindowView::OnStartActive() {
    spinner_root_->SetLocalRotation({});
    current_sector_index_ = sector_under_pointer_ = 0;
    subscriptions += ViewModel().TargetSpinRewardToken().Changed.Subscribe([this](const SpinRewardModel* prize) {
        const auto& prizes = ViewModel().rewards;
        // The prize is looked up by its pointer, not by its contents. One that is not among the
        // rewards, such as null, starts no spin.
        const auto found = std::ranges::find(prizes, prize, &DailySpinRewardViewModel::spin_reward_model);
        if (found != prizes.end()) StartRoutine(Spin(int(found - prizes.begin())));
    });
}

Routine DailySpinWindowView::Spin(int index) {
    spin_animation_in_progress_.SetValue(true);
    ViewModel().is_blocked_window_token.SetValue(true);
    OnSpinStart.Raise();
    co_await engine::Seconds(start_delay_);

    // The clamp keeps a curve that swings outside 0 to 1 from giving a time beyond the two limits.
    const auto between = [](float from, float to, float part) {
        return std::lerp(from, to, std::clamp(part, 0.f, 1.f));
    };
    // The last spin ended at a number like -21, while the index was set back to 3. Without this
    // the first move would run through those 24 sectors the wrong way.
    seconds_into_move_ = 0;
    last_move_end_ = float(current_sector_index_);
    float seconds = 0;
    // Counts the planned seconds, not the frames, so the number of steps does not depend on the
    // frame rate.
    for (float passed = 0; passed <= duration_time_; passed += seconds) {
        seconds = between(start_time_for_sector_, run_time_for_sector_, time_curve_.At(passed / duration_time_));
        co_await StepOneSector(seconds);
    }

    // Can be worked out only now, as the steps so far depend on the curve. With 8 sectors, the
    // index at -5, prize 3 and 2 full circles it is 0 + 16 steps, which end at -21, and -21 wraps
    // to 3.
    const int steps = Wrapped(current_sector_index_ - index) + full_circle_count_ * SectorsCount();
    const float at_full_speed = seconds;
    for (int step = 0; step < steps; ++step) {
        co_await StepOneSector(seconds);
        seconds = between(at_full_speed, end_time_for_sector_, stop_time_curve_.At(float(step) / float(steps)));
    }
    // The index is one sector ahead of the wheel here, so this move covers one and a half: from
    // -20 to -21.5, and the next one goes back to -21.
    co_await TurnTo(float(current_sector_index_) - 0.5f, seconds);
    co_await TurnTo(float(current_sector_index_), seconds);
    // The same angle as before, since the two differ by whole circles, but the next spin starts
    // from a small number again.
    current_sector_index_ = index;
    OnSpinStop.Raise();
    co_await engine::Seconds(end_delay_);

    // The prize is told first: if the window were unblocked before, other windows could get in between, and the buttons
    // would flash up.
    OnActionDone(UiElementActionType::DailySpinWindowSlotsAnimationDone);
    spin_animation_in_progress_.SetValue(false);
    ViewModel().is_blocked_window_token.SetValue(false);
}

// Turns to the index first and lowers it afterwards. The first step of a spin therefore lasts its
// time without moving the wheel.
Routine DailySpinWindowView::StepOneSector(float seconds) {
    co_await TurnTo(float(current_sector_index_), seconds);
    --current_sector_index_;
}

Routine DailySpinWindowView::TurnTo(float sector, float seconds) {
    const float from = std::exchange(last_move_end_, sector);
    // Skipped when the time left over covers the whole move, so a long frame can pass several
    // sectors. With 0.05 seconds a sector, a frame of 0.12 finishes two, and the third starts 0.02
    // seconds in.
    while (seconds_into_move_ < seconds) {
        ShowSector(std::lerp(from, sector, seconds_into_move_ / seconds));
        co_await engine::NextFrame();
        seconds_into_move_ += GetWorld().LastStep().scaled;
    }
    seconds_into_move_ -= seconds;
    ShowSector(sector);
}

void DailySpinWindowView::ShowSector(float sector) {
    spinner_root_->SetLocalRotation(engine::Rotation::Degrees(std::fmod(sector * SectorDegrees(), 360.f)));
    // The wheel may stop as far as the far edge of its prize, which still belongs to the prize.
    constexpr float past_the_edge = 0.51f;
    // At -21.5 this gives floor(-20.99), which is -21, so swinging back from there raises no
    // further OnSectorPassed.
    const int under_pointer = Wrapped(int(std::floor(sector + past_the_edge)));
    if (std::exchange(sector_under_pointer_, under_pointer) != under_pointer) OnSectorPassed.Raise();
}

} // namespace screens::wheel
