#pragma once

#include "engine/base/event.h"

namespace ads::support_center {

// The help desk.
class ISupportCenterManager {
public:
    virtual ~ISupportCenterManager() = default;

    // Opens the help desk's questions and answers. Does nothing before the start has installed the help desk.
    virtual void ShowConversation() = 0;
    engine::Event<> SupportClicked;
};

} // namespace ads::support_center
