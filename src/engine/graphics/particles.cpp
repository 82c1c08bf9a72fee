/*
 * Moves particles and trails on the CPU and turns them into meshes. While enabled, each class is
 * subscribed to one phase of the world, and its step updates a list of particles or points. Draw
 * then rebuilds one mesh from that list and adds it to the draw list as a single item. The item
 * only points at the mesh, so the mesh is a member and must stay unchanged until the frame is
 * drawn.
 */
#include "engine/graphics/particles.h"

namespace engine::graphics {

// --- ParticleSystem ---

void ParticleSystem::OnEnable() {
    Renderer::OnEnable();
    // The seed is the instance's id, so systems with different ids differ from each other, while
    // enabling the same one again repeats its sequence.
    random_.seed(std::uint32_t(InstanceId()));
    steps_ = GetWorld().On(scene::Phase::Animate).Subscribe([this](const FrameTime& time) { Step(time.scaled); });
    if (plays_when_enabled) Play();
}

void ParticleSystem::OnDisable() {
    Renderer::OnDisable();
    steps_.End();
    particles_.clear();
    is_emitting_ = is_playing_ = false;
}

void ParticleSystem::Play() {
    is_emitting_ = is_playing_ = true;
    time_ = unborn_ = 0;
}

// Moves the old particles first and bears new ones afterwards, so a new particle is first drawn
// where it began.
void ParticleSystem::Step(float seconds) {
    std::erase_if(particles_, [&](Particle& particle) {
        // Catches those whose time was used up outside of this step, by a caller or by a start
        // lifetime of zero, before they move again.
        if (particle.remaining_lifetime <= 0) return true;
        particle.remaining_lifetime -= seconds;
        particle.velocity += Vector3(gravity * seconds);
        // Without the lower limit a strong drag would turn the particle round: drag 5 over 0.3
        // seconds gives -0.5, which is taken as 0.
        particle.velocity = particle.velocity * std::max(0.f, 1 - drag * seconds);
        particle.position += particle.velocity * seconds;
        particle.rotation += particle.turning * seconds;
        return particle.remaining_lifetime <= 0;
    });
    if (is_emitting_ && seconds > 0) {
        const float before = time_;
        time_ += seconds;
        // The step is split where the round ends. With a duration of 5, going from 4.9 by 0.3
        // emits for 4.9 to 5, then time_ wraps to 0.2 and a looping system emits for 0 to 0.2.
        Emit(before, std::min(time_, duration));
        if (time_ >= duration) {
            is_emitting_ = loops;
            // fmod by zero would give NaN, which would stay in time_ from then on.
            time_ = duration > 0 ? std::fmod(time_, duration) : 0;
            if (loops) Emit(0, time_);
        }
    }
    // Stays true after the last birth until the last particle is gone.
    is_playing_ = is_emitting_ || !particles_.empty();
}

// Bears what is due between two times of the round. The start counts and the end does not, so a
// burst on the border of two steps comes once, and one at time 0 comes in the first step.
void ParticleSystem::Emit(float from, float to) {
    for (const Burst& burst : bursts)
        if ((burst.time >= from && burst.time < to)) Bear(burst.count);
    // The fraction is carried over, or low rates would never bear anything: at 10 a second and
    // steps of 0.016 each adds 0.16, so the seventh reaches 1.12, bears one and keeps 0.12.
    unborn_ += rate * std::max(0.f, to - from);
    const float due = std::floor(unborn_);
    unborn_ -= due;
    Bear(int(due));
}

// Both ends can come up, and they may be given in either order.
float ParticleSystem::Between(Vector2 range) {
    return std::lerp(range.x, range.y, float(random_() - random_.min()) / float(random_.max() - random_.min()));
}

Color ParticleSystem::Birth() {
    const float now = duration > 0 ? time_ / duration : 0;
    const StartColor& start = start_color;
    switch (start.mode) {
        case StartColorMode::Color:
            return start.color;
        case StartColorMode::TwoColors:
            return Lerp(start.color, start.second_color, Between({0, 1}));
        case StartColorMode::Gradient:
            return start.gradient.At(now);
        case StartColorMode::TwoGradients:
            return Lerp(start.gradient.At(now), start.second_gradient.At(now), Between({0, 1}));
        case StartColorMode::RandomColor:
            return start.gradient.At(Between({0, 1}));
    }
    // Reached only when the mode holds a number outside of the enum.
    return {};
}

// Stops at max_particles. What does not fit is dropped, not kept for later, since Emit has already
// taken it off unborn_.
void ParticleSystem::Bear(int count) {
    const bool in_world = simulation_space == SimulationSpace::World;
    const Matrix& to_world = GetObject().ToWorld();
    for (; count > 0 && int(particles_.size()) < max_particles; --count) {
        // 90 degrees is up; with a spread of 20 the angles lie between 70 and 110.
        const float angle = (direction + Between({-spread, spread})) * radians_a_degree;
        const Vector3 way{std::cos(angle), std::sin(angle)};
        // The root spreads them evenly over the disc: a quarter of them land within half the
        // radius, which is a quarter of the area. Without it they would crowd in the middle.
        const float away = radius * std::sqrt(Between({0, 1})), around = Between({0, 360}) * radians_a_degree;
        Particle particle;
        particle.position = {away * std::cos(around), away * std::sin(around)};
        particle.velocity = way * Between(start_speed);
        if (in_world) {
            // Taking off the moved origin leaves rotation and scale but not the object's position,
            // which must not add to a velocity.
            particle.velocity = to_world * particle.velocity - to_world * Vector3();
            particle.position = to_world * particle.position;
        }
        particle.start_lifetime = particle.remaining_lifetime = Between(start_lifetime);
        particle.random_seed = std::uint32_t(random_());
        particle.start_color = Birth();
        particle.start_size = Between(start_size);
        particle.rotation = Between(start_rotation);
        particle.turning = Between(turning);
        particles_.push_back(particle);
    }
}

void ParticleSystem::Draw(DrawList& list, float distance) {
    if (!sprite || particles_.empty()) return;
    const bool in_world = simulation_space == SimulationSpace::World;
    // Particles in the world do not go through the object's matrix, so its scale is measured on
    // its upward axis and put into their size. Local ones get it from the matrix.
    const float scale =
        in_world ? (GetObject().ToWorld() * Vector3{0, 1} - GetObject().ToWorld() * Vector3()).Length() : 1;
    shape_.Clear();
    for (const Particle& particle : particles_) {
        // Runs from 0 at birth to 1 at the end; a lifetime of zero counts as the end instead of
        // dividing by it.
        const float age = particle.start_lifetime > 0 ? 1 - particle.remaining_lifetime / particle.start_lifetime : 1;
        const float size = particle.start_size * size_over_life.At(age) * scale;
        const Color32 start = particle.start_color;
        const Color color =
            color_over_life.At(age) * Color{start.r / 255.f, start.g / 255.f, start.b / 255.f, start.a / 255.f};
        const size_t first = shape_.positions.size();
        shape_.Add(sprite->shape,
                   Matrix::Placed(particle.position, Rotation::Degrees(particle.rotation), {size, size, 1}));
        // Cuts off any colours beyond the old corners, so that the next resize fills all the new
        // ones with this particle's colour.
        shape_.colors.resize(first);
        shape_.colors.resize(shape_.positions.size(), color);
    }
    DrawItem item = Item(shape_, distance);
    // These positions are in the world already; the object's matrix would move them twice.
    if (in_world) item.matrix = {};
    item.texture = sprite->Picture().get();
    list.Add(item);
}

std::pair<Vector3, Vector3> ParticleSystem::Bounds() const {
    Mesh places;
    for (const Particle& particle : particles_)
        places.positions.push_back(
            simulation_space == SimulationSpace::World ? particle.position : GetObject().ToWorld() * particle.position);
    return places.Bounds();
}

// --- TrailRenderer ---

void TrailRenderer::OnEnable() {
    Renderer::OnEnable();
    steps_ = GetWorld().On(scene::Phase::Layout).Subscribe([this](const FrameTime& passed) { Step(passed.scaled); });
}

void TrailRenderer::OnDisable() {
    Renderer::OnDisable();
    steps_.End();
}

// A point is added only when the object has moved, so behind an object at rest the trail ages away
// until a single point is left.
void TrailRenderer::Step(float seconds) {
    for (Point& point : points_) point.age += seconds;
    std::erase_if(points_, [this](const Point& point) { return point.age > time; });
    const Vector3 place = GetObject().Position();
    if (points_.empty() || points_.back().place != place) points_.push_back({place, 0});
}

void TrailRenderer::Draw(DrawList& list, float distance) {
    shape_.Clear();
    // The shape is cleared before this, or Bounds would still report the old ribbon.
    if (points_.size() < 2) return;
    const Rectangle picture = sprite ? sprite->OuterUv() : Rectangle{0, 0, 1, 1};
    for (size_t i = 0; i < points_.size(); ++i) {
        // The direction at a point is that from its predecessor to its successor; at both ends the
        // point itself stands in for the missing one.
        const Vector3 along = points_[std::min(i + 1, points_.size() - 1)].place - points_[i > 0 ? i - 1 : 0].place;
        // The lower limit avoids dividing by zero when both neighbours are in the same place, as
        // after a step there and back. The ribbon has no width there.
        const float length = std::max(along.Length(), 1e-6f), age = time > 0 ? points_[i].age / time : 0;
        const Vector3 side = Vector3(-along.y, along.x) * (std::lerp(start_width, end_width, age) / 2 / length);
        shape_.positions.insert(shape_.positions.end(), {points_[i].place + side, points_[i].place - side});
        shape_.uv[0].insert(shape_.uv[0].end(), {{picture.x + age * picture.width, picture.Top()},
                                                 {picture.x + age * picture.width, picture.y}});
        shape_.colors.insert(shape_.colors.end(), 2, color.At(age));
        const auto corner = std::uint32_t(i) * 2;
        // Two corners for each point: point 1 has corners 2 and 3 and joins those of point 0 with
        // the triangles 0 1 2 and 1 2 3.
        if (i > 0)
            shape_.indices.insert(shape_.indices.end(),
                                  {corner - 2, corner - 1, corner, corner - 1, corner, corner + 1});
    }
    DrawItem item = Item(shape_, distance);
    item.matrix = {};
    if (sprite) item.texture = sprite->Picture().get();
    list.Add(item);
}

} // namespace engine::graphics
