#pragma once

#include "library/analytics/analytics.h"

namespace analytics {

// A back end made of functions. A module that does not know the hub can publish one as a list among the shared
// parameters: its name, then the functions that log an event, run and stop. The last two may be left out.
class CustomAnalytic final : public IAnalytics {
public:
    using LogEventCallback = std::function<void(const std::string& name, engine::Dictionary parameters)>;
    using Callback = std::function<void()>;

    // The list for this back end; null for a null pointer.
    static engine::Value GetParameters(IAnalytics* back_end);
    // Null when `entries` is no list.
    static std::unique_ptr<IAnalytics> GetAnalytic(const engine::Value& entries);
    // Throws `CastError` for an entry of another kind, and `ArgumentError` for fewer than two.
    explicit CustomAnalytic(const engine::List& entries);

    std::string Name() const override { return name_; }
    // Exceptions of the functions are logged.
    void LogEvent(const std::string& name, engine::Dictionary parameters) override;
    void Run() override;
    void Stop() override;

private:
    std::string name_;
    LogEventCallback log_event_;
    Callback run_, stop_;
};

} // namespace analytics
