/*
 * Connects context notices with the analytics back ends. A notice sets the shared context and
 * informs the events; an event that fires comes back through `OnFired`, where its parameters are
 * evaluated against that context and sent to each back end that its white list admits. `Run` and
 * `Stop` switch this last link on and off, while notices are handled from construction on.
 */
#include "library/analytics/module/analytics_module.h"

namespace analytics {

using namespace core::logging;
using engine::Dictionary;
using events::AnalyticsEventArgs;

AnalyticsModule::AnalyticsModule(const AnalyticServicesSettings& settings,
                                 const description::EventsDescription& description, std::shared_ptr<ILogging> logger)
    : logger_(std::move(logger)),
      back_ends_(settings.Analytics),
      properties_(settings.DynamicProperties, logger_),
      functions_(logger_) {
    // Later loops may then dereference each entry. The settings keep their nulls, which
    // `LogSetupStatus` still lists.
    std::erase(back_ends_, nullptr);
    // The context and the functions must be registered before the events are built, because
    // parsing looks up the property of each term. The parser itself may be local: the expressions
    // refer to `functions_` and the properties, not to it.
    properties_.SetProperty(&context_);
    functions_.RegisterFunctions(settings.CustomFunctions);
    functions_.RegisterFunction(&context_);
    const expressions::ExpressionParser parser(settings.Config.ExpressionsType, properties_, functions_);
    events_.emplace(description, parser, properties_, logger_);

    LogSetupStatus(settings);
    // Subscribing comes last, since `OnNotice` uses `events_`.
    if (settings.ContextProvider)
        notices_ = settings.ContextProvider->ContextArgsSet.Subscribe(this, &AnalyticsModule::OnNotice);
}

void AnalyticsModule::Run() {
    // A second `Run` without a `Stop` between does nothing; otherwise each event would be sent
    // twice.
    if (std::exchange(is_running_, true)) return;
    for (auto& event : events_->Events()) fired_ += event.Fired.Subscribe(this, &AnalyticsModule::OnFired);
    ForEachBackEnd("RunAnalytics", &IAnalytics::Run);
    IsInfo(logger_.get(), this).Log("Analytics services module launched Run.");
}

void AnalyticsModule::Stop() {
    if (!std::exchange(is_running_, false)) return;
    // The events are cut off first, so that no back end gets one from here after it was stopped.
    fired_.EndAll();
    ForEachBackEnd("StopAnalytics", &IAnalytics::Stop);
    IsInfo(logger_.get(), this).Log("Analytics services module launched Stop.");
}

void AnalyticsModule::OnNotice(const ContextProviderArgs& notice) {
    // A back end may cause another notice. Afterwards the remaining events of the outer notice need its context again.
    const auto interrupted = is_in_notice_ ? std::optional(context_.Context()) : std::nullopt;
    is_in_notice_ = true;
    context_.SetContext(notice.ContextParameters);
    events_->Inform(notice.EventTriggerType);
    // For an outer notice `interrupted` is empty: the flag falls and the context stays as it was
    // set. For a nested one the flag stays up and the copy of the outer context is put back.
    is_in_notice_ = interrupted.has_value();
    if (interrupted) context_.SetContext(&*interrupted);
}

void AnalyticsModule::OnFired(const AnalyticsEventArgs& event) {
    ForEachBackEnd("LogEvent", [&](IAnalytics& back_end) {
        const std::string name = back_end.Name();
        // Parameters are evaluated anew for each admitted back end, because both the choice of
        // parameters and their names depend on it.
        if (event.IsInWhiteList(name)) back_end.LogEvent(event.GetDisplayName(name), ParametersFor(event, name));
    });
}

Dictionary AnalyticsModule::ParametersFor(const AnalyticsEventArgs& event, std::string_view analytics_name) const {
    Dictionary parameters;
    for (const events::Parameter& parameter : event.Parameters) {
        if (!parameter.IsSendable(analytics_name)) continue;
        auto value = parameter.Expression->Evaluate();
        const std::string& key = parameter.GetDisplayNameByAnalytics(analytics_name);
        if (!value.IsSuccess()) {
            // The parameter is left out in either case; the flag only silences the warning.
            if (parameter.IsEvalWarningSuppressed) continue;
            IsWarn(logger_.get(), this)
                .LogFormat("Couldn't evaluate parameter '{0}' for event '{1}'. Reason: {2}", parameter.Name, event.Name,
                           value.Message);
        } else if (parameters.Has(key)) {
            // The first value under a key is kept. Two parameters with different names can meet
            // here when their display names for this back end are equal.
            IsError(logger_.get(), this, event.Name).Log("Duplicate property name found: " + key);
        } else {
            parameters.Append(key, *std::move(value.Result));
        }
    }
    return parameters;
}

// An exception from one back end is logged, and the next one still gets its call. This also covers
// what `OnFired` does inside the call, such as building the parameters.
void AnalyticsModule::ForEachBackEnd(const char* tag, const std::function<void(IAnalytics&)>& call) {
    for (IAnalytics* const back_end : back_ends_) {
        try {
            call(*back_end);
        } catch (...) {
            IsException(logger_.get(), this, tag)
                .LogFormat("Thrown exception from ({0}): {1}", engine::NameOf(typeid(*back_end)),
                           std::current_exception());
        }
    }
}

void AnalyticsModule::LogSetupStatus(const AnalyticServicesSettings& settings) const {
    if (!settings.ContextProvider) IsError(logger_.get(), this).Log("Context provider is null!");
    const LoggerFacade info = IsInfo(logger_.get(), this);
    // Without an info logger the lists are not even built.
    if (!info) return;
    const auto list = [&](const std::string& heading, const auto& entries, const char* missing) {
        // The number includes null entries: one null and one back end `X` give `Analytics found
        // (2):`, then `#NULL` and `X` on lines of their own.
        std::string text = heading + " found (" + engine::ToText(entries.size()) + "):\n";
        for (const auto* const entry : entries)
            text += (!entry ? missing : entry->Name().empty() ? "!#NULL_NAME" : entry->Name()) + "\n";
        info.Log(text);
    };
    list("Analytics", settings.Analytics, "#NULL");
    list("Dynamic properties", settings.DynamicProperties, "NULL");
    list("Functions", settings.CustomFunctions, "NULL");
}

} // namespace analytics
