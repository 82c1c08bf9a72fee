// A pool for objects that are not part of the scene, grouped by type.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <typeindex>
#include <vector>

namespace ui_framework::pool {

struct IPoolClassState {
    virtual ~IPoolClassState() = default;
    virtual void OnEnable() {}
    virtual void OnDisable() {}
    // Whether the object is in use.
    bool enabled = false;
};

class PoolManagerNet {
public:
    // Adds new objects. A type has a pool only after this was called for it, even with a count of 0.
    template <class T>
    void PreInstantiate(const std::function<std::shared_ptr<T>()>& make, int count) {
        for (Objects& objects = pools_[typeid(T)]; count > 0; --count) objects.push_back(make());
    }
    bool AddClassToPool(const std::shared_ptr<IPoolClassState>& object);

    // Returns the first free object and marks it as used; null when there is none.
    template <class T>
    std::shared_ptr<T> Create() {
        return std::static_pointer_cast<T>(Create(typeid(T)));
    }
    // Returns false for an object that is not in use or not in the pool.
    bool Delete(const std::shared_ptr<IPoolClassState>& object);

    // --- these leave the pool, whether in use or not ---
    void DisposeObjectInPool(const std::shared_ptr<IPoolClassState>& object);
    // Removes objects from the end.
    template <class T>
    void ReducePool(int count) {
        if (const auto pool = pools_.find(typeid(T)); pool != pools_.end())
            for (; count > 0 && !pool->second.empty(); --count) pool->second.pop_back();
    }
    template <class T>
    void DestroyPool() {
        ReducePool<T>(INT32_MAX);
        pools_.erase(typeid(T));
    }

private:
    using Objects = std::vector<std::shared_ptr<IPoolClassState>>;
    std::shared_ptr<IPoolClassState> Create(std::type_index type);
    // Null when the type of the object has no pool.
    Objects* PoolOf(const IPoolClassState* object);

    std::map<std::type_index, Objects> pools_;
};

} // namespace ui_framework::pool
