#pragma once

#include <string>

#include "engine/base/event.h"

namespace app::deferred_animations {

// A counter keeps its old amount while a reward flies to it; here it hears that the reward has arrived.
class IDeferredAnimationsManager {
public:
    // The argument is the name of the effect that has ended, such as "Coins".
    engine::Event<const std::string&> DeferredActionsDone;
    // Whoever plays the effects calls it at the end of each.
    void InvokeDeferredActions(const std::string& name) { DeferredActionsDone.Raise(name); }
};

} // namespace app::deferred_animations
