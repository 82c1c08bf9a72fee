// Functions that expressions may call besides those of the expression language.
#pragma once

#include <map>

#include "engine/expressions/expression.h"

namespace core::logging {
class ILogging;
}

namespace analytics::expressions {

using engine::expressions::Arguments;
using engine::expressions::Function;

class IFunction {
public:
    virtual ~IFunction() = default;
    virtual const std::string& Name() const = 0;
    virtual engine::Value Evaluate(Arguments arguments) = 0;
};

// Functions by name, case-sensitive. With a logger, an operation that fails logs a warning.
class FunctionProvider {
public:
    explicit FunctionProvider(std::shared_ptr<core::logging::ILogging> logger) : logger_(std::move(logger)) {}

    int Count() const { return int(functions_.size()); }
    bool HasFunction(std::string_view name) const { return functions_.contains(name); }
    // Null when there is no function of this name.
    const Function* GetFunction(std::string_view name) const;

    // A second function of the same name is refused.
    void RegisterFunction(const std::string& name, Function function);
    void RegisterFunction(IFunction* function);
    void RegisterFunctions(const std::vector<IFunction*>& functions);
    void UnregisterFunction(const std::string& name) { functions_.erase(name); }
    void UnregisterFunctions(const std::vector<std::string>& names);

private:
    void Warn(const std::string& problem) const;

    std::map<std::string, Function, std::less<>> functions_;
    std::shared_ptr<core::logging::ILogging> logger_;
};

} // namespace analytics::expressions
