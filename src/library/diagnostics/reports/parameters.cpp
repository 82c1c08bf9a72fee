/*
 * Works out the upload address anew at each call, so that a switch of the debug mode takes effect
 * at once.
 */
#include "library/diagnostics/reports/parameters.h"

namespace diagnostics::reports {

std::string ReportsParameters::UploadUrl() {
    if (!IsDebug()) return live_url;
    // For slashes alone, npos + 1 is 0, which leaves an empty address.
    if (const std::string url = debug_url_ ? debug_url_() : ""; !url.empty())
        last_debug_url_ = url.substr(0, url.find_last_not_of("/\\") + 1);
    return last_debug_url_;
}

void ReportsParameters::SetUploadUrl(std::string url) {
    debug_url_ = [url = std::move(url)] { return url; };
}

} // namespace diagnostics::reports
