// What becomes of sounds between their sources and the speaker. All values are decibels.
//
//     type: audio.Mixer
//     parameters: { MasterVolume: 0, MusicVolume: -6 }
//     groups:
//       Master: { volume: MasterVolume }
//       Music: { into: Master, volume: MusicVolume }
//     snapshots:
//       Quiet: { MusicVolume: -20 }
#pragma once

#include <optional>

#include "engine/data/type.h"

namespace engine::audio {

class Mixer final : public Asset {
public:
    struct Group {
        std::string into;   // the group that hears this one; none for the last
        std::string volume; // a parameter
        static void Describe(auto& type) {
            type.Field("into", &Group::into);
            type.Field("volume", &Group::volume);
        }
    };
    std::map<std::string, float> parameters;
    std::map<std::string, Group> groups;
    std::map<std::string, std::map<std::string, float>> snapshots;

    // The value of a parameter. None when the mixer has no parameter of this name.
    std::optional<float> Get(const std::string& parameter) const;
    // Sets a parameter, and ends what a snapshot is doing to it. Does nothing when the mixer has no parameter of this
    // name.
    void Set(const std::string& parameter, float value);
    // Moves the parameters, within so many seconds, to the weighted mean of what these snapshots say.
    struct Part {
        std::string snapshot;
        float weight = 1;
    };
    void MoveTo(const std::vector<Part>& parts, float seconds);

    // The factor by which the group, and all groups that it leads into, change the volume of a sound.
    float Gain(const std::string& group) const;

    static void Describe(auto& type) {
        type.Field("parameters", &Mixer::parameters);
        type.Field("groups", &Mixer::groups);
        type.Field("snapshots", &Mixer::snapshots);
    }

private:
    // A parameter's way from its value in `parameters` to that of a snapshot.
    struct Course {
        float target, start, seconds;
    };
    std::map<std::string, Course> courses_;
};

// A group of some mixer, or none.
struct MixerGroup {
    std::shared_ptr<Mixer> mixer;
    std::string name;

    explicit operator bool() const { return mixer && mixer->groups.contains(name); }
    bool operator==(const MixerGroup&) const = default;
    float Gain() const { return mixer ? mixer->Gain(name) : 1; }

    static void Describe(auto& type) {
        type.Field("mixer", &MixerGroup::mixer);
        type.Field("name", &MixerGroup::name);
    }
};

// A snapshot of some mixer, or none.
struct MixerSnapshot {
    std::shared_ptr<Mixer> mixer;
    std::string name;

    void Enter(float seconds) const {
        if (mixer) mixer->MoveTo({{name}}, seconds);
    }

    static void Describe(auto& type) {
        type.Field("mixer", &MixerSnapshot::mixer);
        type.Field("name", &MixerSnapshot::name);
    }
};

} // namespace engine::audio
