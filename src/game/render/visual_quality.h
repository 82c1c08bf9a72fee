/*
 * Declares the manager that caps the screen resolution by device type and remembers the size from
 * before, which callers can read once Initialize has run.
 */
#pragma once

#include "engine/graphics/screen.h"
#include "game/render/api/visual_quality.h"

namespace render {

class VisualQualityManager final : public IVisualQualityManager {
public:
    explicit VisualQualityManager(engine::scene::World& world) : world_(world) {}

    Vector2 NativeScreenResolution() const override { return native_resolution_; }
    void Initialize(const VisualQualityDataModel& quality) override;

private:
    engine::scene::World& world_;
    Vector2 native_resolution_;
};

} // namespace render
