// Components that turn what the engine tells an object into plain events.
#pragma once

#include "library/ui_framework/windows/extended_controls.h"

namespace window_layer::helpers {

// Every press, drag and hover, unfiltered. Templates call it `windows.PointerEventHandler`.
using ui_framework::windows::PointerEventHandler;

// Follows the renderer beside it.
class ObjectVisibilityHandler : public engine::scene::Component {
public:
    // Setting it tells nobody; the next report of the engine is judged against it.
    bool is_visible = false;
    engine::Event<bool> VisibilityChanged;

    void Awake() override;

protected:
    // After the event.
    virtual void HandleVisibilityChanged(bool is_visible) {}

private:
    void Report(bool is_visible_now);
    engine::Subscription reports_;
};

} // namespace window_layer::helpers
