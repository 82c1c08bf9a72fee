/*
 * Lends copies of scene templates and takes them back for reuse. Each pool is made from a scheme
 * and keeps one container per template id, with a list of all copies and a queue of the sleeping
 * ones. `Instantiate` wakes a sleeping copy or makes a new one; `Destroy` puts it to sleep, or
 * deletes it when the pool is full; `Delete` removes it for good. The lists hold references that
 * turn null when a copy is destroyed, so the code skips dead entries instead of removing them at
 * once.
 */
#include "library/ui_framework/pool/pool_manager.h"

#include "engine/base/numbers.h"
#include "engine/scene/world.h"
#include "library/core/logging/log_text.h"

namespace ui_framework::pool {

using engine::scene::World;

static const PoolIdentifier default_pool("default");
static PoolManager* current = nullptr;

void PoolInstance::DestroyIf(engine::Event<>& token) {
    // The manager is looked up when the event comes, so the one that is current then takes the
    // copy back.
    destroy_token_ = token.Subscribe([this] { PoolManager::Current().Destroy(GetObject()); });
}

PoolManager::PoolManager(std::vector<PoolScheme> schemes, std::shared_ptr<IDefaultLogger> logger)
    : schemes_(std::move(schemes)), logger_(std::move(logger)) {
    // Stands last, so that `PoolFor` tries the given schemes before it.
    schemes_.push_back({.name = default_pool.ToString()});
    const auto move_to_pool = std::make_shared<MoveToPoolStrategy>();
    for (PoolScheme& scheme : schemes_)
        if (!scheme.strategy) scheme.strategy = move_to_pool;
    current = this;
    Log("PoolManager was initialized", {});
}

PoolManager::~PoolManager() {
    // A newer manager may have taken over, and the end of an older one must not unset it.
    if (current == this) current = nullptr;
}

PoolManager& PoolManager::Current() {
    if (!current) throw engine::StateError("PoolManager not initialized. Use PoolManagerBuiler for initialize");
    return *current;
}

void PoolManager::Log(std::string_view line, const std::string& name, const PoolInstance* copy) const {
    if (!logger_) return;
    std::string text;
    core::logging::SafeAppendFormat(text, line, {name, copy ? copy->Identifier().ToString() : ""});
    logger_->Log("[PoolManager]", text, copy ? &copy->GetObject() : nullptr);
}

// --- pools and containers ---

PoolManager::Pool& PoolManager::GetPool(const PoolIdentifier& identifier) {
    // A pool is made at its first use, so even a query such as `GetPoolInfo` creates the pool and
    // its root object. A name without a scheme throws.
    const auto found = pools_.find(identifier);
    if (found != pools_.end()) return found->second;
    const auto scheme = std::ranges::find(schemes_, identifier, &PoolScheme::Identifier);
    if (scheme == schemes_.end()) throw engine::ArgumentError("Pool " + identifier.ToString() + " not found");
    SceneObject& root = World::Current()->New("Pool_" + identifier.ToString());
    // Copies made in advance hang below this root, so it must outlive a change of scene.
    root.KeepAcrossScenes();
    Log("Pool <b>{0}</b> was create", identifier.ToString());
    return pools_.emplace(identifier, Pool{*scheme, identifier, root, {}}).first->second;
}

PoolManager::Pool& PoolManager::PoolFor(const SceneObject& pattern, const PoolIdentifier& pool,
                                        std::string_view asset_guid) {
    // A pool that is named is taken without asking its conditions. Otherwise the first scheme that
    // accepts the template wins, so the order of the schemes matters.
    if (pool != PoolIdentifier()) return GetPool(pool);
    const auto takes = [&](const PoolScheme& scheme) { return scheme.ValidateTemplate(pattern, asset_guid); };
    return GetPool(std::ranges::find_if(schemes_, takes)->Identifier());
}

PoolManager::Container& PoolManager::ContainerOf(Pool& pool, const SceneObject& pattern) {
    const auto [place, is_new] = pool.containers.try_emplace(pattern.InstanceId());
    if (is_new) {
        OnContainerCreated.Raise(pool.identifier, pattern.InstanceId());
        Log("Container <b>{0}</b> was created", engine::ToText(pattern.InstanceId()));
    }
    return place->second;
}

// --- making and waking ---

PoolInstance& PoolManager::Adopt(Pool& pool, const SceneObject& pattern, SceneObject& copy) {
    // If `pattern` is a pooled copy itself, the new copy already has this component.
    auto& instance = copy.GetOrAdd<PoolInstance>();
    instance.pool_ = pool.identifier;
    // Kept before the renaming below; the log shows this name when the copy falls asleep or is
    // deleted.
    instance.name_ = copy.name;
    instance.template_id_ = pattern.InstanceId();
    // Inactive objects count too, because a copy made in advance is itself inactive. The list is
    // filled once, so handlers added to the copy later are not called.
    for (IPoolHandler* const handler : copy.FindAll<IPoolHandler>(engine::scene::Inactive::Include))
        instance.handlers_.push_back(handler);

    Instances& all = ContainerOf(pool, pattern).all;
    // The place of a destroyed copy is used again, which keeps the list short. If the second of
    // three entries is gone, the new copy takes index 1 and its name ends in "_[1]".
    auto place = std::ranges::find_if(all, [](const auto& other) { return !other; });
    if (place == all.end()) place = all.insert(place, nullptr);
    *place = instance;
    copy.name = pattern.name + "_" + pool.identifier.ToString() + "_[" + engine::ToText(place - all.begin()) + "]";
    return instance;
}

SceneObject& PoolManager::Instantiate(const SceneObject& pattern, SceneObject* parent, const PoolIdentifier& identifier,
                                      std::string_view asset_guid) {
    Pool& pool = PoolFor(pattern, identifier, asset_guid);
    const IPoolStrategy& strategy = *pool.scheme.strategy;
    Instances& sleeping = ContainerOf(pool, pattern).sleeping;
    PoolInstance* instance = nullptr;
    // The queue may hold copies that were destroyed in their sleep; these are dropped until a
    // living one turns up. Copies enter at the back and leave at the front, so the one that has
    // slept longest wakes first.
    while (!instance && !sleeping.empty()) {
        instance = sleeping.front().Get();
        sleeping.pop_front();
    }
    const bool is_woken = instance != nullptr;
    if (is_woken)
        instance->GetObject().SetParent(parent, strategy.world_position_stays_to_wake_up
                                                    ? engine::scene::Placement::KeepWorld
                                                    : engine::scene::Placement::KeepLocal);
    else
        instance = &Adopt(pool, pattern, World::Current()->Copy(pattern, parent));

    SceneObject& object = instance->GetObject();
    // Cleared before the handlers run, because `Destroy` ignores a sleeping copy and a handler may
    // give this one back at once. New copies take the same steps as woken ones, so handlers get
    // `OnWakeUp` the first time too.
    instance->is_sleeping_ = false;
    object.SetActive(true);
    strategy.WakeUp(object);
    for (const auto& handler : instance->handlers_)
        if (handler) handler->OnWakeUp();
    OnInstanceWakeUp.Raise(*instance);
    Log(is_woken ? "SceneObject <b>{0}</b> was wake up in the pool <b>{1}</b>"
                 : "SceneObject <b>{0}</b> was been instantiated in the pool <b>{1}</b>",
        pattern.name, instance);
    return object;
}

static void CheckCount(int count) {
    if (count < 0) throw engine::ArgumentError("count: " + engine::ToText(count) + " copies can't be made");
}

int PoolManager::MakeSleeping(Pool& pool, const SceneObject& pattern, int count) {
    Container& container = ContainerOf(pool, pattern);
    int made = 0;
    // The limit is checked again for each copy. With a limit of 3, 2 copies asleep and a `count`
    // of 5, one copy is made and 1 is returned.
    for (; made < count && !IsFull(pool, container); ++made) {
        // The copy is created inactive, so that nothing happens that belongs to waking up, such as a sound.
        SceneObject& copy = World::Current()->Copy(pattern, pool.root.Get(), World::Made::Asleep);
        PoolInstance& instance = Adopt(pool, pattern, copy);
        container.sleeping.push_back(instance);
        // Only this event tells of the sleep. The strategy's `ToAsleep` and the handlers'
        // `OnAsleep` are called just for copies that were awake.
        OnInstanceAsleep.Raise(instance);
        Log("SceneObject <b>{0}</b> was been preinstantiated in the pool <b>{1}</b>", pattern.name, &instance);
    }
    return made;
}

int PoolManager::Preinstantiate(const SceneObject& pattern, int count, const PoolIdentifier& pool,
                                std::string_view asset_guid) {
    CheckCount(count);
    // A count of 0 returns before the pool is looked up, so it neither creates a pool nor fails on
    // an unknown name.
    return count == 0 ? 0 : MakeSleeping(PoolFor(pattern, pool, asset_guid), pattern, count);
}

static int CountLiving(const auto& instances) {
    return int(std::ranges::count_if(instances, [](const auto& instance) { return bool(instance); }));
}

int PoolManager::Warm(const SceneObject& pattern, int count, const PoolIdentifier& identifier,
                      std::string_view asset_guid) {
    CheckCount(count);
    if (count == 0) return 0;
    Pool& pool = PoolFor(pattern, identifier, asset_guid);
    // Awake copies don't count. For a `count` of 5 with 3 asleep, 2 are made; for a `count` of 2
    // the difference is -1 and none is made.
    return MakeSleeping(pool, pattern, count - CountLiving(ContainerOf(pool, pattern).sleeping));
}

// --- giving back ---

PoolInstance& PoolManager::GetPoolInstance(const SceneObject& instance) {
    auto* const found = instance.Get<PoolInstance>();
    // An object that was copied from a pooled copy by other code has the component but no pool.
    if (!found || found->pool_ == PoolIdentifier())
        throw engine::ArgumentError("Object " + instance.name + " is not pool instance");
    return *found;
}

bool PoolManager::IsFull(const Pool& pool, const Container& container) {
    // A limit of 0 means no limit. Otherwise sleeping copies count, either those of this template
    // or those of the whole pool. With a limit of 4 and two templates that have 3 and 1 asleep,
    // the pool is full when counted as a whole, but neither template is full by itself.
    if (pool.scheme.limit == 0) return false;
    int sleeping = 0;
    if (pool.scheme.limit_type == PoolLimitType::Template)
        sleeping = CountLiving(container.sleeping);
    else
        for (const auto& [template_id, each] : pool.containers) sleeping += CountLiving(each.sleeping);
    return sleeping >= pool.scheme.limit;
}

void PoolManager::Destroy(SceneObject& object) {
    PoolInstance& instance = GetPoolInstance(object);
    // A second call must not queue the copy twice, or two callers would get the same object.
    if (instance.IsSleeping()) return;
    const auto pool = pools_.find(instance.Identifier());
    if (pool == pools_.end() || !pool->second.containers.contains(instance.TemplateId()))
        throw engine::StateError("Logic error. Destroyed object does not have container: " +
                                 engine::ToText(instance.TemplateId()));
    Container& container = pool->second.containers.at(instance.TemplateId());
    if (IsFull(pool->second, container)) return DeleteInstance(instance);

    // Set before the strategy, the handlers and the listeners run, so that a nested `Destroy` of
    // this copy returns at once.
    instance.is_sleeping_ = true;
    // Otherwise the old event could put the copy to sleep while its next user has it.
    instance.destroy_token_.End();
    container.sleeping.push_back(instance);
    pool->second.scheme.strategy->ToAsleep(object, *pool->second.root);
    for (const auto& handler : instance.handlers_)
        if (handler) handler->OnAsleep();
    OnInstanceAsleep.Raise(instance);
    Log("SceneObject <b>{0}</b> has been filled asleep in the pool <b>{1}</b>", instance.name_, &instance);
}

void PoolManager::DeleteInstance(PoolInstance& instance) {
    // Raised first, while listeners can still read the copy.
    OnInstanceDelete.Raise(instance);
    Log("SceneObject <b>{0}</b> has been deleted from the pool <b>{1}</b>", instance.name_, &instance);
    instance.GetObject().Destroy();
}

void PoolManager::Delete(SceneObject& object) {
    PoolInstance& instance = GetPoolInstance(object);
    // At the end of the program the whole scene is destroyed at once.
    if (!object.GetWorld().IsQuitting()) DeleteInstance(instance);
}

void PoolManager::DestroyCopies(const Pool& pool, std::int32_t template_id) {
    const auto container = pool.containers.find(template_id);
    if (container == pool.containers.end()) return;
    // The list is copied, because a copy that falls asleep may cause its template to be unloaded, which deletes the
    // container.
    const Instances all = container->second.all;
    for (const auto& instance : all)
        if (instance && !instance->IsSleeping()) Destroy(instance->GetObject());
}

bool PoolManager::DeleteContainer(Pool& pool, std::int32_t template_id) {
    // The container leaves the map before its copies go, so a listener that looks at the pool no
    // longer finds it. The extracted node keeps the list alive for the loop.
    const auto container = pool.containers.extract(template_id);
    if (!container) return false;
    for (const auto& instance : container.mapped().all)
        if (instance) DeleteInstance(*instance);
    OnContainerDeleted.Raise(pool.identifier, template_id);
    return true;
}

void PoolManager::Destroy(std::int32_t template_id) {
    for (const auto& [identifier, pool] : pools_) DestroyCopies(pool, template_id);
}

void PoolManager::Delete(std::int32_t template_id) {
    for (auto& [identifier, pool] : pools_)
        if (DeleteContainer(pool, template_id)) Log("Container <b>{0}</b> was deleted", engine::ToText(template_id));
}

// --- whole pools ---

void PoolManager::DestroyAll(const PoolIdentifier& pool) {
    // The ids are a snapshot, because copies that fall asleep can cause containers to be deleted.
    // `DestroyCopies` ignores an id whose container is gone.
    for (const std::int32_t template_id : GetPoolTemplateIds(pool)) DestroyCopies(GetPool(pool), template_id);
}

PoolManager::Pool* PoolManager::FindToDelete(const PoolIdentifier& pool) {
    // `FreePool` and `DeletePool` both come through here, so neither can empty the default pool. A
    // pool that was not used yet gives null, which is no error.
    if (pool == default_pool) throw engine::ArgumentError("the default pool can't be deleted");
    const auto found = pools_.find(pool);
    return found == pools_.end() ? nullptr : &found->second;
}

void PoolManager::FreePool(const PoolIdentifier& identifier) {
    Pool* const pool = FindToDelete(identifier);
    while (pool && !pool->containers.empty()) DeleteContainer(*pool, pool->containers.begin()->first);
}

void PoolManager::DeletePool(const PoolIdentifier& identifier) {
    // Deletes the copies, awake ones included, and throws for the default pool before anything has
    // changed.
    FreePool(identifier);
    const auto pool = pools_.extract(identifier);
    if (!pool) return;
    if (pool.mapped().root) pool.mapped().root->Destroy();
    Log("Pool <b>{0}</b> was delete", identifier.ToString());
}

void PoolManager::DeleteAllPools() {
    // Goes through the schemes and not through `pools_`, because `DeletePool` takes entries out of
    // `pools_`.
    for (const PoolScheme& scheme : schemes_)
        if (scheme.Identifier() != default_pool) DeletePool(scheme.Identifier());
}

std::vector<std::int32_t> PoolManager::GetPoolTemplateIds(const PoolIdentifier& pool) {
    std::vector<std::int32_t> ids;
    for (const auto& [template_id, container] : GetPool(pool).containers) ids.push_back(template_id);
    return ids;
}

PoolInfo PoolManager::GetPoolInfo(const PoolIdentifier& pool) {
    PoolInfo info;
    for (const Container& container : GetPool(pool).containers | std::views::values)
        for (const auto& instance : container.all)
            if (instance)
                (instance->IsSleeping() ? info.pool_objects : info.scene_objects).push_back(instance->GetObject());
    return info;
}

} // namespace ui_framework::pool
