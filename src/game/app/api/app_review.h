// The question whether the player likes to review the game in the store.
#pragma once

namespace app::app_review {

class IAppReviewUserDataProvider {
public:
    virtual ~IAppReviewUserDataProvider() = default;

    virtual bool AppReviewCompleted() const = 0;
    virtual int AppReviewShownCount() const = 0;
};

} // namespace app::app_review
