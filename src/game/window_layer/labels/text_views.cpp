#include "game/window_layer/labels/text_views.h"

#include "engine/base/text.h"

namespace window_layer::labels {

void BaseTextView::OnButtonsSubscribe(ButtonsPool&) {
    subscriptions += ViewModel().TextToken().ModelChanged.Subscribe(this, &BaseTextView::Show);
    // It may have changed while the window was opening.
    Show();
}

void BaseTextView::Show() {
    const std::string& text = ViewModel().TextToken().Value();
    SetText(ViewModel().text_format.empty() ? text : engine::Replaced(ViewModel().text_format, "{0}", text));
}

} // namespace window_layer::labels
