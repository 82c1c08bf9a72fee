#pragma once

namespace app::start_flow {

// New players go from level to level, and see the main menu only after the first few.
class IStartFlowModuleFacade {
public:
    virtual ~IStartFlowModuleFacade() = default;

    // False until the start has read the config.
    virtual bool IsMainMenuUnlocked() const = 0;
};

} // namespace app::start_flow
