// Conditions and amounts written as text, parsed once and calculated as often as wanted:
//
//     [SessionNumber] > 3 and ([CurrentLevelNumber] >= 12 or [IsPayer])
//     if([BoostersCount.Hint] = 0, 2, 1) * 10
//
// A name of letters, digits and _ may stand without its brackets. There are numbers, 'texts', #2025-01-31#, true and
// false; or || and && | ^ & = == != <> < <= > >= << >> + - * / % not ! ~ - and a ? b : c, which bind as in C; and the
// functions if, in, min, max and those of mathematics.
//
// A flag counts as 1 or 0, and a text that holds a number as that number. Two values that have nothing in common are
// not equal; to ask which is the greater is an error. Whole numbers stay whole as long as they fit, except through /
// and the functions of mathematics.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>

#include "engine/base/time.h"
#include "engine/data/value.h"

namespace engine::expressions {

using Arguments = std::span<const Value>;
using Function = std::function<Value(Arguments arguments)>;

// What the names in an expression stand for.
class Names {
public:
    virtual ~Names() = default;
    // The name as it is written between the brackets. None is an error.
    virtual std::optional<Value> FindValue(std::string_view name) const = 0;
    // For the functions that the language does not have. Null makes the call's result null; its arguments are passed
    // over.
    virtual const Function* FindFunction(std::string_view name) const = 0;
};

class Expression {
public:
    // Throws `FormatError` that tells the place, counted in characters from 1.
    explicit Expression(std::string_view text);

    // Calculates no more of the expression than decides its result. Throws an `Error` that tells the place of what
    // can't be calculated.
    Value Calculate(const Names& names) const;

    struct Node;

private:
    std::shared_ptr<const Node> root_;
};

// A value of a kind that only has an order of its own: a date, a version, an amount too large for a number.
class Ordered {
public:
    virtual ~Ordered() = default;
    // `unordered` when the other value is of another kind.
    virtual std::partial_ordering Compare(const Ordered& other) const = 0;
    // None for a kind that has no text.
    virtual std::optional<std::string> ToText() const = 0;
};
template <class T>
struct OrderedValue final : Ordered {
    explicit OrderedValue(T value) : value(std::move(value)) {}
    std::partial_ordering Compare(const Ordered& other) const override {
        const auto* const same_kind = dynamic_cast<const OrderedValue*>(&other);
        return same_kind ? value <=> same_kind->value : std::partial_ordering::unordered;
    }
    std::optional<std::string> ToText() const override {
        if constexpr (std::is_same_v<T, DateTime>) return Format(value, "MM/dd/yyyy HH:mm:ss");
        if constexpr (requires { value.ToString(); }) return value.ToString();
        return std::nullopt;
    }
    T value;
};

// A flag, number or text as it is, anything else as an `Ordered`.
template <class T>
Value Wrapped(T value) {
    if constexpr (std::is_constructible_v<Value, T>)
        return Value(std::move(value));
    else
        return std::shared_ptr<Ordered>(std::make_shared<OrderedValue<T>>(std::move(value)));
}
// None when the value is no T.
template <class T>
std::optional<T> Unwrapped(const Value& value) {
    const auto ordered = value.Object<Ordered>();
    const auto* const wrapped = dynamic_cast<const OrderedValue<T>*>(ordered.get());
    return wrapped ? std::optional(wrapped->value) : std::nullopt;
}

} // namespace engine::expressions
