// Many small pictures that fly about, and trails behind what moves.
#pragma once

#include <random>

#include "engine/animation/curve.h"
#include "engine/graphics/renderer.h"

namespace engine::graphics {

struct Particle {
    Vector3 position, velocity; // in the world, or in the object's space
    float start_lifetime = 1;
    // In seconds. A particle with none left disappears in the next frame.
    float remaining_lifetime = 1;
    std::uint32_t random_seed = 0; // its own, all its life
    Color32 start_color;
    float start_size = 1;
    float rotation = 0, turning = 0; // degrees, and degrees a second
};

NAMED_ENUM(StartColorMode, int, Color, TwoColors, Gradient, TwoGradients, RandomColor)

// What colour particles begin with: one, one between two, that of a gradient at the time of their birth, one between
// two gradients at that time, or any of a gradient.
struct StartColor {
    StartColorMode mode = StartColorMode::Color;
    Color color, second_color;
    animation::Gradient gradient, second_gradient;

    static void Describe(auto& type) {
        type.Field("mode", &StartColor::mode);
        type.Field("color", &StartColor::color);
        type.Field("second_color", &StartColor::second_color);
        type.Field("gradient", &StartColor::gradient);
        type.Field("second_gradient", &StartColor::second_gradient);
    }
};

NAMED_ENUM(SimulationSpace, int, Local, World)

// `count` particles that begin at the same `time`, in seconds after the start of the round.
struct Burst {
    float time = 0;
    int count = 10;
    static void Describe(auto& type) {
        type.Field("time", &Burst::time);
        type.Field("count", &Burst::count);
    }
};

class ParticleSystem final : public Renderer {
public:
    std::shared_ptr<Sprite> sprite;
    bool plays_when_enabled = true;
    bool loops = true;
    float duration = 5; // of one round, in seconds
    int max_particles = 1000;
    SimulationSpace simulation_space = SimulationSpace::World;

    // --- birth ---
    float rate = 10; // a second
    std::vector<Burst> bursts;
    float radius = 0;                   // of the disc where they begin
    float direction = 90, spread = 180; // degrees; they fly off this much to either side
    // Each particle gets a random value between the two.
    Vector2 start_lifetime{1, 1}, start_speed{1, 1}, start_size{1, 1}, start_rotation, turning;
    StartColor start_color;

    // --- life ---
    Vector2 gravity;                           // units a second, every second
    float drag = 0;                            // part of its speed that one loses in a second
    animation::Curve size_over_life{{{0, 1}}}; // times its start size
    animation::Gradient color_over_life;

    // Begins a new round. Particles of the last one stay.
    void Play();
    // Emits no more particles. Those that exist live on to their end.
    void Stop() { is_emitting_ = false; }
    void Clear() { particles_.clear(); }
    bool IsEmitting() const { return is_emitting_; }
    // Whether there are particles, or more will come.
    bool IsPlaying() const { return is_playing_; }
    bool IsStopped() const { return !is_playing_; }

    // The particles that exist, in the order of their birth. Callers may change them.
    std::span<Particle> Particles() { return particles_; }

    std::pair<Vector3, Vector3> Bounds() const override;
    void Draw(DrawList& list, float distance) override;
    void OnEnable() override;
    void OnDisable() override;

    static void Describe(auto& type) {
        type.template Base<Renderer>();
        type.Field("sprite", &ParticleSystem::sprite);
        type.Field("plays_when_enabled", &ParticleSystem::plays_when_enabled);
        type.Field("loops", &ParticleSystem::loops);
        type.Field("duration", &ParticleSystem::duration);
        type.Field("max_particles", &ParticleSystem::max_particles);
        type.Field("simulation_space", &ParticleSystem::simulation_space);
        type.Field("rate", &ParticleSystem::rate);
        type.Field("bursts", &ParticleSystem::bursts);
        type.Field("radius", &ParticleSystem::radius);
        type.Field("direction", &ParticleSystem::direction);
        type.Field("spread", &ParticleSystem::spread);
        type.Field("start_lifetime", &ParticleSystem::start_lifetime);
        type.Field("start_speed", &ParticleSystem::start_speed);
        type.Field("start_size", &ParticleSystem::start_size);
        type.Field("start_rotation", &ParticleSystem::start_rotation);
        type.Field("turning", &ParticleSystem::turning);
        type.Field("start_color", &ParticleSystem::start_color);
        type.Field("gravity", &ParticleSystem::gravity);
        type.Field("drag", &ParticleSystem::drag);
        type.Field("size_over_life", &ParticleSystem::size_over_life);
        type.Field("color_over_life", &ParticleSystem::color_over_life);
        type.Operation("Play", &ParticleSystem::Play);
        type.Operation("Stop", &ParticleSystem::Stop);
    }

private:
    void Step(float seconds);
    void Emit(float from, float to);
    void Bear(int count);
    float Between(Vector2 range);
    Color Birth();

    std::vector<Particle> particles_;
    std::minstd_rand random_;
    bool is_emitting_ = false, is_playing_ = false;
    float time_ = 0, unborn_ = 0; // into the round; parts of a particle that are due
    Mesh shape_;
    Subscription steps_;
};

// A ribbon along the path that its object has taken.
class TrailRenderer final : public Renderer {
public:
    std::shared_ptr<Sprite> sprite; // laid along it; none is plain
    float time = 0.5f;              // seconds until it is gone
    float start_width = 0.2f, end_width = 0;
    animation::Gradient color; // from the object to the end

    void Clear() { points_.clear(); }

    std::pair<Vector3, Vector3> Bounds() const override { return shape_.Bounds(); }
    void Draw(DrawList& list, float distance) override;
    void OnEnable() override;
    void OnDisable() override;

    static void Describe(auto& type) {
        type.template Base<Renderer>();
        type.Field("sprite", &TrailRenderer::sprite);
        type.Field("time", &TrailRenderer::time);
        type.Field("start_width", &TrailRenderer::start_width);
        type.Field("end_width", &TrailRenderer::end_width);
        type.Field("color", &TrailRenderer::color);
        type.Operation("Clear", &TrailRenderer::Clear);
    }

private:
    struct Point {
        Vector3 place;
        float age;
    };
    void Step(float seconds);

    std::vector<Point> points_; // the oldest first
    Mesh shape_;
    Subscription steps_;
};

} // namespace engine::graphics
