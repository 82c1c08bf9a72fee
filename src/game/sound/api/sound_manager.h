// The game's sounds and music. Windows hardly call it: their templates carry sound components, and their music is
// listed in content/data/music.
#pragma once

#include "game/packs/api/loading.h"
#include "game/sound/api/audio_data.h"

namespace sound {

NAMED_ENUM(LoadingState, std::int32_t, Unload, Unloading, Loading, Loaded)

struct BundleStateData {
    LoadingState state = LoadingState::Unload;
    std::shared_ptr<engine::audio::Clip> clip;
};
// The state of every clip, by its GUID.
using ClipTable = std::map<std::string, BundleStateData>;

struct AudioClipInfoData {
    LoadingState loading_state = LoadingState::Unload;
    // In seconds; 0 while the clip is not loaded.
    float length = 0;
};

// Both fields are empty when the load has failed or was cancelled.
struct LoadMusicResultData {
    std::optional<SoundManifestData> manifest;
    std::optional<std::string> window_music_provider_id;
};

class ISoundManager {
public:
    virtual ~ISoundManager() = default;

    // Begins to load the sounds and the music; nobody waits for them.
    virtual void Initialize(const SoundBundlesProvider& bundles, const CommonAudioDataProvider& data) = 0;

    // --- the player's own switches; setting one raises its event even when nothing changes ---
    virtual bool IsSoundsEnabled() const = 0;
    virtual bool IsMusicEnabled() const = 0;
    virtual void SetIsSoundsEnabled(bool is_enabled) = 0;
    virtual void SetIsMusicEnabled(bool is_enabled) = 0;
    engine::Event<bool> SoundsEnableChanged, MusicEnableChanged;

    // --- playing ---
    // A clip that is not loaded is not played, not even later. Music crosses over from the piece before, unless it is
    // the same, and has a group id of its own.
    virtual void Play(const SoundModel& model, const std::string& group_id = {}) = 0;
    virtual void StopGroup(const std::string& group_id) = 0;

    // --- the mixer; unknown names are ignored, and read as 0 ---
    virtual void Mute(SoundType type, bool is_muted) = 0;
    virtual void MuteTrack(const std::string& parameter, bool is_muted) = 0;
    virtual void SetValue(const std::string& parameter, float value) = 0;
    virtual float GetValue(const std::string& parameter) const = 0;
    virtual const std::vector<AudioMixerParameterData>& GetAvailableExposedParameters() const = 0;
    virtual void TransitionToSnapshot(const std::string& name, float seconds) = 0;
    // The track for effects when no track has this name.
    virtual MixerGroup GetTrack(const std::string& name) const = 0;

    // --- clips; a load that has failed is not repeated ---
    virtual engine::Task<> Preload(SoundManifestData manifest) = 0;
    virtual engine::Task<> Unload(SoundManifestData manifest) = 0;
    virtual AudioClipInfoData GetInfo(const AudioClipReference& clip) const = 0;
    virtual const ClipTable& AudioClipLoadState() const = 0;

    // --- the music of windows; the provider that came last has the first word ---
    // Throws `CastError` when an asset is of another kind.
    virtual engine::Task<LoadMusicResultData> LoadMusic(AssetObjectReference manifest,
                                                        AssetObjectReference window_music,
                                                        std::shared_ptr<packs::loading::ICancelToken> token) = 0;
    virtual const std::vector<WindowMusicData>& WindowMusicDataProviders() const = 0;
    virtual void RemoveMusicDataProvider(const std::string& name) = 0;
};

} // namespace sound
