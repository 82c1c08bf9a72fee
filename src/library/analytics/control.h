/*
 * Gives back ends, hub and properties one way to start and stop.
 */
#pragma once

namespace analytics {

class IControl {
public:
    virtual ~IControl() = default;
    virtual void Run() = 0;
    virtual void Stop() = 0;
};

} // namespace analytics
