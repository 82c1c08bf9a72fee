#include "game/game_analytics/hub/room.h"

#include "game/app/api/startup.h"
#include "game/game_analytics/hub/back_ends.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "library/analytics/dynamic_properties/property_provider.h"
#include "library/analytics/module/controller.h"

namespace game_analytics::hub {
namespace {

using namespace analytics;
using namespace game_foundation::custom_events;

// Passes every event of the bus to the hub, as a notice with the name of the event's type.
class CustomEventsContextProvider final : public IContextProvider {
public:
    explicit CustomEventsContextProvider(ICustomEventsManager& bus)
        : events_(bus.CustomEvent.Subscribe([this](const CustomEventData& event, auto&) {
              ContextArgsSet.Raise({engine::ToText(event.event_type), event.params ? &*event.params : nullptr});
          })) {}

private:
    engine::Subscription events_;
};

void BuildAnalyticServices(AnalyticServicesBuilder& builder, IContextProvider& notices,
                           const std::vector<dynamic_properties::IDynamicProperty*>& properties,
                           const std::vector<expressions::IFunction*>& functions,
                           const std::vector<IAnalytics*>& back_ends) {
    builder.SetDynamicProperties(properties)
        .SetCustomFunctions(functions)
        .SetAnalytics(back_ends)
        .SetContextProvider(notices);
}

// The hub is missing when its module, or one that is initialized before it, has failed. The failure has been logged,
// and retrying this entry of the start would not help.
void AnalyticsInitCommand(IMasterModuleController& registry, AdRevenueManager& ad_revenue) {
    if (const auto hub = app::library_modules::FindModule<IAnalyticsModule>(registry)) hub->Run();
    ad_revenue.Start();
}

} // namespace

void RegisterServices(engine::Container& services) {
    services.Add<dynamic_properties::DynamicPropertyProvider>();
    services.Add<CustomEventsContextProvider>().As<IContextProvider>();
    services.Add<AppsFlyerAnalytics>().As<IAnalytics>().As<IAdRevenueLogger>();
    services.Add<UlvoAnalytics>().As<IAnalytics>();
    services.Add<FirebaseAnalytics>().As<IAnalytics>();
    services.Add<AdRevenueManager>();

    app::library_modules::ConfigureModule<AnalyticServicesController>(services, BuildAnalyticServices);
    app::startup::AddEntry(services, app::startup::Entry::AnalyticsInit, AnalyticsInitCommand);
}

} // namespace game_analytics::hub
