// Effects that want the same material share one. Each describes what it wants, and holds what it gets:
//
//     material_.info.shader = FindShader(*this, ShaderNames::UiAdditive);
//     material_.info.SetFloat("_Speed", speed);
//     renderer.SetSharedMaterial(material_.Update());
#pragma once

#include "library/shader_effects/shared/vocabulary.h"

namespace shader_effects {

class MaterialInfo {
public:
    std::shared_ptr<Shader> shader;

    void SetFloat(const std::string& name, float value) { values_[name] = value; }
    void SetVector(const std::string& name, Vector4 value) { values_[name] = value; }
    void SetTexture(const std::string& name, PlacedTexture texture) { values_[name] = std::move(texture); }
    void SetMainTexture(PlacedTexture texture) { SetTexture("_MainTex", std::move(texture)); }
    void EnableKeyword(const std::string& keyword) { keywords_.insert(keyword); }
    void DisableKeyword(const std::string& keyword) { keywords_.erase(keyword); }

    std::int32_t GetHashCode() const;
    bool DescribesSameAs(const MaterialInfo& other) const;
    // The key of the material that this description got last; 0 while it has none.
    std::int32_t PrevMaterialHash() const { return previous_hash_; }
    // Resets the material to exactly the values of this description.
    void ApplyMaterialProperties(Material& material) const;

private:
    friend class MaterialDispatcher;
    std::map<std::string, engine::graphics::ShaderValue> values_;
    std::set<std::string> keywords_;
    std::int32_t previous_hash_ = 0;
};

// Counts the users of each material. A material's name ends with that count.
class MaterialDispatcher {
public:
    static MaterialDispatcher& Instance();

    // Moves the description's use from its last material to this one; asking again for the same is one use more.
    // Null for a description without a shader.
    MaterialPointer GetMaterial(MaterialInfo& info);
    void FreeMaterial(const MaterialInfo& info) { FreeMaterial(info.PrevMaterialHash()); }
    void FreeMaterial(std::int32_t hash);
    static MaterialPointer CreateMaterial(const MaterialInfo& info);

    std::size_t MaterialCount() const { return materials_.size(); }

private:
    struct MaterialUsage {
        MaterialInfo described;
        MaterialPointer material;
        int count = 0;
        void SetCount(int users);
    };
    std::int32_t KeyFor(const MaterialInfo& info) const;

    std::map<std::int32_t, MaterialUsage> materials_;
};

// One use of a shared material, however often it is updated. It ends with its owner.
class SharedMaterial {
public:
    SharedMaterial() = default;
    SharedMaterial(const SharedMaterial&) = delete;
    ~SharedMaterial() { Release(); }

    MaterialInfo info;
    // The shared material for the present values of `info`.
    MaterialPointer Update();
    // Gives the material back and clears `info`.
    void Release();
};

} // namespace shader_effects
