/*
 * Presents a booster and then passes on the result that the start window had given. The scenario
 * looks up the picture and the texts and opens the window with them. The view sets the texts at
 * once, but loads the picture in a routine of its own and keeps the image hidden until then.
 */
#include "game/screens/booster_unlock/booster_unlock_window.h"

#include "library/bundles/references/loading.h"

namespace screens::booster_unlock {

engine::Routine BoosterUnlockWindowScenario::OnExecute() {
    const auto& model = Model<BoosterUnlockWindowScenarioModel>();
    // Stored before the lookup can throw or the window can close, because ClosedResult returns
    // this copy.
    start_result_ = model.start_level_window_scenario_result;
    const auto* const view_data = boosters_.GetBoosterViewData(model.booster_type);
    const auto* const texts = boosters_.GetBoosterLocalizationData(model.booster_type);
    if (!view_data || !texts)
        throw engine::KeyError("the config does not describe the booster " + engine::ToText(model.booster_type));
    co_await AddWindow(WindowType::BoosterUnlock, BoosterUnlockWindowViewModel{*view_data, *texts});
}

void BoosterUnlockWindowView::OnStartActive() {
    text_title_->SetTerm(ViewModel().booster_localization_data.booster_unlock_title_key);
    text_description_->SetTerm(ViewModel().booster_localization_data.booster_unlock_description_key);
    ShowIcon(nullptr);
    loading_ = LoadIcon();
    loading_.Start();
}

void BoosterUnlockWindowView::OnStopActive() {
    // Ends a load that is still running, so that it can't bring the picture back after the next
    // line.
    loading_ = {};
    ShowIcon(nullptr);
}

engine::Routine BoosterUnlockWindowView::LoadIcon() {
    ShowIcon(co_await bundles::references::LoadRequired(ViewModel().booster_view_data.icon_sprite_reference));
}

void BoosterUnlockWindowView::ShowIcon(std::shared_ptr<engine::graphics::Sprite> icon) {
    // Without a sprite an image is a white square.
    image_booster_icon_->SetEnabled(icon != nullptr);
    image_booster_icon_->SetSprite(std::move(icon));
}

} // namespace screens::booster_unlock
