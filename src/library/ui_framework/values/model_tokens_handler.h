// One binding's watch over everything that it depends on.
#pragma once

#include "library/ui_framework/values/dynamic_value_model.h"

namespace ui_framework::values {

// Asked anew at every subscription, so that a binding follows a source that now has another token.
using GetChangedTokenDelegate = std::function<IModelChangeToken*()>;

class ModelTokensHandler {
public:
    void AddModelToHandleChange(GetChangedTokenDelegate source) { sources_.push_back(std::move(source)); }

    // Listens to the tokens that the sources have now, and no longer to earlier ones.
    void Subscribe();
    // Also a change that is being told reaches nobody here any more.
    void Unsubscribe() { subscriptions_ = {}; }

    engine::Event<> OnChanged;

private:
    std::vector<GetChangedTokenDelegate> sources_;
    engine::Subscriptions subscriptions_;
};

} // namespace ui_framework::values
