// The analytics hub. Nobody asks it to log an event: it hears notices, and its events description says which events
// they fire, with which parameters, and for which back ends. See docs/analytics.md.
#pragma once

#include "engine/base/event.h"
#include "engine/data/value.h"
#include "library/analytics/control.h"

namespace analytics {

// The source of notices: named occurrences, each with a context that expressions can read.
struct ContextProviderArgs {
    std::string_view EventTriggerType;
    // May be null.
    const engine::Dictionary* ContextParameters = nullptr;
};
class IContextProvider {
public:
    virtual ~IContextProvider() = default;
    engine::Event<const ContextProviderArgs&> ContextArgsSet;
};

// A back end: a service that receives events.
class IAnalytics : public IControl {
public:
    // The back end's name in the events description.
    virtual std::string Name() const = 0;
    // The name and the parameters are those that the events description gives for this back end.
    virtual void LogEvent(const std::string& name, engine::Dictionary parameters) = 0;
};

// The hub as a library module. Events that fire while it does not run are lost.
class IAnalyticsModule : public IControl {};

} // namespace analytics
