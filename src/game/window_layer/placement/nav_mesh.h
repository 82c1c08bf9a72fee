// Finds the shortest path on a flat navigation mesh.
#pragma once

#include <array>
#include <vector>

#include "engine/base/geometry.h"

namespace window_layer::placement {

enum class NavMeshPathStatus {
    Complete,
    Partial, // the end can't be reached; the path leads to the reachable corner nearest to it
    Invalid  // start or end is not on the mesh
};

struct NavMeshPath {
    NavMeshPathStatus status = NavMeshPathStatus::Invalid;
    std::vector<engine::Vector3> corners;
};

// The triangles that can be walked on. Meant for dozens of them: the search is too slow for thousands.
struct NavMesh {
    using Triangle = std::array<engine::Vector2, 3>;
    std::vector<Triangle> triangles;

    NavMeshPath CalculatePath(engine::Vector2 start, engine::Vector2 end) const;
};

struct NavMeshExtensions {
    // Returns whether the path reaches the end.
    static bool TryGetPath(const NavMesh& ground, engine::Vector2 start, engine::Vector2 end, NavMeshPath& path);
    // Returns none for a path with fewer than two corners.
    static std::optional<float> TryGetPathLength(const NavMeshPath& path);
    // Both are false when one of the paths has no length.
    static bool IsLongerThan(const NavMeshPath& path, const NavMeshPath& other);
    static bool IsShorterThan(const NavMeshPath& path, const NavMeshPath& other) { return IsLongerThan(other, path); }
};

} // namespace window_layer::placement
