// Keeps the id that the attribution service has given this device. Without the attribution module this is the id that
// was known last.
#pragma once

#include "library/analytics_clients/ulvo/basics/storage.h"
#include "library/core/modules/dynamic_parameters.h"

namespace ulvo {

class AppsFlyerIdControl {
public:
    AppsFlyerIdControl(core::modules::DynamicParametersObserver& observer, engine::files::Preferences& preferences)
        : observer_(observer), storage_(preferences) {}

    // Takes the id that is published among the shared parameters. If there is none yet, waits for it and follows all
    // its later changes.
    void Run();
    void Stop() { changes_ = {}; }

    std::string AppsFlyerId;

private:
    void Take(const std::string& announcement, const std::string& id);
    void Log(const std::string& message) const;

    core::modules::DynamicParametersObserver& observer_;
    UMDStorage storage_;
    engine::Subscription changes_;
};

} // namespace ulvo
