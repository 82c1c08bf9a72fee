#pragma once

#include "engine/assets/assets.h"
#include "library/analytics/description/events_description.h"
#include "library/core/logging/logging.h"

namespace analytics::description {

// The events description and its file. What goes wrong is logged.
class EventsConfigReader {
public:
    // The path is that in the project, through a folder "resources".
    EventsConfigReader(std::string path, std::shared_ptr<core::logging::ILogging> logger)
        : path_(std::move(path)), logger_(std::move(logger)) {}

    // From the packaged copy. An event with a value of the wrong kind is left out.
    EventsDescription Read(engine::assets::Assets* resources) const;
    EventsDescription ReadText(std::string_view text) const;
    // For tools: into the project.
    void Save(const EventsDescription& events) const;

    // What follows the word "resources", without the extension.
    std::string ResourceName() const;

private:
    void LogFailure(const char* operation, const std::string& problem) const;

    std::string path_;
    std::shared_ptr<core::logging::ILogging> logger_;
};

} // namespace analytics::description
