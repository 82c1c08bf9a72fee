/*
 * Registers the reports server and a host that passes requests on to it; the server is looked up
 * at each request, so the container must outlive the host.
 */
#include "stand_ins/reports/room.h"

#include "engine/base/container.h"
#include "stand_ins/common/own_files.h"
#include "stand_ins/reports/reports_server.h"

namespace stand_ins::reports {

void RegisterServices(engine::Container& services) {
    services.Add<ReportsServer>(
        [](engine::Container&) { return std::make_unique<ReportsServer>(FolderOf("Reports")); });
    services.AddShared(std::make_shared<engine::net::InProcessHost>(
        ReportsServer::host,
        [&services](const engine::net::Request& request) { return services.Get<ReportsServer>().Answer(request); }));
}

} // namespace stand_ins::reports
