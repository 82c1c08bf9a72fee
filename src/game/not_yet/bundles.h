// Stands in for the library of content bundles until it is built: everything is loaded from the start.
#pragma once

#include "engine/assets/assets.h"
#include "library/bundles/references/bundle_library.h"

namespace not_yet {

class Bundles final : public bundles::references::IBundleResourcesManager {
public:
    explicit Bundles(engine::assets::Assets& assets) : assets_(assets) {
        for (const auto& file : std::filesystem::directory_iterator(assets.PackagedFiles() / "BundleResources/bundles"))
            if (file.path().extension() != ".json") open_.push_back(assets.Open(file.path()));
    }

    using Operation = std::shared_ptr<core::tasks::IOperation>;
    Operation LoadResource(const bundles::references::ResourceOptions& options) override {
        const auto loading = std::make_shared<core::tasks::ManualOperation>(core::tasks::Begin::Now);
        loading->SetData(assets_.FindAsset(options.id));
        return loading;
    }
    Operation UnloadResource(const bundles::references::ResourceOptions&) override { return nullptr; }
    Operation LoadBundle(const bundles::references::BundleOptions&) override { return nullptr; }
    Operation UnloadBundle(const bundles::references::BundleOptions&) override { return nullptr; }
    std::string GetMainBundleByAssetGuid(const std::string&) const override { return {}; }
    const bundles::references::BundleBuildDetails* GetBundleDetails(const std::string&) const override {
        return nullptr;
    }
    bool IsCached(const bundles::references::BundleBuildDetails&) const override { return true; }

private:
    engine::assets::Assets& assets_;
    std::vector<std::shared_ptr<engine::assets::Bundle>> open_;
};

} // namespace not_yet
