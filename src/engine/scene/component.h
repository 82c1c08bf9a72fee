// A component gives a scene object a behaviour. It overrides the call-backs that it wants, as public members; the ones
// that it does not override cost nothing.
#pragma once

#include "engine/data/type.h"
#include "engine/waiting/task.h"

namespace engine::scene {

class Component;
class SceneObject;
class World;
enum class Placement;

// The call-backs that the world keeps lists for. A component's life: Awake, OnEnable, Start, Update ..., OnDisable,
// OnDestroy.
enum class Callback { Update, LateUpdate, FixedUpdate, OnGui, OnFocus, OnPause, OnQuit, Count };

struct ComponentType : Type {
    Component* (*create)() = nullptr; // null for an abstract type
    // The index of this type among all component types.
    int number = 0;
    std::uint32_t callbacks = 0;
    bool has_start = false;

    bool Has(Callback callback) const { return callbacks >> int(callback) & 1; }
};

template <class T>
const ComponentType& ComponentTypeOf();

class Component : public Object {
public:
    SceneObject& GetObject() const { return *object_; }
    World& GetWorld() const;
    const ComponentType& GetType() const { return *type_; }
    const Type* DescribedType() const override { return type_; }

    // Whether the component itself is switched on. It is active only while its object is active, too.
    bool IsEnabled() const { return is_enabled_; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const { return is_active_; }

    // Called when the component's object is active for the first time, inside the call that made it active: what is set
    // up here can be used on the line after `Add`. A component whose object is never active gets no call-back at all.
    virtual void Awake() {}
    virtual void OnEnable() {}
    // Called before the component's first `Update`.
    virtual void Start() {}
    virtual void Update(float seconds) {}
    virtual void LateUpdate(float seconds) {}
    virtual void FixedUpdate(float seconds) {}
    // Immediate-mode controls of the debug tools, drawn every frame.
    virtual void OnGui() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    // The component's object was put below another parent. Inactive components are told as well.
    virtual void OnParentChanged(Placement placement) {}
    // Objects were added, removed or reordered directly below the component's own.
    virtual void OnChildrenChanged() {}
    // An animation wrote values into the component's fields.
    virtual void OnAnimated() {}
    virtual void OnFocus(bool has_focus) {}
    // `is_paused` is true when the game goes to the background.
    virtual void OnPause(bool is_paused) {}
    virtual void OnQuit() {}

    // Runs the routine up to its first wait before it returns. The routine ends when this component's object is
    // deactivated or destroyed. Returns 0 for a routine that has already ended.
    using RoutineId = std::uint32_t;
    RoutineId StartRoutine(Routine routine);
    void StopRoutine(RoutineId id);
    void StopAllRoutines();

    template <class T>
    static Type& MutableComponentType(T*);

private:
    friend class SceneObject;
    friend class World;

    // Nothing that a component throws may leave the tree half changed or end the frame.
    template <class Call>
    void Guarded(Call call) {
        try {
            call();
        } catch (...) {
            LogCurrentException(type_->name);
        }
    }
    bool IsEnded() const { return is_ended_; }
    void End() {
        is_ended_ = true;
        EndLife();
    }

    SceneObject* object_ = nullptr;
    const ComponentType* type_ = nullptr;
    struct RunningRoutine {
        RoutineId id;
        Routine routine;
    };
    std::unique_ptr<std::vector<RunningRoutine>> routines_;
    bool is_enabled_ = true;
    bool is_awake_ = false;
    bool is_active_ = false;
    bool is_started_ = false;
    bool is_ended_ = false;
};

// A quick `dynamic_cast`: the component as a T, or null when it is none.
template <class T>
T* As(Component& component);
// The component as a T; null when it is none, or is not active.
template <class T>
T* AsActive(Component& component) {
    return component.IsActiveAndEnabled() ? As<T>(component) : nullptr;
}

namespace detail {

int NextTypeNumber();

// Whether a component's class overrides a call-back: the type of the method then names that class, not `Component`.
template <class Method>
constexpr bool overrides =
    !std::is_same_v<Method, void (Component::*)()> && !std::is_same_v<Method, void (Component::*)(float)> &&
    !std::is_same_v<Method, void (Component::*)(bool)>;

template <class T>
void FillComponentType(ComponentType& type) {
    FillType<T>(type);
    type.number = NextTypeNumber();
    if constexpr (!std::is_abstract_v<T>) type.create = []() -> Component* { return new T; };
    const auto mark = [&type](Callback callback, bool is_there) {
        type.callbacks |= unsigned(is_there) << int(callback);
    };
    mark(Callback::Update, overrides<decltype(&T::Update)>);
    mark(Callback::LateUpdate, overrides<decltype(&T::LateUpdate)>);
    mark(Callback::FixedUpdate, overrides<decltype(&T::FixedUpdate)>);
    mark(Callback::OnGui, overrides<decltype(&T::OnGui)>);
    mark(Callback::OnFocus, overrides<decltype(&T::OnFocus)>);
    mark(Callback::OnPause, overrides<decltype(&T::OnPause)>);
    mark(Callback::OnQuit, overrides<decltype(&T::OnQuit)>);
    type.has_start = overrides<decltype(&T::Start)>;
}

} // namespace detail

template <class T>
Type& Component::MutableComponentType(T*) {
    static ComponentType& type = []() -> ComponentType& {
        ComponentType& made = *new ComponentType;
        detail::FillComponentType<T>(made);
        return made;
    }();
    return type;
}

template <class T>
const ComponentType& ComponentTypeOf() {
    return static_cast<const ComponentType&>(TypeOf<T>());
}

template <class T>
T* As(Component& component) {
    if constexpr (std::is_same_v<T, Component>) {
        return &component;
    } else {
        static constexpr std::int32_t unknown = INT32_MIN, none = INT32_MAX;
        static std::vector<std::int32_t> places;
        const std::size_t number = std::size_t(component.GetType().number);
        if (number >= places.size()) places.resize(number + 16, unknown);
        std::int32_t& place = places[number];
        char* const start = reinterpret_cast<char*>(&component);
        if (place == unknown) {
            T* const found = dynamic_cast<T*>(&component);
            place = found ? std::int32_t(reinterpret_cast<char*>(found) - start) : none;
        }
        return place == none ? nullptr : reinterpret_cast<T*>(start + place);
    }
}

} // namespace engine::scene
