// What the other screens know of the loading screens.
#pragma once

#include "library/ui_framework/navigation/scenario.h"
#include "library/ui_framework/values/dynamic_value_model.h"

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

// What the scenario "StartGame" is opened with, while the start of the game still goes on behind it.
struct StartGameWindowScenarioModel final : ui_framework::navigation::IScenarioModelMarkup {
    using Flag = ui_framework::values::IDynamicValueModelReadonly<bool>;
    explicit StartGameWindowScenarioModel(Flag& token) : initialization_completed_token(token) {}

    Flag& initialization_completed_token;
};

} // namespace screens
