// One soft shape of a moving background.
#pragma once

#include "library/shader_effects/shared/vocabulary.h"

namespace shader_effects {

NAMED_ENUM(StartDirectType, int,
           Random,   // starts any way, and bounces off the edges
           Constant) // starts as it is told, and comes in again at the other side

// How a shape moves. Every chance is that of one frame.
struct BlurShapeSettings {
    SpritePointer sprite;
    Color color{0.5f, 0, 0, 0.5f};
    float speed = 1, size = 8;
    float min_angular_speed = -45, max_angular_speed = 45; // degrees a second
    float change_angular_speed_probability = 0.002f;
    // Now and then a shape speeds up: the highest extra speed, the acceleration, and the duration in seconds.
    float speed_boost = 1, speed_boost_acceleration = 1, speed_boost_time = 1;
    float speed_boost_probability = 0.002f;
    StartDirectType start_direct = StartDirectType::Random;
    Vector2 direct;

    bool operator==(const BlurShapeSettings&) const = default;
    static void Describe(auto& type) {
        type.Field("sprite", &BlurShapeSettings::sprite);
        type.Field("color", &BlurShapeSettings::color);
        type.Field("speed", &BlurShapeSettings::speed);
        type.Field("size", &BlurShapeSettings::size);
        type.Field("min_angular_speed", &BlurShapeSettings::min_angular_speed);
        type.Field("max_angular_speed", &BlurShapeSettings::max_angular_speed);
        type.Field("change_angular_speed_probability", &BlurShapeSettings::change_angular_speed_probability);
        type.Field("speed_boost", &BlurShapeSettings::speed_boost);
        type.Field("speed_boost_acceleration", &BlurShapeSettings::speed_boost_acceleration);
        type.Field("speed_boost_time", &BlurShapeSettings::speed_boost_time);
        type.Field("speed_boost_probability", &BlurShapeSettings::speed_boost_probability);
        type.Field("start_direct", &BlurShapeSettings::start_direct);
        type.Field("direct", &BlurShapeSettings::direct);
    }
};

// A shape that moves in an area around the world's origin. The area is given by its upper right corner.
class BlurShape {
public:
    // Starts at a random place in the area.
    BlurShape(const BlurShapeSettings& settings, Vector2 area);

    Vector2 Position() const { return position_; }
    void Update(float seconds);
    // Scales the place of the shape together with the area.
    void UpdateBounds(Vector2 area);
    // After a change of the settings the shape starts anew at its present place. Nothing calls this today.
    void CheckSettingsUpdate(const BlurShapeSettings& settings);
    void AddTo(Mesh& all) const;

private:
    void Initialize();
    void DrawAngularSpeed();
    void UpdateBoost(float seconds);
    void Wrap();
    void Bounce(Vector2 heading);

    BlurShapeSettings settings_;
    Mesh mesh_;
    Vector2 area_, position_;
    float angle_ = 0, angular_speed_ = 0; // radians
    float boost_ = 0, boost_seconds_left_ = 0;
};

} // namespace shader_effects
