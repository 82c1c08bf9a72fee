/*
 * Passes changes of the sources' current tokens on as OnChanged, and skips a source that returns
 * null.
 */
#include "library/ui_framework/values/model_tokens_handler.h"

namespace ui_framework::values {

void ModelTokensHandler::Subscribe() {
    Unsubscribe();
    for (const auto& source : sources_)
        if (IModelChangeToken* const token = source())
            subscriptions_ += token->ModelChanged.Subscribe([this] { OnChanged.Raise(); });
}

} // namespace ui_framework::values
