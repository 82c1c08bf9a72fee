#pragma once

#include "game/app/api/app_review.h"
#include "game/app/app_review/strategies.h"
#include "game/game_foundation/expressions/expressions_evaluator.h"
#include "game/game_foundation/saving/save_utils.h"
#include "library/core/serialize/memento.h"
#include "library/core/serialize/saved_record.h"

namespace app::app_review {

// The config "app_review_config". Its conditions may call `app_review_level()`.
struct AppReviewConfigModel : core::serialize::SavedRecord<AppReviewConfigModel> {
    bool is_active = false;
    // The common one must hold, and one of the other two.
    game_foundation::expressions::ExpressionsModel common_condition, condition_for_non_forcing, condition_for_forcing;
    // The forcing condition counts once for every time that this is raised.
    int forcing_counter = 0;

    static void Keys(auto& key, auto& model) {
        key("isActive", model.is_active);
        key("common_condition", model.common_condition);
        key("condition_for_non_forcing", model.condition_for_non_forcing);
        key("condition_for_forcing", model.condition_for_forcing);
        key("forcing_counter", model.forcing_counter);
    }
};

class AppReviewFacade final : public IAppReviewFacade,
                              public IAppReviewUserDataProvider,
                              public core::serialize::IMementoController {
public:
    AppReviewFacade(AppReviewStrategy& strategy,
                    game_foundation::dynamic_properties::IDynamicPropertiesContainer& properties);

    void Initialize(AppReviewConfigModel config) { config_ = std::move(config); }

    bool IsActive() const override { return config_ && config_->is_active; }
    bool CanRunReviewFlow() const override { return Refusal().empty(); }
    void RunReviewFlow(int level_index, int stars_count) override;
    void CompleteReviewWithoutStore(int level_index, int stars_count) override;
    void ShowLater(int level_index) override;

    bool AppReviewCompleted() const override { return is_completed_; }
    int AppReviewShownCount() const override { return shown_count_; }
    int MaxLevel() const override { return max_level_; }
    int ForcingCounter() const override { return forcing_counter_; }

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::AppReviewSaveKey; }
    core::serialize::IDataRepository GetMemento() override;
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    void Run() override;
    void Stop() override { store_answers_.EndAll(); }

private:
    bool IsRunning() const { return !store_answers_.IsEmpty(); }
    // Why the player may not be asked; empty when nothing is against it.
    std::string_view Refusal() const;
    // Whether the player may be asked. Logs the refusal.
    bool Validate() const;
    void SavePopupPresentedData(int level_index);
    void Complete(int stars_count);

    AppReviewStrategy& strategy_;
    game_foundation::expressions::FunctionProvider functions_;
    game_foundation::expressions::ExpressionsEvaluator evaluator_;
    std::optional<AppReviewConfigModel> config_;
    engine::Subscriptions store_answers_;
    // The stars of the review that the store is being asked for.
    int stars_count_ = 0;

    bool is_completed_ = false;
    int forcing_counter_ = 0, max_level_ = 0, shown_count_ = 0;
};

} // namespace app::app_review
