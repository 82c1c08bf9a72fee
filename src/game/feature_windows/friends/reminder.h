// Tells a player who has never logged in what that would bring. It comes once, and stays until it is closed or the
// login has worked.
#pragma once

#include "game/social/api/facebook.h"
#include "game/window_layer/labels/parameter_views.h"
#include "game/window_layer/labels/text_views.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace feature_windows::friends {

using namespace window_layer;

// Carries the same amount twice, because the two labels take different models: a finished text for
// the button, and a parameter for a localized sentence.
struct FacebookConnectionRemindWindowViewModel {
    std::shared_ptr<labels::TextViewModel> button_reward_amount;
    std::shared_ptr<labels::CommonLocalizationParamsViewModel> text_reward_amount;
};

// Keeps no state of its own besides the manager: whether the login worked is read afresh in
// Resume.
class FacebookConnectionRemindWindowScenario final : public BaseWindowScenario {
public:
    // The manager is kept by reference, so it must outlive the scenario.
    explicit FacebookConnectionRemindWindowScenario(social::facebook::IFacebookWrapperManager& facebook)
        : BaseWindowScenario(ScenarioType::FacebookConnectionRemind), facebook_(facebook) {}
    // Public, unlike the other two overrides, and it must call the base version first, since it
    // adds to that work and does not replace it.
    void Resume(const ResumeScenarioModel& model) override;

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;

    social::facebook::IFacebookWrapperManager& facebook_;
};

class FacebookConnectionRemindWindowView final
    : public BaseSpecificUiElementView<FacebookConnectionRemindWindowViewModel> {
public:
    // Gives out the private fields by name; the strings must be kept in step with whatever refers
    // to them.
    static void Describe(auto& type) {
        using View = FacebookConnectionRemindWindowView;
        type.template Base<BoundView>();
        type.Field("connect_button", &View::connect_button_);
        type.Field("button_reward_amount_view", &View::button_reward_amount_view_);
        type.Field("text_reward_amount_view", &View::text_reward_amount_view_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnButtonsSubscribe(ButtonsPool&) override;

    Ref<Button> connect_button_;
    // The type of each label must fit the model of the same name in the view model, as Bind joins
    // them in pairs.
    Ref<labels::UiTextView> button_reward_amount_view_;
    Ref<labels::CommonLocalizationParamsView> text_reward_amount_view_;
};

} // namespace feature_windows::friends
