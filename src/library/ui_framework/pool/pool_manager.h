// Copies of templates that are used again: a copy that is given back sleeps until the next one is wanted.
#pragma once

#include <deque>

#include "engine/base/event.h"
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
    const std::string& PoolName() const { return pool_; }
    std::int32_t TemplateId() const { return template_id_; }
    bool IsSleeping() const { return is_sleeping_; }
    // Gives the copy back when the event is raised, unless it sleeps by then.
    void DestroyIf(engine::Event<>& token);

private:
    friend class PoolManager;

    std::string pool_;
    std::int32_t template_id_ = 0;
    bool is_sleeping_ = true;
    std::vector<engine::Ref<IPoolHandler>> handlers_;
    engine::Subscription destroy_token_;
};

class PoolManager {
public:
    // A template goes to the first scheme that takes it, and at last to "default", which takes all.
    explicit PoolManager(std::vector<PoolScheme> schemes = {});
    ~PoolManager();
    PoolManager(const PoolManager&) = delete;
    // The one of the running program; throws when there is none.
    static PoolManager& Current();

    // --- copies ---
    // An active copy below the parent, woken or new. Without the name of a pool the schemes choose.
    SceneObject& Instantiate(const SceneObject& pattern, SceneObject* parent = nullptr, std::string_view pool = {},
                             std::string_view asset_guid = {});
    // The same component of the copy.
    template <std::derived_from<engine::scene::Component> T>
    T& Instantiate(const T& pattern, SceneObject* parent = nullptr, std::string_view pool = {}) {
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
    int Preinstantiate(const SceneObject& pattern, int count, std::string_view pool = {},
                       std::string_view asset_guid = {});
    // Only as many as are missing.
    int Warm(const SceneObject& pattern, int count, std::string_view pool = {}, std::string_view asset_guid = {});

    // --- all copies of a template, in every pool ---
    void Destroy(std::int32_t template_id);
    void Delete(std::int32_t template_id);

    // --- whole pools; only `DestroyAll` accepts "default" ---
    void DestroyAll(std::string_view pool);
    // Puts an end to all its copies.
    void FreePool(std::string_view pool);
    void DeletePool(std::string_view pool);
    void DeleteAllPools();
    std::vector<std::int32_t> GetPoolTemplateIds(std::string_view pool);

    engine::Event<PoolInstance&> OnInstanceWakeUp, OnInstanceAsleep, OnInstanceDelete;
    // By the pool's name and the template's id.
    engine::Event<const std::string&, std::int32_t> OnContainerCreated, OnContainerDeleted;

private:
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
        engine::Ref<SceneObject> root;
        std::map<std::int32_t, Container> containers;
    };

    // Made when first asked for.
    Pool& PoolNamed(std::string_view name);
    Pool& PoolFor(const SceneObject& pattern, std::string_view pool, std::string_view asset_guid);
    Container& ContainerOf(Pool& pool, const SceneObject& pattern);
    PoolInstance& NewCopy(Pool& pool, const SceneObject& pattern, SceneObject* parent);
    int MakeSleeping(Pool& pool, const SceneObject& pattern, int count);
    static bool IsFull(const Pool& pool, const Container& container);
    void DestroyCopies(const Container& container);
    void DeleteInstance(PoolInstance& instance);
    void DeleteContainer(Pool& pool, std::int32_t template_id);
    Pool* FindToDelete(std::string_view pool);

    std::vector<PoolScheme> schemes_;
    std::map<std::string, Pool, std::less<>> pools_;
};

} // namespace ui_framework::pool
