#pragma once

#include "engine/base/event.h"
#include "engine/scene/component.h"
#include "library/diagnostics/lags/lag.h"

namespace diagnostics::lags {

// Raises an event with the duration of every frame, in real time.
class FrameUpdater final : public engine::scene::Component {
public:
    // Switches the events on or off. There is none for the present frame; its time is added to that of the next one.
    void SetActive(bool is_active);

    engine::Event<const FrameEventData&> OnUpdate;
    engine::Event<bool> OnActive;

    void OnEnable() override;
    void OnDisable() override;
    void Update(float) override;

private:
    std::int64_t frame_to_skip_ = 0;
    // The time since the last event. No value in the first frame, which had begun before the measuring did.
    std::optional<float> seconds_;
};

} // namespace diagnostics::lags
