// What misuse and broken data throw. Everything else that fails is a result and a log line.
#pragma once

#include <stdexcept>

namespace engine {

struct Error : std::runtime_error {
    using std::runtime_error::runtime_error;
};
// A value of another kind than was asked for.
struct CastError : Error {
    using Error::Error;
};
// A text that can't be read as what it should hold.
struct FormatError : Error {
    using Error::Error;
};
// A number that does not fit.
struct OverflowError : Error {
    using Error::Error;
};
struct ArgumentError : Error {
    using Error::Error;
};
struct NullError : Error {
    using Error::Error;
};
// A key that is not there, or one that is there already.
struct KeyError : Error {
    using Error::Error;
};
// A call at a time at which it makes no sense, such as reading the result of a task that still runs.
struct StateError : Error {
    using Error::Error;
};

} // namespace engine
