#pragma once

#include "engine/base/container.h"
#include "game/game_foundation/commands/commands.h"

namespace game_foundation::commands {

// Makes a command from the services that its constructor names.
template <std::derived_from<ICommand> T>
class TypedCommandProvider final : public ICommandProvider {
public:
    explicit TypedCommandProvider(engine::Container& services) : services_(services) {}
    std::shared_ptr<ICommand> GetCommand() override { return engine::Container::Make<T>(services_); }
    const std::type_info& Type() const override { return typeid(T); }

private:
    engine::Container& services_;
};

} // namespace game_foundation::commands
