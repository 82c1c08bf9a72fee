#pragma once

#include "library/diagnostics/frame/sessions.h"
#include "library/diagnostics/lags/lag.h"

namespace diagnostics::lags {

// Writes the lag files of a session: one with all lags, and one for each detector. Each holds JSON records, one behind
// the other.
class LagsSaveToFile {
public:
    // A file that has reached this size gets no more records. So it can be larger by one write.
    static constexpr std::int64_t largest_file = 1024 * 1024;
    static constexpr std::size_t largest_write = 70 * 1024;

    explicit LagsSaveToFile(SessionManager& session) : session_(session) {}

    void SaveOnDevice(const std::vector<LagReportData>& lags);
    engine::Event<const SaveLagInfo&> SaveEvent;

private:
    Path PathOf(const std::string& key) const;
    // False when nothing was written.
    bool Write(const std::string& key, const std::vector<std::string>& records);

    SessionManager& session_;
    std::map<std::string, FileControlWithCrypt> files_;
};

} // namespace diagnostics::lags
