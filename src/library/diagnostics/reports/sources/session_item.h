// Attaches a file or a folder of the session to every report.
#pragma once

#include "library/diagnostics/frame/sessions.h"
#include "library/diagnostics/reports/model/providers.h"

namespace diagnostics::reports {

class ReportInfoProvider final : public IReportInfoProvider {
public:
    // `path` is relative to the folder of the session.
    ReportInfoProvider(std::string type, SessionManager& running, Path path, std::string key = "")
        : type_(std::move(type)), running_(running), path_(std::move(path)), key_(std::move(key)) {}

    std::string Type() const override { return type_; }
    std::shared_ptr<const ReportInfo> GetReportInfo() override { return GetReportInfoOf(running_); }
    std::shared_ptr<const ReportInfo> GetReportInfoOf(SessionManager& session) override {
        return std::make_shared<ReportInfo>(type_,
                                            ContentData::File(Paths::Join(session.SessionDirectory(), path_), key_));
    }

private:
    const std::string type_;
    SessionManager& running_;
    const Path path_;
    const std::string key_;
};

} // namespace diagnostics::reports
