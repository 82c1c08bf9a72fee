// Sources that are used again, some of them under the name of a channel. There are as many as ever played at once.
#pragma once

#include "engine/audio/source.h"

namespace ui_framework::audio {

class ChannelisedDictionary {
public:
    // False once the source was destroyed.
    using AudioSourceProxy = engine::Ref<engine::audio::Source>;

    explicit ChannelisedDictionary(std::function<engine::audio::Source&()> create) : create_(std::move(create)) {}

    void Warm(int count);
    // The oldest one that is silent, which leaves its channel; else a new one.
    AudioSourceProxy Get() { return sources_[TakeFree()]; }
    // Silent or not. A channel that has none gets one.
    AudioSourceProxy GetChannel(const std::string& channel);

    int Count() const { return int(sources_.size()); }
    std::vector<std::string> Channels() const;

private:
    std::size_t TakeFree();

    std::function<engine::audio::Source&()> create_;
    std::vector<AudioSourceProxy> sources_;
    std::map<std::string, std::size_t> channels_; // places among the sources
};

} // namespace ui_framework::audio
