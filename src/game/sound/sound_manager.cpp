/*
 * Plays sounds and music, steers the mixer and loads the packs that hold the clips. Initialize
 * copies the mixer data and starts two loads in the background; what they bring ends up in the
 * clip store and in the window music. A request to play looks its clip up in that store and goes
 * on to the player for effects or the one for music. The switches and Mute work through volume
 * parameters of the mixer, so a muted track goes on playing silently.
 */
#include "game/sound/sound_manager.h"

#include "engine/base/first_with.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/game_foundation/saving/save_utils.h"
#include "library/core/tasks/waiting.h"
#include "library/ui_framework/audio/audio_manager.h"

namespace sound {

using core::serialize::IDataRepository;
using engine::Task;
using packs::configs::BundleScriptableResourceModel;
using ui_framework::audio::AudioManager;
namespace references = bundles::references;

namespace {

constexpr const char *sounds_pack = "sounds_pack", *music_pack = "music_pack";
constexpr const char *sounds_key = "is_sounds_enabled", *music_key = "is_music_enabled";

// The data asset behind a reference; null when it can't be loaded.
template <class T>
Task<std::shared_ptr<T>> LoadData(AssetObjectReference reference) {
    const auto loading = references::LoadResource(reference);
    const auto end = co_await core::tasks::WaitDataTask(*loading);
    if (end.Status != core::tasks::TaskState::Success) co_return nullptr;
    auto data = std::dynamic_pointer_cast<T>(end.Result.template Object<engine::Asset>());
    // A wrong type is a mistake in the data and throws, unlike a failed load, which yields null.
    if (!data) throw engine::CastError(reference.ToString() + " is no " + engine::NameOf(typeid(T)));
    co_return data;
}

} // namespace

SoundManager::~SoundManager() {
    // Clears the pointer only if it still leads here, so that a manager set later isn't lost.
    if (instance == this) instance = nullptr;
}

void SoundManager::Initialize(const SoundBundlesProvider& bundles, const CommonAudioDataProvider& data) {
    clips_.Clear();
    mixer_ = data.audio_mixer;
    sound_track_ = data.sound_track;
    music_track_ = data.music_track;
    music_player_ = MusicPlayer(data);
    // Must come before the loads. A window activated while the music is still loading is
    // remembered, and its piece starts when the provider is added.
    window_music_.Follow(bus_);
    // Both loads are detached, so Initialize returns before the clips are there. Until then Play
    // drops requests for them.
    LoadSoundsPack(bundles.gameplay_sounds).Detach();
    LoadMusicPack(bundles.music, bundles.window_music).Detach();
}

// --- the switches ---

void SoundManager::SetIsSoundsEnabled(bool is_enabled) {
    // The switches use the master parameter and Mute uses the main one, so lifting a mute doesn't
    // turn on sounds that the player switched off.
    MuteTrack(sound_track_.master_volume_parameter, !is_enabled);
    is_sounds_enabled_ = is_enabled;
    SoundsEnableChanged.Raise(is_enabled);
    // Raised after the flag is stored, because GetMemento reads the flag.
    MementoChanged.Raise(*this);
}

void SoundManager::SetIsMusicEnabled(bool is_enabled) {
    MuteTrack(music_track_.master_volume_parameter, !is_enabled);
    is_music_enabled_ = is_enabled;
    MusicEnableChanged.Raise(is_enabled);
    MementoChanged.Raise(*this);
}

// Brings the mixer in line with the flags without raising events, since nothing has changed for
// listeners or for the save.
void SoundManager::ApplySwitches() {
    MuteTrack(sound_track_.master_volume_parameter, !is_sounds_enabled_);
    MuteTrack(music_track_.master_volume_parameter, !is_music_enabled_);
}

std::string SoundManager::MementoName() const { return game_foundation::saving::SaveUtils::AudioDataSaveKey; }

IDataRepository SoundManager::GetMemento() {
    IDataRepository memento;
    memento.Put(sounds_key, is_sounds_enabled_);
    memento.Put(music_key, is_music_enabled_);
    return memento;
}

void SoundManager::SetMemento(const IDataRepository& memento) {
    // Missing keys mean on, so a first start has sound. This stores the flags alone; the volumes
    // follow in Run.
    is_sounds_enabled_ = memento.Get(sounds_key, true);
    is_music_enabled_ = memento.Get(music_key, true);
}

// --- playing ---

void SoundManager::Play(const SoundModel& model, const std::string& group_id) {
    const ClipPointer clip = clips_.Find(model.clip);
    // A clip that isn't loaded is dropped silently and not played later.
    if (!clip || !AudioManager::CanPlay()) return;
    if (model.sound_type == SoundType::Sound) sounds_player_.Play(clip, model, GetTrack(model.mixer), group_id);
    // Music ignores the model's mixer name and the group id, because the music player picks the
    // track and names the group itself.
    if (model.sound_type == SoundType::Music) music_player_.Play(clip, model);
}

void SoundManager::StopGroup(const std::string& group_id) { AudioManager::Current().StopGroup(group_id); }

// --- the mixer ---

void SoundManager::Mute(SoundType type, bool is_muted) {
    if (type == SoundType::Sound) MuteTrack(sound_track_.main_volume_parameter, is_muted);
    if (type == SoundType::Music) MuteTrack(music_track_.main_volume_parameter, is_muted);
}

void SoundManager::MuteTrack(const std::string& parameter, bool is_muted) {
    // Of two parameters with the same name the later one counts.
    const auto& all = mixer_.exposed_parameters;
    const auto found = std::ranges::find(all.rbegin(), all.rend(), parameter, &AudioMixerParameterData::name);
    // With a range from -80 to 0, muting writes -80 and unmuting writes 0. A value set in between
    // by hand is not brought back. An unknown parameter changes nothing.
    if (found != all.rend()) SetValue(parameter, is_muted ? found->min : found->max);
}

void SoundManager::SetValue(const std::string& parameter, float value) {
    if (mixer_.mixer) mixer_.mixer->Set(parameter, value);
}

float SoundManager::GetValue(const std::string& parameter) const {
    // Yields 0 both without a mixer and for a parameter it doesn't know, so 0 doesn't prove that
    // the parameter exists.
    return mixer_.mixer ? mixer_.mixer->Get(parameter).value_or(0) : 0;
}

void SoundManager::TransitionToSnapshot(const std::string& name, float seconds) {
    if (const auto* const found = engine::FirstWith(mixer_.exposed_snapshots, &AudioMixerSnapshotData::name, name))
        found->snapshot.Enter(seconds);
}

MixerGroup SoundManager::GetTrack(const std::string& name) const {
    const MixerGroup named{mixer_.mixer, name};
    // An unknown or unsuitable name falls back to the common sound track, so the effect is still
    // heard.
    return named ? named : sound_track_.track;
}

// --- loading ---

Task<bool> SoundManager::LoadPack(std::string name, std::vector<references::BundleReference> references) {
    const std::string error = co_await bundles_.LoadBundles({.pack_name = std::move(name),
                                                             .bundle_references = std::move(references),
                                                             .load_in_background = true,
                                                             .queue_type = packs::loading::LoadQueueType::Silent});
    // The loader reports failure as a text, and an empty text means success.
    co_return error.empty();
}

Task<> SoundManager::LoadSoundsPack(BundleScriptableResourceModel manifest) {
    // The bundle has to be loaded before the manifest is read.
    if (!co_await LoadPack(sounds_pack, {manifest.bundle})) co_return;
    if (const auto data = co_await LoadData<SoundManifestDataProvider>(manifest.resource))
        co_await Preload(data->sounds);
}

Task<> SoundManager::LoadMusicPack(BundleScriptableResourceModel manifest, AssetObjectReference window_music) {
    if (!co_await LoadPack(music_pack, {manifest.bundle})) co_return;
    game_foundation::logger::ProjectLogger::Log("[AUDIO] Load music bundles success.");
    // LoadMusic loads the pack again under the same name, this time with the bundles of both the
    // manifest and the window music.
    co_await LoadMusic(manifest.resource, window_music, packs::loading::UniversalCancelToken::None());
}

Task<LoadMusicResultData> SoundManager::LoadMusic(AssetObjectReference manifest, AssetObjectReference window_music,
                                                  std::shared_ptr<packs::loading::ICancelToken> token) {
    using references::CreateBundleReference;
    // The answer to every failure and to a cancel: no sounds and no provider name.
    const LoadMusicResultData nothing;
    if (!co_await LoadPack(music_pack, {CreateBundleReference(manifest), CreateBundleReference(window_music)}))
        co_return nothing;

    const auto list = LoadData<SoundManifestDataProvider>(manifest);
    const auto provider = LoadData<WindowMusicDataProvider>(window_music);
    while (!list.IsDone() && !token->Cancel()) co_await engine::NextFrame();
    // The manifest has to be complete at this point, because it names the clips to preload.
    if (token->Cancel() || !list.Result()) co_return nothing;

    const Task<> clips = Preload(list.Result()->sounds);
    // Polled once a frame instead of awaited, so that a cancel takes effect while the loads are
    // still running.
    while (!clips.IsDone() || !provider.IsDone()) {
        co_await engine::NextFrame();
        if (token->Cancel()) co_return nothing;
    }
    if (!provider.Result()) co_return nothing;
    // Comes last because Add may play the current window's piece at once, and Play would drop a
    // clip that isn't in the store yet. A load that was cancelled or failed therefore leaves the
    // window music untouched.
    window_music_.Add(provider.Result()->id, provider.Result());
    // The caller can use the sounds for Unload and the id for RemoveMusicDataProvider.
    co_return LoadMusicResultData{list.Result()->sounds, provider.Result()->id};
}

} // namespace sound
