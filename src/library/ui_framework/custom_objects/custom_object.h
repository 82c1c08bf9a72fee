// One value of any type, handed on between parts that do not know each other's types: the model of a window, the result
// of a scenario, the data of a button's action.
#pragma once

#include <ranges>

#include "engine/data/type.h"
#include "library/core/serialize/change_type.h"

namespace ui_framework::custom_objects {

// Base of the models that stay one and the same value under whichever of their types they are handed on.
class IModelMarkup {
public:
    virtual ~IModelMarkup() = default;
};

// Never changes. Models are held by shared pointer, and so they are asked for: as what they are, or as any of its
// bases.
class CustomObject {
public:
    // Holds nothing.
    CustomObject() = default;
    template <class T>
        requires(!std::is_same_v<T, CustomObject> && (!std::is_pointer_v<T> || std::is_same_v<T, const char*>))
    explicit CustomObject(T value);

    const engine::Value& Value() const { return value_; }

    // The value as a T: as it is; or converted between flags, numbers and texts; or as the member of an enumeration
    // that it names or numbers. None, and an error in the log, when it can't be done. Nothing is an empty text or list
    // and a null pointer.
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
    // The part of the object that is of this type; null when it has none.
    void* PartOf(const std::type_info& type) const;
    std::string Text() const;
    void LogFailure(const std::type_info& wanted) const;

    engine::Value value_;
    // That of a member, which is held by its number.
    const engine::Enumeration* enumeration_ = nullptr;
    // An object as what it really is, whatever it was handed on as.
    engine::AnyObject whole_;
};
using ICustomObject = CustomObject;

// What a view tells its scenario: the name of the action, and its data.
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
        // It came as a plain value.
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
