/*
 * Chooses the music for the window that was activated last. Events set the current window, while
 * Add and Remove change the list of providers; all three then choose anew. Choosing again is
 * harmless, because the music player ignores a piece that is already playing.
 */
#include "game/sound/window_music.h"

namespace sound {

using namespace game_foundation::custom_events;
using window_layer::WindowType;

void WindowMusicController::Follow(ICustomEventsManager& bus) {
    // The handler captures this controller, so the subscription is held as a member.
    events_ = bus.CustomEvent.Subscribe([this](const CustomEventData& event, CustomEventHandlers&) { OnEvent(event); });
}

void WindowMusicController::Add(std::string name, std::shared_ptr<const WindowMusicDataProvider> provider) {
    // The first provider of a name stays, and the music isn't chosen anew.
    if (std::ranges::count(providers_, name, &WindowMusicData::name) > 0) return;
    providers_.push_back({std::move(name), std::move(provider)});
    PlayCurrent();
}

void WindowMusicController::Remove(const std::string& name) {
    // The name is captured as a copy: the reference may lead into the entry that is erased.
    std::erase_if(providers_, [name](const WindowMusicData& entry) { return entry.name == name; });
    // An earlier provider may now supply the piece for this window.
    PlayCurrent();
}

void WindowMusicController::OnEvent(const CustomEventData& event) {
    if (event.event_type != CustomEventTriggerType::WindowActivated || !event.params) return;
    const engine::Value* const token = event.params->Find("scene_name");
    const std::string* const name = token ? token->If<std::string>() : nullptr;
    const auto window = name ? engine::ParseEnum<WindowType>(*name) : std::nullopt;
    // A missing, non-text or unknown window name leaves the current window as it was.
    if (!window) return;
    current_window_ = *window;
    PlayCurrent();
}

void WindowMusicController::PlayCurrent() {
    if (current_window_ == WindowType::Undefined) return;
    // The provider added last wins: if A and then B both have music for a window, B's is played,
    // and A's again once B is removed.
    for (const auto& [name, provider] : providers_ | std::views::reverse)
        if (provider->IsAudioGroupModelExist(current_window_))
            return sound_.Play(provider->GetAudioGroupModel(current_window_));
}

} // namespace sound
