// The covers that other screens can show while something loads.
#pragma once

#include "engine/waiting/task.h"

namespace screens {

// The plain cover that hides the change from one screen to the next. It blocks all touches.
class ILoadingScreenWindowController {
public:
    virtual ~ILoadingScreenWindowController() = default;

    virtual void Show() = 0;
    virtual void Hide() = 0;
};

// A cover that fades in and out. Each task ends with its animation.
class IGameLoadingWindowView {
public:
    virtual ~IGameLoadingWindowView() = default;

    virtual engine::Task<> Show() = 0;
    virtual engine::Task<> Hide() = 0;
};

} // namespace screens
