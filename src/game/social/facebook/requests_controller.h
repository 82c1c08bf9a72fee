#pragma once

#include "engine/outside/facebook.h"
#include "game/app/api/localization.h"
#include "game/social/api/facebook.h"
#include "game/social/api/facebook_config.h"

namespace social::facebook {

// The game's calls to the social network. What goes wrong there is logged, and becomes false, no request or no photo.
class FacebookRequestsController {
public:
    FacebookRequestsController(engine::outside::IFacebookSdk& sdk, const FacebookWrapperRequestsDataModel& config,
                               app::localization::ILocalizationModuleFacade& localization)
        : sdk_(sdk), config_(config), localization_(localization) {}

    // --- through the network's dialog; true when the request went out ---
    void SendAskGiftRequest();
    // Without an id the player picks among the friends who play.
    engine::Task<bool> SendGiftRequest(std::string user_id);
    void SendInviteRequest();
    // Thanks a friend for an invitation.
    engine::Task<bool> SendInviteGiftRequest(std::string user_id);

    // --- the Graph API ---
    // "me" is the player. Fails with `ArgumentError` for an empty id.
    engine::Task<Photo> GetUserPhotoRequest(std::string user_id);
    engine::Task<Messages> GetMessagesRequest();
    void DeleteRequest(std::string request_id) { DeleteRequestAsync(std::move(request_id)).Detach(); }
    engine::Task<bool> DeleteRequestAsync(std::string request_id);

private:
    using Request = engine::outside::IFacebookSdk::Request;
    Request Localized(MessageType type, const std::string& title, const std::string& message,
                      const app::localization::Parameters& parameters = {}) const;
    // `name` stands for the request in the log.
    engine::Task<bool> Send(std::string name, Request request);

    engine::outside::IFacebookSdk& sdk_;
    const FacebookWrapperRequestsDataModel& config_;
    app::localization::ILocalizationModuleFacade& localization_;
};

} // namespace social::facebook
