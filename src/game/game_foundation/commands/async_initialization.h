#pragma once

#include <map>
#include <vector>

#include "engine/base/event.h"

namespace game_foundation::commands {

// Something that gets ready by itself.
class IAsyncInitializationHandler {
public:
    virtual ~IAsyncInitializationHandler() = default;

    virtual bool IsInitialized() const = 0;
    engine::Event<> Initialized;
};

// Tells when the last of several is ready. Says nothing when all of them were.
class AsyncInitializationProcessor {
public:
    void Initialize(const std::vector<IAsyncInitializationHandler*>& handlers);
    engine::Event<> AllHandlersInitialized;

private:
    std::map<IAsyncInitializationHandler*, engine::Subscription> awaited_;
};

} // namespace game_foundation::commands
