// Reports the crashes that the platform has kept in a list of its own. Linux keeps none, so the game does not use this.
#pragma once

#include "engine/base/time.h"
#include "engine/files/preferences.h"

namespace diagnostics::glitches {

struct StoredCrash {
    engine::DateTime time;
    std::string text;
};

class IosGlitchesController {
public:
    using Callback = std::function<void(engine::DateTime time, const std::string& text)>;
    explicit IosGlitchesController(Callback callback) : callback_(std::move(callback)) {}

    // Reports each crash and removes it from the list. At the very first run it only empties the list, because those
    // crashes are not of this game.
    void Run(std::vector<StoredCrash>& stored, engine::files::Preferences& preferences) const;

private:
    Callback callback_;
};

} // namespace diagnostics::glitches
