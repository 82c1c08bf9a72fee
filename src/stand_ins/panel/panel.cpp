#include "stand_ins/panel/panel.h"

#include "engine/assets/assets.h"
#include "engine/input/input.h"
#include "stand_ins/panel/view.h"

namespace stand_ins::panel {
namespace {

// Keeps time and keys from the game for as long as it lives. Touches end at the panel's shade.
class Interruption {
public:
    explicit Interruption(engine::scene::World& world)
        : world_(world), time_scale_(std::exchange(world.time_scale, 0)) {
        world_.Part<engine::input::Input>().SetCaptured(true);
    }
    ~Interruption() {
        world_.Part<engine::input::Input>().SetCaptured(false);
        world_.time_scale = time_scale_;
    }
    Interruption(const Interruption&) = delete;

private:
    engine::scene::World& world_;
    const float time_scale_;
};

} // namespace

engine::Task<Answer> Panel::Show(Page page) {
    if (page.buttons.empty()) page.buttons = {{"Close", "StandIns/Close"}};
    const engine::Task<Answer> answer = turns_.emplace_back(Turn{std::move(page)}).answered.Task();
    if (!std::exchange(is_showing_, true)) ShowInTurn().Detach();
    return answer;
}

// The game gets no frame between two pages.
engine::Task<> Panel::ShowInTurn() {
    co_await engine::NextFrame();
    const Interruption interruption(world_);
    while (!turns_.empty()) {
        Answer answer;
        try {
            answer = co_await ShowNow(std::move(turns_.front().page));
        } catch (...) {
            // A page that can't be shown counts as cancelled: somebody waits for its answer.
            engine::LogCurrentException("panel.Panel");
        }
        engine::Completion<Answer> answered = std::move(turns_.front().answered);
        turns_.pop_front();
        answered.TrySet(std::move(answer));
    }
    is_showing_ = false;
}

engine::Task<Answer> Panel::ShowNow(Page page) {
    View view(world_, assets_, page);
    if (page.on_shown) page.on_shown();
    do {
        co_await engine::NextFrame();
        view.Update(world_.LastStep().real);
    } while (!view.IsAnswered());
    co_return view.GetAnswer();
}

} // namespace stand_ins::panel
