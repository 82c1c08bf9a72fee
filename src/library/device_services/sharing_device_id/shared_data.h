#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

namespace device_services::sharing_device_id {

// The shared device ids; none before they are loaded.
using SharedIds = std::optional<std::vector<std::string>>;

// Ids in the order in which they came, none of them empty or twice.
struct SharedData {
    std::vector<std::string> uids;

    // `Add` and `Remove` answer whether the list has changed.
    bool Add(const std::string& uid) {
        if (uid.empty() || std::ranges::count(uids, uid)) return false;
        uids.push_back(uid);
        return true;
    }
    bool Remove(const std::string& uid) { return std::erase(uids, uid) > 0; }

    static void Describe(auto& type) { type.Field("uids", &SharedData::uids); }
};

} // namespace device_services::sharing_device_id
