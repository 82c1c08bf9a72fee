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
    // Returns false when the window was destroyed, or a later `Show` or `Hide` has taken over.
    engine::Task<bool> Animate(bool is_visible, std::string last_state);

    engine::Ref<engine::animation::Animator> animator_;
    int turn_ = 0;
};

} // namespace screens::loading
