// The clips that are in memory, or on their way in or out.
#pragma once

#include "game/sound/api/sound_manager.h"

namespace sound {

class ClipStore {
public:
    // These tasks end when all loads or unloads that they began have ended, successfully or not.
    engine::Task<> Preload(SoundManifestData manifest);
    engine::Task<> Unload(SoundManifestData manifest);
    void Clear() { table_.clear(); }

    // Null while the clip is not loaded.
    std::shared_ptr<engine::audio::Clip> Find(const AudioClipReference& reference) const;
    AudioClipInfoData GetInfo(const AudioClipReference& reference) const;
    const ClipTable& Table() const { return table_; }

private:
    LoadingState StateOf(const AudioClipReference& reference) const;
    engine::Task<> LoadClip(AudioClipReference reference);
    engine::Task<> UnloadClip(AudioClipReference reference);

    ClipTable table_;
};

} // namespace sound
