// The question whether the player likes to review the game in the store.
#pragma once

#include <string>

#include "engine/base/event.h"

namespace app::app_review {

class IAppReviewUserDataProvider {
public:
    virtual ~IAppReviewUserDataProvider() = default;

    virtual bool AppReviewCompleted() const = 0;
    virtual int AppReviewShownCount() const = 0;
    // The highest level index at which the player was asked.
    virtual int MaxLevel() const = 0;
    // The config's forcing counter when the player was last asked. By raising it, the server has players asked once
    // more.
    virtual int ForcingCounter() const = 0;
};

class IAppReviewFacade {
public:
    virtual ~IAppReviewFacade() = default;

    virtual bool IsActive() const = 0;
    // Whether the config's conditions allow the question now.
    virtual bool CanRunReviewFlow() const = 0;

    // --- the player's answers, each of which is recorded as one more question. `RunReviewFlow` and
    // `CompleteReviewWithoutStore` do nothing but log an error unless `CanRunReviewFlow` ---
    virtual void RunReviewFlow(int level_index, int stars_count) = 0;
    virtual void CompleteReviewWithoutStore(int level_index, int stars_count) = 0;
    virtual void ShowLater(int level_index) = 0;

    // With the number of stars that the player has given.
    engine::Event<int> Completed;
    // With the store's error.
    engine::Event<const std::string&> Failed;
    engine::Event<> ReviewPostponed;
};

} // namespace app::app_review
