// The raisers for connection problems. Without a backend client they have nothing to watch.
#include "engine/device/device.h"
#include "game/app/api/library_modules.h"
#include "game/game_analytics/raisers/families.h"
#include "library/diagnostics/debug_ex.h"
#include "library/server/http/connectivity/observers.h"

namespace game_analytics::raisers {
namespace {

using app::library_modules::IMasterModuleController;
using server::http::NetworkProblemInfo;

// Any state other than the two networks counts as "disconnected". The state is read when the event
// is sent, so it may differ from the connection type recorded in the problem.
const char* ConnectionType() {
    using enum engine::device::Reachability;
    const auto network = engine::device::NetworkReachability();
    return network == LocalNetwork ? "WiFi" : network == CarrierNetwork ? "mobile" : "disconnected";
}

// Reports the problems of one controller. Each call makes its own flag and its own listeners, so
// the states of two controllers do not mix.
void Watch(EventRaiser& raiser, server::http::NetworkProblemController& problem) {
    // The listeners keep copies of this lambda, which holds the raiser by reference. The kind of
    // problem is sent under two keys, as the reason and as the subtype.
    const auto send = [&raiser](const NetworkProblemInfo& info) {
        raiser.Raise({{"current_connection_type", ConnectionType()},
                      {"reason_connection_problem", info.type_connection_problem},
                      {"url", info.url},
                      {"connection_type", info.type_connection},
                      {"subtype_error", info.type_connection_problem},
                      {"response_code", info.response_code},
                      {"server_response_code", info.server_response_code},
                      {"error", info.error},
                      {"type_request", info.type_request}});
    };
    raiser.On(problem.ConnectionProblemStarted, send);

    // A problem that had started before the raiser did is reported at its next failed check.
    const auto is_untold = std::make_shared<bool>(problem.IsProblemStarted());
    // A problem that ends before its next failed check is not reported late. The flag is shared,
    // because this listener and the next must see each other's changes.
    raiser.On(problem.ConnectionProblemEnded, [is_untold](float) { *is_untold = false; });
    raiser.On(problem.ConnectionProblemFailReceive, [is_untold, send](const NetworkProblemInfo& info) {
        // Reads the flag and clears it in one step. If a problem was under way at the start, its
        // first failed check is sent and the later ones are not. If none was, the flag is false
        // from the beginning and the listener for new problems does the reporting.
        if (std::exchange(*is_untold, false)) send(info);
    });
}

void NetworkProblemsEventRaiser(EventRaiser& raiser, IMasterModuleController& registry) {
    // Looked up each time the raiser runs, so a later run asks the registry again.
    auto* const observer = app::library_modules::NetworkObserver(registry);
    if (!observer) return;
    // Both kinds of problem are sent as the same event, and only the parameters tell them apart.
    Watch(raiser, observer->ServerConnectionProblem());
    Watch(raiser, observer->InternetConnectionProblem());
}

void ServerProblemsEventRaiser(EventRaiser& raiser, IMasterModuleController& registry) {
    auto* const observer = app::library_modules::NetworkObserver(registry);
    if (!observer) return;
    // Every server problem is sent as it arrives, with no flag to hold back repeated ones.
    raiser.On(observer->ServerProblemReceive, [&](const NetworkProblemInfo& info) {
        raiser.Raise({{"url", info.url},
                      {"response_code", info.response_code},
                      {"server_response_code", info.server_response_code},
                      {"error", info.error},
                      {"type_request", info.type_request}});
        diagnostics::DebugEx::IsLogDebug(&raiser, "").Log("Event " + engine::ToText(raiser.Name()) + " send");
    });
}

} // namespace

void AddNetworkRaisers(engine::Container& services) {
    AddRaiser(services, Trigger::NetworkConnectionProblem, NetworkProblemsEventRaiser);
    AddRaiser(services, Trigger::ServerProblem, ServerProblemsEventRaiser);
}

} // namespace game_analytics::raisers
