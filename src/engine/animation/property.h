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
    // None, with a log line, when the tree has no such number.
    static std::optional<Property> Find(const scene::SceneObject& top, std::string_view name);
    // What makes the object see-through: the first "alpha", or else the alpha of a "color".
    static std::optional<Property> FindAlpha(const scene::SceneObject& object);

    // 0 once the object or component is destroyed; writing does nothing then.
    float Read() const;
    // The component that has to hear of the change; null when there was none or nobody needs to.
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
