// How much of the world the location camera shows: the columns of a board, or the width of the level map.
#pragma once

#include "engine/graphics/camera.h"

namespace render {

using engine::Vector2;

class ILocationCameraSizeStrategy {
public:
    virtual ~ILocationCameraSizeStrategy() = default;
    // Half the height that is seen, in units of the world, when the content may take `area` of the screen. Both are in
    // pixels.
    virtual float GetSize(Vector2 screen, Vector2 area) const = 0;
};

// On phones a board fills the width, as far as its cells do not become too small for a finger.
class LocationCameraSizeSudokuGameStrategy final : public ILocationCameraSizeStrategy {
public:
    explicit LocationCameraSizeSudokuGameStrategy(int columns_count) : columns_count_(columns_count) {}
    float GetSize(Vector2 screen, Vector2 area) const override;

private:
    int columns_count_;
};

// On tablets every board is seen whole.
class LocationCameraSizeTabSudokuGameStrategy final : public ILocationCameraSizeStrategy {
public:
    explicit LocationCameraSizeTabSudokuGameStrategy(int columns_count) : columns_count_(columns_count) {}
    float GetSize(Vector2 screen, Vector2 area) const override;

private:
    int columns_count_;
};

class LocationCameraSizeSagaMapStrategy final : public ILocationCameraSizeStrategy {
public:
    float GetSize(Vector2 screen, Vector2 area) const override;
};

// Stands beside the location camera.
class LocationCameraView final : public engine::scene::Component {
public:
    void Initialize(std::unique_ptr<ILocationCameraSizeStrategy> strategy);
    // The part of the screen that the content may take.
    void UpdateSize(Vector2 area);
    // What of the screen's height is not safe, in units of the world.
    float SafeAreaOffset() const;

private:
    std::unique_ptr<ILocationCameraSizeStrategy> strategy_;
};

} // namespace render
