/*
 * Turns progress or time into a number or a colour. Eased splits its enumeration value into a
 * family and a form, and gets the "Out" and "InOut" forms by mirroring the gentle start. A Curve
 * settles the slopes at its keys once, in its constructor, so that At needs just a search and one
 * cubic. Gradient looks up colour and alpha separately and joins them, and the field traits at the
 * end carry a curve to and from data.
 */
#include "engine/animation/curve.h"

#include <numbers>

namespace engine::animation {

namespace {

constexpr float pi = std::numbers::pi_v<float>;

float Bounce(float left) {
    // Four arcs, each a quarter as high as the one before.
    const float part = 1 - left;
    float middle = 0, height = 0;
    // The later tests overwrite the earlier ones, so their order matters. For `left` 0.5 the
    // second arc counts, and the result is 1 - (0.0156 + 0.75) = 0.234.
    if (part >= 1 / 2.75f) middle = 1.5f / 2.75f, height = 0.75f;
    if (part >= 2 / 2.75f) middle = 2.25f / 2.75f, height = 0.9375f;
    if (part >= 2.5f / 2.75f) middle = 2.625f / 2.75f, height = 0.984375f;
    return 1 - (7.5625f * (part - middle) * (part - middle) + height);
}

// The "In" form of the families, in the order of the enumeration.
float Gently(int family, float part) {
    // Families 1 to 4 reach the default and are powers: InQuad is family 1 and squares, InQuint is
    // family 4 and takes the fifth power.
    switch (family) {
        case 0:
            return 1 - std::cos(part * pi / 2);
        case 5:
            // At 0 this would be about 0.001 instead of 0. Eased answers both ends itself, so the
            // jump stays out of sight.
            return std::exp2(10 * (part - 1));
        case 6:
            return 1 - std::sqrt(std::max(0.f, 1 - part * part));
        case 7:
            return -std::exp2(10 * (part - 1)) * std::sin((part - 1.075f) * 2 * pi / 0.3f);
        case 8:
            return part * part * (2.70158f * part - 1.70158f);
        case 9:
            return Bounce(part);
        default:
            return std::pow(part, float(family + 1));
    }
}

} // namespace

float Eased(Ease ease, float part) {
    // Linear has to leave here, because its number 0 fits none of the groups of three below.
    if (ease == Ease::Linear || part <= 0 || part >= 1) return std::clamp(part, 0.f, 1.f);
    // OutQuad is number 5: (5 - 1) / 3 is family 1, and the remainder 1 is the "Out" form.
    const int family = (int(ease) - 1) / 3, form = (int(ease) - 1) % 3;
    if (form == 0) return Gently(family, part);
    if (form == 1) return 1 - Gently(family, 1 - part);
    return part < 0.5f ? Gently(family, 2 * part) / 2 : 1 - Gently(family, 2 - 2 * part) / 2;
}

Curve::Curve(const std::vector<std::vector<float>>& keys) {
    for (const auto& numbers : keys) {
        if (numbers.size() < 2 || numbers.size() > 4) throw FormatError("a key of a curve is [time, value]");
        // Equal times are allowed and make the curve jump.
        if (!keys_.empty() && numbers[0] < keys_.back().time) throw FormatError("the keys of a curve go back in time");
        keys_.push_back({numbers[0], numbers[1]});
    }
    // The slope of the straight line from this key to the next, or 0 between keys of equal time,
    // which would divide by zero.
    const auto rise = [&](std::size_t key) {
        const float time = keys_[key + 1].time - keys_[key].time;
        return time > 0 ? (keys_[key + 1].value - keys_[key].value) / time : 0;
    };
    for (std::size_t i = 0; i < keys_.size(); ++i) {
        Key& key = keys_[i];
        // The missing neighbour of an end key counts as level. Rises of 1 and 3 give the slope 2 *
        // 1 * 3 / 4 = 1.5; rises of opposite sign leave it at 0.
        const float before = i > 0 ? rise(i - 1) : 0, after = i + 1 < keys_.size() ? rise(i) : 0;
        // The harmonic mean of the rises never lets the curve past its keys.
        if (before * after > 0) key.slope_before = key.slope_after = 2 * before * after / (before + after);
        if (keys[i].size() > 2) key.slope_before = key.slope_after = keys[i][2];
        if (keys[i].size() > 3) key.slope_after = keys[i][3];
    }
}

float Curve::At(float time) const {
    if (keys_.empty()) return std::clamp(time, 0.f, 1.f);
    // Finds the first key later than `time`. Of several keys at the same time the last becomes
    // `a`, so `span` is above zero.
    const auto after = std::ranges::upper_bound(keys_, time, {}, &Key::time);
    if (after == keys_.begin()) return keys_.front().value;
    if (after == keys_.end()) return keys_.back().value;
    const Key &a = after[-1], &b = *after;
    const float span = b.time - a.time, t = (time - a.time) / span, left = 1 - t;
    // A cubic Hermite piece. Slopes are per unit of time, so `span` converts them to the scale of
    // `t`.
    return a.value * (1 + 2 * t) * left * left + b.value * (3 - 2 * t) * t * t +
           a.slope_after * span * t * left * left - b.slope_before * span * t * t * left;
}

Color Gradient::At(float time) const {
    // The value at `time` on straight lines through the keys.
    const auto value_at = [time](const auto& keys, auto key_time, auto key_value, auto missing) {
        if (keys.empty()) return missing;
        // The binary search relies on keys that are already in order of time.
        const auto after = std::ranges::upper_bound(keys, time, {}, key_time);
        if (after == keys.begin()) return std::invoke(key_value, keys.front());
        if (after == keys.end()) return std::invoke(key_value, keys.back());
        const float start = std::invoke(key_time, after[-1]), end = std::invoke(key_time, *after);
        return Lerp(std::invoke(key_value, after[-1]), std::invoke(key_value, *after), (time - start) / (end - start));
    };
    const Color color = value_at(colors, &ColorKey::time, &ColorKey::color, Color());
    // The two alphas multiply: 0.5 in the colour and 0.5 in `alphas` give 0.25.
    return color.WithAlpha(color.a * value_at(alphas, &Vector2::x, &Vector2::y, 1.f));
}

} // namespace engine::animation

namespace engine {

using animation::Curve;

FieldType FieldTraits<Curve>::Make() {
    using Keys = std::vector<std::vector<float>>;
    return {.form = FieldForm::List,
            .element = &FieldTypeOf<std::vector<float>>(),
            .copy = detail::CopyMember<Curve>,
            .write = [](const void* field) -> Value {
                // Writes four numbers for each key, so calculated slopes come back as given ones
                // and the curve reads back the same.
                Keys keys;
                for (const Curve::Key& key : static_cast<const Curve*>(field)->Keys())
                    keys.push_back({key.time, key.value, key.slope_before, key.slope_after});
                return ToValue(keys);
            },
            .read = [](const Value& value, void* field,
                       ReferenceSource*) { *static_cast<Curve*>(field) = Curve(FromValue<Keys>(value)); }};
}

} // namespace engine
