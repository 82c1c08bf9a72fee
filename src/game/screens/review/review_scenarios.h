// Asks how many stars the player gives the game. Five stars lead to the store's review page, fewer to our help desk.
#pragma once

#include "game/ads/api/support_center.h"
#include "game/app/api/app_review.h"
#include "game/app/api/self_acting_scenarios.h"
#include "game/screens/review/review_views.h"
#include "game/sudoku/api/campaign.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace screens::review {

// Three scenarios that form a short chain: the first asks for stars and completes towards either
// the negative or the positive window. It keeps the window's state in a shared view model and
// learns the outcome of a review from the review facade. The chosen star travels to the negative
// scenario in that scenario's model, for the face shown there, while the positive one needs no
// data and only lasts until its window is closed.
class AppReviewWindowScenario final : public BaseWindowScenario {
public:
    AppReviewWindowScenario(app::app_review::IAppReviewFacade& review,
                            app::self_acting_scenarios::ISelfActingScenariosManager& popups,
                            sudoku::campaign::ICampaignGameModeFacade& campaign)
        : BaseWindowScenario(ScenarioType::AppReview), review_(review), popups_(popups), campaign_(campaign) {}

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;
    void Rate();
    void SendFeedback();
    void Close();
    void Thank(AppReviewWindowStateType state);
    // The default null model suits a next window that needs no data, such as the positive one.
    void GoTo(ScenarioType next, ScenarioModel model = nullptr);

    // This and the two below are held by reference and not owned, so they have to outlive the
    // scenario.
    app::app_review::IAppReviewFacade& review_;
    app::self_acting_scenarios::ISelfActingScenariosManager& popups_;
    sudoku::campaign::ICampaignGameModeFacade& campaign_;
    // Null until OnExecute creates it, so none of the actions may run before that.
    std::shared_ptr<AppReviewWindowViewModel> view_model_;
    // Copied from the model when the scenario starts; GoTo uses it to choose how the next window
    // is opened.
    bool self_acting_scenario_ = false;
};

struct AppReviewNegativeWindowScenarioModel {
    // Counted from 0, so 0 stands for one star.
    int selected_star_index = 0;
};

class AppReviewNegativeWindowScenario final : public BaseWindowScenario {
public:
    explicit AppReviewNegativeWindowScenario(ads::support_center::ISupportCenterManager& support)
        : BaseWindowScenario(ScenarioType::AppReviewNegative), support_(support) {}

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;

    ads::support_center::ISupportCenterManager& support_;
};

class AppReviewPositiveWindowScenario final : public BaseWindowScenario {
public:
    AppReviewPositiveWindowScenario() : BaseWindowScenario(ScenarioType::AppReviewPositive) {}

private:
    void InitActionsStorage() override { CompleteOnClose(WindowType::AppReviewPositive); }
    engine::Routine OnExecute() override { co_await AddWindow(WindowType::AppReviewPositive); }
};

} // namespace screens::review
