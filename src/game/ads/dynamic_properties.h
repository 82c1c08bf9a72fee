#pragma once

#include "game/ads/api/tracking.h"

namespace ads {

// Where players are not asked, nobody has refused.
inline std::string IdfaStatusDynamicProperty(tracking::IAppTrackingTransparency& tracking) {
    using enum tracking::AppTrackingStatus;
    return engine::ToText(tracking.IsPlatformSupported() ? tracking.GetAppTrackingStatus() : AUTHORIZED);
}

} // namespace ads
