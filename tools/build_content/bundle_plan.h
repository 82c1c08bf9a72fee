// Which asset is in which bundle, as content/bundles.yaml says:
//
//     packaged: [art, texts]              what is always there
//     internal: { windows: [templates] }  what comes with the program
//     external: { winter: [...] }         what is fetched when it is needed
//     packs: { Common: [windows] }        bundles that are loaded together
#pragma once

#include "tools/build_content/bundles.h"
#include "tools/build_content/values.h"

namespace build_content {

class BundlePlan {
public:
    explicit BundlePlan(const Yaml& list);

    std::vector<std::string> Names() const;
    // The bundle of an asset. When several listed folders contain the asset, the innermost decides.
    const std::string& BundleOf(const std::string& path, const Line& line) const;

    // Notes that `owner` can't be loaded without the asset `needed`. Refuses one whose bundle might not be there in
    // time.
    void Depend(const Catalogue::Entry& owner, const Catalogue::Entry& needed);
    void Store(const std::string& bundle, StoredAsset asset);

    // The packs, each with the names of its bundles and of all bundles that these need.
    std::vector<std::pair<std::string, std::set<std::string>>> Packs() const;
    std::vector<Bundle> Finish();

private:
    std::set<std::string> AllNeededBy(const std::string& bundle) const;

    std::map<std::string, Bundle> bundles_;
    std::vector<std::pair<std::string, std::string>> places_; // path, bundle
    std::vector<std::pair<std::string, std::vector<std::string>>> packs_;
};

} // namespace build_content
