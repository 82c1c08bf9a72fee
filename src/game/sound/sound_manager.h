/*
 * Brings the clip store, the two players, the window music and the mixer together behind one
 * interface, and saves the two switches. Initialize has to run before anything can be heard, as
 * the mixer data, tracks and clips are empty until then. After a restore the flags reach the mixer
 * through Run, so SetMemento, Initialize and Run have to be done before the volumes match the
 * save.
 */
#pragma once

#include "game/sound/clip_store.h"
#include "game/sound/players.h"
#include "game/sound/window_music.h"
#include "library/core/serialize/memento.h"

namespace sound {

class SoundManager final : public ISoundManager, public core::serialize::IMementoController {
public:
    // Only keeps the references, so both services must outlive the manager. Work begins in
    // Initialize.
    SoundManager(game_foundation::custom_events::ICustomEventsManager& bus,
                 packs::loading::IBundlesLoadingFacade& bundles)
        : bus_(bus), bundles_(bundles) {}
    ~SoundManager() override;
    // For the components of templates. Null until the entry `SoundManagerInit` of the game's start.
    inline static ISoundManager* instance = nullptr;

    void Initialize(const SoundBundlesProvider& bundles, const CommonAudioDataProvider& data) override;

    bool IsSoundsEnabled() const override { return is_sounds_enabled_; }
    bool IsMusicEnabled() const override { return is_music_enabled_; }
    void SetIsSoundsEnabled(bool is_enabled) override;
    void SetIsMusicEnabled(bool is_enabled) override;

    void Play(const SoundModel& model, const std::string& group_id) override;
    void StopGroup(const std::string& group_id) override;

    void Mute(SoundType type, bool is_muted) override;
    void MuteTrack(const std::string& parameter, bool is_muted) override;
    void SetValue(const std::string& parameter, float value) override;
    float GetValue(const std::string& parameter) const override;
    const std::vector<AudioMixerParameterData>& GetAvailableExposedParameters() const override {
        // Refers to the manager's own copy, which the next Initialize overwrites.
        return mixer_.exposed_parameters;
    }
    void TransitionToSnapshot(const std::string& name, float seconds) override;
    MixerGroup GetTrack(const std::string& name) const override;

    // The clip store does the work; the manifest is moved on, so the caller's copy is unaffected.
    engine::Task<> Preload(SoundManifestData manifest) override { return clips_.Preload(std::move(manifest)); }
    engine::Task<> Unload(SoundManifestData manifest) override { return clips_.Unload(std::move(manifest)); }
    AudioClipInfoData GetInfo(const AudioClipReference& clip) const override { return clips_.GetInfo(clip); }
    const ClipTable& AudioClipLoadState() const override { return clips_.Table(); }

    engine::Task<LoadMusicResultData> LoadMusic(AssetObjectReference manifest, AssetObjectReference window_music,
                                                std::shared_ptr<packs::loading::ICancelToken> token) override;
    const std::vector<WindowMusicData>& WindowMusicDataProviders() const override {
        // The live list, which changes whenever a provider is added or removed.
        return window_music_.WindowMusicDataProviders();
    }
    void RemoveMusicDataProvider(const std::string& name) override { window_music_.Remove(name); }

    std::string MementoName() const override;
    core::serialize::IDataRepository GetMemento() override;
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    // Needs the parameter names from Initialize; without them no volume is found and nothing is
    // set.
    void Run() override { ApplySwitches(); }
    void Stop() override {}

private:
    // False when the bundles can't be loaded.
    engine::Task<bool> LoadPack(std::string name, std::vector<bundles::references::BundleReference> references);
    engine::Task<> LoadSoundsPack(packs::configs::BundleScriptableResourceModel manifest);
    engine::Task<> LoadMusicPack(packs::configs::BundleScriptableResourceModel manifest,
                                 AssetObjectReference window_music);
    void ApplySwitches();

    game_foundation::custom_events::ICustomEventsManager& bus_;
    packs::loading::IBundlesLoadingFacade& bundles_;
    // The player's switches, which are saved. What Mute does is not recorded here.
    bool is_sounds_enabled_ = true, is_music_enabled_ = true;
    // A copy of the data given to Initialize. Its parameter list supplies the limits for muting.
    AudioMixerData mixer_;
    SoundTrackData sound_track_;
    // Serves here for the names of the music volume parameters; the music player reads the tracks
    // themselves.
    TrackVolumes music_track_;
    ClipStore clips_;
    SoundsPlayer sounds_player_;
    // Has no tracks until Initialize replaces it, and ignores requests until then.
    MusicPlayer music_player_;
    // Gets a reference to a manager still under construction, which is fine as it merely stores
    // it. Being the last member it is destroyed first, while the players and the store it plays
    // through still exist.
    WindowMusicController window_music_{*this};
};

} // namespace sound
