// For whoever keeps a log of his own, and wants the lines of the console in it.
#pragma once

#include <memory>

#include "engine/base/log.h"

namespace engine {

class ILogListener {
public:
    virtual ~ILogListener() = default;
    // On the thread that wrote the line. What is written to the console in here is told to nobody, so that a listener
    // which fails can say so.
    virtual void HandleLog(const LogLine& line, std::string stack) = 0;
};

// A listener hears each line once, however often it was added. A destroyed one is forgotten.
void AddLogListener(const std::shared_ptr<ILogListener>& listener);
void RemoveLogListener(const ILogListener& listener);

// Whether listeners get the stack with the lines of a channel. At first they do with errors and exceptions.
enum class LogStack { None, Names };
void SetLogStack(LogChannel channel, LogStack stack);

// What the console prints; at first every line. Listeners and a LogCapture get all lines either way.
enum class ConsoleLines { All, WarningsAndErrors };
void SetConsoleLines(ConsoleLines lines);

// While an object of this class lives, no listener hears the lines that its thread writes to the console.
class ConsoleOnly {
public:
    ConsoleOnly();
    ~ConsoleOnly();
    ConsoleOnly(const ConsoleOnly&) = delete;
};

} // namespace engine
