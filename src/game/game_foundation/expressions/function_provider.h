#pragma once

#include <map>

#include "engine/expressions/expression.h"

namespace game_foundation::expressions {

using engine::expressions::Arguments;
using engine::expressions::Function;

// What expressions may call besides the functions of the language.
class FunctionProvider {
public:
    // With those that the game's configs know.
    FunctionProvider();

    // The first one of a name stays, and the log has a warning.
    void RegisterFunction(const std::string& name, Function function);
    // Null, and a warning, when there is none. Letter case counts.
    const Function* GetFunction(std::string_view name) const;

private:
    std::map<std::string, Function, std::less<>> functions_;
};

} // namespace game_foundation::expressions
