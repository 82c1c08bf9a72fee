// Ways across flat ground.
#pragma once

#include <array>
#include <vector>

#include "engine/base/geometry.h"

namespace window_layer::placement {

enum class NavMeshPathStatus {
    Complete,
    Partial, // the end can't be reached; the path leads to the corner that is nearest to it
    Invalid  // start or end is not on the ground
};

struct NavMeshPath {
    NavMeshPathStatus status = NavMeshPathStatus::Invalid;
    std::vector<engine::Vector3> corners;
};

// The ground that can be walked on. Made for dozens of triangles, not thousands.
struct NavMesh {
    using Triangle = std::array<engine::Vector2, 3>;
    std::vector<Triangle> triangles;

    // The shortest way that never leaves the ground.
    NavMeshPath CalculatePath(engine::Vector2 start, engine::Vector2 end) const;
};

struct NavMeshExtensions {
    // True when the path is complete.
    static bool TryGetPath(const NavMesh& ground, engine::Vector2 start, engine::Vector2 end, NavMeshPath& path);
    // None with fewer than two corners.
    static std::optional<float> TryGetPathLength(const NavMeshPath& path);
    // Both are false when a length is not known.
    static bool IsLongerThan(const NavMeshPath& path, const NavMeshPath& other);
    static bool IsShorterThan(const NavMeshPath& path, const NavMeshPath& other) { return IsLongerThan(other, path); }
};

} // namespace window_layer::placement
