// Pools of scene objects. A copy that is given back sleeps until another copy of the same template is needed.
#pragma once

#include <deque>

#include "engine/base/event.h"
#include "library/ui_framework/pool/plain_objects.h"
#include "library/ui_framework/pool/pool_scheme.h"

namespace ui_framework::pool {

// A component that wants to know when the copy to which it belongs wakes up or falls asleep.
class IPoolHandler {
public:
    virtual ~IPoolHandler() = default;
    virtual void OnWakeUp() = 0;
    virtual void OnAsleep() = 0;
};

// A component on every copy that comes from a pool.
class PoolInstance final : public engine::scene::Component {
public:
    const PoolIdentifier& Identifier() const { return pool_; }
    std::int32_t TemplateId() const { return template_id_; }
    bool IsSleeping() const { return is_sleeping_; }
    // Gives the copy back when the event is raised. The connection ends when the copy falls asleep.
    void DestroyIf(engine::Event<>& token);

private:
    friend class PoolManager;

    PoolIdentifier pool_;
    // The name of the copy before the pool renamed it.
    std::string name_;
    std::int32_t template_id_ = 0;
    bool is_sleeping_ = true;
    std::vector<engine::Ref<IPoolHandler>> handlers_;
    engine::Subscription destroy_token_;
};

// The copies of one pool, for debugging memory.
struct PoolInfo {
    std::vector<engine::Ref<SceneObject>> scene_objects; // in use
    std::vector<engine::Ref<SceneObject>> pool_objects;  // asleep

    int SceneObjectsCount() const { return int(scene_objects.size()); }
    int PoolObjectsCount() const { return int(pool_objects.size()); }
};

// Logs everything that happens in the pools.
class IDefaultLogger {
public:
    virtual ~IDefaultLogger() = default;
    virtual void Log(std::string_view tag, std::string_view message, const SceneObject* copy) = 0;
};

class PoolManager {
public:
    // A template belongs to the first scheme whose conditions it meets, or else to the pool "default".
    explicit PoolManager(std::vector<PoolScheme> schemes = {}, std::shared_ptr<IDefaultLogger> logger = {});
    ~PoolManager();
    PoolManager(const PoolManager&) = delete;
    // The current pool manager. Throws `StateError` when none was built.
    static PoolManager& Current();

    // --- copies ---
    // Returns an active copy with this parent. The schemes choose the pool if none is named.
    SceneObject& Instantiate(const SceneObject& pattern, SceneObject* parent = nullptr, const PoolIdentifier& pool = {},
                             std::string_view asset_guid = {});
    // Returns the same component of the copy.
    template <std::derived_from<engine::scene::Component> T>
    T& Instantiate(const T& pattern, SceneObject* parent = nullptr, const PoolIdentifier& pool = {}) {
        return *Instantiate(pattern.GetObject(), parent, pool).template Get<T>();
    }
    // Puts the copy to sleep. If the pool's limit is reached, the copy is destroyed instead.
    void Destroy(SceneObject& instance);
    // Destroys the copy in any case.
    void Delete(SceneObject& instance);
    bool IsActive(const SceneObject& instance) const { return !GetPoolInstance(instance).IsSleeping(); }
    // Throws `ArgumentError` for an object that does not come from a pool.
    static PoolInstance& GetPoolInstance(const SceneObject& instance);

    // --- sleeping copies ahead of their use; the answer is how many were made ---
    int Preinstantiate(const SceneObject& pattern, int count, const PoolIdentifier& pool = {},
                       std::string_view asset_guid = {});
    // Creates only as many copies as are missing to `count`.
    int Warm(const SceneObject& pattern, int count, const PoolIdentifier& pool = {}, std::string_view asset_guid = {});

    // --- all copies of a template, in every pool ---
    void Destroy(std::int32_t template_id);
    void Delete(std::int32_t template_id);

    // --- whole pools; the pool "default" can't be freed or deleted ---
    void DestroyAll(const PoolIdentifier& pool);
    // Destroys all copies of the pool. The pool itself stays.
    void FreePool(const PoolIdentifier& pool);
    void DeletePool(const PoolIdentifier& pool);
    void DeleteAllPools();
    std::vector<std::int32_t> GetPoolTemplateIds(const PoolIdentifier& pool);
    // Looks at all copies at every call. `OnInstanceWakeUp`, `OnInstanceAsleep` and `OnInstanceDelete` report changes.
    PoolInfo GetPoolInfo(const PoolIdentifier& pool);

    engine::Event<PoolInstance&> OnInstanceWakeUp, OnInstanceAsleep, OnInstanceDelete;
    // Raised with the pool and the id of the template.
    engine::Event<const PoolIdentifier&, std::int32_t> OnContainerCreated, OnContainerDeleted;

    // Pools for objects that are not part of the scene.
    PoolManagerNet plain_objects;

private:
    friend class PoolManagerBuilder;

    using Instances = std::deque<engine::Ref<PoolInstance>>;
    // All copies of one template in a pool.
    struct Container {
        // The name of a copy contains its position in this list. Positions of destroyed copies are used again.
        Instances all;
        // The copy that has slept longest is woken first.
        Instances sleeping;
    };
    struct Pool {
        const PoolScheme& scheme;
        PoolIdentifier identifier;
        engine::Ref<SceneObject> root;
        std::map<std::int32_t, Container> containers;
    };

    // Creates the pool on first use.
    Pool& GetPool(const PoolIdentifier& identifier);
    Pool& PoolFor(const SceneObject& pattern, const PoolIdentifier& pool, std::string_view asset_guid);
    Container& ContainerOf(Pool& pool, const SceneObject& pattern);
    PoolInstance& Adopt(Pool& pool, const SceneObject& pattern, SceneObject& copy);
    int MakeSleeping(Pool& pool, const SceneObject& pattern, int count);
    static bool IsFull(const Pool& pool, const Container& container);
    void DestroyCopies(const Pool& pool, std::int32_t template_id);
    void DeleteInstance(PoolInstance& instance);
    // Returns false when the pool has no copies of this template.
    bool DeleteContainer(Pool& pool, std::int32_t template_id);
    Pool* FindToDelete(const PoolIdentifier& pool);
    // `line` may contain {0} for the name and {1} for the pool of the copy.
    void Log(std::string_view line, const std::string& name, const PoolInstance* copy = nullptr) const;

    std::vector<PoolScheme> schemes_;
    std::shared_ptr<IDefaultLogger> logger_;
    std::map<PoolIdentifier, Pool> pools_;
    engine::Subscription unloads_;
};

} // namespace ui_framework::pool
