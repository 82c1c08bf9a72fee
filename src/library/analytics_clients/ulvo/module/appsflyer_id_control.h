// Knows the id that the attribution has given this device. A program without that module goes on with the last one.
#pragma once

#include "library/analytics_clients/ulvo/basics/storage.h"
#include "library/core/modules/dynamic_parameters.h"

namespace ulvo {

class AppsFlyerIdControl {
public:
    AppsFlyerIdControl(core::modules::DynamicParametersObserver& observer, engine::files::Preferences& preferences)
        : observer_(observer), storage_(preferences) {}

    // An id that is there already stays. One that has to be waited for is followed through all changes.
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
