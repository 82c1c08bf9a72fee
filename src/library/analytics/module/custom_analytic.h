#pragma once

#include "library/analytics/analytics.h"

namespace analytics {

// A back end made of functions. As a list it can be handed over the shared parameters, by a module that does not know
// the hub: the name, then the functions for an event, for running and for stopping. The last two may be left out.
class CustomAnalytic final : public IAnalytics {
public:
    using LogEventCallback = std::function<void(const std::string& name, engine::Dictionary parameters)>;
    using Callback = std::function<void()>;

    // Null for none.
    static engine::Value GetParameters(IAnalytics* back_end);
    // Null for what is no list.
    static std::unique_ptr<IAnalytics> GetAnalytic(const engine::Value& entries);
    // Throws `CastError` for an entry of another kind, and `ArgumentError` for fewer than two.
    explicit CustomAnalytic(const engine::List& entries);

    std::string Name() const override { return name_; }
    // What the functions throw is logged.
    void LogEvent(const std::string& name, engine::Dictionary parameters) override;
    void Run() override;
    void Stop() override;

private:
    std::string name_;
    LogEventCallback log_event_;
    Callback run_, stop_;
};

} // namespace analytics
