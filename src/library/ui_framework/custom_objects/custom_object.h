// A value of any type. It is passed between parts of the program that don't know each other's types: as the model of a
// window, the result of a scenario, or the data of a button's action.
#pragma once

#include <ranges>

#include "engine/data/type.h"
#include "library/core/serialize/change_type.h"

namespace ui_framework::custom_objects {

// Base of models that stay the same value when they are passed as one of their base types.
class IModelMarkup {
public:
    virtual ~IModelMarkup() = default;
};

// Immutable. Models are held by shared pointer and can be read as their own type or as any of its bases.
class CustomObject {
public:
    // An empty object.
    CustomObject() = default;
    template <class T>
        requires(!std::is_same_v<T, CustomObject> && (!std::is_pointer_v<T> || std::is_same_v<T, const char*>))
    explicit CustomObject(T value);

    const engine::Value& Value() const { return value_; }

    // Returns the value as a T. Flags, numbers and strings are converted into each other, and names or numbers into
    // members of an enumeration. An empty object can be read as an empty string, an empty list or a null pointer.
    // Returns nothing and logs an error when the value can't be converted.
    template <class T>
    std::optional<T> TryGetValue() const;
    template <class T>
    T GetValue() const {
        return TryGetValue<T>().value_or(T());
    }

    bool operator==(const CustomObject& other) const {
        return value_ == other.value_ && enumeration_ == other.enumeration_;
    }

private:
    template <class T>
    std::optional<T> Converted() const;
    template <class T>
    void Remember(const std::shared_ptr<T>& object);
    // The base of the held object that has this type; null when it has none.
    void* PartOf(const std::type_info& type) const;
    std::string Text() const;
    void LogFailure(const std::type_info& wanted) const;

    engine::Value value_;
    // The enumeration of the value, if it is a member of one. The value itself is the member's number.
    const engine::Enumeration* enumeration_ = nullptr;
    // The held object with its own type, whatever type it was passed as.
    engine::AnyObject whole_;
};
using ICustomObject = CustomObject;

// An action of the player, which a view reports to its scenario: its name and its data.
struct CustomObjectTokenArgs {
    std::string action_type_token;
    CustomObject data;
};

template <class T>
    requires(!std::is_same_v<T, CustomObject> && (!std::is_pointer_v<T> || std::is_same_v<T, const char*>))
CustomObject::CustomObject(T value) {
    if constexpr (requires { Remember(value); }) Remember(value);
    if constexpr (engine::NamedEnum<T>) {
        value_ = std::int32_t(value);
        enumeration_ = &engine::EnumerationOf<T>();
    } else if constexpr (std::is_convertible_v<T, std::shared_ptr<IModelMarkup>>) {
        value_ = std::shared_ptr<IModelMarkup>(std::move(value));
    } else if constexpr (std::is_arithmetic_v<T>) {
        value_ = engine::ToValue(value);
    } else if constexpr (std::is_convertible_v<T, engine::Value>) {
        value_ = std::move(value);
    } else {
        const auto object = std::make_shared<T>(std::move(value));
        Remember(object);
        value_ = object;
    }
}

template <class T>
void CustomObject::Remember(const std::shared_ptr<T>& object) {
    if constexpr (std::is_class_v<T> && !std::is_const_v<T>) {
        if (!object) return;
        T& held = *object;
        if constexpr (std::is_polymorphic_v<T>)
            whole_ = {{object, dynamic_cast<void*>(&held)}, &typeid(held)};
        else
            whole_ = {object, &typeid(T)};
    }
}

template <class T>
std::optional<T> CustomObject::TryGetValue() const {
    auto converted = Converted<T>();
    if (!converted) LogFailure(typeid(T));
    return converted;
}

template <class T>
std::optional<T> CustomObject::Converted() const {
    if constexpr (std::ranges::range<T> || std::is_convertible_v<std::nullptr_t, T>)
        if (value_.IsNull()) return T();
    if constexpr (engine::NamedEnum<T>) {
        return engine::ParseEnum<T>(Text());
    } else if constexpr (std::is_same_v<T, std::string>) {
        return enumeration_ ? Text() : core::serialize::ChangeType<T>(value_);
    } else if constexpr (std::is_arithmetic_v<T>) {
        return core::serialize::ChangeType<T>(value_);
    } else if constexpr (requires { typename T::element_type; }) {
        using Model = typename T::element_type;
        if (void* const part = PartOf(typeid(Model))) return T(whole_.pointer, static_cast<Model*>(part));
        // The object was passed as an `engine::Value`.
        T found = value_.Object<Model>();
        if constexpr (std::is_polymorphic_v<Model>)
            if (!found) found = std::dynamic_pointer_cast<Model>(value_.Object<IModelMarkup>());
        return found ? std::optional(std::move(found)) : std::nullopt;
    } else {
        const T* held;
        if constexpr (std::is_same_v<T, engine::List> || std::is_same_v<T, engine::Dictionary>)
            held = value_.If<T>();
        else
            held = value_.Object<T>().get();
        if (!held) held = static_cast<const T*>(PartOf(typeid(T)));
        return held ? std::optional(*held) : std::nullopt;
    }
}

} // namespace ui_framework::custom_objects
