// Plays the music of the topmost window. A window without music leaves the present piece playing.
#pragma once

#include "game/game_foundation/custom_events/custom_events.h"
#include "game/sound/api/sound_manager.h"

namespace sound {

class WindowMusicController {
public:
    explicit WindowMusicController(ISoundManager& sound) : sound_(sound) {}
    void Follow(game_foundation::custom_events::ICustomEventsManager& bus);

    const std::vector<WindowMusicData>& WindowMusicDataProviders() const { return providers_; }
    // Does nothing when the name is taken.
    void Add(std::string name, std::shared_ptr<const WindowMusicDataProvider> provider);
    void Remove(const std::string& name);

private:
    void OnEvent(const game_foundation::custom_events::CustomEventData& event);
    void PlayCurrent();

    ISoundManager& sound_;
    std::vector<WindowMusicData> providers_;
    window_layer::WindowType current_window_ = window_layer::WindowType::Undefined;
    engine::Subscription events_;
};

} // namespace sound
