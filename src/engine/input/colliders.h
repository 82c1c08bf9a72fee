// Shapes that a finger can hit in the world: cells of the board, places on the map.
#pragma once

#include "engine/scene/world.h"

namespace engine::input {

// A shape in the x-y plane of its object, with which it moves.
class Collider : public scene::Component {
public:
    bool Contains(Vector2 world_point) const;

    void OnEnable() override;
    void OnDisable() override;

protected:
    virtual bool ContainsLocal(Vector2 point) const = 0;
};

class BoxCollider final : public Collider {
public:
    Vector2 centre, size{1, 1};

    // The smallest upright rectangle in the world that contains the collider.
    Rectangle Bounds() const;

    static void Describe(auto& type) {
        type.Field("centre", &BoxCollider::centre);
        type.Field("size", &BoxCollider::size);
    }

protected:
    bool ContainsLocal(Vector2 point) const override;
};

class CircleCollider final : public Collider {
public:
    Vector2 centre;
    float radius = 0.5f;

    static void Describe(auto& type) {
        type.Field("centre", &CircleCollider::centre);
        type.Field("radius", &CircleCollider::radius);
    }

protected:
    bool ContainsLocal(Vector2 point) const override;
};

// Replaces `hits` by all active colliders that contain the point, whatever their z, in the order in which they became
// active.
void FindCollidersAt(scene::World& world, Vector2 point, std::vector<Collider*>& hits);

// Replaces `hits` by all active colliders that the line between two points crosses, in the order in which they became
// active.
struct RayHit {
    Collider* collider;
    Vector3 point;
};
void CastRay(scene::World& world, Vector3 from, Vector3 to, std::vector<RayHit>& hits);

} // namespace engine::input
