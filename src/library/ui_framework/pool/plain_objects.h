// A pool for objects outside of the scene, each type by itself.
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
    // In use.
    bool enabled = false;
};

class PoolManagerNet {
public:
    // Only types that were asked for here have a pool, and be it empty.
    template <class T>
    void PreInstantiate(const std::function<std::shared_ptr<T>()>& make, int count) {
        for (Objects& objects = pools_[typeid(T)]; count > 0; --count) objects.push_back(make());
    }
    bool AddClassToPool(const std::shared_ptr<IPoolClassState>& object);

    // The first that is free, now in use; null when there is none.
    template <class T>
    std::shared_ptr<T> Create() {
        return std::static_pointer_cast<T>(Create(typeid(T)));
    }
    // False for an object that was not in use, or is of no pool.
    bool Delete(const std::shared_ptr<IPoolClassState>& object);

    // --- these leave the pool, whether in use or not ---
    void DisposeObjectInPool(const std::shared_ptr<IPoolClassState>& object);
    // The last ones first.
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
    // Null when the object's type has none.
    Objects* PoolOf(const IPoolClassState* object);

    std::map<std::type_index, Objects> pools_;
};

} // namespace ui_framework::pool
