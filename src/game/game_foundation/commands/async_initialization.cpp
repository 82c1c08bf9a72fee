/*
 * Waits for each handler that is not initialized yet by keeping its subscription in a map; the
 * report that empties the map raises the common event.
 */
#include "game/game_foundation/commands/async_initialization.h"

namespace game_foundation::commands {

void AsyncInitializationProcessor::Initialize(const std::vector<IAsyncInitializationHandler*>& handlers) {
    // Handlers of an earlier call no longer count.
    awaited_.clear();
    for (IAsyncInitializationHandler* const handler : handlers)
        if (!handler->IsInitialized())
            awaited_[handler] = handler->Initialized.Subscribe([this, handler] {
                awaited_.erase(handler);
                if (awaited_.empty()) AllHandlersInitialized.Raise();
            });
}

} // namespace game_foundation::commands
