/*
 * Fills the named sheets of one page with views bound to small fixed models, lets the page run for
 * half a second, then compares its text with a fixed string and saves a picture of it. In each
 * Show the first argument names the sheet and the rest make up the view model. The profile items,
 * the effects manager and the countdown are locals handed to the models, so they have to stay
 * alive until the checks at the end.
 */
#include "tests/game/window_layer/views_page.h"

#include "game/game_foundation/timers/timer_controllers.h"
#include "game/window_layer/api/action_type.h"
#include "game/window_layer/badges/notification_views.h"
#include "game/window_layer/bars/progress_image.h"
#include "game/window_layer/bars/slider_view.h"
#include "game/window_layer/bars/timer_slider.h"
#include "game/window_layer/controls/toggle_views.h"
#include "game/window_layer/hud/currency_panel.h"
#include "game/window_layer/hud/energy_panel.h"
#include "game/window_layer/labels/parameter_views.h"
#include "game/window_layer/labels/text_counter.h"
#include "game/window_layer/pictures/sprite_views.h"
#include "game/window_layer/reward_views/reward_templates.h"

namespace window_layer {
namespace {

using namespace economy::energy;
using namespace game_foundation::user_data;

// To look at, in the build folder.
TEST_F(ViewsPage, EverySharedViewShowsItsModel) {
    UserProfileItemInt coins(UserProfileItemType::Coins), gems(UserProfileItemType::Gems),
        energy(UserProfileItemType::Energy);
    coins.Reset(1250);
    gems.Reset(36);
    energy.Reset(5);
    app::deferred_animations::IDeferredAnimationsManager effects;
    auto& waiting = Get<economy::rewards::IRewardDeferredStorage>();
    Show<hud::HudPanelViewModel>(
        "Hud", std::make_shared<hud::CurrencyPanelViewModel>(coins, effects, waiting, Fixed(true)),
        std::make_shared<hud::CurrencyPanelViewModel>(gems, effects, waiting, Fixed(true), Fixed(true)));
    Show<hud::EnergyPanelViewModel>("Energy", energy, Get<IEnergyRefillController>(), Get<IUnlimitedEnergyManager>(),
                                    waiting, effects, Get<IEnergyFlowController>());

    // One model type serves both looks; only the name of the sheet tells the switch from the check
    // box.
    for (const char* const look : {"Switch", "CheckBox"})
        Show<controls::ToggleViewModel>(look, UiElementActionType::OkButton, true);
    Show<labels::TextViewModel>("Text", "Well done");
    Show<labels::CommonLocalizationParamsViewModel>("Level", "14");
    Show<labels::AnimatedTextCounterViewModel>("Score", 680);

    game_foundation::timers::TimerController countdown(Get<game_foundation::engine_events::IEngineEventRaiser>(),
                                                       Get<game_foundation::clock::ITimeProvider>());
    // 462 seconds are 7 minutes and 42 seconds, the 07:42 in the expected text. The timer label
    // and the timer bar share this countdown.
    countdown.Start(462);
    Show<labels::TimerViewModel>("Timer", countdown);
    // Ten minutes is the whole span of the bar, and 462 of 600 seconds are 77 percent of it.
    Show<bars::TimerSliderViewModel>("TimerBar", countdown, engine::TimeSpan::Minutes(10));
    Show<bars::UiSliderViewModel>("Progress", Fixed(0.35f));
    Show<bars::VfxProgressImageViewModel>("Ring", 3.f, 2.f, bars::VfxProgressImageViewModel::Filling::Animated);

    auto& lit = Get<badges::INotificationsManager>();
    lit.Run();
    // Both badges below ask for this one key, so a single notification has to serve the two.
    lit.AddNotification("news");
    Show<badges::NotificationViewModel>("Shop/Badge", lit, "news");
    Show<badges::CompositeNotificationViewModel>(
        "Daily/Badge", lit,
        std::vector<badges::NotificationViewTypeModel>{{badges::NotificationViewType::Info, "news"}});
    Show<reward_views::RewardTemplateViewModel>("Reward", "250");
    Show<pictures::ImageByIdWithFallbackViewModel>("Picture", "booster.magiclamp");

    Run(0.5f);
    // One string holds the text of all sheets in order, so a view that stays empty or changes its
    // place breaks the comparison. The bars and the picture add no words, which leaves them to the
    // saved image.
    EXPECT_EQ(TextOf("Sheets"), "Don't ask again Well done Level 14 680 07:42 Shop Daily 250 Play Locked");
    EXPECT_TRUE(TakePicture(std::filesystem::path(CONTENT_FOLDER).parent_path() / "gallery_views.png"));
}

} // namespace
} // namespace window_layer
