#pragma once

#include "library/core/runtime/platform.h"

namespace accounts {

// The platform of this build, by which the variant of a login is chosen.
struct PlatformHelper {
    static constexpr bool IsAndroid = core::runtime::CommonInfo::physical_platform == "android";
    static constexpr bool IsIos = core::runtime::CommonInfo::physical_platform == "ios";
    static constexpr bool IsMobile = IsAndroid || IsIos;
    static constexpr bool IsEditor = false;
    // A phone's package manager tells whether the phone is emulated on a PC; there is none to ask here.
    static constexpr bool IsAndroidPc = false;
};

} // namespace accounts
