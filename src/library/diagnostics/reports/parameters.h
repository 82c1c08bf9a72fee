// Where reports go, and what they say of the game.
#pragma once

#include "engine/data/value.h"
#include "library/diagnostics/reports/archives/archiver.h"

namespace diagnostics::reports {

using UlvoCallback = std::function<void(const std::string& event, const engine::Dictionary& parameters)>;

class ReportsParameters {
public:
    bool IsDebug() const { return is_debug && is_debug(); }
    // The live one, except in debug mode. There it is the last one given that was not empty, without slashes at its
    // end.
    std::string UploadUrl();
    void SetUploadUrl(std::function<std::string()> url) { debug_url_ = std::move(url); }
    void SetUploadUrl(std::string url);

    std::function<bool()> is_debug;
    std::string live_url = "https://reports.numbergrove.invalid/event";
    std::string project_uid;
    // Of the build.
    std::string app_number = "#0";
    std::shared_ptr<IArchiver> archiver = std::make_shared<ZipArchiver>();
    // Sends an event of the analytics client; may be absent.
    UlvoCallback ulvo_callback;
    // How much of the custom keys the server is told beside the archive.
    int max_count_custom_keys = 64, max_length_for_custom_key = 256;

private:
    std::function<std::string()> debug_url_;
    std::string last_debug_url_;
};

} // namespace diagnostics::reports
