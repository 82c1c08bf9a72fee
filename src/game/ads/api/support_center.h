#pragma once

#include "engine/base/event.h"

namespace ads::support_center {

// The help desk.
class ISupportCenterManager {
public:
    virtual ~ISupportCenterManager() = default;

    // Opens its questions and answers. Nothing happens before the start has installed it.
    virtual void ShowConversation() = 0;
    engine::Event<> SupportClicked;
};

} // namespace ads::support_center
