// Small records that several files of the diagnostics contain.
#pragma once

#include "library/diagnostics/frame/file_store.h"

namespace diagnostics {

// The number with three decimals, and without a zero before the point: ".250", "12.346".
std::string SecondsText(float seconds);

template <class Key, class Value>
struct DictElem {
    Key k{};
    Value v{};
    static void Describe(auto& type) {
        type.Field("k", &DictElem::k);
        type.Field("v", &DictElem::v);
    }
};

// A value with the time of its last change.
template <class T>
struct StateInfo {
    T state{};
    std::string time_changed = "0.0";
    int frame = 0;

    void Set(T value, float seconds, int frame_count) { *this = {std::move(value), SecondsText(seconds), frame_count}; }
    std::string ToString() const { return Converter::ToJson(*this); }
    static void Describe(auto& type) {
        type.Field("state", &StateInfo::state);
        type.Field("time_changed", &StateInfo::time_changed);
        type.Field("frame", &StateInfo::frame);
    }
};

} // namespace diagnostics
