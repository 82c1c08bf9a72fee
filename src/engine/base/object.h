// Objects that others may refer to without owning them: scene objects, components, assets.
#pragma once

#include <cstdint>
#include <type_traits>
#include <utility>

namespace engine {

class Type;

// Main thread only.
class Object {
public:
    Object();
    virtual ~Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    // Never 0 and never used twice in a run.
    std::int32_t InstanceId() const { return id_; }

    // What data may read, write and call of it; null when it was not described.
    virtual const Type* DescribedType() const { return nullptr; }

    // While a tree of objects is being copied, the copy of this one; else null.
    Object* copy = nullptr;

protected:
    // From now on every reference to this object is false, although its memory is still there.
    void EndLife();

private:
    template <class T>
    friend class Ref;
    static bool IsAlive(std::uint32_t slot, std::int32_t id);

    std::int32_t id_;
    std::uint32_t slot_;
};

// A reference to an object that somebody else owns. False once the object is destroyed.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) {
        if (target) Take(target, *ObjectOf(target));
    }
    Ref(T& target) : Ref(&target) {}
    template <class U>
        requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>)
    Ref(const Ref<U>& other) : target_(other.target_), slot_(other.slot_), id_(other.id_) {}

    explicit operator bool() const { return id_ != 0 && Object::IsAlive(slot_, id_); }
    // Null once the object is destroyed.
    T* Get() const { return *this ? target_ : nullptr; }
    T* operator->() const { return target_; }
    T& operator*() const { return *target_; }

    friend bool operator==(const Ref& a, const Ref& b) {
        const bool alive = bool(a);
        return alive == bool(b) && (!alive || a.id_ == b.id_);
    }

private:
    template <class U>
    friend class Ref;

    static const Object* ObjectOf(const T* target) {
        if constexpr (std::is_base_of_v<Object, T>)
            return target;
        else
            return dynamic_cast<const Object*>(target);
    }
    void Take(T* target, const Object& object) {
        if (!Object::IsAlive(object.slot_, object.id_)) return;
        target_ = target;
        slot_ = object.slot_;
        id_ = object.id_;
    }

    T* target_ = nullptr;
    std::uint32_t slot_ = 0;
    std::int32_t id_ = 0;
};

} // namespace engine
