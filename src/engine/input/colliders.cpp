/*
 * Finds the colliders that lie under a point or along a line. A collider enters itself in a list
 * of its world when it is enabled and leaves it when disabled, and both searches walk this list in
 * order. The base class carries a world point into the space of the object, where the shape
 * decides.
 */
#include "engine/input/colliders.h"

namespace engine::input {

namespace {
// The pointers are not owned: a collider has to be disabled before it is destroyed, or the
// searches would follow a dangling pointer.
struct ActiveColliders {
    explicit ActiveColliders(scene::World&) {}
    std::vector<Collider*> all;
};
} // namespace

void Collider::OnEnable() { GetWorld().Part<ActiveColliders>().all.push_back(this); }
void Collider::OnDisable() { std::erase(GetWorld().Part<ActiveColliders>().all, this); }

bool Collider::Contains(Vector2 world_point) const {
    const Matrix& to_world = GetObject().ToWorld();
    // A flat matrix has no inverse that could carry the point back.
    if (to_world.IsFlat()) return false;
    // Along z a point of the screen is any depth: the one at which the object lies.
    const Vector3 point(world_point, (to_world * Vector3()).z);
    return ContainsLocal((to_world.Inverse() * point).XY());
}

bool BoxCollider::ContainsLocal(Vector2 point) const {
    const Vector2 away = point - centre;
    return std::abs(away.x) <= size.x / 2 && std::abs(away.y) <= size.y / 2;
}

Rectangle BoxCollider::Bounds() const {
    const auto corner = [this](float x, float y) {
        // With centre (0, 0) and size (2, 1), the corner (-1, 1) is (-1, 0.5) before the object's
        // matrix is applied.
        return (GetObject().ToWorld() * Vector3(centre + size * Vector2{x, y} * 0.5f)).XY();
    };
    const Vector2 corners[] = {corner(-1, -1), corner(-1, 1), corner(1, 1), corner(1, -1)};
    const auto [left, right] = std::ranges::minmax(corners, {}, &Vector2::x);
    const auto [bottom, top] = std::ranges::minmax(corners, {}, &Vector2::y);
    return {left.x, bottom.y, right.x - left.x, top.y - bottom.y};
}

bool CircleCollider::ContainsLocal(Vector2 point) const { return (point - centre).Length() <= radius; }

void CastRay(scene::World& world, Vector3 from, Vector3 to, std::vector<RayHit>& hits) {
    hits.clear();
    for (Collider* const collider : world.Part<ActiveColliders>().all) {
        const Matrix to_local = collider->GetObject().ToWorld().Inverse();
        // Local z tells the side of the shape's plane: a positive product means that both ends lie
        // on the same side, equal values that the line runs parallel to it.
        const float start = (to_local * from).z, end = (to_local * to).z;
        // It has to pass through the plane of the shape.
        if (start == end || start * end > 0) continue;
        // With start 2 and end -6 the line crosses at 2 / 8, a quarter of the way.
        const Vector3 point = Lerp(from, to, start / (start - end));
        if (collider->Contains(point.XY())) hits.push_back({collider, point});
    }
}

void FindCollidersAt(scene::World& world, Vector2 point, std::vector<Collider*>& hits) {
    hits.clear();
    for (Collider* const collider : world.Part<ActiveColliders>().all)
        if (collider->Contains(point)) hits.push_back(collider);
}

} // namespace engine::input
