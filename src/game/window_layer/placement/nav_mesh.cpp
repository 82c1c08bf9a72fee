/*
 * Searches for the shortest way among stops: the start, the end and the distinct corners of the
 * triangles. Two stops are linked when the straight line between them lies on the ground, which
 * holds when the parts of it inside the triangles together cover it without a gap. The search
 * settles stops in order of distance from the start, and the path is then read backwards through
 * the links it left. The extensions measure and compare finished paths.
 */
#include "game/window_layer/placement/nav_mesh.h"

namespace window_layer::placement {

using engine::Vector2;

namespace {

// So that a way along an edge, or from one triangle into the next, is not lost to rounding.
constexpr float slack = 1e-4f;

// Positive when b points to the left of a, negative when to the right: (1, 0) and (0, 1) give 1.
float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }

// From where to where, between 0 and 1, a line is inside a triangle. The first is larger when it never is.
std::pair<float, float> PartInside(const NavMesh::Triangle& triangle, Vector2 from, Vector2 to) {
    const float area = Cross(triangle[1] - triangle[0], triangle[2] - triangle[0]);
    // A triangle without area has no inside, so it gets the empty part.
    if (area == 0) return {1, 0};
    float enters = 0, leaves = 1;
    for (std::size_t i = 0; i < 3; ++i) {
        const Vector2 edge = triangle[(i + 1) % 3] - triangle[i];
        const auto depth = [&](Vector2 point) {
            // The distance from the edge, positive on the inner side. Taking the sign of the area
            // makes this hold for both windings of the triangle.
            return Cross(edge, point - triangle[i]) / std::copysign(edge.Length(), area) + slack;
        };
        const float first = depth(from), last = depth(to);
        if (first < 0 && last < 0) return {1, 0};
        // The share of the way at which the depth passes zero: from -1 to 3 it is -1 / -4 = 0.25.
        // The signs differ here, so the divisor is never zero, even for a line whose two ends are
        // the same point.
        if (first < 0) enters = std::max(enters, first / (first - last));
        if (last < 0) leaves = std::min(leaves, first / (first - last));
    }
    return {enters, leaves};
}

bool IsOnGround(const NavMesh& ground, Vector2 from, Vector2 to) {
    std::vector<std::pair<float, float>> parts;
    for (const auto& triangle : ground.triangles) parts.push_back(PartInside(triangle, from, to));
    // Sorted by entry, a part that starts beyond what is reached shows a gap that no later part
    // can close. Parts 0 to 0.4 and 0.3 to 1 reach 1, but 0 to 0.4 and 0.5 to 1 stop at 0.4. The
    // empty part {1, 0} can't raise the result.
    std::ranges::sort(parts);
    float reached = 0;
    for (const auto& [enters, leaves] : parts)
        if (enters <= reached) reached = std::max(reached, leaves);
    return reached >= 1;
}

struct Stop {
    Vector2 place;
    float distance = INFINITY; // from the start
    const Stop* before = nullptr;
    bool is_settled = false;
};

// Gives null when the stops that are left have no known way from the start, which ends the search.
Stop* NearestUnsettled(std::vector<Stop>& stops) {
    Stop* nearest = nullptr;
    for (Stop& stop : stops)
        if (!stop.is_settled && stop.distance < (nearest ? nearest->distance : INFINITY)) nearest = &stop;
    return nearest;
}

} // namespace

// A shortest way bends only at corners of the ground, so those are the only stops to try.
NavMeshPath NavMesh::CalculatePath(Vector2 start, Vector2 end) const {
    if (!IsOnGround(*this, start, start) || !IsOnGround(*this, end, end)) return {};
    // The start must stay at index 0 and the end at 1. The list may not grow once the search runs,
    // because `before` and the pointers below point into it.
    std::vector<Stop> stops{{start, 0}, {end}};
    for (const Triangle& triangle : triangles)
        for (const Vector2 corner : triangle)
            if (!std::ranges::count(stops, corner, &Stop::place)) stops.push_back({corner});

    const Stop *last = &stops[0], *const goal = &stops[1];
    while (Stop* const here = last == goal ? nullptr : NearestUnsettled(stops)) {
        here->is_settled = true;
        // Remembers the settled stop closest to the end in a straight line, where a partial path
        // will lead. On a tie the one settled earlier stays, which is no farther from the start.
        if (here == goal || (here->place - end).Length() < (last->place - end).Length()) last = here;
        for (Stop& next : stops) {
            const float distance = here->distance + (next.place - here->place).Length();
            // The cheap comparison spares most checks of the ground. It also shuts out settled
            // stops, which are no farther than this one; the slack keeps rounding from reopening
            // them, as the assignment resets `is_settled`.
            if (distance + slack < next.distance && IsOnGround(*this, here->place, next.place))
                next = {next.place, distance, here};
        }
    }

    NavMeshPath path{last == goal ? NavMeshPathStatus::Complete : NavMeshPathStatus::Partial, {}};
    // The start has nothing before it, so the walk ends there. If no stop is nearer to the end,
    // the path is the start alone and has no length.
    for (; last; last = last->before) path.corners.insert(path.corners.begin(), last->place);
    return path;
}

bool NavMeshExtensions::TryGetPath(const NavMesh& ground, Vector2 start, Vector2 end, NavMeshPath& path) {
    path = ground.CalculatePath(start, end);
    return path.status == NavMeshPathStatus::Complete;
}

std::optional<float> NavMeshExtensions::TryGetPathLength(const NavMeshPath& path) {
    if (path.corners.size() < 2) return std::nullopt;
    float length = 0;
    for (std::size_t i = 1; i < path.corners.size(); ++i) length += (path.corners[i] - path.corners[i - 1]).Length();
    return length;
}

bool NavMeshExtensions::IsLongerThan(const NavMeshPath& path, const NavMeshPath& other) {
    const auto length = TryGetPathLength(path), other_length = TryGetPathLength(other);
    return length && other_length && *length > *other_length;
}

} // namespace window_layer::placement
