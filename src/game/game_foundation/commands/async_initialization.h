#pragma once

#include <map>
#include <vector>

#include "engine/base/event.h"

namespace game_foundation::commands {

// An object that initializes itself asynchronously.
class IAsyncInitializationHandler {
public:
    virtual ~IAsyncInitializationHandler() = default;

    virtual bool IsInitialized() const = 0;
    engine::Event<> Initialized;
};

// Tells when the last of several handlers is initialized. When all were initialized before, it raises nothing.
class AsyncInitializationProcessor {
public:
    void Initialize(const std::vector<IAsyncInitializationHandler*>& handlers);
    engine::Event<> AllHandlersInitialized;

private:
    std::map<IAsyncInitializationHandler*, engine::Subscription> awaited_;
};

} // namespace game_foundation::commands
