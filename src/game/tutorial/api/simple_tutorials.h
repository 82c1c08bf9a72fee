// Explanations that a player sees once.
#pragma once

#include <string>
#include <string_view>

#include "engine/base/event.h"

namespace tutorial::simple {

struct TutorialNamesHelper {
    static constexpr std::string_view GridOverlapTutorialName = "GridOverlap";
};

class ITutorialsFacade {
public:
    virtual ~ITutorialsFacade() = default;

    virtual bool IsTutorialPassed(std::string_view id) const = 0;
    virtual void SetTutorialPassed(std::string_view id) = 0;
    // Raised with the id of a tutorial when it is passed for the first time.
    engine::Event<const std::string&> TutorialPassed;
    virtual void ResetTutorial(std::string_view id) = 0;
};

} // namespace tutorial::simple
