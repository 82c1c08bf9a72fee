// How the features of the cross-promotion load their data: each has a `State`, and a caller that asks while a load is
// running waits for that load.
#pragma once

#include <cmath>

#include "engine/base/enumeration.h"
#include "engine/base/numbers.h"
#include "engine/base/time.h"
#include "engine/waiting/task.h"
#include "library/core/logging/logging.h"

namespace cross_promo {

using Logger = std::shared_ptr<core::logging::ILogging>;

NAMED_ENUM(State, std::int32_t, None, Loading, Loaded, Error)

constexpr State MergeStates(State a, State b) {
    for (const State stronger : {State::Error, State::Loading, State::Loaded})
        if (a == stronger || b == stronger) return stronger;
    return State::None;
}

// The running load of a feature, and everybody who waits for it. They go on one frame after it has ended: a caller that
// began the next load at once would empty the data before the feature's listeners have read it.
template <class T>
class Pending {
public:
    bool IsRunning() const { return completion_.has_value(); }

    // Waits for the running load. When there is none, `start` is called to begin one.
    engine::Task<T> JoinOr(const auto& start) {
        if (IsRunning()) return AFrameAfter(completion_->Task());
        const engine::Task<T> task = AFrameAfter(completion_.emplace().Task());
        start();
        return task;
    }
    void Complete(T result) {
        if (auto completion = std::exchange(completion_, std::nullopt)) completion->TrySet(std::move(result));
    }

private:
    static engine::Task<T> AFrameAfter(engine::Task<T> completed) {
        T result = co_await completed;
        co_await engine::NextFrame();
        co_return result;
    }

    std::optional<engine::Completion<T>> completion_;
};

inline std::uint32_t SecondsFromUnixEra() {
    return engine::Saturated<std::uint32_t>(std::int64_t(std::nearbyint(engine::Clock::UtcNow().UnixSeconds())));
}

} // namespace cross_promo
