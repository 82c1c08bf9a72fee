/*
 * Draws a debug menu page with two tabs: one shows the window music providers and a slider for
 * each exposed mixer parameter, the other shows the clips with their load state. All of it is read
 * from the sound manager anew at each draw, so the page itself keeps just the chosen tab. A moved
 * slider writes its value straight back to the mixer.
 */
#include "game/sound/debug_page.h"

#include "engine/base/container.h"
#include "game/debug_menu/api/blocks.h"
#include "game/debug_menu/api/debug_menu.h"
#include "game/sound/api/sound_manager.h"

namespace sound {
namespace {

using namespace debug_menu;

class SoundDebugMenu final : public BaseDebugMenu {
public:
    SoundDebugMenu(IDebugMenuHolder& holder, ISoundManager& sound) : BaseDebugMenu(holder, "Sound"), sound_(sound) {}

    void Draw() override {
        panel_ = gui::DrawSelectingGrid(panel_, 2, {"Main", "Audio"});
        panel_ == 0 ? DrawMixer() : DrawClips();
    }

private:
    void DrawMixer() {
        const auto& providers = sound_.WindowMusicDataProviders();
        // Runs backwards because a later provider wins when window music is chosen, so the
        // strongest one stands on top.
        for (auto provider = providers.rbegin(); provider != providers.rend(); ++provider)
            gui::DrawLabelField(provider->name);
        gui::DrawLabelField("Parameters");
        for (const auto& [name, min, max] : sound_.GetAvailableExposedParameters()) {
            gui::DrawLabelField(name);
            const float value = sound_.GetValue(name), wanted = gui::DrawHorizontalSlider(value, min, max);
            // An untouched slider writes nothing, which leaves a running fade to itself.
            if (wanted != value) sound_.SetValue(name, wanted);
        }
    }

    void DrawClips() {
        gui::DrawLabelField("Audio Clips");
        for (const auto& [name, pack] : sound_.AudioClipLoadState()) {
            // A clip is only created with all its samples, so it is always loaded.
            gui::DrawLabelField(fmt::format("{}\nResource state: {}{}", name, engine::ToText(pack.state),
                                            pack.clip ? "\nClip info: State Loaded" : ""));
            gui::Space(10);
        }
    }

    ISoundManager& sound_;
    int panel_ = 0;
};

} // namespace

void AddDebugPage(engine::Container& services) { services.Add<SoundDebugMenu>().As<IDebugMenu>(); }

} // namespace sound
