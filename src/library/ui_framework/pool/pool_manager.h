// Copies of templates that are used again: a copy that is given back sleeps until the next one is wanted.
#pragma once

#include <deque>

#include "engine/base/event.h"
#include "library/ui_framework/pool/plain_objects.h"
#include "library/ui_framework/pool/pool_scheme.h"

namespace ui_framework::pool {

// A component anywhere in a copy that wants to know.
class IPoolHandler {
public:
    virtual ~IPoolHandler() = default;
    virtual void OnWakeUp() = 0;
    virtual void OnAsleep() = 0;
};

// On every copy that came out of a pool.
class PoolInstance final : public engine::scene::Component {
public:
    const PoolIdentifier& Identifier() const { return pool_; }
    std::int32_t TemplateId() const { return template_id_; }
    bool IsSleeping() const { return is_sleeping_; }
    // Gives the copy back when the event is raised, unless it sleeps by then.
    void DestroyIf(engine::Event<>& token);

private:
    friend class PoolManager;

    PoolIdentifier pool_;
    // Before the pool gave it another.
    std::string name_;
    std::int32_t template_id_ = 0;
    bool is_sleeping_ = true;
    std::vector<engine::Ref<IPoolHandler>> handlers_;
    engine::Subscription destroy_token_;
};

// Where the copies of one pool are, for who looks after memory.
struct PoolInfo {
    std::vector<engine::Ref<SceneObject>> scene_objects; // in use
    std::vector<engine::Ref<SceneObject>> pool_objects;  // asleep

    int SceneObjectsCount() const { return int(scene_objects.size()); }
    int PoolObjectsCount() const { return int(pool_objects.size()); }
};

// Hears of everything that happens in the pools.
class IDefaultLogger {
public:
    virtual ~IDefaultLogger() = default;
    virtual void Log(std::string_view tag, std::string_view message, const SceneObject* copy) = 0;
};

class PoolManager {
public:
    // A template goes to the first scheme that takes it, and at last to "default", which takes all.
    explicit PoolManager(std::vector<PoolScheme> schemes = {}, std::shared_ptr<IDefaultLogger> logger = {});
    ~PoolManager();
    PoolManager(const PoolManager&) = delete;
    // The one of the running program; throws when there is none.
    static PoolManager& Current();

    // --- copies ---
    // An active copy below the parent, woken or new. Without the name of a pool the schemes choose.
    SceneObject& Instantiate(const SceneObject& pattern, SceneObject* parent = nullptr, const PoolIdentifier& pool = {},
                             std::string_view asset_guid = {});
    // The same component of the copy.
    template <std::derived_from<engine::scene::Component> T>
    T& Instantiate(const T& pattern, SceneObject* parent = nullptr, const PoolIdentifier& pool = {}) {
        return *Instantiate(pattern.GetObject(), parent, pool).template Get<T>();
    }
    // Puts the copy to sleep, or an end to it when enough are asleep already.
    void Destroy(SceneObject& instance);
    // An end to it in any case.
    void Delete(SceneObject& instance);
    bool IsActive(const SceneObject& instance) const { return !GetPoolInstance(instance).IsSleeping(); }
    // Throws for an object that is no copy from a pool.
    static PoolInstance& GetPoolInstance(const SceneObject& instance);

    // --- sleeping copies ahead of their use; the answer is how many were made ---
    int Preinstantiate(const SceneObject& pattern, int count, const PoolIdentifier& pool = {},
                       std::string_view asset_guid = {});
    // Only as many as are missing.
    int Warm(const SceneObject& pattern, int count, const PoolIdentifier& pool = {}, std::string_view asset_guid = {});

    // --- all copies of a template, in every pool ---
    void Destroy(std::int32_t template_id);
    void Delete(std::int32_t template_id);

    // --- whole pools; only `DestroyAll` accepts "default" ---
    void DestroyAll(const PoolIdentifier& pool);
    // Puts an end to all its copies.
    void FreePool(const PoolIdentifier& pool);
    void DeletePool(const PoolIdentifier& pool);
    void DeleteAllPools();
    std::vector<std::int32_t> GetPoolTemplateIds(const PoolIdentifier& pool);
    // Counts anew at every call; the three events of instances below tell when that is worth while.
    PoolInfo GetPoolInfo(const PoolIdentifier& pool);

    engine::Event<PoolInstance&> OnInstanceWakeUp, OnInstanceAsleep, OnInstanceDelete;
    // With the template's id.
    engine::Event<const PoolIdentifier&, std::int32_t> OnContainerCreated, OnContainerDeleted;

    // For objects outside of the scene.
    PoolManagerNet plain_objects;

private:
    friend class PoolManagerBuilder;

    using Instances = std::deque<engine::Ref<PoolInstance>>;
    // The copies of one template.
    struct Container {
        // A copy's place is part of its name; places of copies that are gone are used again.
        Instances all;
        // First to sleep, first to wake.
        Instances sleeping;
    };
    struct Pool {
        const PoolScheme& scheme;
        PoolIdentifier identifier;
        engine::Ref<SceneObject> root;
        std::map<std::int32_t, Container> containers;
    };

    // Made when first asked for.
    Pool& GetPool(const PoolIdentifier& identifier);
    Pool& PoolFor(const SceneObject& pattern, const PoolIdentifier& pool, std::string_view asset_guid);
    Container& ContainerOf(Pool& pool, const SceneObject& pattern);
    PoolInstance& Adopt(Pool& pool, const SceneObject& pattern, SceneObject& copy);
    int MakeSleeping(Pool& pool, const SceneObject& pattern, int count);
    static bool IsFull(const Pool& pool, const Container& container);
    void DestroyCopies(const Pool& pool, std::int32_t template_id);
    void DeleteInstance(PoolInstance& instance);
    // False when there was none.
    bool DeleteContainer(Pool& pool, std::int32_t template_id);
    Pool* FindToDelete(const PoolIdentifier& pool);
    // The line has places for the name and for the pool of the copy.
    void Log(std::string_view line, const std::string& name, const PoolInstance* copy = nullptr) const;

    std::vector<PoolScheme> schemes_;
    std::shared_ptr<IDefaultLogger> logger_;
    std::map<PoolIdentifier, Pool> pools_;
    engine::Subscription unloads_;
};

} // namespace ui_framework::pool
