// How much of the world the location camera shows: the columns of a board, or the width of the level map.
#pragma once

#include "engine/graphics/camera.h"

namespace render {

using engine::Vector2;
using engine::Vector3;

class ILocationCameraSizeStrategy {
public:
    virtual ~ILocationCameraSizeStrategy() = default;
    // Half the height that is seen, in units of the world, when the content may take `area` of the screen. Both are in
    // pixels.
    virtual float GetSize(Vector2 screen, Vector2 area) const = 0;
};

// On phones a board fills the width, unless its cells would become too small for a finger.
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

// Sets the size of the location camera, which is on the same object.
class LocationCameraView final : public engine::scene::Component {
public:
    void Initialize(std::unique_ptr<ILocationCameraSizeStrategy> strategy);
    // Fits the camera to the part of the screen that the content may take, in pixels.
    void UpdateSize(Vector2 area);
    // The height of the unsafe part of the screen, such as a notch, in units of the world.
    float SafeAreaOffset() const;
    // Converts a place on the screen, in pixels and with its distance from the camera as z, to one in the world.
    Vector3 ScreenToWorldPoint(Vector3 screen_point) const;

private:
    engine::graphics::Camera& Camera() const { return *GetObject().Get<engine::graphics::Camera>(); }

    std::unique_ptr<ILocationCameraSizeStrategy> strategy_;
};

} // namespace render
