#pragma once

#include <optional>
#include <vector>

#include "engine/base/enumeration.h"
#include "engine/base/errors.h"

namespace store_library {

// A table of where each command leads from each state. It holds no state itself.
template <engine::NamedEnum State, engine::NamedEnum Command>
struct StateMachine {
    struct StateTransition {
        State state;
        Command command;
        State next;
    };
    std::vector<StateTransition> transitions;

    std::optional<State> TryGetNext(State state, Command command) const {
        for (const StateTransition& row : transitions)
            if (row.state == state && row.command == command) return row.next;
        return std::nullopt;
    }
    // Throws `ArgumentError` when the table has no such row.
    State GetNext(State state, Command command) const {
        if (const auto next = TryGetNext(state, command)) return *next;
        throw engine::ArgumentError("Cannot move from " + engine::ToText(state) + " by command " +
                                    engine::ToText(command) + ". There is no such transition");
    }
};

} // namespace store_library
