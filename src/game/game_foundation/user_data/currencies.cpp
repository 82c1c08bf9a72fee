#include "game/game_foundation/user_data/currencies.h"

#include "engine/base/numbers.h"
#include "engine/expressions/expression.h"

namespace game_foundation::user_data {

using formatting::LargeNumber;

template <class T>
static T Number(const engine::Value& value) {
    if (!value.IsNumber()) return 0;
    if (const auto number = core::serialize::ChangeType<T>(value)) return *number;
    throw engine::OverflowError("the amount does not fit");
}

template <class T>
constexpr bool is_large = std::is_same_v<T, LargeNumber>;

template <class T>
std::int32_t UserProfileItem<T>::GetIntValue() const {
    if constexpr (is_large<T>)
        return engine::Saturated<std::int32_t>(value_.ToDouble());
    else
        return value_;
}

template <class T>
LargeNumber UserProfileItem<T>::GetAlphabeticNotationValue() const {
    if constexpr (is_large<T>)
        return value_;
    else
        return LargeNumber::Of(value_);
}

template <class T>
T UserProfileItem<T>::Convert(const engine::Value& value) {
    if constexpr (is_large<T>) {
        const auto large = engine::expressions::Unwrapped<LargeNumber>(value);
        return large ? *large : LargeNumber::Of(double(Number<std::int64_t>(value)));
    } else {
        return Number<T>(value);
    }
}

template <class T>
T UserProfileItem<T>::Sum(T delta) const {
    if constexpr (is_large<T>)
        return value_ + delta;
    else
        return engine::SaturatedSum(value_, delta);
}

template class UserProfileItem<std::int32_t>;
template class UserProfileItem<LargeNumber>;

} // namespace game_foundation::user_data
