/*
 * Declares the data and the views of the start window. The window's model carries a nested model
 * for the Facebook button, which the window's view passes on to the button's view. Values that may
 * change while the window is open are kept in observable fields, and the Bind methods attach the
 * state of scene objects to them.
 */
#pragma once

#include "engine/ui/text.h"
#include "game/social/api/facebook.h"
#include "game/window_layer/held.h"
#include "game/window_layer/labels/parameter_views.h"

namespace screens::start {

using namespace window_layer;

struct StartGameWindowButtonFacebookViewModel final : IViewModelMarkup {
    // The gems that the player gets for the first login. 0 once they have been claimed.
    DynamicValueModel<int> gems_count;
    DynamicValueModel<social::facebook::LoginStatus> login_state;
};

struct StartGameWindowViewModel {
    // Bind reads login_state through this pointer without a null test, so it must be set before
    // the window is bound, even when the button is going to be hidden.
    std::shared_ptr<StartGameWindowButtonFacebookViewModel> facebook_button_data;
    // Bind dereferences this field and the next one, so both must hold a value by then.
    HeldValue<bool> can_continue;
    HeldValue<bool> play_keeps_saved_level;
    std::shared_ptr<labels::CommonLocalizationParamsViewModel> version_params;
};

class StartGameWindowButtonFacebookView final
    : public BaseSpecificUiElementView<StartGameWindowButtonFacebookViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("gems_reward", &StartGameWindowButtonFacebookView::gems_reward_);
        type.Field("text_gems_count", &StartGameWindowButtonFacebookView::text_gems_count_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnStartActive() override;

    // Hidden at a count of 0. The text below is written all the same.
    Ref<SceneObject> gems_reward_;
    Ref<engine::ui::Text> text_gems_count_;
};

class StartGameWindowView final : public BaseSpecificUiElementView<StartGameWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("with_saved_level", &StartGameWindowView::with_saved_level_);
        type.Field("without_saved_level", &StartGameWindowView::without_saved_level_);
        type.Field("play_that_drops", &StartGameWindowView::play_that_drops_);
        type.Field("play_that_keeps", &StartGameWindowView::play_that_keeps_);
        type.Field("button_facebook", &StartGameWindowView::button_facebook_);
        type.Field("version_params_view", &StartGameWindowView::version_params_view_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    // With a saved level, Continue is the main button: Play would give that level up.
    Ref<SceneObject> with_saved_level_, without_saved_level_;
    // Chosen by play_keeps_saved_level, independently of the pair above, which follows
    // can_continue.
    Ref<SceneObject> play_that_drops_, play_that_keeps_;
    Ref<StartGameWindowButtonFacebookView> button_facebook_;
    Ref<labels::CommonLocalizationParamsView> version_params_view_;
};

} // namespace screens::start
