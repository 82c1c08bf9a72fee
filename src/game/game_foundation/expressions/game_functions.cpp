/*
 * Defines the functions that config expressions can call and registers them under their names.
 * Each takes its arguments as `Value`s, checks them and returns a `Value`; versions and large
 * numbers travel inside one through `Wrapped` and `Unwrapped`, so the result of one function can
 * be the argument of another. Most bad arguments throw `ArgumentError` through `Require`, but
 * `RandomInt` and `CompareDates` answer a wrong number of arguments with 0.
 */
#include "game/game_foundation/expressions/game_functions.h"

#include "engine/base/time.h"
#include "engine/base/version.h"
#include "game/game_foundation/expressions/expressions.h"
#include "game/game_foundation/formatting/large_number.h"
#include "game/game_foundation/random/random.h"
#include "library/core/serialize/change_type.h"

namespace game_foundation::expressions {
namespace {

using core::serialize::ChangeType;
using engine::DateTime;
using engine::Value;
using engine::Version;
using engine::expressions::Arguments;
using engine::expressions::Unwrapped;
using engine::expressions::Wrapped;
using formatting::LargeNumber;

// A value that has no text becomes an empty one. The qualifier is needed: without it the function
// would call itself.
std::string TextOf(const Value& value) { return expressions::TextOf(value).value_or(""); }

// The message is built even when the condition holds, so it must not read a value that is missing.
void Require(bool condition, const std::string& problem) {
    if (!condition) throw engine::ArgumentError(problem);
}

// A whole number from 0, or from the first argument, up to but not including the last argument.
struct RandomIntFunction {
    // With one argument, `back()` is that argument and the range starts at 0: RandomInt(5) gives 0
    // to 4, RandomInt(2, 5) gives 2 to 4.
    Value operator()(Arguments arguments) {
        if (arguments.empty() || arguments.size() > 2) return 0;
        const auto whole = [](const Value& value) {
            const auto number = value.IsNumber() ? ChangeType<std::int32_t>(value) : std::nullopt;
            // The comparison rejects fractions: 2.5 differs from any whole number it is changed
            // to, while 3.0 passes.
            Require(number && *number == value.ToDouble(), "RandomInt takes whole numbers");
            return *number;
        };
        return random.GetRange(arguments.size() == 2 ? whole(arguments[0]) : 0, whole(arguments.back()));
    }
    random::RandomProvider random;
};

// By how many seconds the first date is later. Both dates are taken as they stand, whatever their time zone.
Value SecondsTimeDiffFunction(Arguments arguments) {
    // Further arguments are ignored.
    Require(arguments.size() >= 2, "SecondsTimeDiff takes two dates");
    const auto date = Unwrapped<DateTime>(arguments[0]), other = Unwrapped<DateTime>(arguments[1]);
    Require(date && other, "SecondsTimeDiff takes two dates");
    return (*date - *other).TotalSeconds();
}

// Tells the order of two dates: 1 when the first is later, -1 when it is earlier, 0 when they are
// equal.
Value CompareDatesFunction(Arguments arguments) {
    if (arguments.size() != 2) return 0;
    const auto date = [](const Value& value) {
        const auto read = engine::ParseDateTime(TextOf(value), "dd.MM.yyyy");
        Require(read.has_value(), "CompareDates takes dates such as 31.12.2024, not '" + TextOf(value) + "'");
        return *read;
    };
    const DateTime first = date(arguments[0]), second = date(arguments[1]);
    // For 01.02.2024 and 31.01.2024 this is 1 - 0 = 1; swapped, it is 0 - 1 = -1.
    return (first > second) - (first < second);
}

// Wraps the parsed version, so that it stays a `Version` and not a text. Only the first argument
// is read.
Value VersionFunction(Arguments arguments) {
    Require(!arguments.empty(), "Version takes a text such as '3.2'");
    const auto version = Version::Parse(TextOf(arguments[0]));
    Require(version.has_value(), "'" + TextOf(arguments[0]) + "' is no version");
    return Wrapped(*version);
}

// Takes one text with both parts, separated by a semicolon: '2.5;6' gives the coefficient 2.5 and
// the magnitude 6. The magnitude must be whole, and a second semicolon makes three parts and
// fails.
Value LargeNumberFunction(Arguments arguments) {
    Require(arguments.size() == 1, "LargeNumber function requires 1 argument!");
    const std::string text = TextOf(arguments[0]);
    const auto parts = engine::Split(text, ';');
    Require(parts.size() == 2, "LargeNumber function wrong parameters!");
    const auto coefficient = engine::ParseNumber<double>(parts[0]);
    Require(coefficient.has_value(), "LargeNumber function wrong coefficient!");
    const auto magnitude = engine::ParseNumber<int>(parts[1]);
    Require(magnitude.has_value(), "LargeNumber function wrong magnitude!");
    return Wrapped(LargeNumber{*coefficient, *magnitude});
}

// Takes one ordinary number such as 1500 and leaves the split into parts to `LargeNumber::Of`.
// Reading it through its text lets '1500' work too.
Value ToLargeNumberFunction(Arguments arguments) {
    Require(arguments.size() == 1, "ToLargeNumber function requires 1 argument!");
    const std::string text = TextOf(arguments[0]);
    const auto number = engine::ParseNumber<double>(text);
    Require(number.has_value(), "ToLargeNumber wrong parameter: '" + text + "'!");
    return Wrapped(LargeNumber::Of(*number));
}

// The checks that the sum and the product share; `function` serves only the messages. Arguments
// must unwrap to `LargeNumber`, so a config writes LargeNumbersSum(LargeNumber('1;3'),
// ToLargeNumber(5)).
std::pair<LargeNumber, LargeNumber> TwoLargeNumbers(Arguments arguments, const std::string& function) {
    Require(arguments.size() == 2, function + " function wrong parameters!");
    const auto first = Unwrapped<LargeNumber>(arguments[0]), second = Unwrapped<LargeNumber>(arguments[1]);
    Require(first && second, function + " function wrong parameter types!");
    return {*first, *second};
}
Value LargeNumbersSum(Arguments arguments) {
    const auto [first, second] = TwoLargeNumbers(arguments, "LargeNumbersSum");
    return Wrapped(first + second);
}
Value LargeNumbersMul(Arguments arguments) {
    const auto [first, second] = TwoLargeNumbers(arguments, "LargeNumbersMul");
    return Wrapped(first * second);
}

} // namespace

GameFunctions::GameFunctions() {
    // Configs call the functions by these texts, so renaming one breaks the expressions that use
    // it. This one is an object, not a plain function, because it carries its random provider from
    // call to call.
    RegisterFunction("RandomInt", RandomIntFunction());
    RegisterFunction("SecondsTimeDiff", SecondsTimeDiffFunction);
    RegisterFunction("CompareDates", CompareDatesFunction);
    RegisterFunction("Version", VersionFunction);
    RegisterFunction("LargeNumber", LargeNumberFunction);
    RegisterFunction("ToLargeNumber", ToLargeNumberFunction);
    RegisterFunction("LargeNumbersSum", LargeNumbersSum);
    RegisterFunction("LargeNumbersMul", LargeNumbersMul);
}

} // namespace game_foundation::expressions
