// Things that stay held as long as anybody holds them: blocked views, loaded content.
#pragma once

#include "engine/base/object.h"
#include "engine/base/time.h"

namespace core::runtime {

// Who holds or is held, without being kept alive: an object of the scene, a shared object, a service or just a name.
class Holder {
public:
    Holder(std::nullptr_t = nullptr) {}
    Holder(std::string name) : name_(std::move(name)) {}
    Holder(const char* name) : name_(name) {}
    template <class T>
    Holder(T* object) : address_(AddressOf(object)) {
        if constexpr (std::is_polymorphic_v<T>)
            if (const auto* known = dynamic_cast<const engine::Object*>(object))
                is_alive_ = [reference = engine::Ref(known)] { return bool(reference); };
    }
    template <class T>
    Holder(const std::shared_ptr<T>& object) : address_(AddressOf(object.get())) {
        is_alive_ = [reference = std::weak_ptr(object)] { return !reference.expired(); };
    }

    bool IsNobody() const { return !address_ && name_.empty(); }
    // False once the object is gone. Names and services stay.
    bool IsAlive() const { return !is_alive_ || is_alive_(); }
    // An object is equal to itself through whichever base or pointer it was given. One that is gone equals nothing,
    // because another object may have its address by now.
    bool operator==(const Holder& other) const {
        return address_ == other.address_ && name_ == other.name_ && IsAlive() && other.IsAlive();
    }

private:
    template <class T>
    static const void* AddressOf(T* object) {
        if constexpr (std::is_polymorphic_v<T>)
            return dynamic_cast<const void*>(object);
        else
            return object;
    }

    const void* address_ = nullptr;
    std::string name_;
    std::function<bool()> is_alive_;
};

class HolderControl {
public:
    // A holder that is gone counts until the next clearing. There is a second between two clearings at least.
    explicit HolderControl(int seconds_between_clearings = 1);

    // False when the holder holds the object already.
    bool AddHoldingObject(const Holder& holder, const Holder& held);
    // False when the holder did not hold the object.
    bool RemoveHoldingObject(const Holder& holder, const Holder& held);
    bool RemoveAllHoldingObjects(const Holder& holder);
    bool IsAnyHolder(const Holder& held);

private:
    struct Held {
        Holder object;
        std::vector<Holder> holders;
    };
    // Null when nobody ever held the object.
    std::vector<Holder>* HoldersOf(const Holder& held);

    engine::TimeSpan between_clearings_;
    engine::DateTime last_clearing_;
    std::vector<Held> held_;
};

// Finds objects that are in use by a text key. The cache keeps none of them alive.
template <class T>
class SimpleCache {
public:
    explicit SimpleCache(bool is_active) : is_active_(is_active) {}

    // Switching the cache off forgets everything.
    void SetActive(bool is_active) {
        is_active_ = is_active;
        if (!is_active) Clear();
    }
    bool IsActive() const { return is_active_; }

    // Null when there is no object under the key or it is gone.
    std::shared_ptr<T> TryGetValue(const std::string& key) {
        const auto found = objects_.find(key);
        if (found == objects_.end()) return nullptr;
        auto object = found->second.lock();
        if (!object) objects_.erase(found);
        return object;
    }
    void OverrideObject(const std::string& key, const std::shared_ptr<T>& object) {
        if (is_active_ && object) objects_[key] = object;
    }
    bool Remove(const std::string& key) { return objects_.erase(key) > 0; }
    void Clear() { objects_.clear(); }

private:
    bool is_active_;
    std::unordered_map<std::string, std::weak_ptr<T>> objects_;
};

} // namespace core::runtime
