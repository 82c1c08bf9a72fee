// What is attached to a report: a file, a folder, or something that is in memory only.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/base/enumeration.h"
#include "library/diagnostics/frame/paths.h"

namespace diagnostics::reports {

NAMED_ENUM(TypeContent, std::int32_t, File, Files, Bytes, String, Strings, ArrayBytes)

struct ContentData {
    struct Entry {
        // Its name in the archive. A file or folder without one keeps its own.
        std::string key;
        // A path, bytes or a text, as the type says.
        std::string value;
    };

    static ContentData File(const Path& path, std::string key = "") {
        return {TypeContent::File, {{std::move(key), path}}};
    }

    TypeContent type = TypeContent::File;
    // One, unless the type is a plural.
    std::vector<Entry> entries;
};

// Records that are attached derive from it, and say in `item_name` by what they are found again.
struct ReportInfo {
    // A file, which the archive calls after the item.
    static std::shared_ptr<ReportInfo> Create(const std::string& name, const Path& path) {
        return std::make_shared<ReportInfo>(name, ContentData::File(path, Paths::InfoFile(name)));
    }

    explicit ReportInfo(std::string name, std::optional<ContentData> content = {})
        : report_name(std::move(name)), content(std::move(content)) {}
    virtual ~ReportInfo() = default;

    std::string report_name;
    std::optional<ContentData> content;
};

using ReportInfos = std::vector<std::shared_ptr<const ReportInfo>>;

} // namespace diagnostics::reports
