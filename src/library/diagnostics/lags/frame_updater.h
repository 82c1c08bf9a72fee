#pragma once

#include "engine/base/event.h"
#include "engine/scene/component.h"
#include "library/diagnostics/lags/lag.h"

namespace diagnostics::lags {

// Tells how long each frame took, by the world's real time.
class FrameUpdater final : public engine::scene::Component {
public:
    // Also when nothing changes this frame is not told: its time goes to the next.
    void SetActive(bool is_active);

    engine::Event<const FrameEventData&> OnUpdate;
    engine::Event<bool> OnActive;

    void OnEnable() override;
    void OnDisable() override;
    void Update(float) override;

private:
    std::int64_t frame_to_skip_ = 0;
    // Since the last frame that was told. None in the first step, which began before the measuring did.
    std::optional<float> seconds_;
};

} // namespace diagnostics::lags
