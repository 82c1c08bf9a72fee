// Colours that change from one to the next.
#pragma once

#include <vector>

#include "engine/base/geometry.h"

namespace engine::graphics {

// Colour and alpha have keys of their own, in order of time from 0 to 1. Without keys it is white and opaque.
struct Gradient {
    struct ColorKey {
        float time = 0;
        Color color;
        static void Describe(auto& type) {
            type.Field("time", &ColorKey::time);
            type.Field("color", &ColorKey::color);
        }
    };
    struct AlphaKey {
        float time = 0, alpha = 1;
        static void Describe(auto& type) {
            type.Field("time", &AlphaKey::time);
            type.Field("alpha", &AlphaKey::alpha);
        }
    };
    std::vector<ColorKey> colors;
    std::vector<AlphaKey> alphas;

    Color At(float time) const;

    static void Describe(auto& type) {
        type.Field("colors", &Gradient::colors);
        type.Field("alphas", &Gradient::alphas);
    }
};

} // namespace engine::graphics
