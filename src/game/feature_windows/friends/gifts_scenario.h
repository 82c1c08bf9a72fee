// The window in which the player asks friends for gifts, sends some, invites others, and answers what has come. It
// lists the requests that are known when it opens or, while there are none, the first that come: those of a login from
// here.
#pragma once

#include "game/app/api/library_modules.h"
#include "game/feature_windows/friends/gifts_views.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace feature_windows::friends {

class FacebookGiftsAndInviteWindowScenario final : public BaseWindowScenario {
public:
    FacebookGiftsAndInviteWindowScenario(social::facebook::IFacebookWrapperManager& facebook,
                                         app::library_modules::IMasterModuleController& modules)
        : BaseWindowScenario(ScenarioType::FacebookGiftsAndInvite), facebook_(facebook), modules_(modules) {}

private:
    using MessageContent = std::shared_ptr<FacebookGiftsAndInviteMessageContentViewModel>;
    // The lines of each sender, in the order in which the senders first come.
    using Senders =
        std::vector<std::pair<std::string, std::vector<std::shared_ptr<FacebookGiftsAndInviteMessageViewModel>>>>;

    void InitActionsStorage() override;
    engine::Routine OnExecute() override;

    HeldValue<bool> WatchInternet();
    Senders FillMessages(const HeldValue<bool>& is_internet);
    void AcceptGift(const std::string& message_id);
    // Does nothing while the dialog of this name is still to come, or open.
    engine::Task<> OpenDialog(void (social::facebook::IFacebookWrapperManager::*open)(), std::string name);
    // These two go on when the window closes, and touch nothing but the lines of the run that began them.
    engine::Task<> LoadAvatars(Senders senders);
    engine::Task<> AnswerWithGift(std::string message_id, MessageContent messages);
    // Does nothing while the gift for the same message, or for friends whom the player picks, is under way.
    engine::Task<bool> SendGift(std::string message_id, std::string friend_id);

    social::facebook::IFacebookWrapperManager& facebook_;
    app::library_modules::IMasterModuleController& modules_;

    std::shared_ptr<FacebookGiftsAndInviteTogglesGroupViewModel> tabs_;
    MessageContent messages_;
    // For a gift the id of the message that it answers; empty for one to friends whom the player picks. Every run has
    // its own, as the network may never answer.
    std::shared_ptr<std::set<std::string>> requests_under_way_;
};

} // namespace feature_windows::friends
