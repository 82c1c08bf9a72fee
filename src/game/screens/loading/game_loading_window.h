#pragma once

#include "engine/animation/animator.h"
#include "game/screens/api/loading.h"

namespace screens::loading {

class GameLoadingWindowView final : public engine::scene::Component, public IGameLoadingWindowView {
public:
    engine::Task<> Show() override;
    engine::Task<> Hide() override;
    static void Describe(auto& type) { type.Field("animator", &GameLoadingWindowView::animator_); }

private:
    // False when the window is gone, or was told to go the other way meanwhile.
    engine::Task<bool> Animate(bool is_visible, std::string last_state);

    engine::Ref<engine::animation::Animator> animator_;
    int turn_ = 0;
};

} // namespace screens::loading
