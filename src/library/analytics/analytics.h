// The hub of the analytics. Nobody asks it to log anything: it hears notices, and its events description says which
// events they fire, with what parameters, and for which back ends. See docs/analytics.md.
#pragma once

#include "engine/base/event.h"
#include "engine/data/value.h"
#include "library/analytics/control.h"

namespace analytics {

// Where notices come from.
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

// A back end: where events go.
class IAnalytics : public IControl {
public:
    // As the events description names it.
    virtual std::string Name() const = 0;
    // Name and parameters are those that are meant for this one.
    virtual void LogEvent(const std::string& name, engine::Dictionary parameters) = 0;
};

// The module. Events that fire while it does not run are lost.
class IAnalyticsModule : public IControl {};

} // namespace analytics
