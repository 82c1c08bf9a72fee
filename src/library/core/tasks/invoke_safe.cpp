#include "library/core/tasks/invoke_safe.h"

#include "engine/base/text.h"
#include "engine/data/type.h"

namespace core::tasks::detail {

void LogFailedCall(std::string_view kind, std::initializer_list<const std::type_info*> types,
                   const std::type_info& callee, std::string_view message) {
    std::vector<std::string> names;
    for (const std::type_info* type : types) names.push_back(engine::NameOf(*type));
    std::string text = "Fail call " + std::string(kind);
    if (!names.empty()) text += "<" + engine::Joined(names, ",") + ">";
    text += "(" + engine::NameOf(callee) + ")\n" + std::string(message);
    if (!message.empty()) text += ": ";
    engine::LogException("tasks.InvokeSafe", text + engine::Describe(std::current_exception()));
}

void LogFailedHandler(const std::type_info& handler) {
    engine::LogException("tasks.Handlers", engine::NameOf(handler) + ": " + engine::Describe(std::current_exception()));
}

} // namespace core::tasks::detail
