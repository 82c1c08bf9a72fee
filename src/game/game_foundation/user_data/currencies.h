// The player's coins and gems.
#pragma once

#include <array>
#include <optional>

#include "game/economy/api/rewards.h"
#include "game/game_foundation/formatting/large_number.h"
#include "library/core/serialize/memento.h"
#include "library/core/serialize/saved_record.h"

namespace game_foundation::user_data {

NAMED_ENUM(UserProfileItemType, std::int32_t, Unknown, Coins, Energy, Gems)

struct UserProfileUtils {
    static constexpr std::array AllItemTypes{UserProfileItemType::Coins, UserProfileItemType::Gems};
};

// Why an amount changes.
struct UserProfileModificationContext {
    economy::rewards::RewardModificationReason reason = economy::rewards::RewardModificationReason::Unknown;
    std::string description;
};

template <class T>
struct UserProfileItemEventArgs {
    T old_value, new_value;
    UserProfileItemType user_profile_item_type;
    UserProfileModificationContext modification_context;
};

// One currency, whatever its amount is counted in. Nothing keeps an amount from falling below 0: ask `IsEnough` first.
class IUserProfileItem {
public:
    virtual ~IUserProfileItem() = default;

    virtual UserProfileItemType ProfileItemType() const = 0;
    virtual std::int32_t GetIntValue() const = 0;
    virtual formatting::LargeNumber GetAlphabeticNotationValue() const = 0;

    // Fractions are rounded, halves to the even number, and what is no number counts as 0. Throw `OverflowError` for a
    // number that the item can't hold.
    virtual void SetValue(const engine::Value& value, const UserProfileModificationContext& context) = 0;
    virtual void ChangeValue(const engine::Value& delta, const UserProfileModificationContext& context) = 0;
    virtual bool IsEnough(const engine::Value& amount) const = 0;
};

template <class T>
class UserProfileItem final : public IUserProfileItem {
public:
    explicit UserProfileItem(UserProfileItemType type) : type_(type) {}

    // Raised after every set and change, even to the same value. What a listener throws is logged, and keeps nobody who
    // was paid from delivering.
    engine::Event<const UserProfileItemEventArgs<T>&> Updated;
    T Value() const { return value_; }
    // These functions take exactly a `T`. Any other number is converted and checked by those that take an
    // `engine::Value`.
    void SetValue(std::same_as<T> auto value, const UserProfileModificationContext& context) {
        const T old_value = std::exchange(value_, value);
        Updated.RaiseToEach({old_value, value, type_, context});
    }
    // The sum stops at the largest and the smallest value of `T`.
    void ChangeValue(std::same_as<T> auto delta, const UserProfileModificationContext& context) {
        SetValue(Sum(delta), context);
    }
    bool IsEnough(std::same_as<T> auto amount) const { return value_ >= amount; }
    // For the value of a profile: nothing was earned or spent, so only `Loaded` is raised.
    void Reset(T value) {
        value_ = value;
        Loaded.RaiseSafely();
    }
    engine::Event<> Loaded;

    UserProfileItemType ProfileItemType() const override { return type_; }
    std::int32_t GetIntValue() const override;
    formatting::LargeNumber GetAlphabeticNotationValue() const override;
    void SetValue(const engine::Value& value, const UserProfileModificationContext& context) override {
        SetValue(Convert(value), context);
    }
    void ChangeValue(const engine::Value& delta, const UserProfileModificationContext& context) override {
        ChangeValue(Convert(delta), context);
    }
    bool IsEnough(const engine::Value& amount) const override { return IsEnough(Convert(amount)); }

private:
    static T Convert(const engine::Value& value);
    T Sum(T delta) const;

    UserProfileItemType type_;
    T value_{};
};
using UserProfileItemInt = UserProfileItem<std::int32_t>;
// For amounts that are too large for 32 bits, which no currency of this game reaches.
using UserProfileItemAlphabeticNotation = UserProfileItem<formatting::LargeNumber>;

struct UserProfileItemSettingsModel : core::serialize::SavedRecord<UserProfileItemSettingsModel> {
    UserProfileItemType item_type = UserProfileItemType::Unknown;
    // The amount that replaces a broken one. New players begin with nothing.
    std::int32_t default_value = 0;
    bool is_visible = true;

    static void Keys(auto& key, auto& model) {
        key("type", model.item_type);
        key("default", model.default_value);
        key("is_visible", model.is_visible);
    }
};

// The config "user_currency_profile_config".
struct UserProfileSettings : core::serialize::SavedRecord<UserProfileSettings> {
    std::vector<UserProfileItemSettingsModel> items_settings;

    static void Keys(auto& key, auto& model) { key("items_settings", model.items_settings); }
};

class IUserProfileDataProvider : public core::serialize::IMementoController {
public:
    virtual void Initialize(UserProfileSettings settings) = 0;

    virtual UserProfileItemInt& Coins() = 0;
    virtual UserProfileItemInt& Gems() = 0;
    // Null for every type other than coins and gems.
    virtual IUserProfileItem* GetItemByType(UserProfileItemType type) = 0;
    // The items of coins and gems.
    virtual std::vector<UserProfileItemInt*> GetAllItems() = 0;
    // Null when the config says nothing about the type.
    virtual const UserProfileItemSettingsModel* GetProfileItemSettings(UserProfileItemType type) const = 0;

    // Raised when coins or gems have changed: first this event, then `MementoChanged`, then the other listeners of the
    // item.
    engine::Event<> Updated;
};

} // namespace game_foundation::user_data
