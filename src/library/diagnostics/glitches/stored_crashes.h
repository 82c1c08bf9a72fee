// For a platform that keeps a list of the game's crashes. Ours does not, so nothing begins this.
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

    // Hands each on and takes it off the list. What is there at the very first run is none of ours.
    void Run(std::vector<StoredCrash>& stored, engine::files::Preferences& preferences) const;

private:
    Callback callback_;
};

} // namespace diagnostics::glitches
