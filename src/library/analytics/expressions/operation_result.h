#pragma once

#include <optional>
#include <string>

namespace analytics::expressions {

// Why an operation has failed: one reason per line, the outermost first.
struct Failure {
    explicit Failure(std::string reason) : message(std::move(reason)) {}
    Failure(const std::string& reason, const std::string& inner) : message(reason + "\n" + inner) {}
    std::string message;
};

template <class T>
struct OperationResult {
    OperationResult(T result) : Result(std::move(result)) {}
    OperationResult(Failure failure) : Message(std::move(failure.message)) {}
    bool IsSuccess() const { return Result.has_value(); }

    std::optional<T> Result;
    // The reasons of a failure; empty after a success.
    std::string Message;
};

} // namespace analytics::expressions
