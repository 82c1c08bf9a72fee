// Where reports are sent, and what they tell about the game.
#pragma once

#include "engine/data/value.h"
#include "library/diagnostics/reports/archives/archiver.h"

namespace diagnostics::reports {

using UlvoCallback = std::function<void(const std::string& event, const engine::Dictionary& parameters)>;

class ReportsParameters {
public:
    bool IsDebug() const { return is_debug && is_debug(); }
    // `live_url`, except in debug mode. There it is the last address that `SetUploadUrl` has given and that was not
    // empty, without slashes at its end.
    std::string UploadUrl();
    void SetUploadUrl(std::function<std::string()> url) { debug_url_ = std::move(url); }
    void SetUploadUrl(std::string url);

    std::function<bool()> is_debug;
    std::string live_url = "https://reports.numbergrove.invalid/event";
    std::string project_uid;
    // The number of the build.
    std::string app_number = "#0";
    std::shared_ptr<IArchiver> archiver = std::make_shared<ZipArchiver>();
    // Sends an event to the analytics client; may be empty.
    UlvoCallback ulvo_callback;
    // How many custom keys are sent to the server beside the archive, and how long each may be.
    int max_count_custom_keys = 64, max_length_for_custom_key = 256;

private:
    std::function<std::string()> debug_url_;
    std::string last_debug_url_;
};

} // namespace diagnostics::reports
