// The panel with the buttons of the boosters.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/screens/puzzle/boosters/bubbles.h"
#include "game/screens/puzzle/boosters/level_boosters.h"
#include "game/window_layer/pictures/references_dictionary.h"

namespace screens::puzzle {

// The view model of the panel, and also of each of its buttons.
struct GameWindowBoostersPanelViewModel final : IViewModelMarkup {
    GameWindowBoostersPanelViewModel(economy::boosters::IBoosterStorageFacade& storage,
                                     economy::boosters::IBoostersUnlockModuleFacade& unlocking,
                                     std::shared_ptr<LevelBoosters> boosters, LevelPointer level)
        : storage(storage), unlocking(unlocking), boosters(std::move(boosters)), level(std::move(level)) {}

    economy::boosters::IBoosterStorageFacade& storage;
    economy::boosters::IBoostersUnlockModuleFacade& unlocking;
    const std::shared_ptr<LevelBoosters> boosters;
    const LevelPointer level;
};

// The button of one booster. It shows how many the player has or, with none left, the price.
class GameWindowBoosterView : public BaseSpecificUiElementView<GameWindowBoostersPanelViewModel> {
    using Self = GameWindowBoosterView;

public:
    void Bind(BindingsProvider& bindings) override;

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("booster_type", &Self::booster_type_);
        type.Field("text_booster_count", &Self::text_booster_count_);
        type.Field("text_booster_cost", &Self::text_booster_cost_);
        type.Field("image_price", &Self::image_price_);
        type.Field("button", &Self::button_);
        type.Field("content_currency", &Self::content_currency_);
        type.Field("content_counter", &Self::content_counter_);
        type.Field("content_locked", &Self::content_locked_);
        type.Field("price_sprites", &Self::price_sprites_);
        type.Field("bubble_stuck", &Self::bubble_stuck_);
        type.Field("bubble_locked", &Self::bubble_locked_);
    }

protected:
    void OnStartActive() override;
    void OnStopActive() override;

    // Shows `sign` while a flag of the level's booster controller is true. Follows the new controllers after a restart.
    using FindFlag = IDynamicValueModelReadonly<bool>* (*)(sudoku::boosters::ISudokuGameBoosterController&);
    void ShowWhile(const Ref<SceneObject>& sign, FindFlag find);

private:
    void OnButtonsSubscribe(ButtonsPool&) override;
    engine::Routine ShowPrice();
    void ShowCount();
    void ListenToNotifications();
    engine::Routine ShowLockedBubble();

    BoosterType booster_type_ = BoosterType::None;
    Ref<engine::ui::Text> text_booster_count_, text_booster_cost_;
    Ref<engine::ui::Image> image_price_;
    Ref<Button> button_;
    Ref<SceneObject> content_currency_, content_counter_, content_locked_;
    std::shared_ptr<pictures::SpriteReferencesDictionary> price_sprites_;
    Ref<BoosterStuckBubbleView> bubble_stuck_;
    Ref<BoosterLockedBubbleView> bubble_locked_;

    engine::Subscription notifications_, flag_;
};

// The button of the cell check. Shows a message when the check has found no wrong number.
class CellCheckBoosterView final : public GameWindowBoosterView {
public:
    static void Describe(auto& type) {
        type.template Base<GameWindowBoosterView>();
        type.Field("cell_check_bubble_view", &CellCheckBoosterView::cell_check_bubble_view_);
    }

private:
    void OnStartActive() override;

    Ref<SceneObject> cell_check_bubble_view_;
};

// The button of the magic eye. Shows whether the eye is open.
class MagicEyeBoosterView final : public GameWindowBoosterView {
public:
    static void Describe(auto& type) {
        type.template Base<GameWindowBoosterView>();
        type.Field("magic_eye_is_active_content", &MagicEyeBoosterView::magic_eye_is_active_content_);
    }

private:
    void OnStartActive() override;

    Ref<SceneObject> magic_eye_is_active_content_;
};

class GameWindowBoostersPanelView final : public BaseSpecificUiElementView<GameWindowBoostersPanelViewModel> {
public:
    void Bind(BindingsProvider& bindings) override;

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("booster_views", &GameWindowBoostersPanelView::booster_views_);
    }

private:
    std::vector<Ref<GameWindowBoosterView>> booster_views_;
};

} // namespace screens::puzzle
