#pragma once

namespace ads::support_center {

// The help desk.
class ISupportCenterManager {
public:
    virtual ~ISupportCenterManager() = default;

    virtual void ShowConversation() = 0;
};

} // namespace ads::support_center
