// A packed report, and how to read the records in it:
//
//     const std::optional<ReasonData> reason = report.data.GetData<ReasonData>();
#pragma once

#include "library/core/serialize/json.h"
#include "library/diagnostics/reports/archives/archive_info.h"
#include "library/diagnostics/reports/model/reason.h"
#include "library/diagnostics/reports/model/report_info.h"

namespace diagnostics::reports {

class DataContainer {
public:
    // For an archive that an earlier run has left.
    static DataContainer ByArchive(ArchiveInfo archive) { return {std::move(archive), std::nullopt}; }
    // For an archive that this run has made of `items`. Records that are still in memory are not read from the file.
    static DataContainer ByInfo(ArchiveInfo archive, ReportInfos items) {
        return {std::move(archive), std::move(items)};
    }

    std::string Name() const { return archive_.Name(); }
    // The bytes of the whole archive; empty when the file is missing.
    std::string AllData() const { return archive_.Content(); }
    std::int64_t Size() const { return archive_.SizeInBytes(); }
    std::optional<std::string> GetBinaryData(std::string_view name) const;
    // The record of type T. No value when it is missing or damaged.
    template <class T>
    std::optional<T> GetData() const;

private:
    DataContainer(ArchiveInfo archive, std::optional<ReportInfos> items)
        : archive_(std::move(archive)), items_(std::move(items)) {}
    const ReportInfo* FindItem(std::string_view name) const;
    std::string ReadText(std::string_view name) const;

    ArchiveInfo archive_;
    std::optional<ReportInfos> items_;
};

struct Report {
    // The name of the archive file.
    std::string Id() const { return data.Name(); }
    bool IsUnique() const { return type == engine::ToText(ReportType::Unique); }
    bool operator==(const Report& other) const { return Id() == other.Id(); }

    std::string type;
    // Whether the report was made in this run. It may be about an earlier one.
    bool is_current_session = false;
    HashReport hash;
    DataContainer data;
};

template <class T>
std::optional<T> DataContainer::GetData() const {
    if (items_) {
        const ReportInfo* const item = FindItem(T::item_name);
        if (!item) return std::nullopt;
        if constexpr (std::is_base_of_v<ReportInfo, T>)
            if (const auto* const record = dynamic_cast<const T*>(item)) return *record;
    }
    return core::serialize::EngineJsonConverter::TryFromJson<T>(ReadText(T::item_name));
}

} // namespace diagnostics::reports
