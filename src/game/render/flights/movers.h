// Components that move the particles of an effect to their target. Lengths are in units of the world, so the particle
// systems must simulate in world space. A particle system that loops never arrives.
#pragma once

#include "engine/graphics/particles.h"
#include "engine/ui/text.h"

namespace render {

// Waits for its delay, then moves its particles in every frame, and calls back when all of them have arrived.
class Mover : public engine::scene::Component {
public:
    // The distance to the target at which a particle counts as arrived.
    float check_distance_accuracy = 0.1f;
    float move_delay = 0; // seconds

    Mover& Play(engine::Vector3 target);
    // Drops the call-backs without calling them.
    void Stop();
    bool IsPlaying() const { return is_playing_; }

    Mover& WithMoveDelay(float seconds);
    Mover& WithCompleteCallback(std::function<void()> callback);

    void LateUpdate(float seconds) override;
    void OnDisable() override { Stop(); }

    static void Describe(auto& type) {
        type.Field("check_distance_accuracy", &Mover::check_distance_accuracy);
        type.Field("move_delay", &Mover::move_delay);
    }

protected:
    enum class Progress { OnTheWay, Arrived };
    virtual void RestartParticles() = 0;
    virtual void OnMoveStart() {}
    virtual Progress Move(float seconds) = 0;
    virtual void OnStop() {}

    engine::Vector3 target_position_;

private:
    engine::Routine StartAfterDelay(engine::Vector3 target);

    std::function<void()> completed_;
    RoutineId delay_ = 0;
    bool is_playing_ = false, is_moving_ = false;
};

// Steers every particle of one system.
class MoveParticlesComponent : public Mover {
public:
    engine::Ref<engine::graphics::ParticleSystem> particle_system;

    // Called for each particle that arrives, with the number of particles that arrived before it.
    MoveParticlesComponent& WithParticleMoveCompletedCallback(std::function<void(int)> callback);

    static void Describe(auto& type) {
        type.template Base<Mover>();
        type.Field("particle_system", &MoveParticlesComponent::particle_system);
    }

protected:
    virtual void MoveParticle(engine::graphics::Particle& particle, float seconds) = 0;
    void OnStop() override;

private:
    void RestartParticles() override;
    Progress Move(float seconds) override;

    std::function<void(int)> particle_arrived_;
    int arrived_count_ = 0;
};

class MoveBySpeedParticlesComponent final : public MoveParticlesComponent {
public:
    float move_speed = 0;

    static void Describe(auto& type) {
        type.template Base<MoveParticlesComponent>();
        type.Field("move_speed", &MoveBySpeedParticlesComponent::move_speed);
    }

private:
    void MoveParticle(engine::graphics::Particle& particle, float seconds) override;
};

// The distance from the straight way to the target, by the part of the way that is done.
struct SidewaysCurves {
    engine::animation::Curve move_offset_x_curve{{{0.f, 0.f}}}, move_offset_y_curve = move_offset_x_curve;

    engine::Vector2 OffsetAt(float part) const { return {move_offset_x_curve.At(part), move_offset_y_curve.At(part)}; }

    static void Describe(auto& type) {
        type.Field("move_offset_x_curve", &SidewaysCurves::move_offset_x_curve);
        type.Field("move_offset_y_curve", &SidewaysCurves::move_offset_y_curve);
    }
};

class MoveByCurveParticlesComponent final : public MoveParticlesComponent, public SidewaysCurves {
public:
    // The part of the way that a particle has done, by the part of its life that is over.
    engine::animation::Curve move_time_curve;

    static void Describe(auto& type) {
        type.template Base<MoveParticlesComponent>();
        type.template Base<SidewaysCurves>();
        type.Field("move_time_curve", &MoveByCurveParticlesComponent::move_time_curve);
    }

private:
    void MoveParticle(engine::graphics::Particle& particle, float seconds) override;
    void OnStop() override;

    std::unordered_map<std::uint32_t, engine::Vector3> starts_; // by a particle's seed
};

// Moves one object. Ends when the object has arrived and the particles that it left behind are gone.
class MoveParticleTrailComponent final : public Mover, public SidewaysCurves {
public:
    engine::Ref<engine::scene::SceneObject> moved_object;
    std::vector<engine::Ref<engine::graphics::ParticleSystem>> particle_systems;
    float move_speed = 0;

    static void Describe(auto& type) {
        type.template Base<Mover>();
        type.template Base<SidewaysCurves>();
        type.Field("moved_object", &MoveParticleTrailComponent::moved_object);
        type.Field("particle_systems", &MoveParticleTrailComponent::particle_systems);
        type.Field("move_speed", &MoveParticleTrailComponent::move_speed);
    }

private:
    void RestartParticles() override;
    void OnMoveStart() override;
    Progress Move(float seconds) override;

    engine::Vector2 start_, on_straight_way_;
};

// The number where a flight starts.
struct AmountComponent final : engine::scene::Component {
    engine::Ref<engine::ui::Text> amount;

    void SetAmount(const std::string& text) {
        if (amount) amount->SetText(text);
    }

    static void Describe(auto& type) { type.Field("amount", &AmountComponent::amount); }
};

} // namespace render
