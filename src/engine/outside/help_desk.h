// Another company's screens of questions and answers.
#pragma once

#include "engine/data/value.h"

namespace engine::outside {

class IHelpDesk {
public:
    virtual ~IHelpDesk() = default;

    virtual void Install(std::string app_id, std::string domain, Dictionary config) = 0;
    virtual void Login(Dictionary user_data) = 0;
    // Shows the questions and answers. The config's "customMetadata" is for the people who answer the player.
    virtual void ShowFaqs(Dictionary config) = 0;
};

class IHelpDeskSdk {
public:
    virtual ~IHelpDeskSdk() = default;
    // The help desk, which lives as long as the program. Null on a device without one.
    virtual IHelpDesk* GetInstance() = 0;
};

} // namespace engine::outside
