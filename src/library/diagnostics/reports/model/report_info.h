// The items that are attached to a report: files, folders, and data that is only in memory.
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
        // The name in the archive. When it is empty, a file or folder keeps its own name.
        std::string key;
        // A path, bytes or a text, depending on the type.
        std::string value;
    };

    static ContentData File(const Path& path, std::string key = "") {
        return {TypeContent::File, {{std::move(key), path}}};
    }

    TypeContent type = TypeContent::File;
    // A single entry, unless the type is for several files or folders.
    std::vector<Entry> entries;
};

// The base of all records that can be attached. Each defines `item_name`, by which it is found in the archive.
struct ReportInfo {
    // Attaches a file, which gets the name of the item in the archive.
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
