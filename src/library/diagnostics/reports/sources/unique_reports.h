// Reports that a person asks for. They are never dropped as repeats.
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

    // When the title is empty, a line in the log says so, and the report is made without one.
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

    // Raised for reports of all types when their upload to the server has ended, successfully or not.
    engine::Event<const UploadReportResponse&> ReportUploaded;

private:
    ModuleParameters& services_;
};

// Makes reports without a reference to the center. Does nothing when there is no center, or when it has no reports.
struct ReportsExtensions {
    // The name of the sender replaces a missing title or message.
    static void CreateReport(const core::logging::LogName& sender, TypeUniqueReport kind,
                             std::optional<std::string> title, std::optional<std::string> message);
    // Makes a report of the player, with the tag as its title.
    static void CreateReport(const core::logging::LogName& sender, std::string tag, std::string message) {
        CreateReport(sender, TypeUniqueReport::User, std::move(tag), std::move(message));
    }
    static void CreateReport(ReportsModule* reports, const core::logging::LogName& sender, std::string tag,
                             std::string message);

    static inline std::weak_ptr<UniqueReportController> controller;
};

} // namespace diagnostics::reports
