// How fast the game draws, for those who make it faster.
#pragma once

#include "engine/ui/text.h"

namespace game_foundation::engine_events {

// Shows the frame rate in the lower left corner of the screen, over everything.
class FPSDisplay final : public engine::scene::Component {
public:
    void Update(float) override;
    void OnGui() override;

private:
    // The smoothed duration of a frame in seconds.
    float delta_time_ = 0;
};

// Shows the frame rate on two labels: the present one, and its average over some seconds.
class FPSMeter final : public engine::scene::Component {
public:
    engine::Ref<engine::ui::Text> current_fps, average_fps;
    float update_rate = 0.2f, average_reset_period = 10; // seconds

    // Refreshes the labels at once.
    void GetFps();

    void Update(float) override;
    static void Describe(auto& type) {
        type.Field("update_rate", &FPSMeter::update_rate);
        type.Field("current_fps", &FPSMeter::current_fps);
        type.Field("average_fps", &FPSMeter::average_fps);
        type.Field("average_fpr_reset_period", &FPSMeter::average_reset_period);
    }

private:
    float since_update_ = 0, since_reset_ = 0;
    int checks_count_ = 0, checks_sum_ = 0;
};

} // namespace game_foundation::engine_events
