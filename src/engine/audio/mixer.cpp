/*
 * Works out values when they are asked for, so nothing has to be advanced each frame. A course
 * holds its target, start and duration, and Get blends towards it by the world's real time. Gain
 * reads its volumes through Get and so follows the courses too.
 */
#include "engine/audio/mixer.h"

#include "engine/base/log.h"
#include "engine/scene/world.h"

namespace engine::audio {

static float Now() {
    const scene::World* const world = scene::World::Current();
    return world ? world->RealTime() : 0;
}

std::optional<float> Mixer::Get(const std::string& parameter) const {
    const auto value = parameters.find(parameter);
    if (value == parameters.end()) return std::nullopt;
    const auto course = courses_.find(parameter);
    if (course == courses_.end()) return value->second;
    const auto& [target, start, seconds] = course->second;
    // From 0 to -20 in 2 seconds, half a second after the start: part is 0.25 and the value -5. A
    // course without duration is at its target at once.
    const float part = seconds > 0 ? std::clamp((Now() - start) / seconds, 0.f, 1.f) : 1;
    return part == 1 ? target : Lerp(value->second, target, part);
}

void Mixer::Set(const std::string& parameter, float value) {
    const auto present = parameters.find(parameter);
    if (present == parameters.end()) return;
    present->second = value;
    courses_.erase(parameter);
}

void Mixer::MoveTo(const std::vector<Part>& parts, float seconds) {
    // A parameter is divided only by the weights of the snapshots that name it: -20 with weight 1
    // and 0 with weight 3 give -20 / 4 = -5.
    std::map<std::string, std::pair<float, float>> sums; // of values and weights
    for (const auto& [name, weight] : parts) {
        const auto snapshot = snapshots.find(name);
        if (snapshot == snapshots.end()) LogWarning("audio.Mixer", this->name + " has no snapshot " + name);
        if (snapshot == snapshots.end() || weight <= 0) continue;
        for (const auto& [parameter, value] : snapshot->second) {
            sums[parameter].first += value * weight;
            sums[parameter].second += weight;
        }
    }
    for (const auto& [parameter, sum] : sums) {
        const auto present = Get(parameter);
        if (!present) continue;
        // Makes the present value the start of the new course; without this, a parameter still on
        // its way would jump back.
        Set(parameter, *present);
        courses_[parameter] = {sum.first / sum.second, Now(), seconds};
    }
}

float Mixer::Gain(const std::string& group) const {
    float decibels = 0;
    std::size_t steps = 0;
    // Groups that lead in a circle are heard once.
    for (auto one = groups.find(group); one != groups.end() && steps++ < groups.size();
         one = groups.find(one->second.into))
        decibels += Get(one->second.volume).value_or(0);
    // -20 decibels give a factor of 0.1; -80 and less are silence.
    return decibels <= -80 ? 0 : std::pow(10.f, decibels / 20);
}

} // namespace engine::audio
