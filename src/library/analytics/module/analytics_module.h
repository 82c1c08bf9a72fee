/*
 * Receives events and calls the analytics back ends for them. The module is built from the
 * settings and an events description, and is switched on and off through Run and Stop.
 * ParametersFor takes the event together with an analytics name, so each back end can get its own
 * set of parameters. The back ends are raw pointers that the module does not own, so they must
 * stay alive as long as it does.
 */
#pragma once

#include "library/analytics/events/events_provider.h"
#include "library/analytics/expressions/context_property.h"
#include "library/analytics/module/settings.h"

namespace analytics {

class AnalyticsModule final : public IAnalyticsModule {
public:
    AnalyticsModule(const AnalyticServicesSettings& settings, const description::EventsDescription& description,
                    std::shared_ptr<core::logging::ILogging> logger = nullptr);

    // An exception of a back end, here or for an event, is logged, and the other back ends are still called.
    void Run() override;
    void Stop() override;

private:
    void OnNotice(const ContextProviderArgs& notice);
    void OnFired(const events::AnalyticsEventArgs& event);
    engine::Dictionary ParametersFor(const events::AnalyticsEventArgs& event, std::string_view analytics_name) const;
    void ForEachBackEnd(const char* tag, const std::function<void(IAnalytics&)>& call);
    void LogSetupStatus(const AnalyticServicesSettings& settings) const;

    const std::shared_ptr<core::logging::ILogging> logger_;
    std::vector<IAnalytics*> back_ends_;
    expressions::AnalyticsContextProperty context_;
    dynamic_properties::DynamicPropertyProvider properties_;
    expressions::FunctionProvider functions_;
    std::optional<events::EventsProvider> events_;

    bool is_running_ = false, is_in_notice_ = false;
    // The subscriptions stand last, so they are destroyed before the members above them.
    engine::Subscription notices_;
    engine::Subscriptions fired_;
};

} // namespace analytics
