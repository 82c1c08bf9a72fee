/*
 * Implements pool names, the ways a copy sleeps and wakes, and the choice of a scheme by
 * conditions or by name.
 */
#include "library/ui_framework/pool/pool_scheme.h"

#include "engine/base/text.h"
#include "engine/ui/canvas.h"
#include "library/core/io/hash_utils.h"

namespace ui_framework::pool {

PoolIdentifier::PoolIdentifier(std::string scheme_name) : scheme_name_(std::move(scheme_name)) {
    // Only the check trims. The name is kept as given, so "a" and " a" are two different pools.
    if (engine::Trimmed(scheme_name_).empty()) throw engine::ArgumentError("schemeName: a pool needs a name");
}

std::int64_t PoolIdentifier::ID() const {
    // The first eight bytes of the digest as a little-endian number.
    const std::string digest = core::io::HexDigest(core::io::Digest::Md5, scheme_name_);
    // stoull reads the 16 hex digits with the first byte as the highest, so the bytes are swapped:
    // a digest that begins with 0100000000000000 gives 1. A result with the top bit set becomes
    // negative.
    return std::int64_t(__builtin_bswap64(std::stoull(digest.substr(0, 16), nullptr, 16)));
}

void MoveToPoolStrategy::ToAsleep(SceneObject& object, SceneObject& pool_root) const {
    using engine::scene::Placement;
    // The object is deactivated before it is moved, so that its components end at the place where they worked.
    if (is_deactivated) object.SetActive(false);
    object.SetParent(&pool_root, world_position_stays_to_asleep ? Placement::KeepWorld : Placement::KeepLocal);
}

// An object without a canvas is left unchanged.
static void SetCanvasEnabled(SceneObject& object, bool enabled) {
    if (auto* const canvas = object.Get<engine::ui::Canvas>()) canvas->SetEnabled(enabled);
}
void DisableCanvasStrategy::ToAsleep(SceneObject& object, SceneObject&) const { SetCanvasEnabled(object, false); }
void DisableCanvasStrategy::WakeUp(SceneObject& object) const { SetCanvasEnabled(object, true); }

bool PoolScheme::ValidateTemplate(const SceneObject& pattern, std::string_view asset_guid) const {
    return std::ranges::all_of(conditions,
                               [&](const auto& condition) { return condition->ValidateTemplate(pattern, asset_guid); });
}

const PoolScheme& ScriptablePool::GetPoolSchemeByName(const std::string& name) const {
    // Identifiers are compared, not raw names, so a scheme with an empty name is found as "Pool
    // Scheme". A blank argument throws ArgumentError before the search starts.
    const auto found = std::ranges::find(schemes, PoolIdentifier(name), &PoolScheme::Identifier);
    if (found == schemes.end()) throw engine::KeyError("there is no pool scheme " + name);
    return *found;
}

} // namespace ui_framework::pool
