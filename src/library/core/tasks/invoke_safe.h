// Calls of listeners and callbacks whose failures must not reach the caller.
#pragma once

#include <initializer_list>
#include <optional>
#include <typeinfo>

#include "engine/base/event.h"

namespace core::tasks {
namespace detail {

// Both log the exception that is being handled, so they are called in a catch block only.
void LogFailedCall(std::string_view kind, std::initializer_list<const std::type_info*> types,
                   const std::type_info& callee, std::string_view message);
void LogFailedHandler(const std::type_info& handler);

template <class Call>
concept Raisable = requires { &Call::Raise; };
template <class Call>
concept Label = std::convertible_to<Call, std::string_view>;

// A `std::function`, which may be empty and knows the type of its target.
template <class Call>
concept AnyFunction = requires(const Call& call) { call.target_type(); };

template <class Call>
const std::type_info& TypeOfCallee(const Call& call) {
    if constexpr (AnyFunction<Call>)
        return call.target_type();
    else
        return typeid(Call);
}

} // namespace detail

// Raises an event or calls a function. An empty function is left out. The first exception is logged with the message
// and ends the call. Returns the function's result, or a default value.
template <class Call, class... Args>
auto InvokeSafe(std::string_view message, const Call& call, Args&&... args) {
    if constexpr (detail::Raisable<Call>) {
        try {
            call.Raise(std::forward<Args>(args)...);
        } catch (...) {
            detail::LogFailedCall("EventHandler", {&typeid(Args)...}, typeid(Call), message);
        }
    } else {
        using Result = std::invoke_result_t<const Call&, Args...>;
        try {
            if constexpr (detail::AnyFunction<Call>)
                if (!call) return Result();
            return call(std::forward<Args>(args)...);
        } catch (...) {
            if constexpr (std::is_void_v<Result>)
                detail::LogFailedCall("Action", {&typeid(Args)...}, detail::TypeOfCallee(call), message);
            else
                detail::LogFailedCall("Func", {&typeid(Args)..., &typeid(Result)}, detail::TypeOfCallee(call), message);
            return Result();
        }
    }
}
template <class Call, class... Args>
    requires(!detail::Label<Call>)
auto InvokeSafe(const Call& call, Args&&... args) {
    return InvokeSafe(std::string_view(), call, std::forward<Args>(args)...);
}

// None when the function is empty or throws.
template <class Result>
std::optional<Result> InvokeTry(const std::function<Result()>& call, std::string_view message = {}) {
    if (!call) return {};
    try {
        return call();
    } catch (...) {
        detail::LogFailedCall("Func", {&typeid(Result)}, call.target_type(), message);
        return {};
    }
}

} // namespace core::tasks
