/*
 * Keeps plain objects in one list per type and lends them out by a flag: `Create` turns the first
 * free one on and `Delete` turns it off again, while the object stays in its list.
 */
#include "library/ui_framework/pool/plain_objects.h"

#include <algorithm>

namespace ui_framework::pool {

PoolManagerNet::Objects* PoolManagerNet::PoolOf(const IPoolClassState* object) {
    // The key is the object's dynamic type, so an object of a derived class is not looked up in
    // the pool of its base.
    const auto pool = object ? pools_.find(typeid(*object)) : pools_.end();
    return pool == pools_.end() ? nullptr : &pool->second;
}

bool PoolManagerNet::AddClassToPool(const std::shared_ptr<IPoolClassState>& object) {
    Objects* const pool = PoolOf(object.get());
    if (!pool || std::ranges::count(*pool, object)) return false;
    pool->push_back(object);
    return true;
}

std::shared_ptr<IPoolClassState> PoolManagerNet::Create(std::type_index type) {
    const auto pool = pools_.find(type);
    if (pool == pools_.end()) return nullptr;
    const auto free = std::ranges::find(pool->second, false, &IPoolClassState::enabled);
    if (free == pool->second.end()) return nullptr;
    // A copy of the pointer, because `OnEnable` may add to the pool and so invalidate `free`.
    const auto object = *free;
    object->OnEnable();
    // Set after the call, so an object whose `OnEnable` throws stays free.
    object->enabled = true;
    return object;
}

bool PoolManagerNet::Delete(const std::shared_ptr<IPoolClassState>& object) {
    Objects* const pool = PoolOf(object.get());
    if (!pool || !std::ranges::count(*pool, object) || !object->enabled) return false;
    object->enabled = false;
    object->OnDisable();
    return true;
}

void PoolManagerNet::DisposeObjectInPool(const std::shared_ptr<IPoolClassState>& object) {
    if (Objects* const pool = PoolOf(object.get())) std::erase(*pool, object);
}

} // namespace ui_framework::pool
