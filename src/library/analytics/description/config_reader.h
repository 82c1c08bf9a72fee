#pragma once

#include "engine/assets/assets.h"
#include "library/analytics/description/events_description.h"
#include "library/core/logging/logging.h"

namespace analytics::description {

// Reads and writes the events description. Failures are logged and not thrown.
class EventsConfigReader {
public:
    // `path` is the path of the file in the project, and leads through a folder "resources".
    EventsConfigReader(std::string path, std::shared_ptr<core::logging::ILogging> logger)
        : path_(std::move(path)), logger_(std::move(logger)) {}

    // Reads the packaged copy of the file. Events with a value of the wrong type are left out.
    EventsDescription Read(engine::assets::Assets* resources) const;
    EventsDescription ReadText(std::string_view text) const;
    // Writes the file in the project. For tools.
    void Save(const EventsDescription& events) const;

    // The name of the packaged copy: what follows the word "resources" in the path, without the extension.
    std::string ResourceName() const;

private:
    void LogFailure(const char* operation, const std::string& problem) const;

    std::string path_;
    std::shared_ptr<core::logging::ILogging> logger_;
};

} // namespace analytics::description
