/*
 * Runs a callback from a detached coroutine after a wait in real time.
 */
#include "stand_ins/common/answer_later.h"

#include "engine/waiting/task.h"

namespace stand_ins {

// Takes its parameters by value, since it outlives the call that started it.
static engine::Task<> WaitAndAnswer(std::function<void()> answer, float seconds) {
    co_await engine::RealSeconds(seconds);
    answer();
}

void AnswerLater(std::function<void()> answer, float seconds) { WaitAndAnswer(std::move(answer), seconds).Detach(); }

} // namespace stand_ins
