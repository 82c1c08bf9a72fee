#pragma once

#include "engine/base/event.h"
#include "engine/scene/component.h"

namespace window_layer::placement {

// Tells whether any camera sees the renderer on the same object.
class ObjectVisibilityHandler : public engine::scene::Component {
public:
    // Setting this raises no event. The next report of the engine raises one only if it differs from this.
    bool is_visible = false;
    engine::Event<bool> VisibilityChanged;

    void Awake() override;

protected:
    // Called after `VisibilityChanged`.
    virtual void HandleVisibilityChanged(bool is_visible) {}

private:
    void Report(bool is_visible_now);
    engine::Subscription reports_;
};

} // namespace window_layer::placement
