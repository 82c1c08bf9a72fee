#include "library/server/http/behaviour/parameters.h"

namespace server::http {

void RequestBehaviourParameters::SetRepeatCondition(Condition condition) {
    condition_ = [condition = std::move(condition)](const HttpResponse& response, const Decision& decide) {
        decide(condition && condition(response));
    };
}

void RequestBehaviourParameters::CallCompleteHandler(const HttpResponse& response) const {
    if (ResponseCompleteHandler) core::tasks::InvokeSafe([&] { ResponseCompleteHandler->Handle(response); });
}

bool RequestBehaviourParameters::CheckServerResponseCode(int code) const {
    const auto holds_code = [code](std::pair<int, int> range) { return range.first <= code && code <= range.second; };
    return std::ranges::count(ExcludeResponseCodes, code) == 0 &&
           std::ranges::none_of(ExcludeResponseCodesRanges, holds_code);
}

core::tasks::DelayIterator RequestBehaviourParameters::Delays() const {
    if (!DelayBetweenFailRequest.empty()) return core::tasks::DelayIterator(DelayBetweenFailRequest);
    return core::tasks::DelayIterator({1, 1, 3, 10, 30, 30, 30, 60, 60, 60, 120, 180});
}

void OpenQuestion::Ask(const RequestBehaviourParameters& asked, const HttpResponse& response,
                       RequestBehaviourParameters::Decision decide) {
    if (!asked.condition_) return decide(false);
    decide_ = std::make_shared<RequestBehaviourParameters::Decision>(std::move(decide));
    const auto decide_once = [open = std::weak_ptr(decide_)](bool repeat) {
        if (const auto kept = open.lock(); kept && *kept) std::exchange(*kept, nullptr)(repeat);
    };
    try {
        asked.condition_(response, decide_once);
    } catch (...) {
        core::logging::StaticLogger::LogException(&asked, "RepeatWhileCondition", std::current_exception());
        decide_once(false);
    }
}

} // namespace server::http
