// What the other screens know of the loading screens.
#pragma once

#include "engine/waiting/task.h"

namespace screens {

// The plain cover behind which one screen gives way to the next. It takes all touches.
class ILoadingScreenWindowController {
public:
    virtual ~ILoadingScreenWindowController() = default;

    virtual void Show() = 0;
    virtual void Hide() = 0;
};

// A cover that fades. Each task ends with its animation.
class IGameLoadingWindowView {
public:
    virtual ~IGameLoadingWindowView() = default;

    virtual engine::Task<> Show() = 0;
    virtual engine::Task<> Hide() = 0;
};

} // namespace screens
