#include "library/ui_framework/pool/pool_manager.h"

#include "engine/base/numbers.h"
#include "engine/scene/world.h"

namespace ui_framework::pool {

using engine::scene::World;

static constexpr std::string_view default_pool = "default";
static PoolManager* current = nullptr;

void PoolInstance::DestroyIf(engine::Event<>& token) {
    destroy_token_ = token.Subscribe([this] { PoolManager::Current().Destroy(GetObject()); });
}

PoolManager::PoolManager(std::vector<PoolScheme> schemes) : schemes_(std::move(schemes)) {
    schemes_.push_back({.name = std::string(default_pool)});
    const auto move_to_pool = std::make_shared<MoveToPoolStrategy>();
    for (PoolScheme& scheme : schemes_)
        if (!scheme.strategy) scheme.strategy = move_to_pool;
    current = this;
}

PoolManager::~PoolManager() {
    if (current == this) current = nullptr;
}

PoolManager& PoolManager::Current() {
    if (!current) throw engine::StateError("PoolManager not initialized. Use PoolManagerBuiler for initialize");
    return *current;
}

// --- pools and containers ---

PoolManager::Pool& PoolManager::PoolNamed(std::string_view name) {
    const auto found = pools_.find(name);
    if (found != pools_.end()) return found->second;
    const auto scheme = std::ranges::find(schemes_, name, &PoolScheme::name);
    if (scheme == schemes_.end()) throw engine::ArgumentError("Pool " + std::string(name) + " not found");
    SceneObject& root = World::Current()->New("Pool_" + scheme->name);
    root.KeepAcrossScenes();
    return pools_.emplace(scheme->name, Pool{*scheme, root, {}}).first->second;
}

PoolManager::Pool& PoolManager::PoolFor(const SceneObject& pattern, std::string_view pool,
                                        std::string_view asset_guid) {
    if (!pool.empty()) return PoolNamed(pool);
    const auto takes = [&](const PoolScheme& scheme) { return scheme.ValidateTemplate(pattern, asset_guid); };
    return PoolNamed(std::ranges::find_if(schemes_, takes)->name);
}

PoolManager::Container& PoolManager::ContainerOf(Pool& pool, const SceneObject& pattern) {
    const auto [place, is_new] = pool.containers.try_emplace(pattern.InstanceId());
    if (is_new) OnContainerCreated.Raise(pool.scheme.name, pattern.InstanceId());
    return place->second;
}

// --- making and waking ---

PoolInstance& PoolManager::NewCopy(Pool& pool, const SceneObject& pattern, SceneObject* parent) {
    SceneObject& object = World::Current()->Copy(pattern, parent);
    // The original may be a copy from a pool itself.
    auto& instance = object.GetOrAdd<PoolInstance>();
    instance.pool_ = pool.scheme.name;
    instance.template_id_ = pattern.InstanceId();
    for (IPoolHandler* const handler : object.FindAll<IPoolHandler>(engine::scene::Inactive::Include))
        instance.handlers_.push_back(handler);

    Instances& all = ContainerOf(pool, pattern).all;
    auto place = std::ranges::find_if(all, [](const auto& other) { return !other; });
    if (place == all.end()) place = all.insert(place, nullptr);
    *place = instance;
    object.name = pattern.name + "_" + pool.scheme.name + "_[" + engine::ToText(place - all.begin()) + "]";
    return instance;
}

SceneObject& PoolManager::Instantiate(const SceneObject& pattern, SceneObject* parent, std::string_view pool_name,
                                      std::string_view asset_guid) {
    Pool& pool = PoolFor(pattern, pool_name, asset_guid);
    const IPoolStrategy& strategy = *pool.scheme.strategy;
    Instances& sleeping = ContainerOf(pool, pattern).sleeping;
    PoolInstance* instance = nullptr;
    while (!instance && !sleeping.empty()) {
        instance = sleeping.front().Get();
        sleeping.pop_front();
    }
    if (instance)
        instance->GetObject().SetParent(parent, strategy.world_position_stays_to_wake_up
                                                    ? engine::scene::Placement::KeepWorld
                                                    : engine::scene::Placement::KeepLocal);
    else
        instance = &NewCopy(pool, pattern, parent);

    SceneObject& object = instance->GetObject();
    instance->is_sleeping_ = false;
    object.SetActive(true);
    strategy.WakeUp(object);
    for (const auto& handler : instance->handlers_)
        if (handler) handler->OnWakeUp();
    OnInstanceWakeUp.Raise(*instance);
    return object;
}

static void CheckCount(int count) {
    if (count < 0) throw engine::ArgumentError("count: " + engine::ToText(count) + " copies can't be made");
}

int PoolManager::MakeSleeping(Pool& pool, const SceneObject& pattern, int count) {
    Container& container = ContainerOf(pool, pattern);
    int made = 0;
    for (; made < count && !IsFull(pool, container); ++made) {
        PoolInstance& instance = NewCopy(pool, pattern, pool.root.Get());
        container.sleeping.push_back(instance);
        instance.GetObject().SetActive(false);
        OnInstanceAsleep.Raise(instance);
    }
    return made;
}

int PoolManager::Preinstantiate(const SceneObject& pattern, int count, std::string_view pool,
                                std::string_view asset_guid) {
    CheckCount(count);
    return count == 0 ? 0 : MakeSleeping(PoolFor(pattern, pool, asset_guid), pattern, count);
}

static int CountLiving(const auto& instances) {
    return int(std::ranges::count_if(instances, [](const auto& instance) { return bool(instance); }));
}

int PoolManager::Warm(const SceneObject& pattern, int count, std::string_view pool_name, std::string_view asset_guid) {
    CheckCount(count);
    if (count == 0) return 0;
    Pool& pool = PoolFor(pattern, pool_name, asset_guid);
    return MakeSleeping(pool, pattern, count - CountLiving(ContainerOf(pool, pattern).sleeping));
}

// --- giving back ---

PoolInstance& PoolManager::GetPoolInstance(const SceneObject& instance) {
    auto* const found = instance.Get<PoolInstance>();
    // One that was copied from a pool's copy by others belongs to none.
    if (!found || found->pool_.empty())
        throw engine::ArgumentError("Object " + instance.name + " is not pool instance");
    return *found;
}

bool PoolManager::IsFull(const Pool& pool, const Container& container) {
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
    if (instance.IsSleeping()) return;
    const auto pool = pools_.find(instance.PoolName());
    if (pool == pools_.end() || !pool->second.containers.contains(instance.TemplateId()))
        throw engine::StateError("Logic error. Destroyed object does not have container: " +
                                 engine::ToText(instance.TemplateId()));
    Container& container = pool->second.containers.at(instance.TemplateId());
    if (IsFull(pool->second, container)) return DeleteInstance(instance);

    instance.is_sleeping_ = true;
    instance.destroy_token_.End();
    container.sleeping.push_back(instance);
    pool->second.scheme.strategy->ToAsleep(object, *pool->second.root);
    for (const auto& handler : instance.handlers_)
        if (handler) handler->OnAsleep();
    OnInstanceAsleep.Raise(instance);
}

void PoolManager::DeleteInstance(PoolInstance& instance) {
    OnInstanceDelete.Raise(instance);
    instance.GetObject().Destroy();
}

void PoolManager::Delete(SceneObject& object) {
    PoolInstance& instance = GetPoolInstance(object);
    // At the end of the program the scene goes as a whole.
    if (!object.GetWorld().IsQuitting()) DeleteInstance(instance);
}

void PoolManager::DestroyCopies(const Container& container) {
    const Instances all = container.all;
    for (const auto& instance : all)
        if (instance && !instance->IsSleeping()) Destroy(instance->GetObject());
}

void PoolManager::DeleteContainer(Pool& pool, std::int32_t template_id) {
    const auto container = pool.containers.extract(template_id);
    if (!container) return;
    for (const auto& instance : container.mapped().all)
        if (instance) DeleteInstance(*instance);
    OnContainerDeleted.Raise(pool.scheme.name, template_id);
}

void PoolManager::Destroy(std::int32_t template_id) {
    for (auto& [name, pool] : pools_)
        if (const auto container = pool.containers.find(template_id); container != pool.containers.end())
            DestroyCopies(container->second);
}

void PoolManager::Delete(std::int32_t template_id) {
    for (auto& [name, pool] : pools_) DeleteContainer(pool, template_id);
}

// --- whole pools ---

void PoolManager::DestroyAll(std::string_view pool) {
    for (auto& [template_id, container] : PoolNamed(pool).containers) DestroyCopies(container);
}

PoolManager::Pool* PoolManager::FindToDelete(std::string_view pool) {
    if (pool == default_pool) throw engine::ArgumentError("the default pool can't be deleted");
    const auto found = pools_.find(pool);
    return found == pools_.end() ? nullptr : &found->second;
}

void PoolManager::FreePool(std::string_view name) {
    Pool* const pool = FindToDelete(name);
    while (pool && !pool->containers.empty()) DeleteContainer(*pool, pool->containers.begin()->first);
}

void PoolManager::DeletePool(std::string_view name) {
    FreePool(name);
    const auto pool = pools_.extract(std::string(name));
    if (pool && pool.mapped().root) pool.mapped().root->Destroy();
}

void PoolManager::DeleteAllPools() {
    for (const PoolScheme& scheme : schemes_)
        if (scheme.name != default_pool) DeletePool(scheme.name);
}

std::vector<std::int32_t> PoolManager::GetPoolTemplateIds(std::string_view pool) {
    std::vector<std::int32_t> ids;
    for (const auto& [template_id, container] : PoolNamed(pool).containers) ids.push_back(template_id);
    return ids;
}

} // namespace ui_framework::pool
