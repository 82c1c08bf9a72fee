/*
 * Steps the movers through their states and their particles through space. `Play` starts the
 * particles and a delay; after that, `LateUpdate` calls the subclass's `Move` in each frame until
 * it reports arrival. `Stop` leaves any of these states and lets the subclass clean up in
 * `OnStop`. It also drops the call-backs, so they must be set again for each flight.
 */
#include "game/render/flights/movers.h"

#include "engine/waiting/waits.h"

namespace render {

using namespace engine;
using graphics::Particle;

namespace {

// Never passes the target: with 5 units to go, a step of 2 covers two fifths of the way, and a
// step of 6 ends exactly on `to`. Testing for zero first avoids a division by zero.
Vector3 Towards(Vector3 from, Vector3 to, float step) {
    const float distance = (to - from).Length();
    return distance == 0 || distance <= step ? to : from + (to - from) * (step / distance);
}

} // namespace

// --- Mover ---

Mover& Mover::Play(Vector3 target) {
    // The particles appear at once. During the delay they follow only their own system, as
    // steering begins after it.
    RestartParticles();
    is_playing_ = true;
    delay_ = StartRoutine(StartAfterDelay(target));
    return *this;
}

Routine Mover::StartAfterDelay(Vector3 target) {
    co_await Seconds(move_delay);
    target_position_ = target;
    is_moving_ = true;
    OnMoveStart();
}

void Mover::Stop() {
    is_playing_ = is_moving_ = false;
    completed_ = nullptr;
    // A delay that still runs would otherwise set `is_moving_` after the stop.
    StopRoutine(std::exchange(delay_, 0));
    OnStop();
}

Mover& Mover::WithMoveDelay(float seconds) {
    move_delay = seconds;
    return *this;
}

Mover& Mover::WithCompleteCallback(std::function<void()> callback) {
    completed_ = std::move(callback);
    return *this;
}

void Mover::LateUpdate(float seconds) {
    if (!is_moving_ || Move(seconds) == Progress::OnTheWay) return;
    // Stopped before the call-back, which may start the mover again.
    const auto completed = std::move(completed_);
    Stop();
    if (completed) completed();
}

// --- particles ---

MoveParticlesComponent& MoveParticlesComponent::WithParticleMoveCompletedCallback(std::function<void(int)> callback) {
    particle_arrived_ = std::move(callback);
    return *this;
}

void MoveParticlesComponent::RestartParticles() {
    if (particle_system) particle_system->Play();
}

Mover::Progress MoveParticlesComponent::Move(float seconds) {
    // An empty list alone proves nothing, because it is also empty before the first particle is
    // emitted. The system must have stopped as well.
    if (!particle_system || (particle_system->Particles().empty() && particle_system->IsStopped()))
        return Progress::Arrived;
    int arrivals = 0;
    for (Particle& particle : particle_system->Particles()) {
        if ((particle.position - target_position_).Length() > check_distance_accuracy) {
            MoveParticle(particle, seconds);
        } else {
            // The particle's life is ended instead of erasing it from the list that is being
            // walked. The call-backs wait until after the loop for the same reason.
            particle.remaining_lifetime = 0;
            ++arrivals;
        }
    }
    // Each call may stop the mover, which also clears the call-back.
    for (; arrivals > 0 && particle_arrived_; --arrivals) std::function{particle_arrived_}(arrived_count_++);
    // Said even after the last arrival; the end is noticed in a later frame. A call-back may also
    // have started the mover again, and `Arrived` would stop that new flight.
    return Progress::OnTheWay;
}

void MoveParticlesComponent::OnStop() {
    if (particle_system) particle_system->Stop();
    particle_arrived_ = nullptr;
    arrived_count_ = 0;
}

void MoveBySpeedParticlesComponent::MoveParticle(Particle& particle, float seconds) {
    particle.position = Towards(particle.position, target_position_, move_speed * seconds);
}

void MoveByCurveParticlesComponent::MoveParticle(Particle& particle, float) {
    // Keeps the first position seen for this seed, since the particle's own position is
    // overwritten in each frame.
    const Vector3 start = starts_.try_emplace(particle.random_seed, particle.position).first->second;
    const float life = particle.start_lifetime;
    // With a life of 2 seconds and 1.5 remaining, the curve is read at 0.25. A particle without a
    // lifetime counts as finished.
    const float part = move_time_curve.At(life > 0 ? (life - particle.remaining_lifetime) / life : 1);
    // Only the straight way is clamped. A curve value of 1.2 stays at the target here, but reads
    // the sideways curves at 1.2.
    const Vector2 straight = Lerp(start.XY(), target_position_.XY(), std::clamp(part, 0.f, 1.f));
    particle.position = {straight + OffsetAt(part), target_position_.z};
}

void MoveByCurveParticlesComponent::OnStop() {
    MoveParticlesComponent::OnStop();
    // A particle of the next flight may have the same seed, and must not begin at an old start.
    starts_.clear();
}

// --- trail ---

void MoveParticleTrailComponent::RestartParticles() {
    for (const auto& system : particle_systems)
        if (system) system->Play();
}

void MoveParticleTrailComponent::OnMoveStart() {
    if (moved_object) start_ = on_straight_way_ = moved_object->Position().XY();
}

Mover::Progress MoveParticleTrailComponent::Move(float seconds) {
    if (!moved_object) return Progress::Arrived;
    const Vector2 target = target_position_.XY();
    const float depth = moved_object->Position().z;
    // Advanced apart from the object, whose position includes the sideways offset. Stepping from
    // there would add the offset up frame after frame.
    on_straight_way_ = Towards(on_straight_way_, target, move_speed * seconds).XY();
    if ((target - on_straight_way_).Length() > check_distance_accuracy) {
        // `start_` cannot equal the target here, unless the accuracy is negative: the distance
        // left would be zero, and this branch would be skipped.
        const float part = std::min((on_straight_way_ - start_).Length() / (target - start_).Length(), 1.f);
        // The factor takes the offset away towards the end: about 0.97 of it is left at half the
        // way, 0.41 at nine tenths and none at the target. The object therefore lands without a
        // jump, whatever the curves end with.
        moved_object->SetPosition({on_straight_way_ + OffsetAt(part) * (1 - std::pow(part, 5.f)), depth});
        return Progress::OnTheWay;
    }
    moved_object->SetPosition({target, depth});
    const auto has_particles = [](const auto& system) { return system && !system->Particles().empty(); };
    // The object waits at the target while any system still has particles. Empty references do not
    // count.
    return std::ranges::any_of(particle_systems, has_particles) ? Progress::OnTheWay : Progress::Arrived;
}

} // namespace render
