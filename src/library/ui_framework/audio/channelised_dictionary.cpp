#include "library/ui_framework/audio/channelised_dictionary.h"

namespace ui_framework::audio {

void ChannelisedDictionary::Warm(int count) {
    for (int i = 0; i < count; ++i) sources_.push_back(create_());
}

ChannelisedDictionary::AudioSourceProxy ChannelisedDictionary::GetChannel(const std::string& channel) {
    if (!channels_.contains(channel)) channels_.emplace(channel, TakeFree());
    return sources_[channels_[channel]];
}

std::vector<std::string> ChannelisedDictionary::Channels() const {
    std::vector<std::string> names;
    for (const auto& [name, place] : channels_) names.push_back(name);
    return names;
}

std::size_t ChannelisedDictionary::TakeFree() {
    // A destroyed source is skipped. It would count as free for ever, and every sound on it would be lost.
    const auto is_free = [](const AudioSourceProxy& source) { return source && !source->IsPlaying(); };
    const auto place = std::size_t(std::ranges::find_if(sources_, is_free) - sources_.begin());
    if (place == sources_.size()) Warm(1);
    std::erase_if(channels_, [place](const auto& channel) { return channel.second == place; });
    return place;
}

} // namespace ui_framework::audio
