// The settings of a pool: which templates it takes, how many copies may sleep in it, and how they sleep.
#pragma once

#include "engine/scene/scene_object.h"

namespace ui_framework::pool {

using engine::scene::SceneObject;

// The name of a pool. A default-constructed one names no pool.
class PoolIdentifier {
public:
    PoolIdentifier() = default;
    // Throws `ArgumentError` when the name is blank.
    explicit PoolIdentifier(std::string scheme_name);

    // A hash of the name, which is the same in every run.
    std::int64_t ID() const;
    const std::string& ToString() const { return scheme_name_; }
    auto operator<=>(const PoolIdentifier&) const = default;

private:
    std::string scheme_name_;
};

class IPoolCondition : public engine::Object {
public:
    // `asset_guid` is empty if the template does not come from a bundle.
    virtual bool ValidateTemplate(const SceneObject& pattern, std::string_view asset_guid) const = 0;
};

class IPoolStrategy : public engine::Object {
public:
    virtual void ToAsleep(SceneObject& object, SceneObject& pool_root) const = 0;
    virtual void WakeUp(SceneObject& object) const {}

    // Whether a copy keeps its position in the world when it wakes up. By default it keeps the position relative to its
    // parent.
    bool world_position_stays_to_wake_up = false;

    static void Describe(auto& type) {
        type.Field("world_position_stays_to_wake_up", &IPoolStrategy::world_position_stays_to_wake_up);
    }
};

// Moves sleeping copies below the pool's own object.
class MoveToPoolStrategy final : public IPoolStrategy {
public:
    bool world_position_stays_to_asleep = false;
    bool is_deactivated = true;

    void ToAsleep(SceneObject& object, SceneObject& pool_root) const override;
    static void Describe(auto& type) {
        type.template Base<IPoolStrategy>();
        type.Field("world_position_stays_to_asleep", &MoveToPoolStrategy::world_position_stays_to_asleep);
        type.Field("is_deactivated", &MoveToPoolStrategy::is_deactivated);
    }
};

// Deactivates sleeping copies and leaves them where they are.
class DisableObjectStrategy final : public IPoolStrategy {
public:
    void ToAsleep(SceneObject& object, SceneObject&) const override { object.SetActive(false); }
    static void Describe(auto& type) { type.template Base<IPoolStrategy>(); }
};

// Hides the canvas of sleeping copies, which stay active where they are.
class DisableCanvasStrategy final : public IPoolStrategy {
public:
    void ToAsleep(SceneObject& object, SceneObject&) const override;
    void WakeUp(SceneObject& object) const override;
    static void Describe(auto& type) { type.template Base<IPoolStrategy>(); }
};

NAMED_ENUM(PoolLimitType, std::int32_t, Pool, Template)

struct PoolScheme {
    std::string name = "Pool Scheme";
    // How many copies may sleep, in the whole pool or for each template. 0 means any number.
    PoolLimitType limit_type = PoolLimitType::Pool;
    int limit = 0;
    // A template must meet all conditions. Without any condition the pool takes every template.
    std::vector<std::shared_ptr<IPoolCondition>> conditions;
    std::shared_ptr<IPoolStrategy> strategy;

    PoolIdentifier Identifier() const { return PoolIdentifier(name.empty() ? PoolScheme().name : name); }
    bool ValidateTemplate(const SceneObject& pattern, std::string_view asset_guid) const;

    static void Describe(auto& type) {
        type.Field("name", &PoolScheme::name);
        type.Field("limit_type", &PoolScheme::limit_type);
        type.Field("limit", &PoolScheme::limit);
        type.Field("conditions", &PoolScheme::conditions);
        type.Field("strategy", &PoolScheme::strategy);
    }
};

// All pool schemes of a game. The first one that takes a template is used.
struct ScriptablePool final : engine::Asset {
    std::vector<PoolScheme> schemes;

    // Throws `KeyError` when no scheme has this name.
    const PoolScheme& GetPoolSchemeByName(const std::string& name) const;
    const engine::Type* DescribedType() const override { return &engine::TypeOf<ScriptablePool>(); }
    static void Describe(auto& type) { type.Field("schemes", &ScriptablePool::schemes); }
};

} // namespace ui_framework::pool
