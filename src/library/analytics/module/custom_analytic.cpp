/*
 * Turns a back end into a list and such a list into a back end again. Both directions rely on the
 * same positions: 0 is the name, 1 logs an event, 2 runs and 3 stops. FunctionAt asks for exactly
 * the function type that GetParameters has stored, so the two must change together.
 */
#include "library/analytics/module/custom_analytic.h"

#include "library/core/tasks/invoke_safe.h"

namespace analytics {

using core::tasks::InvokeSafe;
using engine::List;
using engine::Value;

template <class Function>
static Function FunctionAt(const List& entries, std::size_t index) {
    // A list of three entries has no index 3, so only stop_ becomes an empty function.
    if (index >= entries.size() || entries[index].IsNull()) return {};
    if (const auto function = entries[index].Object<Function>()) return *function;
    throw engine::CastError("entry " + std::to_string(index) + " of a back end is not the function that belongs there");
}

Value CustomAnalytic::GetParameters(IAnalytics* back_end) {
    if (!back_end) return {};
    // The functions keep the raw pointer, so the back end must outlive every copy of the list.
    return List{back_end->Name(), std::make_shared<LogEventCallback>(std::bind_front(&IAnalytics::LogEvent, back_end)),
                std::make_shared<Callback>([back_end] { back_end->Run(); }),
                std::make_shared<Callback>([back_end] { back_end->Stop(); })};
}

std::unique_ptr<IAnalytics> CustomAnalytic::GetAnalytic(const Value& entries) {
    return entries.IsList() ? std::make_unique<CustomAnalytic>(entries.As<List>()) : nullptr;
}

CustomAnalytic::CustomAnalytic(const List& entries)
    : log_event_(FunctionAt<LogEventCallback>(entries, 1)),
      run_(FunctionAt<Callback>(entries, 2)),
      stop_(FunctionAt<Callback>(entries, 3)) {
    // This check can follow the initialisers because FunctionAt tests the index itself: an empty
    // list first gives three empty functions and then throws here.
    if (entries.size() < 2) throw engine::ArgumentError("a back end needs a name and a function for its events");
    if (!entries[0].IsNull()) name_ = entries[0].As<std::string>();
}

void CustomAnalytic::LogEvent(const std::string& name, engine::Dictionary parameters) {
    InvokeSafe(name_, log_event_, name, std::move(parameters));
}
void CustomAnalytic::Run() { InvokeSafe(name_, run_); }
void CustomAnalytic::Stop() { InvokeSafe(name_, stop_); }

} // namespace analytics
