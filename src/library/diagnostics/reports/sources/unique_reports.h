// Reports that a person asks for. None of them is dropped as a repeat.
#pragma once

#include "library/diagnostics/center.h"
#include "library/diagnostics/reports/model/providers.h"

namespace diagnostics::reports {

class ReportsModule;
struct UploadReportResponse;

NAMED_ENUM(TypeUniqueReport, std::int32_t, Developer, Tester, User)

class UniqueReportController final : public IReportProvider {
public:
    explicit UniqueReportController(ModuleParameters& services) : services_(services) {}
    std::string Type() const override { return engine::ToText(ReportType::Unique); }

    // An empty title is logged, and the report made all the same.
    void CreateReport(TypeUniqueReport kind, std::string title, std::string message);
    void CreateDeveloperReport(std::string title, std::string message) {
        CreateReport(TypeUniqueReport::Developer, std::move(title), std::move(message));
    }
    void CreateTesterReport(std::string title, std::string message) {
        CreateReport(TypeUniqueReport::Tester, std::move(title), std::move(message));
    }
    void CreateUserReport(std::string title, std::string message) {
        CreateReport(TypeUniqueReport::User, std::move(title), std::move(message));
    }

    // For every report that the upload to the server has finished, of whichever type and however it went.
    engine::Event<const UploadReportResponse&> ReportUploaded;

private:
    ModuleParameters& services_;
};

// For those who do not have the center at hand. While there are no reports nothing is done.
struct ReportsExtensions {
    // The sender stands in for a title or a message that is absent.
    static void CreateReport(const core::logging::LogName& sender, TypeUniqueReport kind,
                             std::optional<std::string> title, std::optional<std::string> message);
    // As from the player, with the tag for a title.
    static void CreateReport(const core::logging::LogName& sender, std::string tag, std::string message) {
        CreateReport(sender, TypeUniqueReport::User, std::move(tag), std::move(message));
    }
    static void CreateReport(ReportsModule* reports, const core::logging::LogName& sender, std::string tag,
                             std::string message);

    static inline std::weak_ptr<UniqueReportController> controller;
};

} // namespace diagnostics::reports
