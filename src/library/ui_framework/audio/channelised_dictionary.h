// A pool of audio sources, some of which belong to a named channel. It grows to the number of sounds that played at the
// same time.
#pragma once

#include "engine/audio/source.h"

namespace ui_framework::audio {

class ChannelisedDictionary {
public:
    // Becomes null when the source is destroyed.
    using AudioSourceProxy = engine::Ref<engine::audio::Source>;

    explicit ChannelisedDictionary(std::function<engine::audio::Source&()> create) : create_(std::move(create)) {}

    void Warm(int count);
    // Returns the oldest silent source and takes it out of its channel, or a new source if all are playing.
    AudioSourceProxy Get() { return sources_[TakeFree()]; }
    // Returns the source of the channel, whether it is playing or not. A new channel gets a free source.
    AudioSourceProxy GetChannel(const std::string& channel);

    int Count() const { return int(sources_.size()); }
    std::vector<std::string> Channels() const;

private:
    std::size_t TakeFree();

    std::function<engine::audio::Source&()> create_;
    std::vector<AudioSourceProxy> sources_;
    std::map<std::string, std::size_t> channels_; // positions in `sources_`
};

} // namespace ui_framework::audio
