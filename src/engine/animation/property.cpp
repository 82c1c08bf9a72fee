/*
 * Finds a number by its name in a tree of scene objects and then reads or writes it without
 * another search. A Property takes one of two forms: a row of the `places` table for the object's
 * own numbers, or an address inside a component, worked out by FindField from the type
 * descriptions. Both forms keep a reference to their owner, and Read and Write test it before they
 * touch anything. Write also tells the caller which component has to hear of the change.
 */
#include "engine/animation/property.h"

#include "engine/base/log.h"
#include "engine/scene/component.h"

namespace engine::animation {

using scene::Component;
using scene::SceneObject;

// A number of the scene object itself, reached through a pair of functions because it has no
// address to write to directly.
struct Property::Place {
    std::string_view name;
    float (*read)(const SceneObject&);
    void (*write)(SceneObject&, float);
};

// Reads the whole position and sets it again, so the other two axes keep their values.
template <float Vector3::* part>
static void WritePosition(SceneObject& object, float number) {
    Vector3 position = object.LocalPosition();
    position.*part = number;
    object.SetLocalPosition(position);
}
template <float Vector3::* part>
static void WriteScale(SceneObject& object, float number) {
    Vector3 scale = object.LocalScale();
    scale.*part = number;
    object.SetLocalScale(scale);
}

// "scale" reads x alone but writes x and y, and leaves z as it is. "active" reads as 1 or 0, and a
// number above 0.5 switches the object on.
const Property::Place Property::places[] = {
    {"x", [](const SceneObject& object) { return object.LocalPosition().x; }, WritePosition<&Vector3::x>},
    {"y", [](const SceneObject& object) { return object.LocalPosition().y; }, WritePosition<&Vector3::y>},
    {"z", [](const SceneObject& object) { return object.LocalPosition().z; }, WritePosition<&Vector3::z>},
    {"scale", [](const SceneObject& object) { return object.LocalScale().x; },
     [](SceneObject& object, float number) { object.SetLocalScale({number, number, object.LocalScale().z}); }},
    {"scale.x", [](const SceneObject& object) { return object.LocalScale().x; }, WriteScale<&Vector3::x>},
    {"scale.y", [](const SceneObject& object) { return object.LocalScale().y; }, WriteScale<&Vector3::y>},
    {"rotation", [](const SceneObject& object) { return object.LocalRotation().ZDegrees(); },
     [](SceneObject& object, float number) { object.SetLocalRotation(Rotation::Degrees(number)); }},
    {"active", [](const SceneObject& object) { return float(object.IsActiveSelf()); },
     [](SceneObject& object, float number) { object.SetActive(number > 0.5f); }},
};

std::optional<Property> Property::Find(const SceneObject& top, std::string_view name) {
    const auto missing = [&](std::string_view what) {
        LogWarning("animation.Property",
                   top.name + ": nothing to animate under \"" + std::string(name) + "\": no " + std::string(what));
        return std::nullopt;
    };
    // Names of objects may hold blanks, those of fields don't.
    const std::size_t blank = name.rfind(' ');
    // "Panel/Title graphics.Text.size" splits into the path "Panel/Title" and the rest
    // "graphics.Text.size". Without a blank the path is ".".
    const std::string_view path = blank == name.npos ? "." : name.substr(0, blank);
    std::string_view rest = blank == name.npos ? name : name.substr(blank + 1);
    SceneObject* const object = top.FindChild(path);
    if (!object) return missing(path);

    if (const auto place = std::ranges::find(places, rest, &Place::name); place != std::end(places)) {
        Property property;
        property.owner_ = *object;
        property.place_ = place;
        return property;
    }
    for (const auto& component : object->Components()) {
        const std::string& type = component->GetType().name;
        // The dot must follow the type name directly, so that "ui.Image" does not answer for a
        // longer name that begins the same way. The test of the size keeps the index within
        // `rest`.
        if (!rest.starts_with(type) || rest.size() <= type.size() || rest[type.size()] != '.') continue;
        // A component that lacks the field does not end the search; a later one of the same type
        // may have it.
        if (auto property = FindField(*component, rest.substr(type.size() + 1))) return property;
    }
    return missing(rest);
}

std::optional<Property> Property::FindAlpha(const SceneObject& object) {
    // Names are the outer loop, so an "alpha" in a later component wins over a "color.a" in an
    // earlier one.
    for (const std::string_view name : {"alpha", "color.a"})
        for (const auto& component : object.Components())
            if (auto property = FindField(*component, name)) return property;
    LogWarning("animation.Property", object.name + " has nothing to fade");
    return std::nullopt;
}

// Follows the dotted name through nested records, moving `field_` to the address of each field on
// the way. For "color.a" the loop stops at the field "color" with "a" left over, and `parts` turns
// that into the float at index 3.
std::optional<Property> Property::FindField(Component& component, std::string_view name) {
    Property property;
    property.owner_ = component;
    // Gives the address of the complete object, whatever class the reference has; the offsets of
    // the fields start from there.
    property.field_ = dynamic_cast<void*>(&component);
    const Type* type = &component.GetType();
    while (true) {
        // Without a dot the whole remaining name is the field.
        const std::size_t dot = std::min(name.find('.'), name.size());
        const Field* const field = type->FindField(name.substr(0, dot));
        if (!field) return std::nullopt;
        property.field_ = field->In(property.field_);
        property.form_ = field->type->form;
        // The limit keeps the removal within the name when no dot follows.
        name.remove_prefix(std::min(dot + 1, name.size()));
        if (property.form_ != FieldForm::Record) break;
        type = &field->type->record();
    }
    const auto parts = [&]() -> std::string_view {
        switch (property.form_) {
            case FieldForm::Vector2:
                return "xy";
            case FieldForm::Vector3:
                return "xyz";
            case FieldForm::Vector4:
                return "xyzw";
            case FieldForm::Color:
                return "rgba";
            default:
                return {};
        }
    }();
    if (!parts.empty()) {
        // A vector or colour needs exactly one letter after it; "color" alone or "color.rg" is no
        // number.
        const std::size_t part = name.size() == 1 ? parts.find(name[0]) : parts.npos;
        if (part == parts.npos) return std::nullopt;
        property.field_ = static_cast<float*>(property.field_) + part;
        property.form_ = FieldForm::Float;
        return property;
    }
    const bool is_number =
        property.form_ == FieldForm::Float || property.form_ == FieldForm::Flag || property.form_ == FieldForm::Int32;
    // Letters left over after a plain number, as in "size.x", mean that the name is wrong.
    return name.empty() && is_number ? std::optional(property) : std::nullopt;
}

float Property::Read() const {
    // This comes first because `field_` points into the component and is worthless once that is
    // destroyed.
    if (!owner_) return 0;
    // A `place_` is set by Find alone, together with a scene object as owner, so the cast holds.
    if (place_) return place_->read(static_cast<const SceneObject&>(*owner_));
    if (form_ == FieldForm::Flag) return *static_cast<const bool*>(field_);
    if (form_ == FieldForm::Int32) return float(*static_cast<const std::int32_t*>(field_));
    return *static_cast<const float*>(field_);
}

Component* Property::Write(float number) const {
    if (!owner_) return nullptr;
    if (place_) {
        place_->write(static_cast<SceneObject&>(*owner_), number);
        return nullptr;
    }
    // Compares what is stored and not what was asked for: writing 2.3 to a whole number that is 2
    // stores 2 again, and nobody is told.
    const float before = Read();
    if (form_ == FieldForm::Flag)
        *static_cast<bool*>(field_) = number > 0.5f;
    else if (form_ == FieldForm::Int32)
        *static_cast<std::int32_t*>(field_) = std::int32_t(std::lround(number));
    else
        *static_cast<float*>(field_) = number;
    return Read() == before ? nullptr : static_cast<Component*>(owner_.Get());
}

} // namespace engine::animation
