/*
 * Joins the sound code to the rest of the game: it registers the types that data and templates may
 * use, the services, and the entry that starts sound with the game. Registration leaves the audio
 * manager unbuilt; StartSound builds it once its settings can be read from the assets. Only then
 * is the sound manager initialized and made known to the components of templates.
 */
#include "game/sound/room.h"

#include "engine/assets/registration.h"
#include "engine/audio/output.h"
#include "game/app/api/startup.h"
#include "game/sound/components/mixing.h"
#include "game/sound/components/sounding.h"
#include "game/sound/debug_page.h"
#include "game/sound/gameplay_sounds.h"
#include "game/sound/haptics.h"
#include "game/sound/sound_manager.h"
#include "library/ui_framework/audio/audio_manager.h"

namespace sound {

using namespace ui_framework::audio;
using core::serialize::IMementoController;
using engine::assets::Assets;

namespace {

// Keeps the audio manager alive as long as the services.
struct BuiltAudio {
    std::unique_ptr<AudioManager> manager;
};

void StartSound(Assets& assets, engine::scene::World& world, BuiltAudio& audio, ISoundManager& sound,
                SoundBundlesProvider& bundles, CommonAudioDataProvider& data) {
    // The recipes are quiet. With 9 decibels more the game is as loud as other programs.
    world.Part<engine::audio::Output>().gain = 2.8f;
    const auto settings = assets.Resource<AudioManagerSettings>("Configs/Audio/AudioManagerSettings");
    // A manager that exists already is kept, so a repeated start doesn't build a second one.
    if (!audio.manager) audio.manager = AudioManagerBuilder::New().WithSettings(settings).Build();
    // Comes after the audio manager, because playing goes through it, and before the instance is
    // set, so that components don't meet a sound manager without its mixer data.
    sound.Initialize(bundles, data);
    SoundManager::instance = &sound;
}

} // namespace

void RegisterTypes(engine::TypeList& types) {
    types.Add<CommonAudioDataProvider, SoundBundlesProvider, SoundManifestDataProvider, WindowMusicDataProvider,
              GameplaySoundsDataProvider, HapticDataProvider>();
    // Components that play something, followed below by those that change the mixer.
    types.Add<SoundUiButtonClickComponent, SoundUiToggleClickComponent, SoundObjectEventComponent,
              SoundCallbackEventComponent, SoundAnimationEventComponent, BackgroundMusicComponent>();
    types.Add<BlendAudioMixersComponent, SnapshotReplacerComponent, WindowBackgroundMusicMuteComponent>();
}

void RegisterServices(engine::Container& services) {
    using engine::assets::RegisterDataAssetResource;
    auto& assets = services.Get<Assets>();
    RegisterDataAssetResource<SoundBundlesProvider>(services, assets, "Configs/Audio/SoundBundlesProvider");
    RegisterDataAssetResource<CommonAudioDataProvider>(services, assets, "Configs/Audio/CommonAudioDataProvider");
    // The holder starts empty and is filled by StartSound.
    services.Add<BuiltAudio>([](auto&) { return std::make_unique<BuiltAudio>(); });
    // Offered under two interfaces: one for playing, the other for saving and restoring the
    // switches.
    services.Add<SoundManager>().As<ISoundManager>().As<IMementoController>();
    app::startup::AddEntry(services, app::startup::Entry::SoundManagerInit, StartSound);
    AddDebugPage(services);

    RegisterDataAssetResource<HapticDataProvider>(services, assets, "Configs/Haptic/HapticDataProvider");
    services.Add<VibrationHapticImplementationController>().As<IHapticImplementationController>();
    // Like the sound manager it is also a memento controller, under a save key of its own.
    services.Add<HapticModuleFacade>().As<IHapticModuleFacade>().As<IMementoController>();
}

} // namespace sound
