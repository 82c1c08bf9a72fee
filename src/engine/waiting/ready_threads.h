// Threads that are there before they are needed. Starting one has to wait while the system's loader loads a library,
// and the graphics driver keeps it busy for half of the program's start.
#pragma once

#include <functional>
#include <thread>

namespace engine {

// Starts so many threads, which sleep until `StartThread` gives them work.
void KeepThreadsReady(int count);
// Like `std::thread(work)`, but with a thread that is ready, as long as there are some.
std::thread StartThread(std::function<void()> work);

} // namespace engine
