// The safe area: the part of the screen without notches and rounded corners.
#pragma once

#include "engine/base/event.h"
#include "engine/scene/component.h"

namespace ui_framework::windows {

class CanvasSafeAreaHelper {
public:
    explicit CanvasSafeAreaHelper(engine::scene::World& world) : world_(world) {}

    // The safe area is empty until this is called.
    void Initialize();
    // The safe area in pixels of the screen.
    const engine::Rectangle& SafeArea() const { return safe_area_; }
    engine::Event<const engine::Rectangle&> Updated;

private:
    void Check();

    engine::scene::World& world_;
    engine::Rectangle safe_area_;
    engine::Subscription screen_changes_;
};

// Fits its rectangle to the safe area. The parent must cover the whole screen.
class SafeAreaHelperComponent final : public engine::scene::Component {
public:
    void ApplySafeArea(const engine::Rectangle& area);
};

} // namespace ui_framework::windows
