// The part that the windows after a won and after a lost level share: the points, and the close button to the main
// menu.
#pragma once

#include "engine/ui/text.h"
#include "game/sudoku/api/level.h"
#include "game/window_layer/views/bound_view.h"

namespace screens::win {

using namespace window_layer;

// The base for the view models of the windows that show points; each window adds its own fields in
// a derived struct.
struct LevelResultViewModel {
    sudoku::level::SudokuGameLevelResultDataModel result;
    bool is_main_menu_unlocked = false;
};

// The constraint lets the shared code read the points from whatever model a window uses, while the
// window still gets its own full type from ViewModel().
template <std::derived_from<LevelResultViewModel> TViewModel>
class LevelResultView : public BaseSpecificUiElementView<TViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("text_score", &LevelResultView::text_score_);
        type.Field("text_time_bonus", &LevelResultView::text_time_bonus_);
        type.Field("text_total_score", &LevelResultView::text_total_score_);
        type.Field("button_close_scene_object", &LevelResultView::button_close_scene_object_);
    }

protected:
    // A window that overrides this has to call it, as WinLevelWindowView does, or the points and
    // the close button are not set.
    void OnStartActive() override {
        // `this->` is needed because the base class depends on the template parameter, so the
        // plain name would not be looked up there.
        const LevelResultViewModel& model = this->ViewModel();
        button_close_scene_object_->SetActive(model.is_main_menu_unlocked);
        text_score_->SetText(engine::ToText(model.result.score));
        text_time_bonus_->SetText(engine::ToText(model.result.time_bonus));
        text_total_score_->SetText(engine::ToText(model.result.TotalScore()));
    }

private:
    Ref<engine::ui::Text> text_score_, text_time_bonus_, text_total_score_;
    Ref<SceneObject> button_close_scene_object_;
};

} // namespace screens::win
