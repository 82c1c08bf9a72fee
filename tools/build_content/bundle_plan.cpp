/*
 * Decides which bundle each asset belongs to and what each bundle needs. The constructor reads the
 * list of bundles, BundleOf assigns paths, and Depend and Store fill the bundles while assets are
 * made. Packs and Finish follow chains of dependencies to their end, so they give full answers
 * only after the last Depend.
 */
#include "tools/build_content/bundle_plan.h"

namespace build_content {

// Matches whole names only: "art/map" leads to itself and to "art/map/pin", but not to
// "art/mapping".
static bool LeadsTo(const std::string& folder, const std::string& path) {
    return path.starts_with(folder) && (path.size() == folder.size() || path[folder.size()] == '/');
}

BundlePlan::BundlePlan(const Yaml& list) {
    const auto add = [&](const std::string& name, Delivery delivery, const Yaml& paths) {
        if (bundles_.contains(name)) Refuse(paths, "there are two bundles " + name);
        bundles_[name] = {name, BundleGuid(name), delivery, {}, {}};
        for (const Yaml& path : paths.items) places_.emplace_back(path.text, name);
    };
    // A section that is missing from the list counts as empty.
    const Yaml nothing;
    const auto part = [&](std::string_view key) -> const Yaml& {
        const Yaml* found = list.Find(key);
        return found ? *found : nothing;
    };
    const std::vector<std::string> keys{"packaged", "internal", "external", "packs"};
    for (const auto& [key, value] : list.entries)
        if (std::ranges::find(keys, key) == keys.end()) Refuse(value, "there is no " + key + Hint(key, keys));

    // "packaged" is itself the one bundle of its kind, while the next two sections hold many by
    // name. Packs come last because they may name only bundles that exist.
    add("packaged", Delivery::Packaged, part("packaged"));
    for (const auto& [name, paths] : part("internal").entries) add(name, Delivery::Internal, paths);
    for (const auto& [name, paths] : part("external").entries) add(name, Delivery::External, paths);
    for (const auto& [pack, names] : part("packs").entries) {
        packs_.emplace_back(pack, std::vector<std::string>());
        for (const Yaml& name : names.items) {
            if (!bundles_.contains(name.text))
                Refuse(name, "there is no bundle " + name.text + Hint(name.text, Names()));
            packs_.back().second.push_back(name.text);
        }
    }
}

std::vector<std::string> BundlePlan::Names() const {
    std::vector<std::string> names;
    for (const auto& [name, bundle] : bundles_) names.push_back(name);
    return names;
}

const std::string& BundlePlan::BundleOf(const std::string& path, const Line& line) const {
    const std::pair<std::string, std::string>* best = nullptr;
    for (const auto& place : places_)
        if (LeadsTo(place.first, path) && (!best || place.first.size() > best->first.size())) best = &place;
    if (!best) Refuse(line, path + " is in no bundle: add it to content/bundles.yaml");
    return best->second;
}

void BundlePlan::Depend(const Catalogue::Entry& owner, const Catalogue::Entry& needed) {
    Bundle& from = bundles_.at(owner.bundle);
    const Bundle& to = bundles_.at(needed.bundle);
    if (from.name == to.name || to.delivery == Delivery::Packaged) return;
    // Internal bundles may need each other, and external ones may need both kinds. Packaged assets
    // may need only packaged ones, and internal assets nothing external.
    const bool may_be_missing = from.delivery == Delivery::Packaged ||
                                (from.delivery == Delivery::Internal && to.delivery == Delivery::External);
    if (may_be_missing)
        Refuse(owner.line, owner.path + " (" + from.name + ") needs " + needed.path + ", whose bundle " + to.name +
                               " may not be there yet");
    from.dependencies.insert(to.name);
}

void BundlePlan::Store(const std::string& bundle, StoredAsset asset) {
    bundles_.at(bundle).assets.push_back(std::move(asset));
}

// The bundle itself is part of the result. A name is opened only when it is new to the set, so
// bundles that need each other do not loop.
std::set<std::string> BundlePlan::AllNeededBy(const std::string& bundle) const {
    std::set<std::string> all{bundle};
    std::vector<std::string> open{bundle};
    while (!open.empty()) {
        const Bundle& next = bundles_.at(open.back());
        open.pop_back();
        for (const auto& name : next.dependencies)
            if (all.insert(name).second) open.push_back(name);
    }
    return all;
}

std::vector<std::pair<std::string, std::set<std::string>>> BundlePlan::Packs() const {
    std::vector<std::pair<std::string, std::set<std::string>>> packs;
    for (const auto& [pack, names] : packs_) {
        packs.emplace_back(pack, std::set<std::string>());
        // Bundles shared by several members of a pack appear once, since the results are merged
        // into a set.
        for (const auto& name : names) packs.back().second.merge(AllNeededBy(name));
    }
    return packs;
}

std::vector<Bundle> BundlePlan::Finish() {
    std::vector<Bundle> all;
    for (const auto& [name, bundle] : bundles_) {
        all.push_back(bundle);
        // The direct dependencies are replaced in the copy, by all that can be reached from them.
        // bundles_ stays as it was, so the results for the next bundles do not depend on the
        // order.
        all.back().dependencies = AllNeededBy(name);
        all.back().dependencies.erase(name);
    }
    return all;
}

} // namespace build_content
