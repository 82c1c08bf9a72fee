// A number somewhere in a tree of scene objects, which an animation reads and writes.
#pragma once

#include <optional>

#include "engine/scene/scene_object.h"

namespace engine::animation {

// By name, from the object at the top of the tree:
//     scale                               of the object: x, y, z, scale, scale.x, scale.y, rotation, active
//     ui.Image.color.a                    a field of a component; ".x", ".g" ... is a part of it
//     Panel/Title graphics.Text.size      the same of an object below
class Property {
public:
    // The number of this name. None, with a line in the log, when the tree has no such number.
    static std::optional<Property> Find(const scene::SceneObject& top, std::string_view name);
    // The number that makes the object transparent: the first field "alpha", or else the alpha of a field "color".
    static std::optional<Property> FindAlpha(const scene::SceneObject& object);

    // The present value; 0 once the object or component is destroyed.
    float Read() const;
    // Returns the component whose `OnAnimated` must be called now. Null when the number did not change or belongs to no
    // component.
    scene::Component* Write(float number) const;

private:
    struct Place;
    static const Place places[];

    static std::optional<Property> FindField(scene::Component& component, std::string_view name);

    Ref<Object> owner_;
    const Place* place_ = nullptr; // of a scene object; else the field counts
    FieldForm form_ = FieldForm::Float;
    void* field_ = nullptr;
};

} // namespace engine::animation
