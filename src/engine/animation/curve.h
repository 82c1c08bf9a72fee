// Values over time, drawn by whoever writes the content.
#pragma once

#include <vector>

#include "engine/data/type.h"

namespace engine::animation {

// The usual ways from a beginning to an end; "In" starts gently, "Out" ends gently.
NAMED_ENUM(Ease, int, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic,
           InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc, OutCirc,
           InOutCirc, InElastic, OutElastic, InOutElastic, InBack, OutBack, InOutBack, InBounce, OutBounce, InOutBounce)
// The progress of a movement when this part of its time has passed, both from 0 to 1. Some go beyond 1 on the way.
float Eased(Ease ease, float part);

// Passes through keys and stays at the first and last outside them. In data, a list of [time, value]:
//     [[0, 1], [0.1, 1.2], [0.3, 1]]
// It is smooth, level where it turns and at its ends, and never goes past its keys. A third number sets the slope at a
// key, a fourth the slope after it. Without keys it is the straight line from 0 to 1.
class Curve {
public:
    struct Key {
        float time = 0, value = 0;
        float slope_before = 0, slope_after = 0;
        bool operator==(const Key&) const = default;
    };

    Curve() = default;
    // Each key is a list of two to four numbers. They are ordered by time.
    explicit Curve(const std::vector<std::vector<float>>& keys);

    float At(float time) const;
    const std::vector<Key>& Keys() const { return keys_; }
    bool operator==(const Curve&) const = default;

private:
    std::vector<Key> keys_;
};

// Colour and alpha have keys of their own, with straight lines between them.
struct Gradient {
    struct ColorKey {
        float time = 0;
        Color color;
        static void Describe(auto& type) {
            type.Field("time", &ColorKey::time);
            type.Field("color", &ColorKey::color);
        }
    };
    std::vector<ColorKey> colors;
    std::vector<Vector2> alphas; // [time, alpha]

    Color At(float time) const;

    static void Describe(auto& type) {
        type.Field("colors", &Gradient::colors);
        type.Field("alphas", &Gradient::alphas);
    }
};

} // namespace engine::animation

namespace engine {

template <>
struct FieldTraits<animation::Curve> {
    static FieldType Make();
};

} // namespace engine
