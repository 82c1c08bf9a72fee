// Stands in for the game's server until its client is built.
#pragma once

#include "library/bundles/delivery/server.h"

namespace not_yet {

class BundleServer final : public bundles::delivery::IServer {
public:
    engine::Task<Answer> GetBundlesList(std::vector<std::string>) override { return Answer{{}, "no connection"}; }
    bool IsNetwork() const override { return false; }
    bool IsReachable() const override { return false; }
};

} // namespace not_yet
