#pragma once

#include "library/core/runtime/platform.h"

namespace accounts {

// Which variant of a login the program needs.
struct PlatformHelper {
    static constexpr bool IsAndroid = core::runtime::CommonInfo::physical_platform == "android";
    static constexpr bool IsIos = core::runtime::CommonInfo::physical_platform == "ios";
    static constexpr bool IsMobile = IsAndroid || IsIos;
    static constexpr bool IsEditor = false;
    // A phone's package manager tells whether the phone is emulated on a PC; there is none to ask here.
    static constexpr bool IsAndroidPc = false;
};

} // namespace accounts
