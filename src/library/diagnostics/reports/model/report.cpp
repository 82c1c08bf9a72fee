/*
 * Looks up the parts of a packed report, in its archive or among the items that are still in
 * memory.
 */
#include "library/diagnostics/reports/model/report.h"

#include "engine/base/text.h"
#include "library/core/io/system_io.h"

namespace diagnostics::reports {

std::optional<std::string> DataContainer::GetBinaryData(std::string_view name) const {
    return name.empty() ? std::nullopt : archive_.ExtractFile(name);
}

const ReportInfo* DataContainer::FindItem(std::string_view name) const {
    // Case is ignored and a part of the name is enough, so the first match in the order of
    // attachment wins. Callers must check `items_` first.
    for (const auto& item : *items_)
        if (engine::Lowered(item->report_name).find(engine::Lowered(name)) != std::string::npos) return item.get();
    return nullptr;
}

std::string DataContainer::ReadText(std::string_view name) const {
    return core::io::Decoded(GetBinaryData(name).value_or(""), core::io::Encoding::Utf16);
}

} // namespace diagnostics::reports
