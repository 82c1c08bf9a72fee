// The things in a world: a tree of objects with a place, and components that give them behaviour.
#pragma once

#include "engine/scene/component.h"

namespace engine::scene {

enum class Placement { KeepLocal, KeepWorld };
enum class Inactive { Skip, Include };

// Layers by number; cameras choose with a mask of them.
constexpr int default_layer = 0, ui_layer = 5, map_layer = 8;
// The number of the layer; -1, with a line in the log, when there is none of this name.
int LayerByName(std::string_view name);
std::string_view LayerName(int layer);

// Made by `World::New`, `World::Copy` and `SceneObject::NewChild`. Everybody but the world refers to it by `Ref`.
class SceneObject final : public Object {
public:
    // --- what it is ---
    std::string name;
    std::string tag;
    int Layer() const { return layer_; }
    // A layer of -1 changes nothing.
    void SetLayer(int layer) {
        if (layer >= 0) layer_ = layer;
    }
    void SetLayerRecursively(int layer);
    // A template in memory belongs to no world and is never active.
    bool IsInWorld() const { return world_ != nullptr; }
    World& GetWorld() const { return *world_; }

    // --- components ---
    template <class T>
    T& Add() {
        return static_cast<T&>(Add(ComponentTypeOf<T>()));
    }
    Component& Add(const ComponentType& type);
    // The first component that is a T, which may be an interface; null when there is none.
    template <class T>
    T* Get() const {
        for (const auto& component : components_)
            if (T* const found = As<T>(*component)) return found;
        return nullptr;
    }
    // The first active component that is a T; null when there is none.
    template <class T>
    T* GetActive() const {
        for (const auto& component : components_)
            if (T* const found = AsActive<T>(*component)) return found;
        return nullptr;
    }
    template <class T>
    T& GetOrAdd() {
        T* const present = Get<T>();
        return present ? *present : Add<T>();
    }
    template <class T>
    std::vector<T*> GetAll() const {
        std::vector<T*> all;
        Collect(all);
        return all;
    }
    // The first component that is a T on this object or, depth first, below it; null when there is none.
    template <class T>
    T* Find(Inactive inactive = Inactive::Skip) const {
        if (inactive == Inactive::Skip && !IsActive()) return nullptr;
        if (T* const own = Get<T>()) return own;
        for (SceneObject* const child : children_)
            if (T* const found = child->Find<T>(inactive)) return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> FindAll(Inactive inactive = Inactive::Skip) const {
        std::vector<T*> all;
        CollectBelow(all, inactive);
        return all;
    }
    template <class T>
    T* FindInParents() const {
        for (const SceneObject* object = this; object; object = object->parent_)
            if (T* const found = object->Get<T>()) return found;
        return nullptr;
    }
    std::span<const std::unique_ptr<Component>> Components() const { return components_; }
    // Disables and destroys one component.
    void Remove(Component& component);

    // --- activity ---
    // Whether the object itself is switched on. It is active only while all objects above it are, too.
    bool IsActiveSelf() const { return is_active_self_; }
    // Whether the object and all objects above it are switched on.
    bool IsActive() const { return is_active_; }
    // Runs `OnEnable` or `OnDisable` of the components on and below the object before it returns.
    void SetActive(bool active);

    // --- the tree ---
    SceneObject* Parent() const { return parent_; }
    // With a null parent the object moves to the top of the world.
    void SetParent(SceneObject* parent, Placement placement = Placement::KeepWorld);
    std::span<SceneObject* const> Children() const { return children_; }
    SceneObject& NewChild(std::string name);
    SceneObject* FindChild(std::string_view path) const;
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void MoveToLastPlace() { SetSiblingIndex(INT32_MAX); }
    bool IsBelow(const SceneObject& other) const;

    // --- the place ---
    Vector3 LocalPosition() const { return position_; }
    Rotation LocalRotation() const { return rotation_; }
    Vector3 LocalScale() const { return scale_; }
    void SetLocalPosition(Vector3 position);
    void SetLocalRotation(Rotation rotation);
    void SetLocalScale(Vector3 scale);
    Vector3 Position() const { return ToWorld() * Vector3(); }
    void SetPosition(Vector3 position);
    Rotation WorldRotation() const;
    void Rotate(Vector3 axis, float degrees) { SetLocalRotation(rotation_ * Rotation::Around(axis, degrees)); }
    const Matrix& ToWorld() const;

    // --- the end ---
    // Runs the disable and destroy call-backs of everything below; references are false from now on, the memory goes
    // at the end of the frame.
    void Destroy();
    // Keeps the object when the scene changes.
    void KeepAcrossScenes() { is_kept_ = true; }
    bool IsKeptAcrossScenes() const { return is_kept_; }

    // Use `World` to make objects.
    explicit SceneObject(World* world) : world_(world) {}
    ~SceneObject() override;
    const Type* DescribedType() const override { return &TypeOf<SceneObject>(); }
    static void Describe(auto& type) { type.Operation("SetActive", &SceneObject::SetActive); }

private:
    friend class World;
    friend class Component;

    template <class T>
    void Collect(std::vector<T*>& all) const {
        for (const auto& component : components_)
            if (T* const found = As<T>(*component)) all.push_back(found);
    }
    template <class T>
    void CollectBelow(std::vector<T*>& all, Inactive inactive) const {
        if (inactive == Inactive::Skip && !IsActive()) return;
        Collect(all);
        for (SceneObject* const child : children_) child->CollectBelow(all, inactive);
    }
    Component& Attach(const ComponentType& type);
    SceneObject* CopyInto(World& world, SceneObject* parent) const;
    void Refresh();
    void RefreshComponent(Component& component);
    void MarkPlaceChanged();
    void TellChildrenChanged();
    void EndTree();
    void EndComponent(Component& component);
    // The list that holds this object and its siblings; null for the root of a template.
    std::vector<SceneObject*>* Siblings();

    World* world_;
    SceneObject* parent_ = nullptr;
    std::vector<SceneObject*> children_;
    std::vector<std::unique_ptr<Component>> components_;
    Vector3 position_, scale_{1, 1, 1};
    Rotation rotation_;
    mutable Matrix to_world_;
    mutable bool is_placed_ = false;
    int layer_ = default_layer;
    bool is_active_self_ = true;
    bool is_active_ = false;
    bool is_kept_ = false;
    bool is_destroyed_ = false;
};

} // namespace engine::scene
