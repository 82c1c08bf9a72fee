// Watches all change tokens of one binding.
#pragma once

#include "library/ui_framework/values/dynamic_value_model.h"

namespace ui_framework::values {

// Returns the token to watch. It is called at every subscription, because the source may have another token by then.
using GetChangedTokenDelegate = std::function<IModelChangeToken*()>;

class ModelTokensHandler {
public:
    void AddModelToHandleChange(GetChangedTokenDelegate source) { sources_.push_back(std::move(source)); }

    // Subscribes to the current tokens of all sources instead of earlier ones.
    void Subscribe();
    // Ends all subscriptions, even for a change that is just being reported.
    void Unsubscribe() { subscriptions_ = {}; }

    engine::Event<> OnChanged;

private:
    std::vector<GetChangedTokenDelegate> sources_;
    engine::Subscriptions subscriptions_;
};

} // namespace ui_framework::values
