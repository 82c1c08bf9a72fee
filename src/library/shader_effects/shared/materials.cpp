/*
 * Gives effects with equal descriptions one common material and counts its users. The dispatcher
 * finds a material by the contents of a description, and the description remembers the key of its
 * last material. That key ties a holder to its use, so it must stay with the description until the
 * use is given back. SharedMaterial keeps each holder at one use.
 */
#include "library/shader_effects/shared/materials.h"

#include <bit>

namespace shader_effects {

namespace {

std::uint32_t Hash(const std::string& text) { return std::uint32_t(std::hash<std::string>()(text)); }
std::uint32_t Hash(float number) { return std::bit_cast<std::uint32_t>(number + 0.f); } // -0 is 0
std::uint32_t Hash(const Vector4& v) { return Hash(v.x) ^ Hash(v.y) << 2 ^ Hash(v.z) >> 2 ^ Hash(v.w) >> 1; }
// Four of the elements are enough, since KeyFor compares the contents whenever hashes agree.
std::uint32_t Hash(const Matrix& matrix) { return Hash(Vector4{matrix.m[0], matrix.m[5], matrix.m[12], matrix.m[13]}); }
std::uint32_t Hash(const PlacedTexture& placed) {
    return std::uint32_t(placed.texture ? placed.texture->InstanceId() : 0) ^
           Hash(Vector4{placed.offset.x, placed.offset.y, placed.scale.x, placed.scale.y});
}

} // namespace

// --- MaterialInfo ---

std::int32_t MaterialInfo::GetHashCode() const {
    auto hash = std::uint32_t(shader ? shader->InstanceId() : 0);
    for (const std::string& keyword : keywords_) hash ^= Hash(keyword);
    for (const auto& [name, value] : values_)
        hash ^= Hash(name) ^ std::visit([](const auto& content) { return Hash(content); }, value);
    return std::int32_t(hash);
}

bool MaterialInfo::DescribesSameAs(const MaterialInfo& other) const {
    // The remembered key is left out, because it belongs to the holder and not to the look of the
    // material.
    return shader == other.shader && values_ == other.values_ && keywords_ == other.keywords_;
}

void MaterialInfo::ApplyMaterialProperties(Material& material) const {
    material.shader = shader;
    material.keywords.assign(keywords_.begin(), keywords_.end());
    // A recycled material still has the values of its former description, so they go first.
    material.values = {};
    for (const auto& [name, value] : values_) material.values.Set(std::string_view(name), value);
}

// --- MaterialDispatcher ---

// Never destroyed: effects give their materials back until the very end.
MaterialDispatcher& MaterialDispatcher::Instance() {
    static auto& dispatcher = *new MaterialDispatcher;
    return dispatcher;
}

void MaterialDispatcher::MaterialUsage::SetCount(int users) {
    count = users;
    material->name = described.shader->name + "-" + engine::ToText(count);
}

// Different descriptions can have one hash, a sheet of 4 x 4 and one of 8 x 8 for example: the contents decide.
std::int32_t MaterialDispatcher::KeyFor(const MaterialInfo& info) const {
    for (const auto& [key, usage] : materials_)
        if (usage.described.DescribesSameAs(info)) return key;
    // Unsigned, so that counting up wraps round instead of overflowing. Key 0 is kept for "no
    // material". If 7 is taken by other contents, the new description gets 8.
    auto key = std::uint32_t(info.GetHashCode());
    while (key == 0 || materials_.contains(std::int32_t(key))) ++key;
    return std::int32_t(key);
}

MaterialPointer MaterialDispatcher::GetMaterial(MaterialInfo& info) {
    const std::int32_t key = info.shader ? KeyFor(info) : 0, previous = std::exchange(info.previous_hash_, key);
    MaterialPointer left_over;
    if (const auto old = materials_.find(previous); old != materials_.end() && previous != key) {
        // The last user takes its material along before the entry is erased. If the new
        // description has no material yet, the same object is refilled, and a value that changes
        // often does not create a material each time.
        if (old->second.count == 1) left_over = old->second.material;
        FreeMaterial(previous);
    }
    if (!info.shader) return nullptr;

    MaterialUsage& usage = materials_[key];
    if (!usage.material) {
        if (left_over) info.ApplyMaterialProperties(*left_over);
        // The count starts again at 0 here, and the line below makes it 1.
        usage = {info, left_over ? left_over : CreateMaterial(info)};
    }
    usage.SetCount(usage.count + 1);
    return usage.material;
}

void MaterialDispatcher::FreeMaterial(std::int32_t hash) {
    const auto found = materials_.find(hash);
    if (found == materials_.end()) return;
    found->second.SetCount(found->second.count - 1);
    if (found->second.count == 0) materials_.erase(found);
}

MaterialPointer MaterialDispatcher::CreateMaterial(const MaterialInfo& info) {
    if (!info.shader) return nullptr;
    auto material = std::make_shared<Material>();
    info.ApplyMaterialProperties(*material);
    return material;
}

// --- SharedMaterial ---

MaterialPointer SharedMaterial::Update() {
    const std::int32_t before = info.PrevMaterialHash();
    MaterialPointer material = MaterialDispatcher::Instance().GetMaterial(info);
    // An unchanged key means that GetMaterial counted this holder twice, say 3 users became 4, so
    // one use goes back. Freeing before the call instead would erase a material with a single
    // user. Without a shader both keys are 0, and freeing 0 does nothing.
    if (info.PrevMaterialHash() == before) MaterialDispatcher::Instance().FreeMaterial(before);
    return material;
}

// Clearing the description also resets its key to 0, so a second release, such as the
// destructor's, frees nothing.
void SharedMaterial::Release() { MaterialDispatcher::Instance().FreeMaterial(std::exchange(info, {})); }

} // namespace shader_effects
