/*
 * Moves clips in and out of memory and records the state of each in one table, keyed by GUID.
 * Preload and Unload pick the clips in a fitting state, begin their work, and then wait for it.
 * Each load or unload marks its entry before it waits and looks at it again afterwards, since the
 * table may have been cleared meanwhile.
 */
#include "game/sound/clip_store.h"

#include "library/core/tasks/waiting.h"

namespace sound {

using engine::Task;
using engine::audio::Clip;
namespace references = bundles::references;

// A clip that another call is already loading is passed over, so this task may end before that
// clip is ready.
Task<> ClipStore::Preload(SoundManifestData manifest) {
    std::vector<Task<>> loads;
    for (const auto& reference : manifest)
        if (StateOf(reference) == LoadingState::Unload) loads.push_back(LoadClip(reference));
    for (const auto& load : loads) co_await load;
}

Task<> ClipStore::Unload(SoundManifestData manifest) {
    std::vector<Task<>> unloads;
    for (const auto& reference : manifest)
        if (StateOf(reference) == LoadingState::Loaded) unloads.push_back(UnloadClip(reference));
    for (const auto& unload : unloads) co_await unload;
}

std::shared_ptr<Clip> ClipStore::Find(const AudioClipReference& reference) const {
    // `at` finds its entry here, because a clip without one counts as Unload.
    return StateOf(reference) == LoadingState::Loaded ? table_.at(reference.Guid()).clip : nullptr;
}

AudioClipInfoData ClipStore::GetInfo(const AudioClipReference& reference) const {
    const auto clip = Find(reference);
    return {StateOf(reference), clip ? clip->Length() : 0};
}

LoadingState ClipStore::StateOf(const AudioClipReference& reference) const {
    const auto entry = table_.find(reference.Guid());
    return entry == table_.end() ? LoadingState::Unload : entry->second.state;
}

// The reference is taken by value, since the coroutine may outlive the caller's copy.
Task<> ClipStore::LoadClip(AudioClipReference reference) {
    table_[reference.Guid()].state = LoadingState::Loading;
    const auto loading = references::LoadResource(reference);
    const auto end = co_await core::tasks::WaitDataTask(*loading);
    // After `Clear` the entry reads as Unload, and the late result is dropped.
    if (StateOf(reference) != LoadingState::Loading) co_return;
    const auto clip = std::dynamic_pointer_cast<Clip>(end.Result.Object<engine::Asset>());
    // A null clip sets the entry back to Unload, so a later Preload tries again.
    table_[reference.Guid()] = {clip ? LoadingState::Loaded : LoadingState::Unload, clip};
}

Task<> ClipStore::UnloadClip(AudioClipReference reference) {
    table_[reference.Guid()].state = LoadingState::Unloading;
    const auto unloading = references::UnloadBundle(references::CreateBundleReference(reference));
    const auto end = co_await core::tasks::WaitTask(*unloading);
    if (StateOf(reference) != LoadingState::Unloading) co_return;
    // The entry kept its clip while unloading, so after a failure the state alone makes it
    // playable again.
    if (end.Status == core::tasks::TaskState::Success)
        table_.erase(reference.Guid());
    else
        table_[reference.Guid()].state = LoadingState::Loaded;
}

} // namespace sound
