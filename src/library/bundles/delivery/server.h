// What the library needs of the game's server, and what it gets from there.
#pragma once

#include "engine/base/event.h"
#include "engine/data/type.h"
#include "engine/waiting/task.h"
#include "library/bundles/delivery/settings.h"

namespace bundles::delivery {

// Where one bundle can be had.
struct BundleDescription {
    std::vector<std::string> remote_paths;
    std::string hash;
    static void Describe(auto& type) {
        type.Field("remote_paths", &BundleDescription::remote_paths);
        type.Field("hash", &BundleDescription::hash);
    }
};

struct FetchResult {
    std::vector<std::string> missing;
    std::vector<BundleDescription> bundles;
    static void Describe(auto& type) {
        type.Field("missing", &FetchResult::missing);
        type.Field("bundles", &FetchResult::bundles);
    }
};

class IServer {
public:
    virtual ~IServer() = default;

    // Called when the library is built, before any request.
    virtual void Connect(const RequestSettings&) {}

    struct Answer {
        FetchResult data;
        std::string error; // empty when there is data
    };
    // One request "in.get_bundles_list" with "version" 5, the "platform" and these "bundle_hashes", a hundred at most.
    // It needs no sign-in, and the library itself repeats it.
    virtual engine::Task<Answer> GetBundlesList(std::vector<std::string> hashes) = 0;

    // Whether the device has a network, and whether the server can be reached over it. While that is not known yet,
    // it counts as reachable.
    virtual bool IsNetwork() const = 0;
    virtual bool IsReachable() const = 0;
    // Whether the server is known to answer.
    virtual bool IsConnected() const { return IsReachable(); }
    engine::Event<> ConnectionChanged;
};

} // namespace bundles::delivery
