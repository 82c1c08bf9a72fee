#pragma once

#include "game/app/api/startup.h"

namespace app::startup {

// An entry as it waits in the queue.
class EntryProvider final : public game_foundation::commands::ICommandProvider {
public:
    EntryProvider(engine::Container& services, Entry entry) : services_(services), entry_(entry) {}

    // Throws `StateError` when no room has said what the entry does.
    std::shared_ptr<game_foundation::commands::ICommand> GetCommand() override;
    const std::type_info& Type() const override { return typeid(InitializeCommand); }
    std::string Name() const override { return engine::ToText(entry_) + "Command"; }

private:
    engine::Container& services_;
    const Entry entry_;
};

} // namespace app::startup
