// The part of the screen that no notch or rounded corner takes.
#pragma once

#include "engine/base/event.h"
#include "engine/scene/component.h"

namespace ui_framework::windows {

class CanvasSafeAreaHelper {
public:
    explicit CanvasSafeAreaHelper(engine::scene::World& world) : world_(world) {}

    // Before it the area is empty.
    void Initialize();
    // In pixels of the screen.
    const engine::Rectangle& SafeArea() const { return safe_area_; }
    engine::Event<const engine::Rectangle&> Updated;

private:
    void Check();

    engine::scene::World& world_;
    engine::Rectangle safe_area_;
    engine::Subscription screen_changes_;
};

// Keeps its rectangle, whose parent covers the screen, within the safe area.
class SafeAreaHelperComponent final : public engine::scene::Component {
public:
    void ApplySafeArea(const engine::Rectangle& area);
};

} // namespace ui_framework::windows
