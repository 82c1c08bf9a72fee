// The data assets of the sound: what the mixer offers, which clips there are, and which window has which music.
#pragma once

#include "engine/animation/curve.h"
#include "engine/audio/mixer.h"
#include "game/packs/api/configs.h"
#include "game/sound/api/sound_model.h"
#include "game/window_layer/api/window_type.h"

namespace sound {

using bundles::references::AssetObjectReference;
using engine::audio::MixerGroup;

// --- the mixer ---

// A parameter that may be set, with its values for off and on.
struct AudioMixerParameterData {
    std::string name;
    float min = 0, max = 0;
    static void Describe(auto& type) {
        type.Field("name", &AudioMixerParameterData::name);
        type.Field("min", &AudioMixerParameterData::min);
        type.Field("max", &AudioMixerParameterData::max);
    }
};
struct AudioMixerSnapshotData {
    std::string name;
    engine::audio::MixerSnapshot snapshot;
    static void Describe(auto& type) {
        type.Field("name", &AudioMixerSnapshotData::name);
        type.Field("snapshot", &AudioMixerSnapshotData::snapshot);
    }
};
struct AudioMixerData {
    std::shared_ptr<engine::audio::Mixer> mixer;
    std::vector<AudioMixerParameterData> exposed_parameters;
    std::vector<AudioMixerSnapshotData> exposed_snapshots;

    // Null for an unknown name.
    const AudioMixerParameterData* FindParameter(std::string_view name) const {
        const auto found = std::ranges::find(exposed_parameters, name, &AudioMixerParameterData::name);
        return found == exposed_parameters.end() ? nullptr : &*found;
    }
    static void Describe(auto& type) {
        type.Field("mixer", &AudioMixerData::mixer);
        type.Field("exposed_parameters", &AudioMixerData::exposed_parameters);
        type.Field("exposed_snapshots", &AudioMixerData::exposed_snapshots);
    }
};

// The master volume belongs to the player's switch, the main volume to whoever mutes for a while.
struct TrackVolumes {
    std::string master_volume_parameter, main_volume_parameter;
    static void Describe(auto& type) {
        type.Field("master_volume_parameter", &TrackVolumes::master_volume_parameter);
        type.Field("main_volume_parameter", &TrackVolumes::main_volume_parameter);
    }
};
struct SoundTrackData : TrackVolumes {
    MixerGroup track;
    static void Describe(auto& type) {
        type.template Base<TrackVolumes>();
        type.Field("track", &SoundTrackData::track);
    }
};
struct MusicSwapchainData {
    MixerGroup track;
    std::string volume_parameter;
    static void Describe(auto& type) {
        type.Field("track", &MusicSwapchainData::track);
        type.Field("volume_parameter", &MusicSwapchainData::volume_parameter);
    }
};
struct MusicTrackData : TrackVolumes {
    // Pieces of music take these in turn; it takes two to cross from one to the next.
    std::vector<MusicSwapchainData> swapchain;
    static void Describe(auto& type) {
        type.template Base<TrackVolumes>();
        type.Field("swapchain", &MusicTrackData::swapchain);
    }
};
struct SwitchMusicModel {
    float duration = 1;
    engine::animation::Ease easing = engine::animation::Ease::Linear;
    static void Describe(auto& type) {
        type.Field("duration", &SwitchMusicModel::duration);
        type.Field("easing", &SwitchMusicModel::easing);
    }
};

class CommonAudioDataProvider final : public engine::Asset {
public:
    AudioMixerData audio_mixer;
    MusicTrackData music_track;
    SoundTrackData sound_track;
    SwitchMusicModel switch_music;
    static void Describe(auto& type) {
        type.Field("audio_mixer", &CommonAudioDataProvider::audio_mixer);
        type.Field("music_track", &CommonAudioDataProvider::music_track);
        type.Field("sound_track", &CommonAudioDataProvider::sound_track);
        type.Field("switch_music", &CommonAudioDataProvider::switch_music);
    }
};

// --- the clips ---

// The clips that are loaded together. A clip that no manifest lists is never loaded, and stays silent.
using SoundManifestData = std::vector<AudioClipReference>;
class SoundManifestDataProvider final : public engine::Asset {
public:
    SoundManifestData sounds;
    static void Describe(auto& type) { type.Field("sounds", &SoundManifestDataProvider::sounds); }
};

class SoundBundlesProvider final : public engine::Asset {
public:
    // Two assets of the type `SoundManifestDataProvider`.
    packs::configs::BundleScriptableResourceModel music, gameplay_sounds;
    AssetObjectReference window_music;
    static void Describe(auto& type) {
        type.Field("music", &SoundBundlesProvider::music);
        type.Field("gameplay_sounds", &SoundBundlesProvider::gameplay_sounds);
        type.Field("window_music", &SoundBundlesProvider::window_music);
    }
};

// --- the music of windows ---

struct WindowMusicModel {
    window_layer::WindowType window = window_layer::WindowType::Undefined;
    SoundModel sound;
    static void Describe(auto& type) {
        type.Field("window", &WindowMusicModel::window);
        type.Field("sound", &WindowMusicModel::sound);
    }
};

class WindowMusicDataProvider final : public engine::Asset {
public:
    std::string id;
    std::vector<WindowMusicModel> models;

    bool IsAudioGroupModelExist(window_layer::WindowType window) const {
        return std::ranges::count(models, window, &WindowMusicModel::window) > 0;
    }
    // The first entry for this window. Throws `ArgumentError` when there is none.
    const SoundModel& GetAudioGroupModel(window_layer::WindowType window) const {
        const auto found = std::ranges::find(models, window, &WindowMusicModel::window);
        if (found == models.end()) throw engine::ArgumentError("Invalid scenario type: " + engine::ToText(window));
        return found->sound;
    }
    static void Describe(auto& type) {
        type.Field("id", &WindowMusicDataProvider::id);
        type.Field("models", &WindowMusicDataProvider::models);
    }
};

struct WindowMusicData {
    std::string name;
    std::shared_ptr<const WindowMusicDataProvider> provider;
};

} // namespace sound
