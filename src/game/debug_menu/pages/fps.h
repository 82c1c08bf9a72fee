// The page that shows and sets the frame rate.
#pragma once

#include "engine/application/application.h"
#include "game/app/api/frame_rate.h"
#include "game/debug_menu/api/debug_menu.h"
#include "game/game_foundation/engine_events/engine_events.h"
#include "game/render/api/visual_quality.h"

namespace debug_menu {

// Needs Initialize once; before it, Draw shows 0 ms and 0 fps, because nothing has been measured.
class FpsDebugMenu final : public BaseDebugMenu {
public:
    FpsDebugMenu(IDebugMenuHolder& holder, engine::application::Application& application,
                 game_foundation::engine_events::IEngineEventRaiser& events, render::IVisualQualityManager& quality)
        : BaseDebugMenu(holder, "Fps"), application_(application), events_(events), quality_(quality) {}

    // Starts measuring.
    void Initialize();
    void Draw() override;

private:
    engine::application::Application& application_;
    game_foundation::engine_events::IEngineEventRaiser& events_;
    render::IVisualQualityManager& quality_;
    float smoothed_seconds_ = 0;
    // The rate last asked for on this page; it is not read back from the application.
    std::int64_t target_rate_ = app::target_frame_rate;
    // Declared last and so destroyed first, while the value that its handler writes still exists.
    engine::Subscription frames_;
};

} // namespace debug_menu
